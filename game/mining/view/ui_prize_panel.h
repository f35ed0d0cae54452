// The sign over the mine: how many keys there are on the way to the next prize. The whole sign leads to the prizes.
#pragma once
#include "game/mining/rules/mining_event.h"
#include "platform/ui/controls.h"

class Skeleton;

namespace Game::MergeGames::MergeMiner {

class UiPrizePanel final : public Component {
  public:
    void Setup(std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event);

    // Keys were won and are still on their way: until the last one is here, it shows what has arrived.
    void Hold() { isHeld_ = true; }
    bool IsHeld() const { return isHeld_; }
    void Arrive();  // one key
    void Release();

    Event<> OnClick;
    Event<> OnShown;  // it shows the keys anew
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Follow();
    void Show(const GameEvents::IGameEventMergeMinerInfo::Progress& progress);

    Ref<Slider> progressSlider_;
    Ref<Text> progressText_, levelText_;
    Ref<Button> button_;

    std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> event_;
    GameEvents::IGameEventMergeMinerInfo::Progress shown_;
    bool isHeld_ = false;
};

}  // namespace Game::MergeGames::MergeMiner
