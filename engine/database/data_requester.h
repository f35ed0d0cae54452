// The single connection to the game's database, and the named queries of the schema scripts. Main thread only.
//     DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("GlobalValueSet", name, text, type));
#pragma once
#include "engine/database/sqlite_connection.h"

namespace DeduzUrazod {

struct DataRequesterLocal {
    // Returns false if the file can't be opened. The error is logged, and the player is notified of a full disk.
    static bool Initialize(const std::filesystem::path& databaseFile);
    static void Destroy();

    // After a rollback nothing more is stored until the next Initialize: memory is then ahead of the database, and the
    // game restarts from what is stored.
    static SqliteConnection& Connection();

    static bool ExecuteQuery(const db::Query& query) { return Connection().ExecuteQuery(query); }
    static db::Result<ColumnTable> GetDataByQuery(const db::Query& query) {
        return Connection().ReadColumnsToDictionary(query);
    }
    template <class T>
    static db::Result<std::vector<T>> ReadRows(const db::Query& query, bool isAllExpected = true) {
        return Connection().ReadRowsToModel<T>(query, isAllExpected);
    }
};

// The named queries, read from the table `querys`.
struct QueriesHolder {
    static bool Initialize();

    template <class... Args>
    static db::Query GetQuery(std::string_view name, Args&&... args) {
        std::vector<db::Arg> list;
        list.reserve(sizeof...(args));
        (list.emplace_back(std::forward<Args>(args)), ...);
        return GetQueryWith(name, std::move(list));
    }
    // For an unknown name, logs an error and returns a query that fails.
    static db::Query GetQueryWith(std::string_view name, std::vector<db::Arg> args);
};

}  // namespace DeduzUrazod
