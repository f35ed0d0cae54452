/*
 * Turns the calls of the scenes manager into lifecycle hooks, each time the C++ one first and then
 * the function of the scene's script. Two flags, `isShown_` and `inFocus_`, decide whether a call
 * changes anything, so repeated calls don't run the hooks again. Focus can only be gained or lost
 * while the scene is shown. The entry count is read when the scene is initialised and written at
 * each activation.
 */
#include "engine/scenes/scene_base.h"

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/core/text_utils.h"
#include "engine/database/data_access.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scripting/lua_script_helper.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

float SceneBase::GetViewportAspectRatio() const { return AppGlobal::ScreenAspectRatio(); }
std::shared_ptr<IScenesManager> SceneBase::ScenesManager() const { return Container::Get<IScenesManager>(); }

void SceneBase::OrderedInit() {
    // Stored per chapter and scene under the same key that Activate() writes.
    entryCount_ = DataAccess::SceneValueGetAs<int>(CurChapterName(), SceneName(), "entryCount");
    for (IRequireSceneInstance* component : Host().GetAllInChildren<IRequireSceneInstance>()) {
        component->SetSceneInstance(*this);
    }
}

void SceneBase::Initialize() {
    OnInit();
    CallScriptHook("extern_OnInit");
}

void SceneBase::Activate() {
    if (isShown_) return;
    // Set before the hooks, which therefore see the scene as active and in focus.
    isShown_ = inFocus_ = true;
    OnActivate();
    CallScriptHook("extern_OnActivate");
    // Counted after the hooks: on the first visit they still read 0 from EntryCount(), and 1 is
    // stored afterwards.
    DataAccess::SceneValueSet(CurChapterName(), SceneName(), "entryCount", ++entryCount_);
    // A hook above may have taken the focus away or left the scene. Focus is then not announced.
    if (!inFocus_) return;
    OnFocusGained();
    CallScriptHook("extern_OnFocus");
}

void SceneBase::Deactivate() {
    // Has to come first, as LoseFocus() does nothing once `isShown_` is false.
    LoseFocus();
    if (!std::exchange(isShown_, false)) return;
    OnDeactivate();
    CallScriptHook("extern_OnDeactivate");
}

void SceneBase::GainFocus() {
    // A hidden scene returns before the exchange, so its `inFocus_` isn't touched.
    if (!isShown_ || std::exchange(inFocus_, true)) return;
    OnFocusGained();
    CallScriptHook("extern_OnFocus");
}

void SceneBase::LoseFocus() {
    if (!isShown_ || !std::exchange(inFocus_, false)) return;
    OnFocusLost();
    CallScriptHook("extern_OnFocusLost");
}

void SceneBase::NotifyBeforeFadeIn() {
    BeforeFadeIn();
    CallScriptHook("extern_BeforeFadeIn");
}

void SceneBase::NotifyAfterFadeOut() {
    AfterFadeOut();
    CallScriptHook("extern_AfterFadeOut");
}

void SceneBase::OnUpdate() {
    OnSceneUpdate();
    CallUpdateHook();
}

void SceneBase::Log(const std::string& message, LogKind kind) const {
    const std::string text = fmt::format("{} '{}': {}", ShortName(GetType()), SceneName(), message);
    switch (kind) {
        case LogKind::Log: return LogInfo(this, text);
        case LogKind::Warning: return LogWarning(this, text);
        // Also takes any value outside the enumeration, which is logged as an error.
        default: return LogError(this, text);
    }
}

void SceneBase::Describe() {
    Enumeration<LogKind> kind("Game.LogType");
    kind.value("Error", LogKind::Error);
    kind.value("Warning", LogKind::Warning);
    kind.value("Log", LogKind::Log);

    Class<SceneBase> c("DeduzUrazod.SceneBase");
    c.bases<Component>();
    // Arguments fill the message's placeholders.
    c.method("Log", +[](const SceneBase& scene, const std::string& message, std::optional<LogKind> kind,
                        const std::optional<std::vector<Value>>& arguments) {
        // Without arguments, the message isn't formatted, so braces in it stay as they are.
        scene.Log(arguments ? TextUtils::FArgs(message, *arguments) : message, kind.value_or(LogKind::Log));
    });
    c.property("SceneName", &SceneBase::SceneName);
    c.property("Active", &SceneBase::Active);
    c.property("InFocus", &SceneBase::InFocus);
    c.property("EntryCount", &SceneBase::EntryCount);
    c.property("ScenesManager", &SceneBase::ScenesManager);
    c.property("ChaptersManager", +[](SceneBase&) { return Container::Get<IChaptersManager>(); });
    c.property("ViewportAspectRatio", &SceneBase::GetViewportAspectRatio);
    // These names run the whole transition with its checks and script calls, not just the C++
    // hook.
    c.method("OnActivateBase", &SceneBase::Activate);
    c.method("OnDeactivateBase", &SceneBase::Deactivate);
    c.method("OnFocusBase", &SceneBase::GainFocus);
    c.method("OnFocusLostBase", &SceneBase::LoseFocus);
}

}  // namespace DeduzUrazod
