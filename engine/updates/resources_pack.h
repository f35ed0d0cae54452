// What of a group of the content is there already: on the phone, or loaded and not installed yet.
#pragma once
#include <expected>
#include <filesystem>
#include <set>

#include "platform/content/manifest.h"

namespace DeduzUrazod {

enum class PackState { ReadyToDownload = 0, ReadyToInstall = 1, UpToDate = 2 };

class ResourcesPack {
  public:
    struct Folders {
        std::filesystem::path updates;    // what was loaded waits there, under its stored name
        std::filesystem::path installed;  // from there the game reads it
    };
    struct File {
        ResourceFilesInfo::Info info;
        PackState state;
    };
    // All groups of a manifest, in its order. `shipped` are stored names.
    static std::vector<ResourcesPack> AllOf(const ResourceFilesInfo& manifest, const std::set<std::string>& shipped,
                                            const Folders& folders);

    const std::string& Name() const { return name_; }
    ResourceCategory Category() const { return category_; }
    PackState State() const;
    int64_t SizeOf(PackState state) const;  // of its files in that state, in bytes
    const std::vector<File>& Files() const { return files_; }

    void UpdateStateAfterDownload(const Folders& folders);
    // On any thread. What was installed already stays so. An error is a sentence; another call goes on from there.
    std::expected<void, std::string> Install(const Folders& folders);

  private:
    std::string name_;
    ResourceCategory category_ = ResourceCategory::Base;
    std::vector<File> files_;
};

}  // namespace DeduzUrazod
