// Steps of the start: who the player is to the makers' servers, and the accounts with which he can sign in.
#pragma once

namespace Game {

void RegisterAccounts();
void RegisterSignIns();  // once he has said whether ads may know him

}  // namespace Game
