/*
 * Creates one manager for each row of the table at the first request and hands out plain pointers
 * to them. Managers and views keep the order of the rows, so Get() can use a row's position as the
 * index. Neither list is ever deleted, so the pointers stay valid until the process ends.
 */
#include "engine/resources/media_manager.h"
#include "engine/resources/picture_manager.h"
#include "engine/resources/sounds/audio_resource.h"
#include "engine/resources/videos/video_resource.h"

namespace DeduzUrazod {
namespace {

// Gives MediaManager a plain function to create its groups with, so that one class serves both
// sounds and videos.
template <class T>
MediaManager::Group New(CompositeKey key) {
    return std::make_shared<T>(std::move(key));
}

using enum ResourceType;
constexpr ResourceKind kinds[] = {
    {.type = Anim, .logName = "GraphAnimResManager"},
    {.type = SceneSprite, .logName = "GraphSceneResManager"},
    {.type = UISprite, .logName = "GraphUiResManager"},
    {.type = Sprite, .logName = "GraphSpriteResManager", .allowsNullRecipient = false, .keysOf = SceneSprite},
    {.type = Video, .logName = "VideoResManager", .allowsNullRecipient = false, .ignoresUnknownRecipients = true},
    {.type = Audio, .logName = "AudioResManager", .ignoresUnknownRecipients = true},
    {.type = ParticleSprite, .logName = "GraphParticleSystemManager"},
};

std::shared_ptr<CountedManager> Made(const ResourceKind& kind) {
    if (kind.type == Video) return Make<MediaManager>(kind, New<VideoResourceGroup>);
    if (kind.type == Audio) return Make<MediaManager>(kind, New<AudioResourceGroup>);
    // Any type not named above gets a PictureManager, including one newly added to the table.
    return Make<PictureManager>(kind);
}

}  // namespace

IResManager* ResManagerProvider::Get(ResourceType type) {
    const auto found = std::ranges::find(kinds, type, &ResourceKind::type);
    // Sprite is in the fourth row, so its manager is at index 3.
    if (found != std::end(kinds)) return GetAll()[found - kinds];
    LogManager::GetLogger("ResManagerProvider")
        .Error("Resource manager for ResourceType \"{}\" not found.", NameOf(type));
    return nullptr;
}

std::span<IResManager* const> ResManagerProvider::GetAll() {
    static const auto& managers = *[] {
        auto* all = new std::vector<std::shared_ptr<CountedManager>>;
        for (const ResourceKind& kind : kinds) all->push_back(Made(kind));
        return all;
    }();
    static const auto& views = *[] {
        auto* all = new std::vector<IResManager*>;
        for (const auto& manager : managers) all->push_back(manager.get());
        return all;
    }();
    return views;
}

}  // namespace DeduzUrazod
