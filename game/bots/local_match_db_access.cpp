/*
 * Reads and writes the rows of matches against bots through named queries. An event name is first
 * turned into a key ID, under which player rows are added; reading and removing go by the name
 * itself. Creating and updating players run in a unit of work and throw if it can't be committed,
 * while the lookups report failure by -1 or an empty list.
 */
#include "game/bots/local_match_db_access.h"

#include "engine/database/data_access.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::LocalMatchDbAccess {

namespace {

// A failed query looks the same as one without rows. CreatePlayers() then tries to add all rows
// itself and notices if that fails too.
std::vector<EntryData> Read(const db::Query& query) {
    return DataRequesterLocal::ReadRows<EntryData>(query).value_or(std::vector<EntryData>());
}

}  // namespace

int64_t GetKeyId(const std::string& eventName) {
    int64_t id = 0;
    // Looks the name up first, so that a known event keeps its ID. The second query both adds the
    // name and returns the new ID.
    if (DataAccess::TryGetValue(QueriesHolder::GetQuery("LocalMatchPlayersGetKeyId", eventName), id)) return id;
    return DataAccess::TryGetValue(QueriesHolder::GetQuery("LocalMatchPlayersAddKeyId", eventName), id) ? id : -1;
}

int64_t AddPlayer(int64_t keyId, const db::Arg& data) {
    int64_t id = 0;
    if (DataAccess::TryGetValue(QueriesHolder::GetQuery("LocalMatchPlayerAdd", keyId, data), id)) return id;
    LogError("LocalMatchDbAccess: Database request error!");
    return -1;
}

std::vector<EntryData> CreatePlayers(const std::string& eventName, int quantity) {
    constexpr int maxQuantity = 1000;  // scripts can ask for any number
    if (quantity > maxQuantity) throw std::invalid_argument("LocalMatchDbAccess: too many players");
    db::UnitOfWork work(DataRequesterLocal::Connection());
    const int64_t keyId = GetKeyId(eventName);
    std::vector<EntryData> players = Read(QueriesHolder::GetQuery("LocalMatchPlayersCreate", keyId, quantity));
    // Tops up what the query returned: if 20 are wanted and 12 came back, 8 are added, with no
    // text yet. A failed insert ends the loop early, and the size check below then throws.
    while (std::ssize(players) < quantity) {
        const int64_t id = AddPlayer(keyId, {});
        if (id < 0) break;
        players.push_back({id, {}});
    }
    if (!work.Commit() || std::ssize(players) < quantity)
        throw std::runtime_error("LocalMatchDbAccess: Database request error!");
    return players;
}

std::vector<EntryData> GetPlayers(const std::string& eventName) {
    return Read(QueriesHolder::GetQuery("LocalMatchPlayersGet", eventName));
}

void UpdatePlayers(const std::vector<EntryData>& players) {
    // Saving without changes is common, and this avoids opening a unit of work for it.
    if (players.empty()) return;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    for (const EntryData& player : players)
        DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("LocalMatchPlayerSetData", player.DbId, player.Data));
    // The outcome of the commit decides for all rows together.
    if (!work.Commit()) throw std::runtime_error("The match can't be stored");
}

void RemovePlayers(const std::string& eventName) {
    DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("LocalMatchPlayersRemove", eventName));
}

void Describe() {
    Class<EntryData> row("Game.LocalMatchEntryData");
    row.field("DbId", &EntryData::DbId).column("id");
    row.field("Data", &EntryData::Data).column("data");

    // An empty type that only serves to give the free functions a class name in scripts.
    struct Access {};
    Class<Access> c("Game.LocalMatchDbAccess");
    c.staticMethod("GetKeyId", &GetKeyId);
    c.staticMethod("CreatePlayers", +[](const std::string& eventName, int quantity) {
        return Shared(CreatePlayers(eventName, quantity));
    });
    // Without a text, the row gets the same default argument that CreatePlayers() uses for new
    // rows.
    c.staticMethod("AddPlayer", +[](int64_t keyId, const std::optional<std::string>& data) {
        return AddPlayer(keyId, data ? db::Arg(*data) : db::Arg());
    });
    c.staticMethod("UpdatePlayer", +[](int64_t id, const std::string& data) { UpdatePlayers({{id, data}}); });
    c.staticMethod("GetPlayers", +[](const std::string& eventName) { return Shared(GetPlayers(eventName)); });
    c.staticMethod("RemovePlayers", &RemovePlayers);
}

}  // namespace Game::LocalMatchDbAccess
