// Small values by name: of the whole game, of a chapter, of a scene; and counted items. A value is a bool, int,
// int64_t, float, double or text, and is read as what it was stored as, or as what the caller asks for. Others aren't
// stored. Main thread only.
//
// A missing value reads as its default. So does one that isn't of the kind that is asked for: it is told in the log and
// kept beside it, as "NAME.damaged". A database that can't be read throws std::runtime_error, because a default would
// sooner or later be written over what the player has.
#pragma once
#include "engine/database/data_requester.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

class DataAccess {
  public:
    static bool GlobalValueIsExists(std::string_view name) { return !GlobalValueGet(name).IsNothing(); }
    static Value GlobalValueGet(std::string_view name, Value otherwise = {});
    static Value ChapterValueGet(std::string_view chapter, std::string_view name, Value otherwise = {});
    // A scene's values also belong to a group, `ext`.
    static Value SceneValueGet(std::string_view chapter, std::string_view scene, std::string_view name,
                               Value otherwise = {}, std::string_view ext = {});

    template <class T>
    static T GlobalValueGetAs(std::string_view name, T otherwise = {}) {
        return GetGlobal(name, typeOf<T>, &otherwise), otherwise;
    }
    template <class T>
    static T ChapterValueGetAs(std::string_view chapter, std::string_view name, T otherwise = {}) {
        return GetOfChapter(chapter, name, typeOf<T>, &otherwise), otherwise;
    }
    template <class T>
    static T SceneValueGetAs(std::string_view chapter, std::string_view scene, std::string_view name,
                             T otherwise = {}) {
        return GetOfScene(chapter, scene, name, typeOf<T>, &otherwise), otherwise;
    }

    static bool GlobalValueSet(std::string_view name, const Value& value);
    static bool ChapterValueSet(std::string_view chapter, std::string_view name, const Value& value);
    static bool SceneValueSet(std::string_view chapter, std::string_view scene, std::string_view name,
                              const Value& value, std::string_view ext = {});
    static bool ChapterValueClearChapter(std::string_view chapter);
    static bool SceneClearChapter(std::string_view chapter);

    // Columns "name" and "value", also when there is none.
    static ColumnTable SceneValuesGetByExt(std::string_view chapter, std::string_view scene, std::string_view ext);
    // The number that stands for a scene of a chapter, made when it is first asked for.
    static int SaveIdGet(std::string_view chapter, std::string_view scene);

    static std::vector<std::string> InvGetList();
    static bool InvAddItems(std::string_view item, int count);
    static bool InvRemoveItems(std::string_view item, int count);
    static int InvGetItemCount(std::string_view item);

  private:
    // Each leaves the target as it is where there is nothing that fits.
    static void GetGlobal(std::string_view name, const Type& type, void* target);
    static void GetOfChapter(std::string_view chapter, std::string_view name, const Type& type, void* target);
    static void GetOfScene(std::string_view chapter, std::string_view scene, std::string_view name, const Type& type,
                           void* target);
};

// A document in a global value. A damaged one is kept beside it, as "NAME.damaged".
JsonPlace InGlobalValue(const std::string& name);

}  // namespace DeduzUrazod
