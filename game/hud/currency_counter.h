// The numbers that tell what the player has. They count to a new amount instead of jumping there, and what the player
// is paid flies to them (counters.h).
#pragma once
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
    virtual int64_t Missing() const { return GetValue() - shown_; }  // what the player has and isn't shown yet
    CurrencyType Currency() const { return currency_; }
    Object& AnimationTarget() const { return *icon_; }           // where it ends what flies here
    Object& Piece() const { return piece_ ? *piece_ : *icon_; }  // a copy of which flies

    // Held, it doesn't follow the player's balance: something is still on its way.
    void SuspendUpdate() { isHeld_ = true; }
    bool IsQuiet() const { return !IsActive() || (!isHeld_ && !isCounting_); }
    void ResumeUpdate();
    void ShowNow();                           // without counting
    void Swell();                             // something has arrived
    void SetShopEnabled(bool enabled) const;  // its button that leads there
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;
    virtual void OnPlayer(IPlayerGame& player);  // as soon as there is one
    virtual void Show(int64_t value);

    Ref<Text> label_;
    Ref<Button> plus_;

  private:
    int64_t GetValue() const;
    void OnCurrencyChanged(CurrencyType currency, int64_t before, int64_t now);
    void CountTo(int64_t value);

    CurrencyType currency_ = CurrencyType::Gold;
    bool hidesNothing_ = false;  // it comes with the first piece
    Ref<Object> icon_, piece_;

    bool isHeld_ = false, isCounting_ = false;
    int64_t shown_ = 0, goal_ = 0;
    double exact_ = 0, speed_ = 0;  // while it counts; units a second
    Animations animations_{*this};
};

// Energy, with the time until the next point. While it is infinite there is no number, only the time that is left.
class EnergyInfo final : public CurrencyCounter {
  public:
    static void Describe();

  protected:
    void OnPlayer(IPlayerGame& player) override;
    void OnUpdate() override;
    void Show(int64_t value) override;

  private:
    void ShowTime();

    Ref<Text> energyTimerText_;
    Ref<Object> infEnergyIcon_;
    IEnergyHandler* energy_ = nullptr;  // as long as there is a player
    int64_t second_ = 0;
};

// The player's level, and how far the next one is. What the player is paid are points.
class XpPointsInfo final : public CurrencyCounter {
  public:
    int64_t Missing() const override;
    static void Describe();

  protected:
    void OnPlayer(IPlayerGame& player) override;
    void Show(int64_t value) override;

  private:
    Ref<Image> fillImage_;
    IPlayerGame* player_ = nullptr;
    int64_t score_ = 0;  // as it is shown
};

// Where things of the board fly to: see AnimateToStack.
class CurrencyUIHandlerStub final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;
};

}  // namespace Game::UI
