// Collects the rows that one change touches and stores them together:
//     TransactionBuilder changes;
//     changes.AddForeignKeyBuilder("key_id", "merge_game_items_keys", "value");
//     auto& cells = changes.AddUpdateQuery("merge_game_items", {"id", "key_id", "data"});
//     cells.AddRowValues(cell.id, item.key, item.data);
//     return changes.Commit(connection);
#pragma once
#include <list>

#include "platform/sqlite/connection.h"

namespace DeduzUrazod {

// Rows of one table, written by one statement. The values of a row stand in the order of the fields.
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

  private:
    friend class TransactionBuilder;
    struct Key {
        size_t field;
        db::Query insert;  // gives a value its id unless it has one
    };
    void Write(db::Connection& connection);

    db::Query query_;
    size_t fields_;
    std::vector<Key> keys_;
    std::vector<std::vector<db::Arg>> rows_;
};

class TransactionBuilder {
  public:
    // For the queries added after it: `column` holds ids of the rows of `table`, while the rows given here hold the
    // texts themselves. A new text gets its id on the way. `valueColumn` must be unique in `table`.
    void AddForeignKeyBuilder(db::Name column, db::Name table, db::Name valueColumn);

    RowsQuery& AddInsertQuery(db::Name table, std::initializer_list<db::Name> fields);
    // The fields at the places `keyMap` tell whether the row exists; then it is replaced and keeps its "id".
    RowsQuery& AddInsertReplaceQuery(db::Name table, std::initializer_list<int> keyMap,
                                     std::initializer_list<db::Name> fields);
    // The first field finds the row, the others are set.
    RowsQuery& AddUpdateQuery(db::Name table, std::initializer_list<db::Name> fields);

    // Stores everything as one unit of work: replaced rows first, then new ones, then updates. False: nothing is
    // stored. The builder is empty afterwards.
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
