// Startup steps: the player's account with the backend, and the accounts for signing in.
#pragma once

namespace Game {

void RegisterAccounts();
void RegisterSignIns();  // after the player has decided about the advertising ID

}  // namespace Game
