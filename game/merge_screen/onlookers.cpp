/*
 * Returns each head to its idle animation whenever another one ends, and plays the happy one on a
 * tap or through Cheer().
 */
#include "game/merge_screen/onlookers.h"

#include "platform/audio/audio.h"
#include "platform/types/describe.h"
#include "platform/ui/controls.h"

namespace Game::MergeGames {

void Onlookers::OnCreated() {
    constexpr std::array pitches{1.3f, 0.7f, 0.9f, 1.1f};
    for (size_t i = 0; i < heads_.size(); i++) {
        const Ref<Skeleton> head = heads_[i];
        head->Ended.Add(*this, [head] { head->Play("idle"); });
        // The pitches repeat after four heads, so the fifth sounds like the first.
        head->Host().GetInParents<Button>()->OnClick.Add(*this, [head, pitch = pitches[i % pitches.size()]] {
            head->Play("happy");
            audio::Play("merge_game:hello", 0.7f, 0, pitch);
        });
    }
}

void Onlookers::Cheer(float place) {
    if (heads_.empty()) return;
    // With five heads, 0.5 gives 2, the middle one; 1 gives 5, which is limited to 4, the last.
    const auto above = static_cast<size_t>(place * static_cast<float>(heads_.size()));
    Skeleton& head = *heads_[std::min(above, heads_.size() - 1)];
    // A head that is already happy isn't started over.
    if (head.Playing() != "happy") head.Play("happy");
}

void Onlookers::Describe() {
    Class<Onlookers> c("Game.MergeGames.MergeGame.Onlookers");
    c.bases<Component>();
    c.field("heads", &Onlookers::heads_).hidden();
}

}  // namespace Game::MergeGames
