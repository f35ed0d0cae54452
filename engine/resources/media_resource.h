// Loaded sounds or films: those of a group, or a single one.
#pragma once
#include "engine/resources/counted_resource.h"

namespace DeduzUrazod {

class MediaResource : public CountedResource {
  public:
    // Where the files of a group lie.
    static std::string FolderOf(ResourceType type, std::string_view group);

    size_t FindParts(LogLevel level) override;
    void Take(size_t part) override { Take(CompositeKey(GetKey().GroupName(), names_[part])); }

  protected:
    MediaResource(ResourceType type, CompositeKey key, std::string_view ending)
        : CountedResource(type, std::move(key)), ending_(ending) {}
    virtual void Clear() = 0;
    virtual void Take(const CompositeKey& name) = 0;

  private:
    const std::string_view ending_;  // of its files
    std::vector<std::string> names_;
};

}  // namespace DeduzUrazod
