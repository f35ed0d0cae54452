/*
 * Gathers into one call the descriptions of the audio groups, the track, the handler, the players
 * and the screen music.
 */
#include "engine/resources/sounds/music_in_turn.h"
#include "engine/resources/sounds/players.h"

void DescribeSounds() {
    using namespace DeduzUrazod::Audio;
    DescribeAudioGroups();
    Track::Describe();
    AudioHandler::Describe();
    SoundPlayer::Describe();
    MusicPlayer::Describe();
    AmbientPlayer::Describe();
    MusicInTurn::Describe();
}
