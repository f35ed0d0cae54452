/*
 * Finds skeleton animations by object name, and plays effects from a pool of copies. A copy counts
 * as free while its object is inactive: Play() activates it, and the end of its clip or the
 * disabling of the layer makes it free again. The pool grows when no copy of the wanted effect is
 * free.
 */
#include "game/merge_board/view/effects.h"

#include "platform/types/describe.h"

namespace Game::MergeGames {

const Skeleton* SkeletonAnimContainer::Find(std::string_view name) const {
    // Empty entries are skipped. If several have the same name, the first one is returned.
    const auto found =
        std::ranges::find_if(animAssets_, [&](const auto& one) { return one && one->Host().Name() == name; });
    return found == animAssets_.end() ? nullptr : found->Get();
}

Skeleton& EffectLayer::Play(const Skeleton& effect, Vector2 at) {
    auto free = std::ranges::find_if(
        copies_, [&](const Copy& one) { return one.original == &effect && one.copy && !one.copy->Host().IsActive(); });
    if (free == copies_.end()) {
        Skeleton& made = Object::Copy(effect, &Host());
        made.Ended.Add(made, [&made] { made.Host().SetActive(false); });
        free = copies_.insert(free, {&effect, &made});
        // A new copy now takes the same path as a reused one: it is positioned while inactive and
        // activated last.
        made.Host().SetActive(false);
    }
    Skeleton& copy = *free->copy;
    copy.Host().SetWorldPosition(at);
    copy.Host().MoveToEnd();
    copy.Host().SetActive(true);
    return copy;
}

// An interrupted clip doesn't end, and would start again when the player returns to the screen.
void EffectLayer::OnDisabled() {
    for (const Copy& one : copies_) {
        if (one.copy) one.copy->Host().SetActive(false);
    }
}

void SkeletonAnimContainer::Describe() {
    Class<SkeletonAnimContainer> c("Game.MergeGames.MergeGame.SkeletonAnimContainer");
    c.bases<Component>();
    c.field("animAssets", &SkeletonAnimContainer::animAssets_).hidden();
}

void EffectLayer::Describe() {
    Class<EffectLayer> c("Game.MergeGames.MergeGame.EffectLayer");
    c.bases<Component>();
}

}  // namespace Game::MergeGames
