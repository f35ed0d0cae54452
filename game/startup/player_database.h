// The player's database, opened at a start.
#pragma once
#include <optional>
#include <string>

namespace Game {

// Brings it to the tables that this version wants. Gives the version that played it last, this one for a new player;
// nothing when it can't be opened.
std::optional<std::string> OpenPlayerDatabase(const std::string& version);
void StoreVersion(const std::string& version);  // once a start went well
void ClosePlayerDatabase();

}  // namespace Game
