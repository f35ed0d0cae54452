#include "engine/scenes/location_scene.h"

#include "engine/core/container.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

std::string LocationScene::GetLuaScriptPath() const { return fmt::format("scenes/{}.lua", SceneName()); }

void LocationScene::OnInit() {
    Movements();
    const std::string path = GetLuaScriptPath();
    std::shared_ptr<ILuaFileSystem> files;
    if (Container::TryGet(files) && files->FileExists(path)) script_.LoadScript(path, this);
}

AnimationHandler& LocationScene::Movements() {
    if (!movements_) movements_ = &Host().Add<AnimationHandler>();
    return *movements_;
}

void LocationScene::OnDeactivate() { Movements().CancelAll(); }

void LocationScene::OnDestroyed() {
    TellScript("extern_OnDestroy");
    script_.Dispose();
}

void LocationScene::TellScript(std::string_view function) { script_.CallCachedFunction(function); }

void LocationScene::SetAnimationPause(bool isPaused) {
    isPaused ? Movements().PauseAll() : Movements().ResumeAll();
    script_.CallCachedFunction("extern_SetAnimationPause", isPaused);
}

void LocationScene::OnMessage(const std::string& message, const std::optional<std::string>& value) {
    if (script_.CallCachedFunction("extern_OnMessage", message, value)) return;
    LogError(fmt::format("Message ({}, {}) isn't sent because couldn't execute 'extern_OnMessage' function!", message,
                         value.value_or("")),
             this);
}

void LocationScene::Describe() {
    Class<LocationScene> c("DeduzUrazod.LocationScene");
    c.bases<SceneBase>();
    c.property("AnimationHandler", &LocationScene::Movements);
    c.method("SetAnimationPause", &LocationScene::SetAnimationPause);
}

}  // namespace DeduzUrazod
