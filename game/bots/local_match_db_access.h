// The database rows of matches against bots: one per player, grouped by the name of the live event.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "platform/sqlite/query.h"

namespace Game::LocalMatchDbAccess {

struct EntryData {
    int64_t DbId = -1;
    std::string Data;  // empty until first written
};

int64_t GetKeyId(const std::string& eventName);         // adds the name if it is new; -1 on failure
int64_t AddPlayer(int64_t keyId, const db::Arg& data);  // returns the row's ID; -1 on failure, which is logged
// Creates the rows of a new match, reusing free ones. Throws if the database fails.
std::vector<EntryData> CreatePlayers(const std::string& eventName, int quantity);
std::vector<EntryData> GetPlayers(const std::string& eventName);
void UpdatePlayers(const std::vector<EntryData>& players);  // all or none; throws if that fails
void RemovePlayers(const std::string& eventName);

void Describe();

}  // namespace Game::LocalMatchDbAccess
