#pragma once
#include "game/events/passes/pass_event.h"

namespace Game::GameEvents {

// The blossom festival. events_manager.lua decides what brings blossoms.
class GameEventGoldenPassInfo final : public PassEvent {
  public:
    GameEventGoldenPassInfo() { Follow(settings_); }
    GameEventType Type() const override;
    void OnOrderFilled(const MergeGames::BaseTask&, const std::vector<MergeGames::BoardEvent>&) override;
    void OnGuestPays(Vector2 from) override;

    // A guest receives an order. The blossoms it brings are shown when OnBlossomsThrown follows, and are stored by
    // then.
    Event<> OnGuestComes;
    Event<Vector2> OnBlossomsThrown;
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
