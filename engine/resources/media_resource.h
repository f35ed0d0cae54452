// Loaded sounds and films. What was loaded for a key is a group of them: all that its list names, or a single one.
//     const auto bells = manager->GetResource<AudioResourceGroup>("bells");     // bells->Items()
//     const auto bell = manager->GetResource<AudioResource>("bells:small");     // by itself, or in its group
#pragma once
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

    void SetLoadTimes(double began, double ended) { began_ = began, ended_ = ended; }

  private:
    ResourceType type_;
    std::string name_;
    bool isAsync_;
    double began_ = 0, ended_ = 0;
};

class MediaResourceGroup : public CountedResource {
  public:
    const std::vector<std::shared_ptr<MediaResource>>& Items() const { return items_; }
    std::shared_ptr<MediaResource> Find(const std::string& name) const;  // written exactly so

    // For the manager: how many there are to be read, and reading one. Nothing, with an error line, for a group without a
    // place.
    std::optional<size_t> FindParts(LogLevel level);
    void Take(size_t part, LogLevel level);
    // Which file a thread should read before one is taken. Empty for small ones.
    std::string LargeFileOf(size_t part) const { return LargeFile(folder_ + names_[part]); }

  protected:
    MediaResourceGroup(ResourceType type, CompositeKey key, const char* list)
        : CountedResource(type, std::move(key)), list_(list) {}
    // Null for one that isn't there or can't be read.
    virtual std::shared_ptr<MediaResource> Read(const std::string& folder, const std::string& name, LogLevel level) = 0;
    virtual std::string LargeFile(const std::string& /*path*/) const { return {}; }

  private:
    const char* list_;  // its file
    std::string folder_;
    std::vector<std::string> names_;
    std::vector<std::shared_ptr<MediaResource>> items_;
};

}  // namespace DeduzUrazod
