// Recurring live events: remote settings enable them from a player level on, and after each run they pause until the
// next start is due.
#pragma once
#include "game/events/game_event_info.h"
#include "game/settings/remote_config_json.h"

namespace Game::GameEvents {

// Remote settings that all recurring events share. Times are in days: 0.0625 is an hour and a half.
struct EventSettings {
    int Active = 0;
    int StartLevel = 0;
    float Duration = 0.041666668f;
    float Cadence = 0.0625f;  // from one start to the next
    static void Describe();
};
TimeSpan FromDays(float days);  // rounded to whole milliseconds

class CadencedEvent : public GameEventInfo {
  public:
    bool IsAvailable() const override;
    TimeSpan Cadence() const { return cadence_; }

  protected:
    virtual const EventSettings& Settings() const = 0;
    bool MeetsConditions() const;  // those of the remote settings: the event is enabled, the player's level high enough
    void Follow(RemoteConfigJsonBase& settings);  // to be called in the derived class's constructor
    // Reads duration and cadence, once per run of the game. Overrides must call this.
    void ReadSettings() override;
    // Returns the time until the next start is due: the last start plus the cadence.
    TimeSpan PauseAfter(EventEnd end) const override;

  private:
    TimeSpan cadence_;
};

// Reward-only events: they start as soon as they are offered, and everything happens in one window.
class RewardEvent : public CadencedEvent {
  public:
    void CatchUp() override;
    void Activate() override;
    void OnMainButtonClickAction() override;  // opens the window

  protected:
    virtual const char* WindowName() const = 0;
    void PushWindow();  // queues the window unless it is queued already
    void OnStarted() override { PushWindow(); }
    void OnRunEnded(EventEnd end) override;  // removes the window from the queue
};

}  // namespace Game::GameEvents
