#pragma once
#include "game/events/game_event_button.h"
#include "platform/base/animations.h"

namespace Game::GameEvents {

class PassEvent;

// The way into a pass, with how far the next prize is. Those that come while it is shown let it swell.
class GoldenPassButton : public GameEventButtonWithInfo {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    void UpdateInfo() override;

    Ref<PassEvent> pass_;  // whether it is on or not

  private:
    Task<> OnKeysChanged();
    Animations animations_{*this};
};

// On the board it is only there while the pass runs, and goes when all prizes are reached and the player has seen that.
class GoldenPassIngameButton final : public GoldenPassButton {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsEventProper(const IGameEventInfo& event) const override;

  private:
    Task<> OnBadgeChanged(std::string name, int value);

    std::string badgeName_;  // of what is new
};

}  // namespace Game::GameEvents
