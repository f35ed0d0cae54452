// Sounds and haptic feedback of a board, shared by the merge board and the mine.
#pragma once
#include <string>

#include "game/settings/taptic.h"

namespace Game::MergeGames {

void PlaySound(const std::string& name, float volume, float pitch = 1);
void PlayVariedSound(const std::string& name);  // with a slightly random pitch
void PlayMergeSound();                          // one of three at random
void PlayHaptic(TapticFeedback feedback);
float PitchOfStep(int step);  // for events in quick succession: a scale that fits the music

// The sound of an item that comes out of another one. Quick taps climb a scale; items of the same frame make one sound.
class SpawnSound {
  public:
    void Play();

  private:
    double last_ = 0;
    int inARow_ = 0;
};

}  // namespace Game::MergeGames
