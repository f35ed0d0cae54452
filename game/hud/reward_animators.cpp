#include "game/hud/reward_animators.h"

#include "engine/core/container.h"
#include "engine/scenes/animation_handler.h"
#include "game/hud/currency_animation_helper.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/settings/tools.h"
#include "platform/types/describe.h"

namespace Game::UI {
namespace {

void Throw(const std::string& sprite, int amount, Vector2 from, int distance, const Action<bool>& onComplete) {
    CurrencyAnimationHelper::Instance()->ThrowPopup(
        from, Tools::GainToString(amount), sprite,
        {.distance = static_cast<float>(distance), .seconds = 1, .ease = Ease::OutCubic}, onComplete);
}

// Does nothing: the popups belong to the layer above all windows, which outlives the object with the animator.
template <class T>
void Begin(T&, const Ref<AnimationHandler>&) {}

}  // namespace

void MergeItemAnimator::Throw(const std::string& item, int amount, Vector2 from, int distance,
                              const Action<bool>& onComplete) {
    const auto items = Container::Get<MergeGames::IMergeGameResourceManager>();
    const std::string sprite = items->GetResKey(item, MergeGames::ResKeyType::Item);
    if (!sprite.empty()) UI::Throw(sprite, amount, from, distance, onComplete);
}

void MergeItemAnimator::Describe() {
    Class<MergeItemAnimator> c("Game.UI.MergeItemAnimator");
    c.bases<Component>();
    c.method("OneTimeInit", &Begin<MergeItemAnimator>);
    c.method("Throw", +[](MergeItemAnimator&, const std::string& item, int amount, Vector2 from, int distance, float,
                          const Action<bool>& onComplete) { Throw(item, amount, from, distance, onComplete); });
}

void RewardsAnimator::Describe() {
    Class<RewardsAnimator> c("Game.UI.RewardsAnimator");
    c.bases<Component>();
    c.method("OneTimeInit", &Begin<RewardsAnimator>);
    c.method("ThrowCurrency", +[](RewardsAnimator&, CurrencyType currency, int amount, Vector2 from, int distance,
                                  const Action<bool>& onComplete) {
        Throw("icons:" + CurrencyIcon(currency), amount, from, distance, onComplete);
    });
}

}  // namespace Game::UI
