// The numbers that tell what the player has. They count to a new amount instead of jumping there, and what he is paid
// flies to them (counters.h).
#pragma once
#include "game/economy/currency.h"
#include "platform/base/animations.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game {
class IPlayerGame;
}

namespace Game::UI {

class CurrencyCounter : public Component {
  public:
    CurrencyType Currency() const { return currency_; }
    // Where it ends what flies here, and a copy of which flies: its picture.
    Object& AnimationTarget() const { return *icon_; }

    // Held, it doesn't follow the player's balance: something is still on its way.
    void SuspendUpdate() { isHeld_ = true; }
    void ResumeUpdate();
    void ShowNow();  // without counting
    void Swell();    // something has arrived
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;
    virtual int64_t GetValue() const;
    virtual void Show(int64_t value);

  private:
    void OnCurrencyChanged(CurrencyType currency, int64_t before, int64_t now);
    void CountTo(int64_t value);

    CurrencyType currency_ = CurrencyType::Gold;
    bool hidesNothing_ = false;  // it comes with the first piece
    Ref<Text> label_;
    Ref<Object> icon_;
    Ref<Button> plus_;

    bool isHeld_ = false, isCounting_ = false;
    int64_t shown_ = 0, goal_ = 0;
    double exact_ = 0, speed_ = 0;  // while it counts; units a second
    Animations animations_{*this};
};

}  // namespace Game::UI
