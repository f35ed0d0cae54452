#include "engine/resources/counted_manager.h"
#include "engine/resources/graph_resource.h"
#include "engine/resources/sounds/audio_resource.h"
#include "engine/resources/videos/video_resource.h"

namespace DeduzUrazod {
namespace {

template <class T>
std::shared_ptr<CountedResource> New(ResourceType type, CompositeKey key) {
    return std::make_shared<T>(type, std::move(key));
}

using enum ResourceKind::Habits;
constexpr ResourceKind kinds[] = {
    {ResourceType::Anim, "GraphAnimResManager", Group, New<GraphResource>},
    {ResourceType::SceneSprite, "GraphSceneResManager", Group, New<GraphResource>},
    {ResourceType::UISprite, "GraphUiResManager", Group, New<GraphResource>},
    {ResourceType::Sprite, "GraphSpriteResManager", Single, New<GraphResource>},
    {ResourceType::Video, "VideoResManager", Media, New<VideoResource>},
    {ResourceType::Audio, "AudioResManager", Media, New<AudioResource>},
    {ResourceType::ParticleSprite, "GraphParticleSystemManager", Group, New<GraphResource>},
};

}  // namespace

IResManager* ResManagerProvider::Get(ResourceType type) {
    const auto found = std::ranges::find(kinds, type, &ResourceKind::type);
    if (found != std::end(kinds)) return GetAll()[found - kinds];
    LogManager::GetLogger("ResManagerProvider")
        .ErrorFormat("Resource manager for ResourceType \"{0}\" not found.", NameOf(type));
    return nullptr;
}

std::span<IResManager* const> ResManagerProvider::GetAll() {
    static const auto& managers = *[] {
        auto* all = new std::vector<std::shared_ptr<CountedManager>>;
        for (const ResourceKind& kind : kinds) all->push_back(Make<CountedManager>(kind));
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
