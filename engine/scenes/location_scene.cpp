#include "engine/scenes/location_scene.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/resources/sounds/players.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/particles_group.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

constexpr const char* completionCount = "completion_count";

Ref<SceneItemAbstract> FindItem(const LocationScene& scene, const std::string& name) {
    return scene.Items() ? scene.Items()->TryGet(name) : nullptr;
}

}  // namespace

template <class T>
T LocationScene::Ask(std::string_view function, T otherwise) const {
    T answer{};
    return script_.CallCachedFunction(function, Into(answer)) ? answer : otherwise;
}

std::string LocationScene::GetLuaScriptPath() const { return fmt::format("scenes/{}.lua", SceneName()); }

void LocationScene::OnInit() {
    completionCount_ = DataAccess::SceneValueGet({}, SceneName(), completionCount, 0).To<int>();
    BeginWithItems();
    const std::string path = GetLuaScriptPath();
    std::shared_ptr<ILuaFileSystem> files;
    if (Container::TryGet(files) && files->FileExists(path)) script_.LoadScript(path, this);
}

void LocationScene::OnActivate() {
    CamFittedScene::OnActivate();
    Movements().RegisterAll(Host());
}

void LocationScene::OnDeactivate() { Movements().CancelAll(); }

void LocationScene::OnEnding() {
    CamFittedScene::OnEnding();
    TellScript("extern_OnDestroy");
    script_.Dispose();
}

void LocationScene::TellScript(std::string_view function) { script_.CallCachedFunction(function); }

// --- Movements

AnimationHandler& LocationScene::Movements() const {
    if (!movements_) movements_ = Host().Get<AnimationHandler>();
    if (!movements_) movements_ = &Host().Add<AnimationHandler>();
    return *movements_;
}

ParticlesGroup& LocationScene::Particles() const {
    auto* group = Host().Get<ParticlesGroup>();
    return group ? *group : Host().Add<ParticlesGroup>();
}

void LocationScene::SetAnimationPause(bool isPaused) {
    isPaused ? Movements().PauseAll() : Movements().ResumeAll();
    script_.CallCachedFunction("extern_SetAnimationPause", isPaused);
}

// --- What the player has done here

void LocationScene::Complete() { DataAccess::SceneValueSet({}, SceneName(), completionCount, ++completionCount_); }

void LocationScene::ResetState() {
    OnResetState();
    TellScript("extern_ResetState");
}

void LocationScene::Solve() {
    OnSolve();
    TellScript("extern_Solve");
}

void LocationScene::OnMessage(const std::string& message, const std::optional<std::string>& value) {
    if (script_.CallCachedFunction("extern_OnMessage", message, value)) return;
    LogError(fmt::format("Message ({}, {}) isn't sent because couldn't execute 'extern_OnMessage' function!", message,
                         value.value_or("")),
             this);
}

// --- The camera

float LocationScene::ScaleMax() const { return Ask("extern_GetMaxSceneScale", CamFittedScene::ScaleMax()); }
bool LocationScene::CutByVisibleArea() const { return Ask("extern_IsCutByVisibleArea", false); }
bool LocationScene::IsSceneDragEnabled() const { return Ask("extern_IsSceneDragEnabled", true); }

void LocationScene::Describe() {
    Class<LocationScene> c("DeduzUrazod.LocationScene");
    c.bases<CamFittedScene>();
    c.property("AnimationHandler", &LocationScene::Movements);
    c.property("ParticlesGroup", &LocationScene::Particles);
    c.property("CompletionCount", &LocationScene::CompletionCount);
    c.method("Complete", &LocationScene::Complete);
    c.method("ResetState", &LocationScene::ResetState);
    c.method("Solve", &LocationScene::Solve);
    c.method("SetAnimationPause", &LocationScene::SetAnimationPause);
    c.property("SceneItemsCollection", +[](LocationScene& s) { return Ref<SceneItemsCollection>(s.Items()); });
    c.method("SetItemTopOrder", &LocationScene::SetItemTopOrder);
    c.method("BringItemToFront", &LocationScene::BringItemToFront);
    c.method("BringItemToDefault", &LocationScene::BringItemToDefault);
    // An item that isn't there is passed over.
    c.method("GetItem", +[](LocationScene& s, const std::string& name) { return FindItem(s, name); });
    c.method(
        "HideItem", +[](LocationScene& s, const std::string& name) {
            if (const auto item = FindItem(s, name)) item->Hide();
        });
    c.method(
        "ShowItem", +[](LocationScene& s, const std::string& name) {
            if (const auto item = FindItem(s, name)) item->Show();
        });
    c.method(
        "SetItemActive", +[](LocationScene& s, const std::string& name, bool isActive) {
            if (const auto item = FindItem(s, name)) item->SetShown(isActive);
        });
    c.method(
        "SoundPlay", +[](LocationScene& s, const std::string& sound) {
            if (auto* player = Audio::SoundPlayer::Instance()) player->Play(s.SceneName() + ":" + sound);
        });
    c.method(
        "SoundStop", +[](LocationScene& s, const std::string& sound, std::optional<bool> fade) {
            if (auto* player = Audio::SoundPlayer::Instance())
                player->Stop(s.SceneName() + ":" + sound, fade.value_or(false));
        });
}

}  // namespace DeduzUrazod
