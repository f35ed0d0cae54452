// A group of content files, and which of them are already installed, or downloaded but not yet installed.
#pragma once
#include <cstdint>
#include <expected>
#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "platform/content/manifest.h"

namespace DeduzUrazod {

enum class PackState { ReadyToDownload = 0, ReadyToInstall = 1, UpToDate = 2 };

class ResourcesPack {
  public:
    struct Folders {
        std::filesystem::path updates;    // downloaded files, under their stored names
        std::filesystem::path installed;  // the files that the game uses
    };
    struct File {
        ResourceFilesInfo::Info info;
        PackState state;
    };
    // Returns all groups of a manifest, in its order. `shipped` contains stored names.
    static std::vector<ResourcesPack> AllOf(const ResourceFilesInfo& manifest,
                                            const std::set<std::string, LessIgnoringCase>& shipped,
                                            const Folders& folders);

    const std::string& Name() const { return name_; }
    ResourceCategory Category() const { return category_; }
    PackState State() const;
    int64_t SizeOf(PackState state) const;  // total bytes of its files in that state
    const std::vector<File>& Files() const { return files_; }

    void UpdateStateAfterDownload(const Folders& folders);
    // Installs the downloaded files. Callable on any thread. Returns an error message on failure; another call
    // continues from there.
    std::expected<void, std::string> Install(const Folders& folders);

  private:
    std::string name_;
    ResourceCategory category_ = ResourceCategory::Base;
    std::vector<File> files_;
};

}  // namespace DeduzUrazod
