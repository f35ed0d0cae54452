/*
 * Registers the scripting classes under the names by which Lua scripts use them.
 * DescribeScripting() is the entry and runs one helper per group of classes, then adds the
 * application script and the configuration itself. Most entries point straight at a C++ member.
 * Small lambdas and Call() stand in where a script needs another shape, such as an optional
 * argument, several results or null in place of a missing state.
 */
#include "engine/scripting/lua_app_config.h"
#include "engine/scripting/lua_app_script.h"
#include "engine/scripting/lua_arrays.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/scripting/lua_tween.h"
#include "engine/scripting/params_text.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

namespace {

// Calls a function with the arguments up to the last one that isn't nil.
template <size_t count>
bool CallWith(LuaScriptHelper& called, std::string_view function, const Value* const* arguments,
              std::vector<Value>& results) {
    // At zero arguments there is no last one to test, and the recursion must end here at compile
    // time.
    if constexpr (count > 0) {
        // Of (3, nil, 5, nil, nil, nil, nil, nil) the last five are dropped and 3, nil, 5 are
        // passed. A nil in the middle stays, so later arguments keep their places.
        if (arguments[count - 1]->IsNothing()) return CallWith<count - 1>(called, function, arguments, results);
    }
    // The number of arguments is part of the type of the call, so the index sequence unpacks the
    // array into exactly that many.
    return [&]<size_t... i>(std::index_sequence<i...>) {
        return called.CallFunction(function, Into(results), *arguments[i]...);
    }(std::make_index_sequence<count>());
}

// Lets scripts call each other's functions, with up to eight arguments and four results:
//     local isDone, hints = scene.LuaHelper:CallFunction("GiveHints", 3)
bool Call(LuaScriptHelper& called, const std::string& function, const Value& a, const Value& b, const Value& c,
          const Value& d, const Value& e, const Value& f, const Value& g, const Value& h, Value& first, Value& second,
          Value& third, Value& fourth) {
    // Pointers, so that no Value is copied. The order is the order of the arguments in the script.
    const Value* const arguments[] = {&a, &b, &c, &d, &e, &f, &g, &h};
    std::vector<Value> results;
    const bool isDone = CallWith<std::size(arguments)>(called, function, arguments, results);
    // Fills up with default Values or cuts off the rest, so the four reads below are valid even if
    // the function failed or returned nothing.
    results.resize(4);
    first = results[0];
    second = results[1];
    third = results[2];
    fourth = results[3];
    return isDone;
}

void DescribeParams() {
    // An empty type to hang the description on, since there are just static functions to list.
    struct Params {};
    Class<Params> c("DeduzUrazod.ParamsSerializer");
    c.staticMethod("Serialize", +[](const std::vector<Value>& args) { return ParamsSerializer::Serialize(args); });
    c.staticMethod("Deserialize", &ParamsSerializer::Deserialize);
}

void DescribeScript() {
    Class<LuaScriptHelper> c("DeduzUrazod.LuaScriptHelper");
    c.constructor<>();
    c.constructor<std::string, Value>().optional();
    c.method("LoadScript", &LuaScriptHelper::LoadScript).optional();
    c.method("DoScript", &LuaScriptHelper::DoScript).optional();
    c.method("Dispose", &LuaScriptHelper::Dispose);
    c.method("IsFunction", &LuaScriptHelper::IsFunction);
    c.method("CallFunction", &Call);
    // Both names lead to the same Call(), so a change there affects both.
    c.method("CallCachedFunction", &Call);
    // The script's global variables: script.LuaObject["hints"]
    c.property("LuaObject", +[](LuaScriptHelper& self) { return self.LuaObject ? &self : nullptr; });
    c.method("[]", +[](const LuaScriptHelper& self, const std::string& name) {
        // Reading without a state gives an empty Value, and writing without one is ignored.
        return self.LuaObject ? self.LuaObject->Get(name) : Value();
    });
    c.method("[]=", +[](const LuaScriptHelper& self, const std::string& name, const Value& value) {
        if (self.LuaObject) self.LuaObject->Set(name, value);
    });
}

void DescribeFiles() {
    Class<ILuaFileSystem> files("DeduzUrazod.ILuaFileSystem");
    files.method("FileExists", &ILuaFileSystem::FileExists);
    files.method("DirectoryExists", &ILuaFileSystem::DirectoryExists);
    files.method("GetDirectories", &ILuaFileSystem::GetDirectories);
    files.method("GetDirectoryName", &ILuaFileSystem::GetDirectoryName);
    files.method("ReadFileToString", &ILuaFileSystem::ReadFileToString);
    files.method("ReadFileToBytes", +[](const ILuaFileSystem& self, const std::string& path) {
        const auto text = self.ReadFileToString(path);
        // A file that can't be read gives no value, which differs from the empty list of an empty
        // file.
        return text ? std::optional(std::vector<uint8_t>(text->begin(), text->end())) : std::nullopt;
    });
}

void DescribeArrays() {
    Class<LuaArrayWrapper1D> array("DeduzUrazod.LuaArrayWrapper1D");
    // Takes the values themselves and not a shared pointer, so the wrapper holds them in a new
    // shared array.
    array.constructor<LuaArrayWrapper1D::Array, bool>();
    array.method("Get", &LuaArrayWrapper1D::Get);
    array.method("Set", &LuaArrayWrapper1D::Set);
    array.property("Length", &LuaArrayWrapper1D::Length);

    Class<LuaArrayWrapper2D> lines("DeduzUrazod.LuaArrayWrapper2D");
    lines.constructor<std::vector<LuaArrayWrapper1D::Array>, bool>();
    lines.method("Get", &LuaArrayWrapper2D::Get);
    lines.method("Set", &LuaArrayWrapper2D::Set);
    // The returned wrapper shares its values with the line, so writing to it also changes the
    // two-dimensional array.
    lines.method("GetLine", &LuaArrayWrapper2D::GetLine);
    lines.property("Length", &LuaArrayWrapper2D::Length);
}

void DescribeTweens() {
    Class<IAnimationEntity> entity("DeduzUrazod.IAnimationEntity");
    // Scripts may leave out the argument; the animation is then cancelled without calling
    // OnComplete.
    entity.method("Cancel", +[](IAnimationEntity& e, std::optional<bool> callOnComplete) {
        e.Cancel(callOnComplete.value_or(false));
    });
    entity.method("Pause", &IAnimationEntity::Pause);
    entity.method("Resume", &IAnimationEntity::Resume);
    entity.field("OnComplete", &IAnimationEntity::OnComplete);
    Class<TweenDescriptor> tween("DeduzUrazod.TweenDescriptor");
    tween.bases<IAnimationEntity>();
    tween.property("IsRunning", &TweenDescriptor::IsRunning);
    Class<LuaTween> values("DeduzUrazod.LuaTween");
    // Each type gets a name of its own, because a script can't pick a template argument.
    values.staticMethod("valueFloat", &LuaTween::Value<float>);
    values.staticMethod("valueVector2", &LuaTween::Value<Vector2>);
    values.staticMethod("valueColor", &LuaTween::Value<Color>);
}

}  // namespace

void DescribeScripting() {
    DescribeFiles();
    DescribeParams();
    DescribeScript();
    DescribeArrays();
    DescribeTweens();

    Class<LuaAppScriptReflection> application("DeduzUrazod.LuaAppScriptReflection");
    // Null until the application script is loaded, so scripts may have to check it.
    application.staticProperty("LuaHelper", &LuaAppScriptReflection::Helper);
    Class<LuaAppConfig> config("DeduzUrazod.LuaAppConfig");
    // Helper() returns a reference, and its address is passed on here. Reading this property loads
    // the configuration if that hasn't happened yet.
    config.staticProperty("LuaHelper", +[] { return &LuaAppConfig::Helper(); });
    config.staticMethod("TryGet", &LuaAppConfig::TryGet<Value>);
    config.staticMethod("Get", &LuaAppConfig::Get<Value>);
}
