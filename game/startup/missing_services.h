// For application scripts other than the shipped one: older ones, which players may have downloaded, and smaller ones.
#pragma once

namespace Game {

// Creates the services that the application's script has left out, if it has registered at least the player, the merge
// board's content and the currencies.
void CreateMissingServices();

}  // namespace Game
