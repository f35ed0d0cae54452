// Asks a player who knows the game well enough, only once, to tell others about it, and thanks them with diamonds.
// Whether that was really done is never told: who was led there has done it.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "platform/ui/text.h"

namespace Game {

class IRateUsController {
  public:
    virtual ~IRateUsController() = default;
    virtual bool RateUsShown() const = 0;  // the player was led there, and has the diamonds
    virtual bool CanShowRateUs() const = 0;
    virtual int RewardDiamondsCount() const = 0;
    // Calls back whether the player was led there. The diamonds are theirs by then.
    virtual void Show(const Action<bool>& onFinishResult) = 0;
};

void DescribeRating();

namespace Windows {

class WinRateUs final : public DeduzUrazod::WindowAbstract {
  public:
    void Initialize();
    static void Describe();

  protected:
    void OnOkPressed() override;

  private:
    Ref<Text> rewardText_;
};

}  // namespace Windows
}  // namespace Game
