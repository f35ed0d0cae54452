// The single connection to the game's database, and the named queries of the schema scripts. Main thread only.
//     DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery("GlobalValueSet", name, text, type));
#pragma once
#include <fmt/format.h>

#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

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
    static bool ChangeDataByQuery(const db::Query& query) { return ExecuteQuery(query); }
    static db::Result<ColumnTable> GetDataByQuery(const db::Query& query) {
        return Connection().ReadColumnsToDictionary(query);
    }
    template <class T>
    static db::Result<std::vector<T>> ReadRows(const db::Query& query, bool isAllExpected = true) {
        return Connection().ReadRowsToModel<T>(query, isAllExpected);
    }
    template <class K, class V, class Less = std::less<K>>
    static db::Result<std::map<K, V, Less>> ReadRowsToDictionary(const db::Query& query) {
        return Connection().ReadRowsToDictionary<K, V, Less>(query);
    }
    // Reads a value of the first row whose key column contains `keyValue`; nullopt if there is none.
    template <class T>
    static db::Result<std::optional<T>> GetValue(db::Name table, db::Name value, db::Name key, db::Arg keyValue) {
        std::string sql = fmt::format("SELECT {} FROM {} WHERE {}={{0}}", value.text, table.text, key.text);
        return Connection().Read<T>(db::Query::Trusted(std::move(sql), {std::move(keyValue)}));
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
