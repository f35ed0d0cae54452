#include "engine/database/data_access.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

void DescribeDatabase() {
    Class<DataAccess> values("DeduzUrazod.DataAccess");
    values.staticMethod("GlobalValueIsExists", &DataAccess::GlobalValueIsExists);
    values.staticMethod("GlobalValueGet", &DataAccess::GlobalValueGet);
    values.staticMethod("GlobalValueSet", &DataAccess::GlobalValueSet);
    values.staticMethod("ChapterValueIsExists", &DataAccess::ChapterValueIsExists);
    values.staticMethod("ChapterValueGet", &DataAccess::ChapterValueGet);
    values.staticMethod("ChapterValueSet", &DataAccess::ChapterValueSet);
    values.staticMethod("ChapterValueClearChapter", &DataAccess::ChapterValueClearChapter);
    values.staticMethod("SceneValueIsExists", +[](const std::string& chapter, const std::string& scene,
                                                  const std::string& name, const std::optional<std::string>& ext) {
        return DataAccess::SceneValueIsExists(chapter, scene, name, ext.value_or(""));
    });
    values.staticMethod("SceneValueGet",
                        +[](const std::string& chapter, const std::string& scene, const std::string& name,
                            const Value& otherwise, const std::optional<std::string>& ext) {
        return DataAccess::SceneValueGet(chapter, scene, name, otherwise, ext.value_or(""));
    });
    values.staticMethod("SceneValueSet",
                        +[](const std::string& chapter, const std::string& scene, const std::string& name,
                            const Value& value, const std::optional<std::string>& ext) {
        return DataAccess::SceneValueSet(chapter, scene, name, value, ext.value_or(""));
    });
    values.staticMethod("SceneClearChapter", &DataAccess::SceneClearChapter);
    values.staticMethod("InvGetList", &DataAccess::InvGetList);
    values.staticMethod("InvGetItemCount", &DataAccess::InvGetItemCount);
    values.staticMethod("InvAddItems", &DataAccess::InvAddItems);
    values.staticMethod("InvRemoveItems", &DataAccess::InvRemoveItems);
}
