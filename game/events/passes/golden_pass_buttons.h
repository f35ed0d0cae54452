#pragma once
#include <string>

#include "game/events/game_event_button.h"
#include "platform/base/animations.h"

namespace Game::GameEvents {

class GameEventGoldenPassInfo;

// Opens the festival and shows the progress towards the next prize. Pulses when the player gets blossoms.
class GoldenPassButton : public GameEventButtonWithInfo {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsMatchingEvent(const IGameEventInfo& event) const override;
    void UpdateInfo() override;
    virtual void OnKeysChanged();

    Ref<GameEventGoldenPassInfo> pass_;  // set even while the event is inactive

  private:
    Animations animations_{*this};
};

// The button on the merge board, to which blossoms fly from each guest. It is visible while the pass is running, until
// the player has reached all prizes and seen the last one.
class GoldenPassIngameButton final : public GoldenPassButton {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsMatchingEvent(const IGameEventInfo& event) const override;
    void UpdateInfo() override;
    void OnKeysChanged() override;

  private:
    void OnBlossomsThrown(Vector2 from);
    Task<> OnBadgeChanged(std::string name, int value);

    std::string badgeName_;  // badge for new prizes
    Ref<Object> blossom_;
    Ref<Object> news_;             // holds the badge
    bool hasNewBlossoms_ = false;  // received with an order, and not shown yet
};

}  // namespace Game::GameEvents
