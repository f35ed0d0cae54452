/*
 * Assembles SQL text piece by piece and keeps the values apart from it: a value goes into args_
 * and the text gets a numbered placeholder such as {0}. Names and comparisons are written into the
 * text directly. The update builder collects columns and conditions separately and joins them in
 * Build, while the select builder appends to one string, so Begin has to check the order of its
 * steps. NumberQuery wraps a single expression and reads it through ResultReader.
 */
#include "engine/extras/database/query_builder.h"

#include "engine/extras/database/result_reader.h"
#include "engine/logging/logger.h"

namespace DeduzUrazod {

static const VortaLog log = LogManager::GetLogger("QueryBuilder");

// --- UPDATE

bool UpdateBuilder::IsAvailable(std::string_view step) const {
    if (isBuilt_) log.Error("{}. Object is not available", step);
    return !isBuilt_;
}

UpdateBuilder& UpdateBuilder::Set(db::Name column, db::Arg value) {
    if (!IsAvailable("Set") || lacksColumns_) return *this;
    // The outer braces print literally around the number, so a first column gives active={0} and a
    // second one ,name={1}. The number is args_.size() before the push, which is the position the
    // value will have.
    columns_ += fmt::format("{}{}={{{}}}", columns_.empty() ? "" : ",", column.text, args_.size());
    args_.push_back(std::move(value));
    return *this;
}

UpdateBuilder& UpdateBuilder::Where(db::Name column, db::Name comparison, db::Arg value) {
    // Once this is true it stays so, because Set() then adds nothing; the statement ends up
    // without columns and isn't valid SQL.
    lacksColumns_ = columns_.empty();
    if (!IsAvailable("Where") || lacksColumns_) return *this;
    conditions_ += fmt::format("{}{}{}{{{}}}", conditions_.empty() ? " WHERE " : " AND ", column.text, comparison.text,
                               args_.size());
    args_.push_back(std::move(value));
    return *this;
}

db::Query UpdateBuilder::Build() {
    // The first Build moved args_ away, so a second one returns an empty query.
    if (!IsAvailable("Build")) return db::Query::Trusted("");
    isBuilt_ = true;
    return db::Query::Trusted(fmt::format("UPDATE {} SET {}{}", table_.text, columns_, conditions_), std::move(args_));
}

// --- SELECT

bool SelectBuilder::Begin(Step step, std::string_view name, std::string_view clause) {
    if (last_ == Step::Build) {
        log.Error("{}. Object is not available", name);
        return false;
    }
    const bool isRepeated = last_ == step && (step == Step::Select || step == Step::InnerJoin);
    // A step needs its predecessor, but the clauses after From are optional. For Limit, min(5, 2)
    // asks for From alone, so LIMIT may directly follow FROM. Where after OrderBy fails, as 5 >=
    // 4.
    const Step needed = std::min(Step(static_cast<int>(step) - 1), Step::From);
    if (last_ < needed || (last_ >= step && !isRepeated)) {
        log.Error("{}. Incorrect {}", name, clause);
        return false;
    }
    last_ = step;
    return true;
}

SelectBuilder& SelectBuilder::Select(std::initializer_list<db::Name> columns) {
    if (columns.size() == 0 || !Begin(Step::Select, "Select")) return *this;
    // A repeated Select extends the list: {"a"} and then {"b"} give SELECT a,b.
    for (db::Name column : columns) sql_ += fmt::format("{}{}", sql_.empty() ? "SELECT " : ",", column.text);
    return *this;
}

SelectBuilder& SelectBuilder::From(db::Name table) {
    if (Begin(Step::From, "From")) sql_ += fmt::format(" FROM {}", table.text);
    return *this;
}

SelectBuilder& SelectBuilder::InnerJoin(db::Name table, db::Name alias, db::Name usingColumn) {
    if (Begin(Step::InnerJoin, "InnerJoin", "INNER JOIN"))
        sql_ += fmt::format(" INNER JOIN {} {} USING({})", table.text, alias.text, usingColumn.text);
    return *this;
}

SelectBuilder& SelectBuilder::Where(db::Name column, db::Name comparison, db::Arg value) {
    if (!Begin(Step::Where, "Where", "WHERE")) return *this;
    // Begin accepts a single Where, so its value is argument 0.
    sql_ += fmt::format(" WHERE {}{}{{0}}", column.text, comparison.text);
    args_.push_back(std::move(value));
    return *this;
}

SelectBuilder& SelectBuilder::OrderBy(db::Name column, bool isAscending) {
    if (Begin(Step::OrderBy, "OrderBy")) sql_ += fmt::format(" ORDER BY {}{}", column.text, isAscending ? "" : " DESC");
    return *this;
}

SelectBuilder& SelectBuilder::Limit(int count) {
    if (count <= 0) {
        log.Error("Limit. Incorrect SELECT");
        return *this;
    }
    if (Begin(Step::Limit, "Limit")) sql_ += fmt::format(" LIMIT {}", count);
    return *this;
}

db::Query SelectBuilder::Build() {
    if (last_ == Step::Build) log.Error("Build. Object is not available");
    last_ = Step::Build;
    // The exchange leaves sql_ empty, so a further Build returns an empty statement.
    return db::Query::Trusted(std::exchange(sql_, ""), std::move(args_));
}

// --- One number

NumberQuery::NumberQuery(std::string_view expression, db::Name table)
    : query_(db::Query::Trusted(fmt::format("SELECT {} AS n FROM {}", expression, table.text), {})) {}

int NumberQuery::Execute(int fallback) {
    if (std::exchange(isExecuted_, true)) {
        log.Error("Execute. Object is not available");
        return 0;
    }
    bool error = false;
    // The constructor names the number n for this lookup. A failed query also ends in `fallback`,
    // as `error` isn't passed on.
    return ResultReader::GetSingleResult(query_, "n", fallback, error);
}

}  // namespace DeduzUrazod
