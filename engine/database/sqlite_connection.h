// A connection that logs what goes wrong and reads results as values of the program's types. An integer column is read
// as 32 bits into a ColumnTable unless its name ends in "_long"; everywhere else the target's type decides.
//
// Reads give std::expected: an error, which is logged already, is never the same answer as an empty result.
#pragma once
#include "engine/logging/logger.h"
#include "platform/sqlite/connection.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

// The cells of each result column, in order of the rows. All columns are there, also without a row.
using ColumnTable = std::map<std::string, std::vector<Value>, std::less<>>;

class SqliteConnection : public db::Connection {
  public:
    bool Open(const std::filesystem::path& file, db::Access access = db::Access::ReadAndWrite,
              LogLevel logLevel = LogLevel::Info);
    bool Close(LogLevel logLevel = LogLevel::Info);  // false also when it wasn't open

    bool ExecuteQuery(const db::Query& query) { return Run(query).has_value(); }

    // A new T for each row, whose members with a .column(name) are filled from the columns of that name. A column that
    // is missing in the result is an error line, unless `isAllExpected` is false.
    template <class T>
    db::Result<std::vector<T>> ReadRowsToModel(const db::Query& query, bool isAllExpected = true) {
        std::vector<T> rows;
        auto read = ReadModels(query, typeOf<T>, isAllExpected, [&]() -> void* { return &rows.emplace_back(); });
        if (!read) return std::unexpected(read.error());
        return rows;
    }
    db::Result<ColumnTable> ReadColumnsToDictionary(const db::Query& query);

    // The first column of all rows.
    template <class T>
    db::Result<std::vector<T>> ReadColumn(const db::Query& query) {
        std::vector<T> cells;
        auto read = ReadEach(query, 1, [&](const db::Row& row) { ReadCell(row, 0, typeOf<T>, &cells.emplace_back()); });
        if (!read) return std::unexpected(read.error());
        return cells;
    }
    // The first column of the first row; nothing where there is no row or null in it.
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
    // Two columns: keys, which must differ, and values.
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
    // False, with the target as it was, for null and, with an error line, for what can't be converted.
    static bool ReadCell(const db::Row& row, int column, const Type& type, void* target);
};

// A stored text as another type: "True", "12", "1.5". False where it is none.
bool TextToValue(std::string_view text, const Type& type, void* target);
// "Busy", "Cantopen": SQLite's name of a result code.
std::string CodeName(int code);

}  // namespace DeduzUrazod
