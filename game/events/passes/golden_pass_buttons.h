#pragma once
#include "game/events/game_event_button.h"
#include "platform/base/animations.h"

namespace Game::GameEvents {

class GameEventGoldenPassInfo;

// The way into the festival, with how far the next prize is. New blossoms let it swell.
class GoldenPassButton : public GameEventButtonWithInfo {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    void UpdateInfo() override;
    virtual void OnKeysChanged();

    Ref<GameEventGoldenPassInfo> pass_;  // whether it is on or not

  private:
    Animations animations_{*this};
};

// On the board blossoms fly to it from each guest. It is only there while the pass runs, and goes when all prizes are
// reached and the player has seen that.
class GoldenPassIngameButton final : public GoldenPassButton {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsEventProper(const IGameEventInfo& event) const override;
    void OnKeysChanged() override;

  private:
    void OnBlossomsThrown(Vector2 from);
    Task<> OnBadgeChanged(std::string name, int value);

    std::string badgeName_;  // of what is new
    Ref<Object> blossom_;
    bool waitsForGuest_ = false, hasNews_ = false;
};

}  // namespace Game::GameEvents
