// A database connection that logs errors and reads results as C++ types. In a ColumnTable, an integer has 32 bits
// unless the column's name ends in "_long"; everywhere else the target's type decides.
//
// Reads return std::expected, so that an error, which is already logged, can't be mistaken for an empty result.
#pragma once
#include <expected>
#include <filesystem>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/logging/logger.h"
#include "platform/sqlite/connection.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

// The cells of each column, in the order of the rows. Contains all columns, even if there are no rows.
using ColumnTable = std::map<std::string, std::vector<Value>, std::less<>>;

class SqliteConnection : public db::Connection {
  public:
    bool Open(const std::filesystem::path& file, db::Access access = db::Access::ReadAndWrite,
              LogLevel logLevel = LogLevel::Info);
    bool Close(LogLevel logLevel = LogLevel::Info);  // also false if it wasn't open

    bool ExecuteQuery(const db::Query& query) { return Run(query).has_value(); }

    // Returns a T for each row. Members described with .column(name) are filled from the column of that name. Logs an
    // error if the result lacks such a column, unless `isAllExpected` is false.
    template <class T>
    db::Result<std::vector<T>> ReadRowsToModel(const db::Query& query, bool isAllExpected = true) {
        std::vector<T> rows;
        auto read = ReadModels(query, typeOf<T>, isAllExpected, [&]() -> void* { return &rows.emplace_back(); });
        if (!read) return std::unexpected(read.error());
        return rows;
    }
    db::Result<ColumnTable> ReadColumnsToDictionary(const db::Query& query);

    // Reads the first column of all rows. Logs a warning if there are more.
    template <class T>
    db::Result<std::vector<T>> ReadColumn(const db::Query& query) {
        std::vector<T> cells;
        auto read = ReadEach(query, 1, [&](const db::Row& row) { ReadCell(row, 0, typeOf<T>, &cells.emplace_back()); });
        if (!read) return std::unexpected(read.error());
        return cells;
    }
    // Reads the first column of the first row, likewise; nullopt if there is no row or the value is null.
    template <class T>
    db::Result<std::optional<T>> Read(const db::Query& query) {
        std::optional<T> result;
        bool isFirst = true;
        auto read = ReadEach(query, 1, [&](const db::Row& row) {
            T value{};
            if (std::exchange(isFirst, false) && ReadCell(row, 0, typeOf<T>, &value)) result = std::move(value);
        });
        if (!read) return std::unexpected(read.error());
        return result;
    }
    // Reads two columns as a map: keys, which must be unique, and values. For another number of columns, logs an error
    // and returns an empty map.
    template <class K, class V, class Less = std::less<K>>
    db::Result<std::map<K, V, Less>> ReadRowsToDictionary(const db::Query& query) {
        std::map<K, V, Less> map;
        auto read = ReadEach(query, 2, [&](const db::Row& row) {
            K key{};
            if (ReadCell(row, 0, typeOf<K>, &key)) ReadCell(row, 1, typeOf<V>, &map[std::move(key)]);
        });
        if (!read) return std::unexpected(read.error());
        return map;
    }

    using db::Connection::Read;
    static std::string GetVersionString();

  protected:
    void OnError(const db::Error& error) override;

  private:
    db::Result<void> ReadModels(const db::Query& query, const Type& type, bool isAllExpected,
                                const std::function<void*()>& add);
    db::Result<void> ReadEach(const db::Query& query, int columns, const RowHandler& each);
    // Returns false and leaves the target unchanged for null, and for a value that can't be converted, which is logged.
    static bool ReadCell(const db::Row& row, int column, const Type& type, void* target);
};

// Converts a stored text such as "True", "12" or "1.5" to another type. Returns false if that is impossible.
bool TextToValue(std::string_view text, const Type& type, void* target);
// Converts a cell to another type: rounds numbers to integers, and takes any but 0 for true. Returns false if the cell is
// null or can't be converted.
bool CellToValue(const db::Row& row, int column, const Type& type, void* target);
// Returns SQLite's name of a result code: "Busy", "Cantopen", "IoerrWrite".
std::string CodeName(int code);

}  // namespace DeduzUrazod
