// Collects the rows that a change affects, and writes them in one transaction:
//     TransactionBuilder changes;
//     changes.AddForeignKeyBuilder("key_id", "merge_game_items_keys", "value");
//     auto& cells = changes.AddUpdateQuery("merge_game_items", {"id", "key_id", "data"});
//     cells.AddRowValues(cell.id, item.key, item.data);
//     return changes.Commit(connection);
#pragma once
#include <cstddef>
#include <initializer_list>
#include <list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/sqlite/connection.h"

namespace DeduzUrazod {

// Rows of one table, written by one prepared statement. A row's values are in the order of the fields.
class RowsQuery {
  public:
    RowsQuery(std::string sql, size_t fields) : query_(db::Query::Trusted(std::move(sql))), fields_(fields) {}
    template <class... Values>
    void AddRowValues(Values&&... values) {
        std::vector<db::Arg> row;
        row.reserve(sizeof...(values));
        (row.emplace_back(std::forward<Values>(values)), ...);
        AddRow(std::move(row));
    }
    void AddRow(std::vector<db::Arg> values);
    void AddRowNullValues(int count, int columns = 1);  // rows of nothing but null

  private:
    friend class TransactionBuilder;
    struct Key {
        size_t field;
        db::Query insert;  // creates an id for a value that has none yet
    };
    void Write(db::Connection& connection);

    db::Query query_;
    size_t fields_;
    std::vector<Key> keys_;
    std::vector<std::vector<db::Arg>> rows_;
};

class TransactionBuilder {
  public:
    // Applies to queries that are added afterwards: `column` holds ids of rows in `table`, but AddRowValues() takes the
    // texts in their `valueColumn` instead. New texts are inserted there first. `valueColumn` must be unique.
    void AddForeignKeyBuilder(db::Name column, db::Name table, db::Name valueColumn);

    RowsQuery& AddInsertQuery(db::Name table, std::initializer_list<db::Name> fields);
    // A row replaces an existing one with the same values in the fields at the indices `keyMap`, and keeps its "id".
    RowsQuery& AddInsertReplaceQuery(db::Name table, std::initializer_list<int> keyMap,
                                     std::initializer_list<db::Name> fields);
    // The first field selects the row, the others are updated.
    RowsQuery& AddUpdateQuery(db::Name table, std::initializer_list<db::Name> fields);

    // Writes everything as one unit of work: first replacements, then inserts, then updates. Returns false if nothing
    // was stored. The builder is empty afterwards.
    [[nodiscard]] bool Commit(db::Connection& connection);

  private:
    struct ForeignKey {
        std::string_view column, table, valueColumn;
    };
    const ForeignKey* Find(db::Name field) const;
    std::string ValueOf(db::Name field, size_t index) const;
    RowsQuery& Add(std::list<RowsQuery>& queries, std::string sql, std::initializer_list<db::Name> fields);

    std::vector<ForeignKey> foreignKeys_;
    std::list<RowsQuery> replaces_, inserts_, updates_;
};

}  // namespace DeduzUrazod
