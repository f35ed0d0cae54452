// Loaded films: those of a group, or a single one. They lie in memory as they are stored; players decode them.
#pragma once
#include "engine/resources/media_resource.h"

namespace DeduzUrazod {

struct VideoFile {
    std::string name;                          // without its group
    std::shared_ptr<const std::string> bytes;  // who plays it holds it, whatever is unloaded
    float ppu = 1;                             // pixels per unit
};

class VideoResource final : public MediaResource {
  public:
    VideoResource(ResourceType type, CompositeKey key) : MediaResource(type, std::move(key), ".ogv.bytes") {}
    bool HasAny() const override { return !files_.empty(); }

    // "group:name", loaded by itself or with its group. Null, with an error line, when it isn't.
    static const VideoFile* Find(const std::string& key);

  protected:
    void Clear() override { files_.clear(); }
    void Take(const CompositeKey& name) override;

  private:
    std::vector<VideoFile> files_;
};

}  // namespace DeduzUrazod
