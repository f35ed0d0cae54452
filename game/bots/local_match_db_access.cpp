#include "game/bots/local_match_db_access.h"

#include "engine/database/data_requester.h"
#include "platform/types/describe.h"

namespace Game::LocalMatchDbAccess {

using DeduzUrazod::DataRequesterLocal, DeduzUrazod::QueriesHolder;

namespace {

std::optional<int64_t> ReadId(const db::Query& query) {
    return DataRequesterLocal::Connection().Read<int64_t>(query).value_or(std::nullopt);
}

int64_t GetKeyId(const std::string& eventName) {
    if (const auto id = ReadId(QueriesHolder::GetQuery("LocalMatchPlayersGetKeyId", eventName))) return *id;
    return ReadId(QueriesHolder::GetQuery("LocalMatchPlayersAddKeyId", eventName)).value_or(-1);
}

std::vector<EntryData> Read(const db::Query& query) {
    return DataRequesterLocal::ReadRows<EntryData>(query).value_or(std::vector<EntryData>());
}

}  // namespace

std::vector<EntryData> CreatePlayers(const std::string& eventName, int quantity) {
    db::UnitOfWork work(DataRequesterLocal::Connection());
    const int64_t keyId = GetKeyId(eventName);
    std::vector<EntryData> players = Read(QueriesHolder::GetQuery("LocalMatchPlayersCreate", keyId, quantity));
    while (std::ssize(players) < quantity) {
        const auto id = ReadId(QueriesHolder::GetQuery("LocalMatchPlayerAdd", keyId, db::Arg()));
        if (!id) break;
        players.push_back({*id, {}});
    }
    if (!work.Commit() || std::ssize(players) < quantity)
        throw std::runtime_error("LocalMatchDbAccess: Database request error!");
    return players;
}

std::vector<EntryData> GetPlayers(const std::string& eventName) {
    return Read(QueriesHolder::GetQuery("LocalMatchPlayersGet", eventName));
}

void UpdatePlayers(const std::vector<EntryData>& players) {
    if (players.empty()) return;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    for (const EntryData& player : players)
        DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("LocalMatchPlayerSetData", player.DbId, player.Data));
    if (!work.Commit()) throw std::runtime_error("The match can't be stored");
}

void RemovePlayers(const std::string& eventName) {
    DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("LocalMatchPlayersRemove", eventName));
}

void Describe() {
    Class<EntryData> row("Game.LocalMatchEntryData");
    row.field("DbId", &EntryData::DbId).column("id");
    row.field("Data", &EntryData::Data).column("data");
}

}  // namespace Game::LocalMatchDbAccess
