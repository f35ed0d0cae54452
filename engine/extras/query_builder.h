// Builds SQL statements whose parts are only known at run time. Write a fixed statement as a db::Query instead.
//     QueryBuilder::UpdateQuery("timers").Set("active", 0).Where("name", "=", name).Build()
//     QueryBuilder::SelectQuery().Select({"name"}).From("timers").Where("active", "=", 1).Build()
//     QueryBuilder::CountQuery("timers").Execute()
#pragma once
#include <fmt/format.h>

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "platform/sqlite/query.h"

namespace DeduzUrazod {

// The calls may come in any order and be repeated: columns and conditions add up. Build() may be called once.
class UpdateBuilder {
  public:
    explicit UpdateBuilder(db::Name table) : table_(table) {}
    UpdateBuilder& Set(db::Name column, db::Arg value);
    UpdateBuilder& Where(db::Name column, db::Name comparison, db::Arg value);
    db::Query Build();

  private:
    db::Name table_;
    std::string columns_, conditions_;
    std::vector<db::Arg> args_;
};

class SelectBuilder {
  public:
    SelectBuilder& Select(std::initializer_list<db::Name> columns);
    SelectBuilder& From(db::Name table);
    SelectBuilder& InnerJoin(db::Name table, db::Name usingColumn);
    SelectBuilder& Where(db::Name column, db::Name comparison, db::Arg value);
    SelectBuilder& OrderBy(db::Name column, bool isAscending = true);
    SelectBuilder& Limit(int count);
    db::Query Build();

  private:
    std::string columns_, tables_, conditions_, order_, limit_;
    std::vector<db::Arg> args_;
};

// Reads one number from a table.
class NumberQuery {
  public:
    NumberQuery(std::string_view expression, db::Name table);
    // Returns `fallback` if there is no such number, as for the sum of no rows.
    int Execute(int fallback = 0) const;

  private:
    db::Query query_;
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
