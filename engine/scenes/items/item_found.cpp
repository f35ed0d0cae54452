#include "engine/scenes/items/item_found.h"

#include "engine/core/tuned.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::AnimationHelper {
namespace {

Tuned jumping{"find.jump", 0.35f, "fraction of the flight in which a found object jumps up"};
Tuned jumpingSize{"find.size", 1.5f, "scale of a found object after the jump"};
Tuned bow{"find.bow", 120, "sideways distance of the flight from a straight line, in units"};

}  // namespace

void ItemFoundAnim(AnimationHandler& handler, ColoredSceneItem& item, const AnimationHandler::Completion& onComplete) {
    const Ref<ColoredSceneItem> found = &item;
    const Vector2 center = item.CenterPosition(), scale = item.Scale();
    const auto grow = [=](float t) {
        found->SetScale(scale + Vector2(t, t));
        found->SetCenterPosition(center);
    };
    const auto fade = [=, alpha = item.Alpha()](float t) { found->SetAlpha(alpha * (1 - t)); };
    handler.Register({.seconds = 1, .target = &item, .step = grow}, onComplete, item);
    handler.Register({.seconds = 1, .target = &item, .step = fade}, {}, item);
}

void FlyAnim(AnimationHandler& handler, SceneItemAbstract& item, const std::function<Vector2()>& place, float scale,
             float seconds, const AnimationHandler::Completion& onComplete) {
    const float jump = std::clamp<float>(jumping, 0.01f, 0.99f), grown = jumpingSize;
    const Ref<SceneItemAbstract> found = &item;
    const Vector2 from = item.CenterPosition(), before = item.Scale(), up = from + Vector2(0, 24);
    const float side = from.x < place().x ? -bow : +bow;
    const auto step = [=](float t) {
        const float jumped = Eased(Ease::OutBack, std::min(t / jump, 1.0f));
        const float flown = Eased(Ease::InOutSine, std::max(0.0f, (t - jump) / (1 - jump)));
        const Vector2 large = before * (1 + (grown - 1) * jumped);
        found->SetScale(large + (Vector2(scale, scale) - large) * flown);
        const Vector2 start = from + (up - from) * jumped;
        const float aside = side * std::sin(flown * std::numbers::pi_v<float>);
        found->SetCenterPosition(start + (place() - start) * flown + Vector2(aside, 0));
    };
    handler.Register({.seconds = seconds, .target = &item, .step = step}, onComplete, item);
}

namespace {
struct AnimationHelper {};  // the class name under which scripts call this
}  // namespace

void Describe() {
    Class<AnimationHelper> c("Game.Helpers.AnimationHelper");
    c.staticMethod("ItemFoundAnim", +[](AnimationHandler& handler, ColoredSceneItem& item,
                                        const std::optional<Action<Ref<SceneItemAbstract>, bool>>& onComplete) {
        const Ref<SceneItemAbstract> found = &item;
        ItemFoundAnim(handler, item, [found, onComplete](bool forced) {
            if (onComplete) (*onComplete)(found, forced);
        });
    });
}

}  // namespace DeduzUrazod::AnimationHelper
