#pragma once
#include <string>
#include <vector>

#include "game/events/cadenced_event.h"
#include "game/shop/delivery.h"

namespace Game::GameEvents {

struct PiggyBankSettings : EventSettings {
    int Limit1 = 100;                  // diamonds required before the piggy bank can be bought
    int Limit2 = 200;                  // maximum number of diamonds in it
    float RestartTime = 0.041666668f;  // days until the next piggy bank
    static void Describe();
};

// The piggy bank: orders put diamonds into it, which the player can buy with real money. It has no time limit.
class GameEventPiggyBankInfo final : public RewardEvent {
  public:
    GameEventPiggyBankInfo() { Follow(settings_); }
    GameEventType Type() const override { return GameEventType::GrindInMainGame; }
    TimeSpan Duration() const override { return {}; }
    void OnOrderFilled(const MergeGames::BaseTask& order, const std::vector<MergeGames::BoardEvent>& taken) override;

    int Value() const { return value_; }
    int PrevValue() const { return previous_; }  // value before the last call of AddValue()
    int Limit1() const { return limit1_; }       // limits of this run; the remote settings may have changed since
    int Limit2() const { return limit2_; }
    const std::string& Sku() const { return sku_; }
    bool AddValue(int value);  // returns false if nothing was added
    static void Describe();

  protected:
    const EventSettings& Settings() const override { return *settings_; }
    const char* WindowName() const override { return "WinPiggyBank"; }
    void ReadSettings() override;
    void FitProgress() override { value_ = std::clamp(value_, 0, std::max(limit2_, 0)); }
    void OnActivate() override;
    bool HasTimeLimit() const override { return false; }
    TimeSpan PauseAfter(EventEnd) const override { return pause_; }
    bool AvailableInEndlessMode() const override { return false; }

  private:
    void OnPaid(const Payment& payment);

    RemoteConfigJson<PiggyBankSettings> settings_{"piggy_bank"};
    int value_ = 0, previous_ = 0, limit1_ = 0, limit2_ = 0;
    std::string sku_;
    TimeSpan pause_;  // like all durations, as set when this run of the game began
};

}  // namespace Game::GameEvents
