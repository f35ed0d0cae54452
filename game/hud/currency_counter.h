// The numbers that show what the player has. They count up or down to a new amount instead of jumping, and rewards fly
// to them (counters.h).
#pragma once
#include <cstdint>
#include <string>

#include "game/economy/currency.h"
#include "platform/base/animations.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game {
class IEnergyHandler;
class IPlayerGame;
}  // namespace Game

namespace Game::UI {

class CurrencyCounter : public Component, public UpdateHandler {
  public:
    explicit CurrencyCounter(CurrencyType currency = CurrencyType::Gold) : currency_(currency) {}
    CurrencyType Currency() const { return currency_; }
    Object& AnimationTarget() const { return *icon_; }           // where flying pieces end
    Object& Piece() const { return piece_ ? *piece_ : *icon_; }  // copied for each flying piece

    // Stops counting up with the player's balance, because a reward is still on its way. Call before the balance changes.
    void SuspendUpdate();
    bool IsQuiet() const { return !IsActive() || (!isHeld_ && !isCounting_); }
    void ResumeUpdate();
    void Pulse();                                            // when a piece has arrived
    void Shake();                                            // when the player has too little
    const Ref<Button>& ShopButton() const { return plus_; }  // null if there is none
    void SetShopEnabled(bool enabled) const;
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;
    virtual void OnPlayer(IPlayerGame& player);  // called once the player exists
    virtual void Show(int64_t value);
    void ShowNow();  // without counting

    Ref<Text> label_;
    Ref<Button> plus_;
    std::string format_;  // the template's text for the label: "{0}" is the amount

  private:
    int64_t GetValue() const;
    void OnCurrencyChanged(CurrencyType currency, int64_t before, int64_t now);
    void CountTo(int64_t value);

    CurrencyType currency_;
    Ref<Object> icon_, piece_;

    bool isHeld_ = false, isCounting_ = false;
    int64_t shown_ = 0, goal_ = 0;
    double exact_ = 0, speed_ = 0;  // while counting; units per second
    Animations animations_{*this};
};

// Energy, with the time until the next point. While it is infinite, only the remaining time is shown. In the label's text,
// "{1}" is the limit up to which it refills.
class EnergyInfo : public CurrencyCounter {
  public:
    explicit EnergyInfo(CurrencyType currency = CurrencyType::Energy) : CurrencyCounter(currency) {}
    static void Describe();

  protected:
    void OnPlayer(IPlayerGame& player) override;
    void OnUpdate() override;
    void Show(int64_t value) override;

  private:
    void ShowTime();

    // Each may be null.
    Ref<Text> energyTimerText_;
    Ref<Slider> energyBar_;
    Ref<Object> infEnergyIcon_;
    IEnergyHandler* energy_ = nullptr;  // null until the player exists
    int64_t second_ = 0;
};

class EventEnergyInfo final : public EnergyInfo {
  public:
    EventEnergyInfo() : EnergyInfo(CurrencyType::EventEnergy) {}
};

class GoldInfo final : public CurrencyCounter {};

class DiamondsInfo final : public CurrencyCounter {
  public:
    DiamondsInfo() : CurrencyCounter(CurrencyType::Diamonds) {}
};

// The player's level and the progress to the next one.
class XpPointsInfo final : public CurrencyCounter {
  public:
    XpPointsInfo() : CurrencyCounter(CurrencyType::XpPoints) {}
    void UpdateView() { ShowNow(); }
    static void Describe();

  protected:
    void OnPlayer(IPlayerGame& player) override;
    void Show(int64_t value) override;

  private:
    Ref<Image> fillImage_;
    IPlayerGame* player_ = nullptr;
};

// The target for items of the board: see AnimateToStack(). For scripts, it also stands in for the counters that the
// screen lacks.
class CurrencyUIHandlerStub final : public Component {
  public:
    static Ref<CurrencyUIHandlerStub> Instance() { return latest_; }
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    static inline Ref<CurrencyUIHandlerStub> latest_;
};

}  // namespace Game::UI
