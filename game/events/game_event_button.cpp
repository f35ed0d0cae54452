/*
 * Ties a button to the event it stands for and shows it only while it has one. UpdateEvent
 * searches the active events and passes the match, or null, to Assign, the single place that swaps
 * the event, moves the listeners and sets the visibility. Creation, enabling without an event and
 * the manager's OnEventActivate lead to a search; the event's end or its timer running out leads
 * to Assign(nullptr). GameEventButtonWithInfo adds a text that UpdateInfo refreshes.
 */
#include "game/events/game_event_button.h"

#include "engine/core/container.h"
#include "engine/time/time_tools.h"
#include "game/hud/progress.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void GameEventButton::OnCreated() {
    if (button_) button_->OnClick.Add(*this, &GameEventButton::OnClick);
    Container::Get<IGameEventsManager>()->OnEventActivate.Add(*this, [this](IGameEventInfo& event) {
        if (!IsMatchingEvent(event)) return;
        // The event assigned first is kept; a second match is only logged.
        if (event_) return LogError("{}: Event '{}' already assigned!", ClassName(typeid(*this)), event.Name());
        UpdateEvent();
    });
    // The event may have become active before this button was created.
    UpdateEvent();
}

void GameEventButton::OnEnabled() {
    if (!event_) UpdateEvent();
}

bool GameEventButton::UpdateEvent() {
    const auto active = Container::Get<IGameEventsManager>()->ActiveEvents();
    const auto found = std::ranges::find_if(active, [this](const auto& event) { return IsMatchingEvent(*event); });
    Assign(found == active.end() ? nullptr : *found);
    return event_ != nullptr;
}

void GameEventButton::Assign(std::shared_ptr<IGameEventInfo> event) {
    if (event != event_) {
        // Listen works on event_, so the old event is released before the swap and the new one
        // joined after it.
        if (event_) Listen(false);
        event_ = std::move(event);
        if (event_) Listen(true);
        OnEventChanged();
    }
    // Runs even if the event is unchanged, so that a search without a result also hides an object
    // that the template shows.
    SetActive(event_ && isRequested_);
}

// The timer may run out before the event ends, since the event's last window may still be pending.
void GameEventButton::Listen(bool listens) {
    if (!listens) {
        event_->OnFinish.Remove(*this, &GameEventButton::OnFinish);
        event_->OnProgressSet.Remove(*this, &GameEventButton::UpdateInfo);
        event_->TimerFinishEvent.Remove(*this, &GameEventButton::OnTimeOver);
        event_->TimerUpdateEvent().RemoveListener({*this, &GameEventButton::UpdateTimer}, true);
        return;
    }
    event_->OnFinish.Add(*this, &GameEventButton::OnFinish);
    event_->OnProgressSet.Add(*this, &GameEventButton::UpdateInfo);
    // An event without a duration, or a button without timerGo, gets no timer listeners. Where
    // timerGo is set, timerText must be set too, as UpdateTimer writes to it.
    const bool hasTimer = timerGo_ && event_->Duration().ticks > 0;
    if (timerGo_) timerGo_->SetActive(hasTimer);
    if (!hasTimer) return;
    event_->TimerFinishEvent.Add(*this, &GameEventButton::OnTimeOver);
    event_->TimerUpdateEvent().AddListener({*this, &GameEventButton::UpdateTimer});
    // Shows the time at once instead of waiting for the timer's next update.
    UpdateTimer(event_->CurTime());
}

void GameEventButton::SetVisibility(bool visible) {
    // Acts only on a change. Without an event the button stays hidden, and the wish takes effect
    // at the next Assign.
    if (std::exchange(isRequested_, visible) != visible) SetActive(event_ && visible);
}

void GameEventButton::UpdateTimer(TimeSpan remaining) { timerText_->SetText(TimeTools::TimeLeft(remaining)); }

void GameEventButton::OnClick() {
    if (!event_) return LogError("{}: Event not assigned!", ClassName(typeid(*this)));
    event_->OnMainButtonClickAction();
}

void GameEventButton::Describe() {
    Class<GameEventButton> c("Game.GameEvents.GameEventButton");
    c.bases<Component>();
    c.field("eventName", &GameEventButton::eventName_);
    c.field("button", &GameEventButton::button_).hidden().optional();
    c.field("timerGo", &GameEventButton::timerGo_).hidden().optional();
    c.field("timerText", &GameEventButton::timerText_).hidden().optional();
    c.property("EventInfo", &GameEventButton::EventInfo);
    c.method("SetVisibility", &GameEventButton::SetVisibility);
    c.method("UpdateEvent", &GameEventButton::UpdateEvent);
}

// --- With a line of progress

// The progress may have changed while this button wasn't visible.
void GameEventButtonWithInfo::OnEnabled() {
    GameEventButton::OnEnabled();
    if (EventInfo()) UpdateInfo();
}

void GameEventButtonWithInfo::OnEventChanged() {
    // After a change to null the old text stays, as Assign then hides the button.
    if (EventInfo()) UpdateInfo();
}

void GameEventButtonWithInfo::ShowProgress(int64_t value, int64_t maximum) {
    infoText_->SetText(UI::ProgressText(value, maximum));
}

void GameEventButtonWithInfo::Describe() {
    Class<GameEventButtonWithInfo> c("Game.GameEvents.GameEventButtonWithInfo");
    c.bases<GameEventButton>();
    c.parts<&GameEventButtonWithInfo::infoText_>();
}

}  // namespace Game::GameEvents
