// Loaded sounds, individually or as a group. A player holds the sound that it plays, even if it is unloaded meanwhile.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/resources/media_resource.h"
#include "platform/audio/audio.h"

namespace DeduzUrazod {

class AudioResource final : public MediaResource {
  public:
    AudioResource(const MediaResourceGroup& group, std::string name, std::shared_ptr<const audio::Clip> clip)
        : MediaResource(group, std::move(name)), clip_(std::move(clip)) {}
    const std::shared_ptr<const audio::Clip>& Clip() const { return clip_; }

    // `key` is "group:name". Logs an error and returns null if the sound isn't loaded.
    static std::shared_ptr<const audio::Clip> FindClip(std::string_view key);

  private:
    std::shared_ptr<const audio::Clip> clip_;
};

class AudioResourceGroup final : public MediaResourceGroup {
  public:
    explicit AudioResourceGroup(CompositeKey key)
        : MediaResourceGroup(ResourceType::Audio, std::move(key), "audiolist.txt") {}

  protected:
    std::shared_ptr<MediaResource> Read(const std::string& folder, const std::string& name, LogLevel level) override;
};

}  // namespace DeduzUrazod
