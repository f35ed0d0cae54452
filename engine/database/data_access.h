// Persistent key-value storage: global values, values of a chapter or a scene, and item counts. A value is a bool, int,
// int64_t, float, double or string; other types aren't stored. It is read as its stored type, or as the type that the
// caller requests. Main thread only.
//
// A missing value reads as the given default. So does one that can't be converted to the requested type: the error is
// logged and the text kept as "NAME.damaged". If the database can't be read, std::runtime_error is thrown, because a
// default would sooner or later overwrite the player's data.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/database/data_requester.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

class DataAccess {
  public:
    static bool GlobalValueIsExists(std::string_view name) { return !GlobalValueGet(name).IsNothing(); }
    static bool ChapterValueIsExists(std::string_view chapter, std::string_view name) {
        return !ChapterValueGet(chapter, name).IsNothing();
    }
    static bool SceneValueIsExists(std::string_view chapter, std::string_view scene, std::string_view name,
                                   std::string_view ext = {}) {
        return !SceneValueGet(chapter, scene, name, {}, ext).IsNothing();
    }
    static Value GlobalValueGet(std::string_view name, Value fallback = {});
    static Value ChapterValueGet(std::string_view chapter, std::string_view name, Value fallback = {});
    // Values of a scene can be grouped by `ext`.
    static Value SceneValueGet(std::string_view chapter, std::string_view scene, std::string_view name,
                               Value fallback = {}, std::string_view ext = {});

    template <class T>
    static T GlobalValueGetAs(std::string_view name, T fallback = {}) {
        GetGlobal(name, typeOf<T>, &fallback);
        return fallback;
    }
    template <class T>
    static T ChapterValueGetAs(std::string_view chapter, std::string_view name, T fallback = {}) {
        GetOfChapter(chapter, name, typeOf<T>, &fallback);
        return fallback;
    }
    template <class T>
    static T SceneValueGetAs(std::string_view chapter, std::string_view scene, std::string_view name, T fallback = {}) {
        GetOfScene(chapter, scene, name, typeOf<T>, &fallback);
        return fallback;
    }

    static bool GlobalValueSet(std::string_view name, const Value& value);
    static bool ChapterValueSet(std::string_view chapter, std::string_view name, const Value& value);
    static bool SceneValueSet(std::string_view chapter, std::string_view scene, std::string_view name,
                              const Value& value, std::string_view ext = {});
    static bool ChapterValueClearChapter(std::string_view chapter);
    static bool SceneClearChapter(std::string_view chapter);

    // Reads the column "value" of a query's first row. Returns false if there is no row, and also if the value can't be
    // converted, which is logged.
    template <class T>
    static bool TryGetValue(const db::Query& query, T& value) {
        value = {};
        return TryGetValue(query, typeOf<T>, &value);
    }

    // Returns the columns "name" and "value", even if there are no rows.
    static ColumnTable SceneValuesGetByExt(std::string_view chapter, std::string_view scene, std::string_view ext);
    // Returns the database id of a scene in a chapter, and creates it on first use. 0 if that fails.
    static int SaveIdGet(std::string_view chapter, std::string_view scene);

    static std::vector<std::string> InvGetList();
    static bool InvAddItems(std::string_view item, int count);
    static bool InvRemoveItems(std::string_view item, int count);
    static int InvGetItemCount(std::string_view item);

  private:
    static bool TryGetValue(const db::Query& query, const Type& type, void* value);
    // These leave `target` unchanged if there is no suitable value.
    static void GetGlobal(std::string_view name, const Type& type, void* target);
    static void GetOfChapter(std::string_view chapter, std::string_view name, const Type& type, void* target);
    static void GetOfScene(std::string_view chapter, std::string_view scene, std::string_view name, const Type& type,
                           void* target);
};

// A JSON document in a global value. A damaged document is kept as "NAME.damaged".
JsonStorage InGlobalValue(const std::string& name);

}  // namespace DeduzUrazod
