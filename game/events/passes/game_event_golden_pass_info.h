#pragma once
#include "game/events/passes/pass_event.h"

namespace Game::GameEvents {

// The blossom festival: a pass whose keys are blossoms. events_manager.lua decides what brings them.
class GameEventGoldenPassInfo final : public PassEvent {
  public:
    GameEventGoldenPassInfo() { Follow(settings_); }
    GameEventType Type() const override;
    void OnOrderFilled(const MergeGames::BaseTask&, const std::vector<MergeGames::BoardEvent>&) override;
    void OnGuestPays(Vector2 from) override;

    // Raised when an order is being filled. The blossoms for it are stored with the order, but should only be shown
    // once the guest throws them.
    Event<> OnBlossomsPending;
    Event<Vector2> OnBlossomsThrown;  // with the guest's position on the screen
    static void Describe();

  protected:
    const PassSettings& PassInfo() const override { return *settings_; }
    std::string WindowName() const override { return "WinGoldenPass"; }
    std::vector<std::string> BadgeNames() const override { return {"gp_new_item", "gp_new_item2"}; }
    void SetEnergyBonus(int value) override;

  private:
    bool isDisplayPending_ = false;
    RemoteConfigJson<PassSettings> settings_{"event_golden_pass"};
};

}  // namespace Game::GameEvents
