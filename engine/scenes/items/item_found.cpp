/*
 * Registers two animations of one second with the handler, one that enlarges the item and one that
 * fades it out. The script version wraps the completion so that it also passes the item.
 */
#include "engine/scenes/items/item_found.h"

#include "platform/types/describe.h"

namespace DeduzUrazod::AnimationHelper {

void ItemFoundAnim(AnimationHandler& handler, ColoredSceneItem& item, const AnimationHandler::Completion& onComplete) {
    const Ref<ColoredSceneItem> found = &item;
    const Vector2 center = item.CenterPosition(), scale = item.Scale();
    const auto grow = [=](float t) {
        // Computed from the initial scale, so steps don't accumulate. The growth is added, not
        // multiplied: 0.5 ends at 1.5.
        found->SetScale(scale + Vector2(t, t));
        // Scaling can shift the centre, so it is put back after each step.
        found->SetCenterPosition(center);
    };
    const auto fade = [=, alpha = item.Alpha()](float t) { found->SetAlpha(alpha * (1 - t)); };
    // Just one of the two gets the callback, or it would be called twice.
    handler.Register({.seconds = 1, .target = &item, .step = grow}, onComplete, item);
    handler.Register({.seconds = 1, .target = &item, .step = fade}, {}, item);
}

namespace {
struct AnimationHelper {};  // the class name under which scripts call this
}  // namespace

void Describe() {
    Class<AnimationHelper> c("Game.Helpers.AnimationHelper");
    c.staticMethod("ItemFoundAnim", +[](AnimationHandler& handler, ColoredSceneItem& item,
                                        const Action<Ref<SceneItemAbstract>, bool>& onComplete) {
        const Ref<SceneItemAbstract> found = &item;
        ItemFoundAnim(handler, item, [found, onComplete](bool forced) { onComplete(found, forced); });
    });
}

}  // namespace DeduzUrazod::AnimationHelper
