/*
 * Runs a scene together with its Lua script. OnInit loads the completion count and the items, then
 * the script; after that, operations such as resetting, solving and pausing do their C++ part
 * first and call the matching script function second. Questions about scaling and panning go to
 * the script, with a default if it gives no answer. Animations share one handler on the host
 * object, which is created on demand and cancelled on deactivation.
 */
#include "engine/scenes/location_scene.h"

#include "engine/core/container.h"
#include "engine/database/data_access.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/particles_group.h"
#include "engine/texts/locale_manager.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// Used for both reading and writing, so changing it would lose the counts already stored.
constexpr const char* completionCount = "completion_count";

}  // namespace

template <class T>
T LocationScene::CallScriptHookOr(std::string_view function, T fallback) const {
    // A separate result is needed because CallFunction tells whether there was an answer: a script
    // returning false must not be replaced by a fallback of true.
    T answer{};
    return script_.CallFunction(function, Into(answer)) ? answer : fallback;
}

std::string LocationScene::GetLuaScriptPath() const {
    // OnInit asks for the path once, so the chapter loaded at that moment decides which script the
    // scene gets.
    const auto chapters = Container::Get<IChaptersManager>();
    return fmt::format("{}/{}.lua", chapters->IsChapterLoaded() ? chapters->CurLuaScriptsPath() : "scenes",
                       SceneName());
}

void LocationScene::OnInit() {
    // A stored count of 2 becomes 3, both here and in the database, at the next Complete().
    completionCount_ = DataAccess::SceneValueGetAs<int>({}, SceneName(), completionCount);
    // Comes before the script is loaded, so the script finds the items with their stored flags
    // already applied.
    InitializeItems();
    const std::string path = GetLuaScriptPath();
    if (Container::Get<ILuaFileSystem>()->FileExists(path)) script_.LoadScript(path, this);
}

void LocationScene::OnActivate() {
    CamFittedScene::OnActivate();
    // Repeated at every activation, as the counterpart of CancelAll in OnDeactivate.
    Movements().RegisterAll(Host());
}

void LocationScene::OnDeactivate() { Movements().CancelAll(); }

void LocationScene::OnEnding() {
    CamFittedScene::OnEnding();
    // Has to precede Dispose, after which the script could no longer be called.
    CallScriptHook("extern_OnDestroy");
    script_.Dispose();
}

void LocationScene::CallScriptHook(std::string_view function) { script_.CallFunction(function); }

// --- Animations and effects

AnimationHandler& LocationScene::Movements() const {
    // Prefers a handler already present on the host and adds one only if there is none. The result
    // is cached, which is why movements_ is mutable.
    if (!movements_) movements_ = Host().Get<AnimationHandler>();
    if (!movements_) movements_ = &Host().Add<AnimationHandler>();
    return *movements_;
}

ParticlesGroup& LocationScene::Particles() const {
    if (auto* group = Host().Get<ParticlesGroup>()) return *group;
    auto& group = Host().Add<ParticlesGroup>();
    // Only a group created here is given the scene's handler; one already on the host is returned
    // as it is.
    group.Movements = &Movements();
    return group;
}

void LocationScene::SetAnimationPause(bool isPaused) {
    if (isPaused)
        Movements().PauseAll();
    else
        Movements().ResumeAll();
    script_.CallFunction("extern_SetAnimationPause", isPaused);
}

// --- Completing, resetting and solving

void LocationScene::Complete() { DataAccess::SceneValueSet({}, SceneName(), completionCount, ++completionCount_); }

void LocationScene::MarkCompleted() {
    // Independent of Complete(): completionCount_ doesn't change, and without a chapter nothing is
    // recorded.
    if (const Ref<IChapter> chapter = Container::Get<IChaptersManager>()->CurChapter())
        return chapter->MarkSceneCompleted(SceneName());
    LogWarning(this, "LocationScene: Scene '{}' can't be marked as completed because no any loaded chapter!",
               SceneName());
}

void LocationScene::ResetState() {
    // The items are reset first, so the script can adjust them afterwards. Without an items
    // collection only the script does anything by default.
    OnResetState();
    CallScriptHook("extern_ResetState");
}

void LocationScene::Solve() {
    OnSolve();
    CallScriptHook("extern_Solve");
}

void LocationScene::OnMessage(const std::string& message, const std::optional<std::string>& value) {
    // A failure is only logged. LocationMessageDispatcher doesn't keep the message for another
    // attempt, so a script that expects messages must define this function.
    if (script_.CallFunction("extern_OnMessage", message, value)) return;
    Log(fmt::format("Message ({}, {}) isn't sent because couldn't execute 'extern_OnMessage' function!", message,
                    value.value_or("")),
        LogKind::Error);
}

// --- Panning and zooming

float LocationScene::ScaleMax() const {
    // The script is asked at each call, so its answer may change while the scene runs.
    return CallScriptHookOr("extern_GetMaxSceneScale", CamFittedScene::ScaleMax());
}
bool LocationScene::CutByVisibleArea() const { return CallScriptHookOr("extern_IsCutByVisibleArea", false); }
bool LocationScene::IsSceneDragEnabled() const { return CallScriptHookOr("extern_IsSceneDragEnabled", true); }

void LocationScene::Describe() {
    Class<LocationScene> c("DeduzUrazod.LocationScene");
    c.bases<CamFittedScene>();
    c.property("LuaHelper", &LocationScene::Script);
    c.property("AnimationHandler", &LocationScene::Movements);
    c.property("ParticlesGroup", &LocationScene::Particles);
    c.property("CompletionCount", &LocationScene::CompletionCount);
    c.method("Complete", &LocationScene::Complete);
    c.method("MarkCompleted", &LocationScene::MarkCompleted);
    c.method("ResetState", &LocationScene::ResetState);
    c.method("Solve", &LocationScene::Solve);
    c.method("SetAnimationPause", &LocationScene::SetAnimationPause);
    // Looks up the text group named like the scene; nil for scripts when there is no
    // LocaleManager.
    c.property("Locale", +[](LocationScene& s) {
        auto* texts = LocaleManager::Instance();
        return texts ? texts->GetGroup(s.SceneName()) : nullptr;
    });
    // Receives the same `c`, so whatever it adds belongs to the same script class.
    DescribeCommands(c);
}

}  // namespace DeduzUrazod
