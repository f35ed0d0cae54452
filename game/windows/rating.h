// Asks experienced players a single time to rate the game, and thanks them with diamonds. Stores never report whether a
// player has rated the game: having been taken there is enough.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "platform/ui/text.h"

namespace Game {

class IRateUsController {
  public:
    virtual ~IRateUsController() = default;
    virtual bool RateUsShown() const = 0;  // the player was taken to the store
    virtual bool CanShowRateUs() const = 0;
    virtual int RewardDiamondsCount() const = 0;
    // `onFinishResult` receives whether the player was taken to the store. It gives them the diamonds, which are stored
    // together with `RateUsShown`.
    virtual void Show(const Action<bool>& onFinishResult) = 0;
};

void DescribeRating();

namespace Windows {

class WinRateUs final : public WindowAbstract {
  public:
    void Initialize();
    static void Describe();

  protected:
    void OnOkPressed() override;
    void OnClose(bool isForced) override;

  private:
    Ref<Text> rewardText_;
};

}  // namespace Windows
}  // namespace Game
