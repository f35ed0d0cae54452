// The sign above the mine with the points towards the next prize. A tap on it opens the list of prizes.
#pragma once
#include <memory>

#include "game/mining/rules/mining_event.h"
#include "platform/ui/controls.h"

namespace pond {
class Skeleton;
}

namespace Game::MergeMiner {

class UiPrizePanel final : public Component {
  public:
    void Setup(std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event);

    // Call before points fly to the panel. Until Release() it only shows those that have arrived.
    void Hold();
    bool IsHeld() const { return isHeld_; }
    void Arrive();  // counts one point that has arrived
    void Release();

    Event<> OnClick;
    Event<> OnShown;  // the displayed points were updated
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Follow();
    void Show(const GameEvents::IGameEventMergeMinerInfo::Progress& progress);

    Ref<Slider> progressSlider_;
    Ref<Text> progressText_, levelText_;
    Ref<Button> button_;
    Ref<Object> news_;  // holds the badge

    std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event_;
    GameEvents::IGameEventMergeMinerInfo::Progress shown_;
    bool isHeld_ = false;
};

}  // namespace Game::MergeMiner
