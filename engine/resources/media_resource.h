// Loaded sounds and videos. Each key yields a group: everything in the group's list file, or a single item.
//     const auto bells = manager->GetResource<AudioResourceGroup>("bells");     // bells->Items()
//     const auto bell = manager->GetResource<AudioResource>("bells:small");     // by itself, or in its group
#pragma once
#include <cstddef>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/resources/counted_resource.h"

namespace DeduzUrazod {

class MediaResourceGroup;

class MediaResource : public IResource {
  public:
    MediaResource(const MediaResourceGroup& group, std::string name);

    ResourceType Type() const override { return type_; }
    const std::string& Key() const override { return name_; }  // without its group
    bool Loaded() const override { return true; }
    bool AsyncMode() const override { return isAsync_; }
    double LoadStartTime() const override { return began_; }
    double LoadEndTime() const override { return ended_; }

    void SetLoadTimes(double began, double ended) {
        began_ = began;
        ended_ = ended;
    }

  private:
    ResourceType type_;
    std::string name_;
    bool isAsync_;
    double began_ = 0, ended_ = 0;
};

class MediaResourceGroup : public CountedResource {
  public:
    const std::vector<std::shared_ptr<MediaResource>>& Items() const { return items_; }
    std::shared_ptr<MediaResource> Find(const std::string& name) const;  // case-sensitive

    // For the manager: FindParts() returns the number of files, Take() reads one of them. If the content has no such
    // group, FindParts() logs an error and returns nullopt.
    std::optional<size_t> FindParts(LogLevel level);
    void Take(size_t part, LogLevel level);
    // The file that a background thread should read before Take(). Empty for small files.
    std::string LargeFileOf(size_t part) const { return LargeFile(folder_ + names_[part]); }

  protected:
    MediaResourceGroup(ResourceType type, CompositeKey key, const char* list)
        : CountedResource(type, std::move(key)), list_(list) {}
    // Returns null if the file is missing or can't be read.
    virtual std::shared_ptr<MediaResource> Read(const std::string& folder, const std::string& name, LogLevel level) = 0;
    virtual std::string LargeFile(const std::string& /*path*/) const { return {}; }

  private:
    const char* list_;  // name of the list file
    std::string folder_;
    std::vector<std::string> names_;
    std::vector<std::shared_ptr<MediaResource>> items_;
};

}  // namespace DeduzUrazod
