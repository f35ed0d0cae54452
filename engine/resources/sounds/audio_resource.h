// Loaded sounds: those of a group, or a single one.
#pragma once
#include "engine/resources/media_resource.h"
#include "platform/audio/audio.h"

namespace DeduzUrazod {

class AudioResource final : public MediaResource {
  public:
    AudioResource(ResourceType type, CompositeKey key) : MediaResource(type, std::move(key), ".ogg") {}
    bool HasAny() const override { return !clips_.empty(); }

  protected:
    void Clear() override { clips_.clear(); }
    void Take(const CompositeKey& name) override {
        if (auto clip = audio::FindClip(name.FullKey())) clips_.push_back(std::move(clip));
    }

  private:
    std::vector<std::shared_ptr<const audio::Clip>> clips_;
};

}  // namespace DeduzUrazod
