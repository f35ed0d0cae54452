#pragma once
#include <string>

namespace Game::Windows {

// When nothing that the player does would be kept: the game ends with the answer. Only the first reason is told; what
// else fails before the answer does so for the same one.
void TellAndQuit(std::string message);

void TellDamagedGame();  // the program itself is incomplete
void TellFullPhone();
void TellRefusal();  // nothing can be stored

// Stored things can't be read or written. If the database is damaged, the player may go on with all that is left of it.
// If it can't be read just now, the player hears why; otherwise the game ends with this message.
void OfferRescue(std::string otherwise);

}  // namespace Game::Windows
