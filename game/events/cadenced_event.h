// Events that come again by themselves: remote values switch them on from a level on, and after each run they rest.
#pragma once
#include "game/events/game_event_info.h"
#include "game/settings/remote_config_json.h"

namespace Game::GameEvents {

// What the remote values of all these events have in common. Times are days: 0.0625 is an hour and a half.
struct EventSettings {
    int Active = 0;
    int StartLevel = 0;
    float Duration = 0.041666668f;
    float Cadence = 0.0625f;  // from one start to the next
    static void Describe();
};
TimeSpan FromDays(float days);  // whole milliseconds

class CadencedEvent : public GameEventInfo {
  public:
    bool IsAvailable() const override;

  protected:
    virtual const EventSettings& Settings() const = 0;
    void Follow(RemoteConfigJsonBase& settings);  // in the kind's constructor
    // Duration and cadence are read once in a run of the game. A kind that overrides this calls it, too.
    void ReadEntry(const std::shared_ptr<LuaTable>& entry) override;
    // The rest of the cadence.
    TimeSpan PauseAfter(EventEnd end) const override;

  private:
    TimeSpan cadence_;
};

// Those that pay and nothing else: they run as soon as they are offered, and have one window in which all happens.
class RewardEvent : public CadencedEvent {
  public:
    void CatchUp() override;
    void Activate() override;
    void OnMainButtonClickAction() override;  // opens the window, whatever the state is

  protected:
    virtual const char* WindowName() const = 0;
    void PushWindow();  // it comes in a quiet moment, once
    void OnStarted() override { PushWindow(); }
    void OnOver(EventEnd end) override;  // nobody waits for the window any more
};

}  // namespace Game::GameEvents
