// Loaded videos, individually or as a group. They are kept in memory in compressed form; players decode them.
#pragma once
#include <memory>
#include <string>
#include <utility>

#include "engine/resources/media_resource.h"

namespace DeduzUrazod {

class VideoResource final : public MediaResource {
  public:
    using Bytes = std::shared_ptr<const std::string>;

    VideoResource(const MediaResourceGroup& group, std::string name, Bytes bytes, float ppu)
        : MediaResource(group, std::move(name)), bytes_(std::move(bytes)), ppu_(ppu) {}
    const Bytes& RawData() const { return bytes_; }  // players hold it, even if it is unloaded meanwhile
    float Ppu() const { return ppu_; }               // pixels per unit

  private:
    Bytes bytes_;
    float ppu_;
};

class VideoResourceGroup final : public MediaResourceGroup {
  public:
    explicit VideoResourceGroup(CompositeKey key)
        : MediaResourceGroup(ResourceType::Video, std::move(key), "list.txt") {}

  protected:
    std::shared_ptr<MediaResource> Read(const std::string& folder, const std::string& name, LogLevel level) override;
    // Returns "story@2x.ogv.bytes" for large screens if there is such a file, otherwise "story.ogv.bytes".
    std::string LargeFile(const std::string& path) const override;
};

}  // namespace DeduzUrazod
