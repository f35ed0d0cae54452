#pragma once
#include <vector>

#include "game/hud/rewards_panel.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"

namespace Game::GameEvents {

enum class PassPrize;
struct PassItem;

// A step of a pass, with its free prize and its paid one. Arrays with two elements are indexed by PassPrize.
class GoldenPassItem final : public Component {
  public:
    struct State {
        bool isClaimed[2];
        bool isReached;
        bool isPaid;  // the player has bought the pass
    };
    void Show(const PassItem& item, int index, const State& state);
    void Update(const State& state);
    bool IsReached() const { return completePanel_->IsActive(); }
    UI::RewardsPanel& Rewards(PassPrize prize) const { return *rewardsPanel_[static_cast<size_t>(prize)]; }
    Object& Number() const { return incompletePanel_->IsActive() ? indexText_->Host() : indexTextCompleted_->Host(); }
    Object& Lock() const { return *lockIcon_; }

    Event<PassPrize> OnClaimClick;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Object> back1_, back2_, completePanel_, incompletePanel_, lockIcon_;
    std::vector<Ref<Group>> contentCanvasGroup_;
    std::vector<Ref<UI::RewardsPanel>> rewardsPanel_;
    std::vector<Ref<Object>> checkMark_;
    std::vector<Ref<Button>> claimBtn_, claimBtnExt_;  // the small buttons, and the prizes' cards
    Ref<Text> indexText_, indexTextCompleted_;
};

}  // namespace Game::GameEvents
