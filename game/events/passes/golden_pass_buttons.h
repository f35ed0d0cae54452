#pragma once
#include "game/events/game_event_button.h"
#include "platform/base/animations.h"

namespace Game::GameEvents {

class GameEventGoldenPassInfo;

// Leads into the festival and shows the progress to the next prize. New blossoms make it pulse.
class GoldenPassButton : public GameEventButtonWithInfo {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    void UpdateInfo() override;
    virtual void OnKeysChanged();

    Ref<GameEventGoldenPassInfo> pass_;  // set even while the event is inactive

  private:
    Animations animations_{*this};
};

// The button on the merge board, to which blossoms fly from each guest. It is only visible while the pass runs, and
// disappears once all prizes are reached and the player has seen that.
class GoldenPassIngameButton final : public GoldenPassButton {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
    bool IsMatchingEvent(const IGameEventInfo& event) const override;
    void OnKeysChanged() override;

  private:
    void OnBlossomsThrown(Vector2 from);
    Task<> OnBadgeChanged(std::string name, int value);

    std::string badgeName_;  // badge for new prizes
    Ref<Object> blossom_;
    bool waitsForGuest_ = false, hasNews_ = false;
};

}  // namespace Game::GameEvents
