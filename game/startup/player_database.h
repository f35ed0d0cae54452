// Opens the player's database during the startup.
#pragma once
#include <optional>
#include <string>

namespace Game {

// Updates the database to the tables of this version and opens it until the end of the run. Returns the version that
// last used it, or this version for a new player. Returns nullopt if the database can't be opened.
std::optional<std::string> OpenPlayerDatabase(const std::string& version);
void StoreVersion(const std::string& version);  // call after a successful startup

}  // namespace Game
