#include "engine/effects/effect_kinds.h"
#include "engine/effects/shader_effects.h"
#include "engine/effects/tavro_sprite.h"
#include "engine/logging/logger.h"
#include "engine/resources/load_task.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

void DescribeEngineEffects() {
    Enumeration<ResourceType> type("DeduzUrazod.ResourceType");
    type.value("Anim", ResourceType::Anim);
    type.value("UISprite", ResourceType::UISprite);
    type.value("SceneSprite", ResourceType::SceneSprite);
    type.value("Sprite", ResourceType::Sprite);
    type.value("Video", ResourceType::Video);
    type.value("Audio", ResourceType::Audio);
    type.value("ParticleSprite", ResourceType::ParticleSprite);
    Enumeration<LogLevel> level("DeduzUrazod.LogLevel");
    level.value("Info", LogLevel::Info);
    level.value("Warning", LogLevel::Warning);
    level.value("Error", LogLevel::Error);
    level.value("Mute", LogLevel::Mute);
    // Loads what no template names: ResourceLoadTask(ResourceType.Audio, "night", this):Load()
    Class<ResourceLoadTask> task("DeduzUrazod.ResourceLoadTask");
    task.constructor<ResourceType, std::string, Ref<Owner>>();
    task.property("ResourceKey", &ResourceLoadTask::ResourceKey);
    using Level = std::optional<LogLevel>;
    task.method("Load", +[](ResourceLoadTask& self, Level logLevel) { self.Load(logLevel.value_or(LogLevel::Info)); });
    task.method("LoadAsync", +[](ResourceLoadTask& self, Level logLevel) {
        return self.LoadAsync(logLevel.value_or(LogLevel::Info));
    });
    task.method("UnloadResource", +[](ResourceLoadTask& self, Level logLevel) {
        self.UnloadResource(logLevel.value_or(LogLevel::Info));
    });
    ShaderEffects::Describe();
    ShaderEffectsUI::Describe();
    DescribeEffectKinds();
    TavroAbstractSprite::Describe();
}
