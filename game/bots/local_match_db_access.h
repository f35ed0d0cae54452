// The rows of matches against made-up players, one for each player, by the name of the live event.
#pragma once
#include <string>
#include <vector>

namespace Game::LocalMatchDbAccess {

struct EntryData {
    int DbId = -1;
    std::string Data;  // empty until it is first written
};

// For a new match: what is left of an old one is used again. Throws when there can't be as many.
std::vector<EntryData> CreatePlayers(const std::string& eventName, int quantity);
std::vector<EntryData> GetPlayers(const std::string& eventName);
void UpdatePlayers(const std::vector<EntryData>& players);  // all or none
void RemovePlayers(const std::string& eventName);

void Describe();

}  // namespace Game::LocalMatchDbAccess
