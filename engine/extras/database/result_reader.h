// Reads one column of a query by its name, and tells an error from an empty result. Errors are logged.
//     bool error = false;
//     const int count = ResultReader::GetSingleResult(query, "count", 0, error);
// T must be the type that a ColumnTable has for the column: int, or int64_t if its name ends in "_long".
#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "engine/database/data_requester.h"

namespace DeduzUrazod {

struct ResultReader {
    // Returns the value of the only row, or `fallback` if there is none, the value is null, or the query has several
    // columns. Several rows, a missing column and a value of another type are errors.
    template <class T>
    static T GetSingleResult(const db::Query& query, std::string_view column, T fallback, bool& error) {
        const Value value = ReadSingle(query, column, typeOf<T>, error);
        return value.IsNothing() ? fallback : value.To<T>();
    }
    // Returns all values of type T, or nothing if there aren't as many as expected. 0 expects any number.
    template <class T>
    static std::optional<std::vector<T>> GetListResult(const db::Query& query, std::string_view column, bool& error,
                                                       size_t expectedCount = 0) {
        std::vector<T> list;
        const auto table = DataRequesterLocal::GetDataByQuery(query);
        if (table && table->contains(column)) AddTo(list, table->find(column)->second);
        error = !table || (expectedCount > 0 && list.size() != expectedCount);
        return error ? std::nullopt : std::optional(std::move(list));
    }
    // Adds all values of the container's type. A missing column is an error.
    template <class Container>
    static void GetResultInContainer(const db::Query& query, std::string_view column, Container& result, bool& error) {
        const auto table = DataRequesterLocal::GetDataByQuery(query);
        error = !table || !table->contains(column);
        if (!error) AddTo(result, table->find(column)->second);
    }

  private:
    static Value ReadSingle(const db::Query& query, std::string_view column, const Type& type, bool& error);
    template <class Container>
    static void AddTo(Container& result, const std::vector<Value>& cells) {
        using T = typename Container::value_type;
        for (const Value& cell : cells) {
            if (cell.Is<T>()) result.insert(result.end(), cell.To<T>());
        }
    }
};

}  // namespace DeduzUrazod
