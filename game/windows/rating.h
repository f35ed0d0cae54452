// Asks the player once, when he knows the game well enough, to tell others what he thinks of it, and thanks him with
// diamonds. Whether he really did is never told: who was led there has done it.
#pragma once
#include "engine/ui/windows/window_abstract.h"
#include "platform/ui/text.h"

namespace Game {

class IRateUsController {
  public:
    virtual ~IRateUsController() = default;
    virtual bool RateUsShown() const = 0;  // he was led there, and has his diamonds
    virtual bool CanShowRateUs() const = 0;
    virtual int RewardDiamondsCount() const = 0;
    // Calls back whether he was led there. The diamonds are his by then.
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
