// Loaded sounds: those of a group, or a single one.
#pragma once
#include "engine/resources/counted_resource.h"
#include "platform/audio/audio.h"

namespace DeduzUrazod {

class AudioResource final : public CountedResource {
  public:
    AudioResource(ResourceType type, CompositeKey key) : CountedResource(type, std::move(key)) {}

    size_t FindParts(LogLevel level) override;
    void Take(size_t part) override;
    bool HasAny() const override { return !clips_.empty(); }

  private:
    std::vector<std::string> names_;
    std::vector<std::shared_ptr<const audio::Clip>> clips_;
};

}  // namespace DeduzUrazod
