#pragma once
#include <string>

namespace Game::Windows {

// When nothing that the player does would be kept: the game ends with the answer. Only the first reason is told; what
// else fails before the answer does so for the same one.
void TellAndQuit(std::string message);

}  // namespace Game::Windows
