/*
 * Ties a window to a live event's timer. Initialize() subscribes to the updates and the finish of
 * the timer; updates rewrite the remaining time, and the finish closes the window one frame later.
 * The info button, timer, and spinner are optional parts of the template, so they are checked
 * before use. Scripts can reach the event and the waiting state through Describe().
 */
#include "game/events/win_game_event.h"

#include "engine/time/time_tools.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void WinGameEventAbstract::OnCreated() {
    WindowAbstract::OnCreated();
    if (btnInfo_) btnInfo_->OnClick.Add(*this, &WinGameEventAbstract::OnInfoClick);
    if (spinner_) spinner_->Host().SetActive(false);
}

void WinGameEventAbstract::Initialize(const Ref<IGameEventInfo>& event) {
    event_ = event;
    if (!event_) return;
    if (timerPanel_) timerPanel_->SetActive(HasTimer());
    // A window without a timer doesn't subscribe, so it also stays open when the event's time runs
    // out.
    if (!HasTimer()) return;
    event_->TimerUpdateEvent().AddListener({*this, &WinGameEventAbstract::UpdateTimer});
    event_->TimerFinishEvent.Add(*this, &WinGameEventAbstract::OnTimeOver);
    // Shows the time at once instead of leaving the template's text until the next update.
    UpdateTimer(event_->CurTime());
}

void WinGameEventAbstract::UpdateTimer(TimeSpan remaining) {
    if (event_ && event_->State() == EventState::Inactive) return;  // the timer already counts the pause
    timerText_->SetText(TimeTools::TimeLeft(remaining));
}

void WinGameEventAbstract::OnTimeOver() { CloseInNextFrame().RunDetached(); }

Task<> WinGameEventAbstract::CloseInNextFrame() {
    // Lets the timer's notification finish before the window goes away. The window may have begun
    // to close during that frame, hence the check afterwards.
    co_await NextFrame();
    if (!IsClosing()) Close();
}

void WinGameEventAbstract::SetWaiting(bool isWaiting) {
    if (btnOk_) btnOk_->SetInteractable(!isWaiting);
    // The caption makes room for the spinner only if there is one; otherwise it stays, and the
    // button is merely disabled.
    if (btnOk_ && btnOk_->Label()) btnOk_->Label()->Host().SetActive(!isWaiting || !spinner_);
    // Closing by this button is blocked too while waiting, so each BeginWaiting() needs its
    // EndWaiting(), also when the service fails.
    if (btnClose_) btnClose_->SetInteractable(!isWaiting);
    if (spinner_) spinner_->Host().SetActive(isWaiting);
}

void WinGameEventAbstract::Describe() {
    Class<WinGameEventAbstract> c("Game.GameEvents.WinGameEventAbstract");
    c.bases<WindowAbstract>();
    using W = WinGameEventAbstract;
    c.method("Initialize", &W::Initialize);
    c.property("EventInfo", &W::GameEvent);
    c.method("SetOkButtonText", +[](W& window, const std::string& text) {
        if (window.btnOk_ && window.btnOk_->Label()) window.btnOk_->Label()->SetText(text);
    });
    c.method("SetTimerActive", +[](W& window, bool isActive) {
        if (window.timerPanel_) window.timerPanel_->SetActive(isActive);
    });
    c.method("SetInfoButtonActive", +[](W& window, bool isActive) {
        if (window.btnInfo_) window.btnInfo_->Host().SetActive(isActive);
    });
    c.method("BeginWaiting", &W::BeginWaiting);
    c.method("EndWaiting", &W::EndWaiting);
    // Optional, so that templates may leave these parts out; the references are then null.
    c.field("timerPanel", &WinGameEventAbstract::timerPanel_).hidden().optional();
    c.field("timerText", &WinGameEventAbstract::timerText_).hidden().optional();
    c.field("btnInfo", &WinGameEventAbstract::btnInfo_).hidden().optional();
    c.field("spinner", &WinGameEventAbstract::spinner_).hidden().optional();
}

void WinGameEventInfoAbstract::Describe() {
    Class<WinGameEventInfoAbstract> c("Game.GameEvents.WinGameEventInfoAbstract");
    c.bases<WinGameEventAbstract>();
    c.method("SetTextActive", +[](WinGameEventInfoAbstract& window, bool isActive) {
        if (window.text_) window.text_->Host().SetActive(isActive);
    });
    c.field("backImage", &WinGameEventInfoAbstract::backImage_).hidden().optional();
    c.field("text", &WinGameEventInfoAbstract::text_).hidden().optional();
}

}  // namespace Game::GameEvents
