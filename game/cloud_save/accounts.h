// Steps of the start: who the player is to the makers' servers, and the accounts to sign in with.
#pragma once

namespace Game {

void RegisterAccounts();
void RegisterSignIns();  // once the player has said what ads may know

}  // namespace Game
