#include "game/tutorial/tutorial.h"

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/logging/logger.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/texts/locale_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/tutorial/tutorial_popup.h"
#include "platform/base/frame.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"
#include "platform/ui/pointers.h"

namespace Game {

static const VortaLog log = LogManager::GetLogger("Tutorial");

static std::vector<std::string> ReadCompleted() {
    return DataRequesterLocal::Connection()
        .ReadColumn<std::string>("SELECT name FROM tutorial")
        .value_or(std::vector<std::string>());
}
static void StoreCompleted(const std::string& name) {
    DataRequesterLocal::ExecuteQuery(db::Query("INSERT OR IGNORE INTO tutorial VALUES({0})", name));
}

Tutorial::Tutorial() {
    texts_ = LocaleManager::Instance()->GetGroup("tutorial");
    for (const std::string& name : ReadCompleted()) completed_.insert(name);
    if (!script_.LoadScript("_configs/tutorial_config.lua", this)) log.Error("Can't load lua settings file");
    TheInput().OnTouch.Add(*this, &Tutorial::OnTouch);
    Container::Get<IScenesManager>()->OnSceneDeactivated.Add(*this, &Tutorial::OnSceneDeactivated);
}

void Tutorial::Dispose() {
    Discard();
    script_.Dispose();
}

void Tutorial::SetCompleted(const std::string& name) {
    if (!completed_.insert(name).second) return;
    StoreCompleted(name);
    SendAfterCommit(AnalyticsEvent("tutorial").AddAttribute("entity_name", name));
    if (name == "*") Close();
}

// --- The current step

void Tutorial::Show(const std::string& name, const Action<>& onClose) {
    if (current_) {
        return log.Error("Another tutorial \"{}\" is active. Try show \"{}\".", current_->Name(), name);
    }
    if (!movements_) {
        Object* layer = Container::Get<IWindowsManager>()->Layer();
        movements_ = &Object::Make("tutorial", layer).Add<AnimationHandler>();
    }
    UpdateLayouts();  // moves the step's targets to their final positions
    std::shared_ptr<TutorialEntityBase> step;
    if (!script_.CallCachedFunction("extern_Show", Into(step), name, movements_) || !step) return;
    current_ = step;
    pressed_.reset();
    onClose_ = onClose;
    current_->Show();
    OnShowHandler.Raise(step->Name());
    if (current_ == step) Watch().RunDetached();
}

void Tutorial::End(bool isDone) {
    if (!current_) return;
    const std::string name = current_->Name();
    if (isDone) SetCompleted(name);
    const auto step = current_;
    movements_->CancelAll();
    step->Hide();
    if (const Action<> onClose = std::exchange(onClose_, {})) onClose();
    OnCloseHandler.Raise(name);
    current_ = nullptr;
}

// Removes the step without completing it or calling its callback.
void Tutorial::Discard() {
    onClose_ = {};
    const auto step = std::exchange(current_, nullptr);
    if (!step) return;
    if (movements_) movements_->CancelAll();
    step->Hide();
}

void Tutorial::OnSceneDeactivated(const Ref<SceneBase>& scene) {
    const bool belongsToScene = current_ && std::ranges::any_of(current_->Animations(), [&](const auto& part) {
        return part->Scene() == &scene->Host();
    });
    if (belongsToScene) Discard();
}

// --- The player does something else

Task<> Tutorial::Watch() {
    const std::shared_ptr<TutorialEntityBase> watched = current_;
    Vector2 screen = TheScreen().CanvasSize();
    shownSince_ = TheEnvironment().SinceStart();
    while (current_ == watched) {
        if (watched->HasLostTarget()) co_return Close();
        if (screen != TheScreen().CanvasSize()) {  // the device was rotated or unfolded
            screen = TheScreen().CanvasSize();
            UpdateLayouts();
            watched->Place();
        }
        co_await NextFrame();
    }
}

// A step that only shows a text ends with the first touch after a second. Other steps give way if the touch isn't on
// one of their targets, or drags a target: the text could cover the cell where the player wants to drop it. Of the text
// itself, only buttons count as targets here, so that a tap removes it.
void Tutorial::OnTouch(const Touch& touch) {
    // Touches that the game ignores, as while the screen fades, close nothing either.
    if (!current_ || !ThePointers().IsEnabled() || Container::Get<IWindowsManager>()->IsModalWindowOpened()) return;
    const bool isDrag = pressed_ && (touch.position - *pressed_).Length() >= AppGlobal::TouchDragDistance();
    if (touch.phase == TouchPhase::Moved && isDrag) return GiveWay();
    if (touch.phase != TouchPhase::Began) return;
    pressed_.reset();
    const auto hits = ThePointers().HitsAt(touch.position);
    const Object* hit = hits.empty() ? nullptr : hits[0];
    const bool isOnText = hit && hit->GetInParents<TutorialPopupView>();
    const bool isOnButton = isOnText && hit->GetInParents<Button>();
    if (current_->IsMessageOnly() && !isOnButton) {
        if (TheEnvironment().SinceStart() - shownSince_ > TimeSpan::Seconds(1)) GiveWay();
        return;
    }
    if (!hit || (isOnText && !isOnButton) || !current_->ContainsTarget(*hit)) return GiveWay();
    pressed_ = touch.position;
}

// Waits for the next frame, after the touch has been handled: a tap on the text must not press the button behind it.
void Tutorial::GiveWay() {
    pressed_.reset();
    RunOnMainThread({*this, [this, step = current_] {
        if (current_ != step) return;
        if (step->IsMessageOnly())
            Hide();
        else
            step->StepAside();
    }});
}

void Tutorial::Describe() {
    Class<ITutorial> tutorial("Game.ITutorial");
    tutorial.property("IsActive", &ITutorial::IsActive);
    tutorial.method("Show", &ITutorial::Show);
    tutorial.method("Hide", &ITutorial::Hide);
    tutorial.method("Close", &ITutorial::Close);
    tutorial.method("SetCompleted", &ITutorial::SetCompleted);
    tutorial.method("IsCompleted", &ITutorial::IsCompleted);
    tutorial.method("IsNameEqual", &ITutorial::IsNameEqual);
    tutorial.field("OnShowHandler", &ITutorial::OnShowHandler);
    tutorial.field("OnCloseHandler", &ITutorial::OnCloseHandler);
    Class<Tutorial> implementation("Game.Tutorial");
    implementation.bases<ITutorial>();
    implementation.constructor<>();
    implementation.property("Locale", &Tutorial::texts_);
    implementation.property("CurrentEntity", &Tutorial::current_);
    implementation.method("CreateAnimationsList", +[](Tutorial&, int) { return TutorialEntityBase::Parts(); });

    struct TutorialDbAccess {};
    Class<TutorialDbAccess> access("Game.TutorialDbAccess");
    access.staticMethod("GetCompletedTutorialsList", &ReadCompleted);
    access.staticMethod("SetCompleted", &StoreCompleted);
}

}  // namespace Game
