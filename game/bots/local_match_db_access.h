// The database rows of matches against bots: one per player, grouped by the name of the live event.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Game::LocalMatchDbAccess {

struct EntryData {
    int64_t DbId = -1;
    std::string Data;  // empty until first written
};

// Creates the rows of a new match, reusing free ones. Throws if the database fails.
std::vector<EntryData> CreatePlayers(const std::string& eventName, int quantity);
std::vector<EntryData> GetPlayers(const std::string& eventName);
void UpdatePlayers(const std::vector<EntryData>& players);  // all or none; throws if that fails
void RemovePlayers(const std::string& eventName);

void Describe();

}  // namespace Game::LocalMatchDbAccess
