#pragma once
#include <string>

namespace Game::Windows {

// For errors after which nothing that the player does would be stored: shows the message, and quits once the player has
// confirmed it. Further messages are dropped until then, since they usually have the same cause.
void ShowMessageAndQuit(std::string message);

void QuitForDamagedGame();  // files of the game itself are missing
void QuitForFullDisk();
void QuitForRefusedStorage();  // the device refuses to store anything

// To be called when stored data can't be read or written. If the database is damaged, offers to continue with what can
// be recovered. Otherwise explains the problem and quits; `fallback` is the message if the database is intact.
void OfferDatabaseRescue(std::string fallback);

}  // namespace Game::Windows
