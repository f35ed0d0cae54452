// The id by which services outside of the game know the player. Made once for each installation.
#pragma once
#include <string>

class Preferences;

namespace Game {

std::string PlayerId(Preferences& preferences);

}  // namespace Game
