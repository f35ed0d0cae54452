/*
 * Assembles a statement clause by clause, while the values of assignments and conditions go into a
 * separate list and appear in the text only as numbered placeholders. Optional clauses carry their
 * own keyword, so Build() just joins the strings and an unused clause vanishes. Build() moves the
 * values out, so a builder is spent afterwards.
 */
#include "engine/extras/query_builder.h"

#include "engine/database/data_requester.h"

namespace DeduzUrazod {
namespace {

void AddCondition(std::string& conditions, std::vector<db::Arg>& args, db::Name column, db::Name comparison,
                  db::Arg value) {
    // The placeholder takes the index that its value is about to get, so this must come before
    // push_back(). With one value already in the list, a condition on `name` becomes " WHERE
    // name={1}" if it is the first condition, otherwise " AND name={1}".
    conditions += fmt::format("{}{}{}{{{}}}", conditions.empty() ? " WHERE " : " AND ", column.text, comparison.text,
                              args.size());
    args.push_back(std::move(value));
}

}  // namespace

UpdateBuilder& UpdateBuilder::Set(db::Name column, db::Arg value) {
    // Shares its numbering with Where(), so either may come first: Where() and then Set() gives
    // SET active={1} WHERE name={0}, and each number still finds its value.
    columns_ += fmt::format("{}{}={{{}}}", columns_.empty() ? "" : ",", column.text, args_.size());
    args_.push_back(std::move(value));
    return *this;
}

UpdateBuilder& UpdateBuilder::Where(db::Name column, db::Name comparison, db::Arg value) {
    AddCondition(conditions_, args_, column, comparison, std::move(value));
    return *this;
}

db::Query UpdateBuilder::Build() {
    return db::Query::Trusted(fmt::format("UPDATE {} SET {}{}", table_.text, columns_, conditions_), std::move(args_));
}

SelectBuilder& SelectBuilder::Select(std::initializer_list<db::Name> columns) {
    for (db::Name column : columns) columns_ += fmt::format("{}{}", columns_.empty() ? "" : ",", column.text);
    return *this;
}

SelectBuilder& SelectBuilder::From(db::Name table) {
    // Goes in front of the joins collected so far, which lets InnerJoin() precede From().
    tables_ = fmt::format(" FROM {}{}", table.text, tables_);
    return *this;
}

SelectBuilder& SelectBuilder::InnerJoin(db::Name table, db::Name usingColumn) {
    tables_ += fmt::format(" INNER JOIN {} USING({})", table.text, usingColumn.text);
    return *this;
}

SelectBuilder& SelectBuilder::Where(db::Name column, db::Name comparison, db::Arg value) {
    AddCondition(conditions_, args_, column, comparison, std::move(value));
    return *this;
}

SelectBuilder& SelectBuilder::OrderBy(db::Name column, bool isAscending) {
    order_ += fmt::format("{}{}{}", order_.empty() ? " ORDER BY " : ",", column.text, isAscending ? "" : " DESC");
    return *this;
}

SelectBuilder& SelectBuilder::Limit(int count) {
    // Replaces an earlier limit, whereas columns, conditions and sort keys add up.
    limit_ = fmt::format(" LIMIT {}", count);
    return *this;
}

db::Query SelectBuilder::Build() {
    return db::Query::Trusted("SELECT " + columns_ + tables_ + conditions_ + order_ + limit_, std::move(args_));
}

NumberQuery::NumberQuery(std::string_view expression, db::Name table)
    : query_(db::Query::Trusted(fmt::format("SELECT {} FROM {}", expression, table.text), {})) {}

int NumberQuery::Execute(int fallback) const {
    // There are two levels to check: nothing was read, or what was read holds no number.
    const auto number = DataRequesterLocal::Connection().Read<int>(query_);
    return number ? number->value_or(fallback) : fallback;
}

}  // namespace DeduzUrazod
