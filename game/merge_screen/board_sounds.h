// What a board sounds and feels like, the merge board and the mine's alike.
#pragma once
#include "game/settings/taptic.h"

namespace Game::MergeGames {

void PlaySound(const std::string& name, float volume, float pitch = 1);
void PlayTouch(const std::string& name);  // never twice the same
void Feel(TapticFeedback feedback);
float PitchOfStep(int step);  // for what happens several times in a row: always in tune with the music

// Something comes out of another thing. Quick taps climb a scale; what comes out at once makes one sound.
class SpawnSound {
  public:
    void Play();

  private:
    double last_ = 0;
    int inARow_ = 0;
};

}  // namespace Game::MergeGames
