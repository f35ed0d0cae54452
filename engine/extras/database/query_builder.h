// Builds SQL statements whose parts are only known at run time. Write a fixed statement as a db::Query instead.
//     QueryBuilder::UpdateQuery("timers").Set("active", 0).Where("name", "=", name).Build()
//     QueryBuilder::SelectQuery().Select({"name"}).From("timers").Where("active", "=", 1).Build()
//     QueryBuilder::CountQuery("timers").Execute()
// The steps have the order of the statement. One in the wrong place logs an error and adds nothing, and so do all steps
// after Build() or Execute().
#pragma once
#include <fmt/format.h>

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "platform/sqlite/query.h"

namespace DeduzUrazod {

class UpdateBuilder {
  public:
    explicit UpdateBuilder(db::Name table) : table_(table) {}
    UpdateBuilder& Set(db::Name column, db::Arg value);
    // Conditions add up. One before the first Set() leaves the statement incomplete, or it would change all rows.
    UpdateBuilder& Where(db::Name column, db::Name comparison, db::Arg value);
    db::Query Build();

  private:
    bool IsAvailable(std::string_view step) const;

    db::Name table_;
    std::string columns_, conditions_;
    std::vector<db::Arg> args_;
    bool lacksColumns_ = false, isBuilt_ = false;
};

class SelectBuilder {
  public:
    SelectBuilder& Select(std::initializer_list<db::Name> columns);
    SelectBuilder& From(db::Name table);
    SelectBuilder& InnerJoin(db::Name table, db::Name alias, db::Name usingColumn);
    SelectBuilder& Where(db::Name column, db::Name comparison, db::Arg value);
    SelectBuilder& OrderBy(db::Name column, bool isAscending = true);
    SelectBuilder& Limit(int count);
    db::Query Build();

  private:
    enum class Step { None, Select, From, InnerJoin, Where, OrderBy, Limit, Build };
    bool Begin(Step step, std::string_view name, std::string_view clause = "SELECT");

    Step last_ = Step::None;
    std::string sql_;
    std::vector<db::Arg> args_;
};

// Reads one number from a table.
class NumberQuery {
  public:
    NumberQuery(std::string_view expression, db::Name table);
    // Returns `fallback` if there is no such number, as for the sum of no rows.
    int Execute(int fallback = 0);

  private:
    db::Query query_;
    bool isExecuted_ = false;
};

struct QueryBuilder {
    static UpdateBuilder UpdateQuery(db::Name table) { return UpdateBuilder(table); }
    static SelectBuilder SelectQuery() { return {}; }
    static NumberQuery CountQuery(db::Name table) { return {"COUNT(*)", table}; }
    static NumberQuery SumQuery(db::Name table, db::Name column) {
        return {fmt::format("SUM({})", column.text), table};
    }
};

}  // namespace DeduzUrazod
