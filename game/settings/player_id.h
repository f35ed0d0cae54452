// The id by which services outside of the game know the player. Made once for each installation.
#pragma once
#include <string>

class Preferences;
class Random;

namespace Game {

std::string PlayerId(Preferences& preferences);
void ForgetPlayerId(Preferences& preferences);  // the player gets another one
std::string RandomId(Random& random);           // "0f8fad5b-d9cb-469f-a165-70867728950e"

}  // namespace Game
