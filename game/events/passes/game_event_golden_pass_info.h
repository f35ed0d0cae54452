/*
 * Fills in the settings, window name, badges and energy bonus that PassEvent asks for, while
 * progress, prizes and payments stay in the base class.
 */
#pragma once
#include <string>
#include <vector>

#include "game/events/passes/pass_event.h"

namespace Game::GameEvents {

// The blossom festival: a pass whose keys are blossoms. events_manager.lua decides what brings them.
class GameEventGoldenPassInfo final : public PassEvent {
  public:
    GameEventGoldenPassInfo() { Follow(settings_); }
    GameEventType Type() const override;
    void OnOrderFilled(const MergeGames::BaseTask&, const std::vector<MergeGames::BoardEvent>&) override {
        ShowWhenGuestPays();
    }
    static void Describe();

  protected:
    const PassSettings& PassInfo() const override { return *settings_; }
    // The base class derives WinGoldenPassIntro and WinGoldenPassFinished from this name.
    std::string WindowName() const override { return "WinGoldenPass"; }
    // PassEvent sets both badges to the same value, so they appear and disappear together.
    std::vector<std::string> BadgeNames() const override { return {"gp_new_item", "gp_new_item2"}; }
    void SetEnergyBonus(int value) override;

  private:
    RemoteConfigJson<PassSettings> settings_{"event_golden_pass"};
};

}  // namespace Game::GameEvents
