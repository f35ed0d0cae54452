/*
 * Holds the one connection and the map of named queries for the whole program.
 * DataRequesterLocal::Initialize must open the file before QueriesHolder::Initialize can load the
 * queries, and until then GetQuery finds no name. The first rollback freezes the connection, and
 * the next successful pass through Initialize makes it usable again.
 */
#include "engine/database/data_requester.h"

#include <sqlite3.h>

#include "engine/core/run_end.h"
#include "engine/database/database_error_handler.h"
#include "engine/database/quoted_placeholders.h"
#include "platform/base/log.h"

namespace DeduzUrazod {
namespace {

struct SharedConnection : SqliteConnection {
    bool isFrozen = false;
    void OnRollback() override {
        // Only the first rollback freezes the connection and reports the loss; later ones have
        // nothing to add.
        if (std::exchange(isFrozen, true)) return;
        Freeze();
        if (auto* handler = DatabaseErrorHandler::Instance()) handler->ChangesLost();
    }
    // Services may still write until the restart, which is refused as intended.
    void OnError(const db::Error& error) override {
        if (!isFrozen || error.Primary() != SQLITE_READONLY) SqliteConnection::OnError(error);
    }
};

SharedConnection shared;
const AtRunEnd cleanup(RunEnd::Database, &DataRequesterLocal::Destroy);
std::map<std::string, std::string, std::less<>> queries;

}  // namespace

bool DataRequesterLocal::Initialize(const std::filesystem::path& databaseFile) {
    if (shared.IsOpen()) {
        LogError("DataRequesterLocal class already initialized!");
        return true;
    }
    // If this stayed set, OnRollback would return early after a restart and neither freeze nor
    // report.
    shared.isFrozen = false;
    return shared.Open(databaseFile);
}

void DataRequesterLocal::Destroy() { shared.Close(); }

SqliteConnection& DataRequesterLocal::Connection() { return shared; }

bool QueriesHolder::Initialize() {
    auto read = shared.ReadRowsToDictionary<std::string, std::string, std::less<>>("SELECT name, query FROM querys");
    if (!read) return false;
    // The map is replaced only after a complete read, so a failed reload keeps the earlier
    // queries.
    queries = std::move(*read);
    for (auto& [name, query] : queries) {
        if (query.contains('\'')) query = ToBound(query);
    }
    return true;
}

db::Query QueriesHolder::GetQueryWith(std::string_view name, std::vector<db::Arg> args) {
    auto found = queries.find(name);
    if (found != queries.end()) return db::Query::Trusted(found->second, std::move(args));
    LogError("QueriesLoader: There is no query with name '{}'", name);
    return db::Query::Trusted("");
}

}  // namespace DeduzUrazod
