/*
 * Turns values into text plus a type name and back, and moves them through the named queries on
 * the shared connection. Setters go through ToStored and Run. Getters go through Find and then
 * either Get, which restores the type stored with the row, or ReadAs, which converts to the type
 * the caller wants. In both, text that can't be converted is written back under a ".damaged" name
 * while the caller gets the default. Scene values first need the numeric id from SaveIdGet, which
 * inserts a missing one, so even reading a scene value can write to the database.
 */
#include "engine/database/data_access.h"

#include <algorithm>

#include "platform/base/format.h"
#include "platform/base/log.h"

namespace DeduzUrazod {
namespace {

// The types that can be stored. ToStored looks them up by address, Get by the name found in the
// database. A new type also needs a look at the end of ToStored, where whatever has no branch of
// its own is written as an integer.
const Type* const kinds[] = {&typeOf<bool>,    &typeOf<double>,  &typeOf<std::string>,
                             &typeOf<int32_t>, &typeOf<int64_t>, &typeOf<float>};

struct Stored {
    std::string text, type;
};

// Turns a failed read into an exception, so that an empty result further up can only mean that
// there was no row. `T` may be void; then only the check remains.
template <class T>
T ValueOrThrow(db::Result<T> result) {
    if (!result) throw std::runtime_error("DataAccess: can't read the database: " + result.error().text);
    if constexpr (!std::is_void_v<T>) return std::move(*result);
}

// Named queries may have their columns in any order.
int ColumnOf(const db::Row& row, std::string_view name) {
    int column = 0;
    while (column < row.Columns() && row.Name(column) != name) ++column;
    // The loop tests the bound before the name, so ending at Columns() means that no name matched.
    // With the columns "type" and "value", looking for "value" gives 1.
    if (column == row.Columns()) throw std::runtime_error(fmt::format("DataAccess: there is no column '{}'", name));
    return column;
}

// Needs a query that returns both columns, "value" and "type". If there are several rows, each
// replaces the one before, so the last counts, unlike in TryGetValue, where the first does.
std::optional<Stored> Find(const db::Query& query) {
    std::optional<Stored> stored;
    ValueOrThrow(DataRequesterLocal::Connection().Read(query, [&](const db::Row& row) {
        stored = {std::string(row.Text(ColumnOf(row, "value"))), std::string(row.Text(ColumnOf(row, "type")))};
    }));
    return stored;
}

// Converts a value to its text and type name, as the queries expect them.
std::optional<Stored> ToStored(const Value& value) {
    // An empty Value is refused without a log entry. The setters then return false and leave an
    // existing row as it was, so they can't be used to delete a value.
    if (value.IsNothing()) return {};
    const Type& type = value.GetType();
    std::string name = TypeName(type);
    if (std::ranges::find(kinds, &type) == std::end(kinds)) {
        LogError("DataAccess.ValueSet: type '{}' is not supported!", name);
        return {};
    }
    if (type.kind == Kind::Bool) return Stored{value.To<bool>() ? "True" : "False", name};
    if (type.kind == Kind::Float) return Stored{NumberToText(value.To<float>()), name};
    if (type.kind == Kind::Double) return Stored{NumberToText(value.To<double>()), name};
    if (type.kind == Kind::Text) return Stored{value.To<std::string>(), name};
    // Only the two integer types get here. Both are widened to int64_t for the text, and `name`
    // keeps them apart for reading.
    return Stored{fmt::to_string(value.To<int64_t>()), name};
}

// Arguments are passed on by position, so their order must match the placeholders of the named
// query.
template <class... Args>
bool Run(std::string_view query, const Args&... args) {
    return DataRequesterLocal::ExecuteQuery(QueriesHolder::GetQuery(query, args...));
}

std::string DamagedNameOf(std::string_view name) { return fmt::format("{}.damaged", name); }

std::string MismatchText(std::string_view name, const Type& type) {
    return fmt::format("DataAccess: The value '{}' isn't of type {} and is ignored", name, TypeName(type));
}

// Returns the value as its stored type. If the text can't be read, passes it to `keep`.
template <class Keep>
Value Get(std::string_view name, const db::Query& query, Value fallback, Keep keep) {
    std::optional<Stored> stored = Find(query);
    if (!stored) return fallback;
    const auto* type = std::ranges::find(kinds, stored->type, [](const Type* kind) { return TypeName(*kind); });
    if (type != std::end(kinds)) {
        // Creates a value of the stored type and lets TextToValue fill it in place. If that fails,
        // this value is dropped and the caller's fallback is returned instead.
        Value value = Value::DefaultOf(**type);
        if (TextToValue(stored->text, **type, value.Address())) return value;
        LogError(MismatchText(name, **type));
    } else {
        LogError("DataAccess.ValueGet: Couldn't handle type '{}'!", stored->type);
    }
    // Reached for unreadable text and for an unknown type name alike. The row under the original
    // name isn't touched, so every further read logs the error and stores the copy again until a
    // setter replaces the value.
    keep(stored->text);
    return fallback;
}

// Fills `target` with the stored value. If that can't be converted to `type`, returns its text.
std::optional<std::string> ReadAs(std::string_view name, const db::Query& query, const Type& type, void* target) {
    std::optional<Stored> stored = Find(query);
    // The stored type name plays no part here; what counts is whether the text converts to `type`.
    // An empty result covers both success and a missing row, which callers needn't tell apart
    // because `target` already holds their default.
    if (!stored || TextToValue(stored->text, type, target)) return {};
    LogError(MismatchText(name, type));
    return std::move(stored->text);
}

}  // namespace

void DataAccess::GetGlobal(std::string_view name, const Type& type, void* target) {
    if (const auto mismatch = ReadAs(name, QueriesHolder::GetQuery("GlobalValueGet", name), type, target))
        GlobalValueSet(DamagedNameOf(name), *mismatch);
}

void DataAccess::GetOfChapter(std::string_view chapter, std::string_view name, const Type& type, void* target) {
    if (const auto mismatch = ReadAs(name, QueriesHolder::GetQuery("ChapterValueGet", chapter, name), type, target))
        ChapterValueSet(chapter, DamagedNameOf(name), *mismatch);
}

void DataAccess::GetOfScene(std::string_view chapter, std::string_view scene, std::string_view name, const Type& type,
                            void* target) {
    const db::Query query = QueriesHolder::GetQuery("SceneGetValue", SaveIdGet(chapter, scene), name);
    if (const auto mismatch = ReadAs(name, query, type, target))
        SceneValueSet(chapter, scene, DamagedNameOf(name), *mismatch);
}

Value DataAccess::GlobalValueGet(std::string_view name, Value fallback) {
    return Get(name, QueriesHolder::GetQuery("GlobalValueGet", name), std::move(fallback),
               [&](const std::string& text) { GlobalValueSet(DamagedNameOf(name), text); });
}

Value DataAccess::ChapterValueGet(std::string_view chapter, std::string_view name, Value fallback) {
    return Get(name, QueriesHolder::GetQuery("ChapterValueGet", chapter, name), std::move(fallback),
               [&](const std::string& text) { ChapterValueSet(chapter, DamagedNameOf(name), text); });
}

Value DataAccess::SceneValueGet(std::string_view chapter, std::string_view scene, std::string_view name, Value fallback,
                                std::string_view ext) {
    int id = SaveIdGet(chapter, scene);
    // Without `ext`, a different query is used that isn't given a group at all. Damaged text is
    // kept under the same `ext` as the value itself.
    return Get(name,
               ext.empty() ? QueriesHolder::GetQuery("SceneGetValue", id, name)
                           : QueriesHolder::GetQuery("SceneGetValueExt", id, name, ext),
               std::move(fallback),
               [&](const std::string& text) { SceneValueSet(chapter, scene, DamagedNameOf(name), text, ext); });
}

// False means either that the value can't be stored, in which case no query is run, or that the
// query failed.
bool DataAccess::GlobalValueSet(std::string_view name, const Value& value) {
    std::optional<Stored> stored = ToStored(value);
    return stored && Run("GlobalValueSet", name, stored->text, stored->type);
}

bool DataAccess::ChapterValueSet(std::string_view chapter, std::string_view name, const Value& value) {
    std::optional<Stored> stored = ToStored(value);
    return stored && Run("ChapterValueSet", chapter, name, stored->text, stored->type);
}

bool DataAccess::SceneValueSet(std::string_view chapter, std::string_view scene, std::string_view name,
                               const Value& value, std::string_view ext) {
    std::optional<Stored> stored = ToStored(value);
    // Here `ext` goes between the text and the type, unlike the plain order of the other setters.
    // It is passed even when empty.
    return stored && Run("SceneSetValue", SaveIdGet(chapter, scene), name, stored->text, ext, stored->type);
}

bool DataAccess::ChapterValueClearChapter(std::string_view chapter) { return Run("ChapterValueClearChapter", chapter); }
bool DataAccess::SceneClearChapter(std::string_view chapter) { return Run("SceneClearChapter", chapter); }

ColumnTable DataAccess::SceneValuesGetByExt(std::string_view chapter, std::string_view scene, std::string_view ext) {
    int id = SaveIdGet(chapter, scene);
    return ValueOrThrow(DataRequesterLocal::GetDataByQuery(QueriesHolder::GetQuery("SceneGetValuesByExt", id, ext)));
}

bool DataAccess::TryGetValue(const db::Query& query, const Type& type, void* value) {
    bool hasRow = false, isRead = false;
    std::string text;
    ValueOrThrow(DataRequesterLocal::Connection().Read(query, [&](const db::Row& row) {
        // Only the first row counts: exchange returns the old flag, which is false just once.
        if (std::exchange(hasRow, true)) return;
        const int column = ColumnOf(row, "value");
        // Converts straight from the cell, so the query needs no "type" column. That is why plain
        // numbers such as ids and item counts can be read this way.
        isRead = CellToValue(row, column, type, value);
        if (!isRead) text = row.Text(column);
    }));
    // A missing row is a normal outcome and isn't logged; only a failed conversion is.
    if (hasRow && !isRead) {
        LogError("DataAccess: Can't convert value '{}' to type {}. Query:\n{}", text, TypeName(type), query.Text());
    }
    return isRead;
}

// On first use of a pair, the lookup finds no row, the insert adds one, and the last query reads
// its id. That query is given neither chapter nor scene, so it must directly follow the insert.
// TryGetValue resets `id` before reading, so a failed insert leaves 0.
int DataAccess::SaveIdGet(std::string_view chapter, std::string_view scene) {
    int id = 0;
    if (TryGetValue(QueriesHolder::GetQuery("SaveIdGet", chapter, scene), id)) return id;
    if (Run("SaveIdInsert", chapter, scene)) TryGetValue(QueriesHolder::GetQuery("SaveIdGetLast"), id);
    return id;
}

std::vector<std::string> DataAccess::InvGetList() {
    const ColumnTable table = ValueOrThrow(DataRequesterLocal::GetDataByQuery(QueriesHolder::GetQuery("InvGetList")));
    std::vector<std::string> items;
    for (const Value& item : table.at("item_name")) items.push_back(item.To<std::string>());
    return items;
}

bool DataAccess::InvAddItems(std::string_view item, int count) { return Run("InvAddItems", item, count); }
bool DataAccess::InvRemoveItems(std::string_view item, int count) { return Run("InvRemoveItems", item, count); }

int DataAccess::InvGetItemCount(std::string_view item) {
    int count = 0;
    // The result can be ignored: without a row, `count` stays 0.
    TryGetValue(QueriesHolder::GetQuery("InvGetNumOfItem", item), count);
    return count;
}

// The callbacks hold their own copy of `name`, because they are used after this function has
// returned.
JsonStorage InGlobalValue(const std::string& name) {
    auto read = [name]() -> std::optional<std::string> {
        // Checks for existence first, because GlobalValueGetAs would return an empty string for a
        // missing value as well as for an empty one.
        if (!DataAccess::GlobalValueIsExists(name)) return {};
        return DataAccess::GlobalValueGetAs<std::string>(name);
    };
    auto write = [name](const std::string& text) { return DataAccess::GlobalValueSet(name, text); };
    // Reads the text from the database again, so it has to run before `write` replaces the
    // document.
    auto setAside = [name, read] { DataAccess::GlobalValueSet(name + ".damaged", read().value_or("")); };
    return {name, read, write, setAside};
}

}  // namespace DeduzUrazod
