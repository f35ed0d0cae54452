/*
 * Makes the static functions of DataAccess callable from scripts. DescribeDatabase() registers
 * each one twice, as a static method and as a method of an instance, both ending in the same
 * function. Small wrappers stand in between where a script's arguments differ from those in C++:
 * they turn absent texts into empty ones, or return a value through a reference beside a bool.
 */
#include "engine/database/data_access.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

template <auto function>
struct OnInstance;
// Takes the signature apart by matching the function pointer, so one template serves functions
// with any arguments. Only this specialization has a body; anything but a plain function pointer
// fails to compile.
template <class R, class... A, R (*function)(A...)>
struct OnInstance<function> {
    // The instance is ignored. Forwarding with the declared types keeps references as references,
    // so the Value& of a TryGet function still reaches the caller's variable.
    static R Call(DataAccess&, A... arguments) { return function(std::forward<A>(arguments)...); }
};

// Scripts call each function either as DataAccess.NAME() or as DataAccess.Instance:NAME().
template <auto function>
void Describe(Class<DataAccess>& values, const char* name) {
    values.staticMethod(name, function);
    values.method(name, &OnInstance<function>::Call);
}

using Text = const std::string&;
using OptionalText = const std::optional<std::string>&;

// An absent chapter or ext is looked up as an empty text, and the same holds for the other scene
// wrappers. Reading and writing must agree on this, or a value stored without a chapter would not
// be found again.
bool SceneValueIsExists(OptionalText chapter, Text scene, Text name, OptionalText ext) {
    return DataAccess::SceneValueIsExists(chapter.value_or(""), scene, name, ext.value_or(""));
}
Value SceneValueGet(OptionalText chapter, Text scene, Text name, const Value& fallback, OptionalText ext) {
    return DataAccess::SceneValueGet(chapter.value_or(""), scene, name, fallback, ext.value_or(""));
}
bool SceneValueSet(OptionalText chapter, Text scene, Text name, const Value& value, OptionalText ext) {
    return DataAccess::SceneValueSet(chapter.value_or(""), scene, name, value, ext.value_or(""));
}

// These also return the value, after whether there is one.
bool GlobalValueTryGet(Text name, Value& value) {
    // The value is overwritten even if there is none, so the caller's earlier content is lost. A
    // stored Nothing can't be told from a missing value.
    value = DataAccess::GlobalValueGet(name);
    return !value.IsNothing();
}
bool ChapterValueTryGet(Text chapter, Text name, Value& value) {
    value = DataAccess::ChapterValueGet(chapter, name);
    return !value.IsNothing();
}
bool SceneValueTryGet(OptionalText chapter, Text scene, Text name, Value& value, OptionalText ext) {
    // The empty fallback is what reveals a missing value; any other one would count as found.
    value = SceneValueGet(chapter, scene, name, {}, ext);
    return !value.IsNothing();
}
// The cells of each column, such as "name" and "value".
std::map<std::string, std::vector<Value>> SceneValuesGetByExt(OptionalText chapter, Text scene, Text ext) {
    const ColumnTable table = DataAccess::SceneValuesGetByExt(chapter.value_or(""), scene, ext);
    // Copies the pairs into a std::map, so the columns come in the order of their names.
    return {table.begin(), table.end()};
}

}  // namespace

void DescribeDatabase() {
    Class<DataAccess> values("DeduzUrazod.DataAccess");
    // Each access makes a new object. That works because the described functions are static and
    // keep nothing in it.
    values.staticProperty("Instance", +[] { return std::make_shared<DataAccess>(); });
    Describe<&DataAccess::GlobalValueIsExists>(values, "GlobalValueIsExists");
    Describe<&DataAccess::GlobalValueGet>(values, "GlobalValueGet");
    Describe<&GlobalValueTryGet>(values, "GlobalValueTryGet");
    Describe<&DataAccess::GlobalValueSet>(values, "GlobalValueSet");
    Describe<&DataAccess::ChapterValueIsExists>(values, "ChapterValueIsExists");
    Describe<&DataAccess::ChapterValueGet>(values, "ChapterValueGet");
    Describe<&ChapterValueTryGet>(values, "ChapterValueTryGet");
    Describe<&DataAccess::ChapterValueSet>(values, "ChapterValueSet");
    Describe<&DataAccess::ChapterValueClearChapter>(values, "ChapterValueClearChapter");
    // Without the DataAccess:: prefix, these names mean the wrappers above. Naming the members
    // instead would compile as well, but change which arguments scripts may leave out.
    Describe<&SceneValueIsExists>(values, "SceneValueIsExists");
    Describe<&SceneValueGet>(values, "SceneValueGet");
    Describe<&SceneValueTryGet>(values, "SceneValueTryGet");
    Describe<&SceneValueSet>(values, "SceneValueSet");
    Describe<&SceneValuesGetByExt>(values, "SceneValuesGetByExt");
    Describe<&DataAccess::SceneClearChapter>(values, "SceneClearChapter");
    Describe<&DataAccess::SaveIdGet>(values, "SaveIdGet");
    Describe<&DataAccess::InvGetList>(values, "InvGetList");
    Describe<&DataAccess::InvGetItemCount>(values, "InvGetItemCount");
    Describe<&DataAccess::InvAddItems>(values, "InvAddItems");
    Describe<&DataAccess::InvRemoveItems>(values, "InvRemoveItems");
}
