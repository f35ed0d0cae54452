// Loads groups of pictures, and single pictures, whose keys are converted to lower case. An entry exists from the
// beginning of its load, so that further recipients only need to be added.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/resources/counted_manager.h"
#include "platform/render/sprites.h"

namespace DeduzUrazod {

class GraphResource;

class PictureManager final : public CountedManager {
  public:
    explicit PictureManager(const ResourceKind& kind) : CountedManager(kind) {}

    bool LoadResource(const std::string& key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;
    Task<> LoadResourceAsync(std::string key, Ref<Owner> recipient, bool forceLoad, LogLevel level) override;
    void SubscribeToResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) override;
    void UnsubscribeFromResourceLoadEnd(const std::string& key, const Action<const std::string&>& action) override;

  protected:
    std::shared_ptr<IResource> Find(const std::string& key, bool isGroup, LogLevel level) const override;
    void LogMissing(const std::string& key, LogLevel level) const override;
    void LogUnloaded(const std::string& key, LogLevel level) const override;

  private:
    using Resource = std::shared_ptr<GraphResource>;

    bool IsSingle() const { return kind_.type == ResourceType::Sprite; }
    const char* What() const { return IsSingle() ? "Sprite" : "Sprites group"; }
    // Adds the recipient to the resource, which is created if necessary. Returns null if the key is invalid.
    Resource AddRecipient(const std::string& key, const Ref<Owner>& recipient, bool forceLoad, LogLevel level,
                          bool& isNew);
    Task<> LoadParts(Resource resource, LogLevel level);
    struct Progress;
    static gfx::SpriteState Step(GraphResource& resource, Progress& progress);
    bool Finish(const Resource& resource, LogLevel level);
    void NotifyLoaded(const GraphResource& resource, LogLevel level);

    std::map<std::string, Events::TavroEvent<const std::string&>> loadEnds_;
};

}  // namespace DeduzUrazod
