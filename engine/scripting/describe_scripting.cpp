#include "engine/scripting/lua_app_config.h"
#include "engine/scripting/lua_app_script.h"
#include "engine/scripting/lua_arrays.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/scripting/lua_tween.h"
#include "platform/types/describe.h"

using namespace DeduzUrazod;

void DescribeScripting() {
    Class<ILuaFileSystem> files("DeduzUrazod.ILuaFileSystem");
    files.method("FileExists", &ILuaFileSystem::FileExists);
    files.method("DirectoryExists", &ILuaFileSystem::DirectoryExists);
    files.method("GetDirectories", &ILuaFileSystem::GetDirectories);
    files.method("GetDirectoryName", &ILuaFileSystem::GetDirectoryName);
    files.method("ReadFileToString", &ILuaFileSystem::ReadFileToString);

    // Lets scripts call each other's functions: local isDone, hints = scene.LuaHelper:CallFunction("GiveHints", 3)
    Class<LuaScriptHelper> script("DeduzUrazod.LuaScriptHelper");
    script.method("IsFunction", &LuaScriptHelper::IsFunction);
    const auto call = +[](LuaScriptHelper& called, const std::string& function, const Value& first, const Value& second,
                          const Value& third, Value& result) {
        std::vector<Value> results;
        const bool isDone = called.CallFunction(std::string_view(function), Into(results), first, second, third);
        if (!results.empty()) result = results[0];
        return isDone;
    };
    script.method("CallFunction", call);
    script.method("CallCachedFunction", call);

    Class<LuaAppScriptReflection> application("DeduzUrazod.LuaAppScriptReflection");
    application.staticProperty("LuaHelper", &LuaAppScriptReflection::Helper);
    Class<LuaAppConfig> config("DeduzUrazod.LuaAppConfig");
    config.staticProperty("LuaHelper", +[] { return &LuaAppConfig::Helper(); });
    config.staticMethod("TryGet", &LuaAppConfig::TryGet<Value>);
    config.staticMethod("Get", &LuaAppConfig::Get<Value>);

    Class<LuaArrayWrapper1D> array("DeduzUrazod.LuaArrayWrapper1D");
    array.constructor<LuaArrayWrapper1D::Array, bool>();
    array.method("Get", &LuaArrayWrapper1D::Get);
    array.method("Set", &LuaArrayWrapper1D::Set);
    array.property("Length", &LuaArrayWrapper1D::Length);

    Class<LuaArrayWrapper2D> lines("DeduzUrazod.LuaArrayWrapper2D");
    lines.constructor<std::vector<LuaArrayWrapper1D::Array>, bool>();
    lines.method("Get", &LuaArrayWrapper2D::Get);
    lines.method("Set", &LuaArrayWrapper2D::Set);
    lines.method("GetLine", &LuaArrayWrapper2D::GetLine);
    lines.property("Length", &LuaArrayWrapper2D::Length);

    Class<IAnimationEntity> entity("DeduzUrazod.IAnimationEntity");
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
    values.staticMethod("valueFloat", &LuaTween::Value<float>);
    values.staticMethod("valueVector2", &LuaTween::Value<Vector2>);
    values.staticMethod("valueColor", &LuaTween::Value<Color>);
}
