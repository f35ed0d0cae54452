/*
 * Decides from remote settings, the player's level and the timer when recurring events are
 * offered, and how long they pause between runs. Changes of settings or level trigger a new
 * availability check, while duration and cadence are copies made in ReadSettings. Reward-only
 * events build on this: they go from active to started without a step by the player and queue
 * their window at the start.
 */
#include "game/events/cadenced_event.h"

#include "engine/database/data_requester.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

// The double literal keeps the product precise: 0.0625 days give 5400 seconds.
TimeSpan FromDays(float days) { return TimeSpan::Seconds(days * 86400.); }

void EventSettings::Describe() {
    Class<EventSettings> c("Game.GameEvents.EventSettings");
    c.field("Active", &EventSettings::Active).json("active");
    c.field("StartLevel", &EventSettings::StartLevel).json("start_level");
    c.field("Duration", &EventSettings::Duration).json("duration");
    c.field("Cadence", &EventSettings::Cadence).json("cadence");
}

void CadencedEvent::Follow(RemoteConfigJsonBase& settings) {
    settings.OnValueChanged.Add(*this, &CadencedEvent::CheckEventAvailability);
    Container::Get<IPlayerGame>()->XpPointsHandler().OnLevelChanged.Add(*this,
                                                                        [this](int) { CheckEventAvailability(); });
}

void CadencedEvent::ReadSettings() {
    SetDuration(FromDays(Settings().Duration));
    cadence_ = FromDays(Settings().Cadence);
}

bool CadencedEvent::MeetsConditions() const {
    return GameEventInfo::IsAvailable() && Settings().Active != 0 &&
           Container::Get<IPlayerGame>()->XpPointsHandler().Level() >= Settings().StartLevel;
}

bool CadencedEvent::IsAvailable() const { return MeetsConditions() && !Timer().IsActive(); }

TimeSpan CadencedEvent::PauseAfter(EventEnd) const {
    // Finish minus total time gives the start. After a run from 10:00 to 11:00 with a cadence of
    // 1.5 hours, the next start is due at 11:30, so at 11:00 the pause is 30 minutes. Once that
    // time has passed, the result is negative.
    const DateTime lastStart = Timer().FinishTime() - Timer().TotalTime();
    return lastStart + cadence_ - TheEnvironment().UtcNow();
}

// --- Reward-only events

void RewardEvent::CatchUp() {
    CadencedEvent::CatchUp();
    if (State() == EventState::Active) Start();
}

void RewardEvent::Activate() {
    // Offering and starting are committed together.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    CadencedEvent::Activate();
    if (State() == EventState::Active) Start();
    work.CommitOrRestart();
}

void RewardEvent::OnMainButtonClickAction() {
    CadencedEvent::OnMainButtonClickAction();
    Container::Get<IWindowsManager>()->OpenQueuedWindow(WindowName(), {Ref<IGameEventInfo>(this)});
}

void RewardEvent::PushWindow() {
    Container::Get<IWindowsManager>()->PushWindowOnce(WindowName(), {Ref<IGameEventInfo>(this)});
}

// A window still queued would otherwise open for a run that is over.
void RewardEvent::OnRunEnded(EventEnd) { Container::Get<IWindowsManager>()->RemoveWindowFromQueue(WindowName()); }

}  // namespace Game::GameEvents
