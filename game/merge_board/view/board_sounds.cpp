/*
 * Plays the board's sounds under a common name prefix and varies their pitch, at random or by how
 * quickly items appear.
 */
#include "game/merge_board/view/board_sounds.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/container.h"
#include "platform/audio/audio.h"
#include "platform/base/frame.h"
#include "platform/outside/environment.h"

namespace Game::MergeGames {

void PlaySound(const std::string& name, float volume, float pitch) {
    audio::Play("merge_game:" + name, volume, 0, pitch);
}

void PlayVariedSound(const std::string& name) { PlaySound(name, 0.5f, TheEnvironment().random.Range(0.96f, 1.04f)); }

void PlayMergeSound() {
    constexpr int sounds = 3;
    PlaySound(fmt::format("merge_items{}", TheEnvironment().random.Range(1, sounds + 1)), 0.9f);
}

void PlayHaptic(TapticFeedback feedback) { Container::Get<ITapticHelper>()->Play(feedback); }

// The semitones are counted from G.
float PitchOfStep(int step) {
    // Twelve semitones double the frequency: step 3 is 7 semitones, a pitch of about 1.5, and step
    // 4 is exactly 2. Steps beyond the last stay at 14 semitones.
    constexpr std::array semitones{0, 2, 5, 7, 12, 14};
    return std::exp2(static_cast<float>(semitones[std::min<size_t>(step, semitones.size() - 1)]) / 12);
}

void SpawnSound::Play() {
    constexpr double pause = 0.7;
    const double now = ThisFrame().game;
    if (now == last_) return;
    // The pause is measured from the previous sound, not from the start of the row: sounds at
    // 10.0, 10.5 and 11.0 get steps 0, 1 and 2, and one at 11.8 starts again at 0.
    inARow_ = now - std::exchange(last_, now) < pause ? inARow_ + 1 : 0;
    PlaySound("spawn_item", TheEnvironment().random.Range(0.7f, 1.0f), PitchOfStep(inARow_));
}

}  // namespace Game::MergeGames
