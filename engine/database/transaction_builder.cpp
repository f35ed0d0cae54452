/*
 * Builds the SQL of inserts, replacements and updates from names, collects rows of values for it,
 * and writes everything in one unit of work. Values stay numbered placeholders; a field with a
 * foreign key gets a subselect around its placeholder, which turns a text into an id. Commit() has
 * each query bind and run its rows in turn. Foreign keys must be registered before the queries
 * that use them, since the SQL is fixed when a query is added.
 */
#include "engine/database/transaction_builder.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "platform/base/log.h"

namespace DeduzUrazod {

void RowsQuery::AddRow(std::vector<db::Arg> values) {
    if (values.size() != fields_) {
        throw std::invalid_argument(fmt::format("{} values for {} fields: {}", values.size(), fields_, query_.Text()));
    }
    rows_.push_back(std::move(values));
}

void RowsQuery::AddRowNullValues(int count, int columns) {
    if (count < 1) return LogError("AddRowNullValues. Incorrect count value");
    if (columns < 1) return LogError("AddRowNullValues. Incorrect colsCount value");
    for (int i = 0; i < count; ++i) AddRow(std::vector<db::Arg>(static_cast<size_t>(columns)));
}

void TransactionBuilder::AddForeignKeyBuilder(db::Name column, db::Name table, db::Name valueColumn) {
    // Only views are stored, so the characters of the names must outlive the builder.
    foreignKeys_.push_back({column.text, table.text, valueColumn.text});
}

const TransactionBuilder::ForeignKey* TransactionBuilder::Find(db::Name field) const {
    // Goes by the column's name alone, whatever table is written. Of two keys for one column, the
    // first counts.
    auto found = std::ranges::find(foreignKeys_, field.text, &ForeignKey::column);
    return found == foreignKeys_.end() ? nullptr : &*found;
}

std::string TransactionBuilder::ValueOf(db::Name field, size_t index) const {
    const ForeignKey* key = Find(field);
    if (!key) return fmt::format("{{{}}}", index);
    // The id has the same column name in both tables. In the header's example, index 1 gives
    // (SELECT key_id FROM merge_game_items_keys WHERE value={1}).
    return fmt::format("(SELECT {} FROM {} WHERE {}={{{}}})", key->column, key->table, key->valueColumn, index);
}

RowsQuery& TransactionBuilder::Add(std::list<RowsQuery>& queries, std::string sql,
                                   std::initializer_list<db::Name> fields) {
    // A list keeps the returned reference valid while further queries are added.
    RowsQuery& query = queries.emplace_back(std::move(sql), fields.size());
    for (size_t i = 0; i < fields.size(); i++) {
        if (const ForeignKey* key = Find(fields.begin()[i])) {
            query.keys_.push_back({i, db::Query::Trusted(fmt::format("INSERT OR IGNORE INTO {}({}) VALUES({{0}})",
                                                                     key->table, key->valueColumn))});
        }
    }
    return query;
}

RowsQuery& TransactionBuilder::AddInsertQuery(db::Name table, std::initializer_list<db::Name> fields) {
    std::string names, values;
    for (size_t i = 0; i < fields.size(); i++) {
        names += fmt::format("{}{}", i ? "," : "", fields.begin()[i].text);
        values += fmt::format("{}{}", i ? "," : "", ValueOf(fields.begin()[i], i));
    }
    return Add(inserts_, fmt::format("INSERT INTO {}({}) VALUES({})", table.text, names, values), fields);
}

RowsQuery& TransactionBuilder::AddInsertReplaceQuery(db::Name table, std::initializer_list<int> keyMap,
                                                     std::initializer_list<db::Name> fields) {
    std::string names, values, conditions;
    for (size_t i = 0; i < fields.size(); i++) {
        names += fmt::format(",{}", fields.begin()[i].text);
        values += fmt::format(",{}", ValueOf(fields.begin()[i], i));
    }
    // The conditions reuse the placeholders of the values, so a row passes each value once. At
    // least one index is needed for valid SQL.
    for (int index : keyMap) {
        db::Name field = fields.begin()[index];
        conditions += fmt::format("{}{}={}", conditions.empty() ? "" : " AND ", field.text, ValueOf(field, index));
    }
    // REPLACE deletes the old row, so its id is looked up and written again, while columns that
    // aren't listed lose their values. Without a match the subselect yields null.
    return Add(replaces_,
               fmt::format("INSERT OR REPLACE INTO {0}(id{1}) VALUES((SELECT id FROM {0} WHERE {2}){3})", table.text,
                           names, conditions, values),
               fields);
}

RowsQuery& TransactionBuilder::AddUpdateQuery(db::Name table, std::initializer_list<db::Name> fields) {
    std::string changes;
    for (size_t i = 1; i < fields.size(); i++) {
        changes += fmt::format("{}{}={}", i > 1 ? "," : "", fields.begin()[i].text, ValueOf(fields.begin()[i], i));
    }
    return Add(updates_, fmt::format("UPDATE {} SET {} WHERE {}={{0}}", table.text, changes, fields.begin()->text),
               fields);
}

// The results needn't be checked: after a failed write the unit of work can't be committed.
void RowsQuery::Write(db::Connection& connection) {
    for (std::vector<db::Arg>& row : rows_) {
        for (Key& key : keys_) {
            // A null needs no id: the subselect finds nothing for it and so stores null.
            if (row[key.field].IsNull()) continue;
            key.insert.Bind({row[key.field]});
            (void)connection.Run(key.insert);
        }
        // Moves the row away, so the keys must be bound before this.
        query_.Bind(std::move(row));
        (void)connection.Run(query_);
    }
}

bool TransactionBuilder::Commit(db::Connection& connection) {
    db::UnitOfWork work(connection);
    for (auto* queries : {&replaces_, &inserts_, &updates_}) {
        for (RowsQuery& query : *queries) query.Write(connection);
        // Happens even if the commit fails, so a retry has to add everything again. References
        // from the Add methods end here.
        queries->clear();
    }
    return work.Commit();
}

}  // namespace DeduzUrazod
