#include "engine/scripting/lua_script_helper.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/core/container.h"
#include "engine/core/paths.h"
#include "engine/core/text_utils.h"
#include "platform/base/log.h"
#include "platform/types/description.h"

namespace DeduzUrazod {
namespace {

// Returns "main_screen" for "ui/main_screen.lua", so that errors name the script.
std::string ChunkName(std::string_view path) {
    const std::string_view file = TextUtils::ExtractFilename(path);
    return std::string(file.substr(0, file.rfind('.')));
}

// Makes a Lua function from a method that takes one string.
LuaState::Variadic WithText(Ref<LuaScriptHelper> self, void (LuaScriptHelper::*function)(std::string_view)) {
    return [=](std::span<const Value> arguments) {
        if (arguments.size() != 1) throw BadValue("exactly one path is required");
        ((*self).*function)(arguments[0].To<std::string>());
        return std::vector<Value>();
    };
}

// Sets the result to 0, "" or an empty value, and a colour to four zeros.
void SetToDefault(const Type& type, void* result) {
    const bool isCopied = type.kind == Kind::Class && type.description && type.description->isCopied;
    if (isCopied)
        std::memset(result, 0, type.size);
    else
        Reset(type, result);
}

// Numbers from scripts are 64-bit integers or doubles, and convert to any number type. Others must have the right type.
bool ConvertScriptValue(const Value& value, const Type& type, void* result) {
    const Type& from = value.GetType();
    if (from.kind == Kind::Int64 && type.kind == Kind::Int32) {  // fast path, since most hooks return integers
        const int64_t whole = *static_cast<const int64_t*>(value.Address());
        if (std::in_range<int32_t>(whole)) {
            *static_cast<int32_t*>(result) = static_cast<int32_t>(whole);
            return true;
        }
    }
    const bool isAlike = (IsNumber(from.kind) && IsNumber(type.kind)) || &from == &type || type.kind == Kind::Value;
    if (isAlike) return Convert(from, value.Address(), type, result);
    if (value.IsNothing()) {
        SetToDefault(type, result);
        return type.kind == Kind::Pointer || type.kind == Kind::Optional || type.kind == Kind::Text;
    }
    if (type.kind == Kind::Optional) return ConvertScriptValue(value, *type.element, type.optional->fill(result));
    return from.kind == Kind::Pointer && type.kind == Kind::Pointer && Convert(from, value.Address(), type, result);
}

std::string CastFailure(std::string_view function, const Value& value, const Type& type) {
    return fmt::format("Lua function '{}': couldn't cast type '{}' to '{}'", function, value.TypeName(),
                       TypeName(type));
}

}  // namespace

// Sets the base of relative paths while a file is loaded. The script may destroy the helper meanwhile.
class LuaScriptHelper::Loading {
  public:
    Loading(LuaScriptHelper& helper, std::string folder)
        : helper_(&helper), outer_(std::exchange(helper.folder_, std::move(folder))) {}
    ~Loading() {
        if (helper_) helper_->folder_ = std::move(outer_);
    }
    Loading(const Loading&) = delete;

  private:
    const Ref<LuaScriptHelper> helper_;
    std::optional<std::string> outer_;
};

LuaScriptHelper::LuaScriptHelper() {
    fs_ = Container::Find<ILuaFileSystem>();  // without it, only DoScript() works
}

LuaScriptHelper::LuaScriptHelper(std::string_view scriptPath, const Value& context) : LuaScriptHelper() {
    LoadScript(scriptPath, context);
}

LuaScriptHelper::~LuaScriptHelper() { Dispose(); }

void LuaScriptHelper::InitLuaObject(const Value& context) {
    functions_.clear();
    LuaObject = std::make_unique<LuaState>(scriptPath_);
    if (fs_) fs_->AddModuleSearch(*LuaObject);
    LuaObject->SetVariadic("dofile", WithText(this, &LuaScriptHelper::DoFile));
    LuaObject->SetVariadic("reloadfile", WithText(this, &LuaScriptHelper::ReloadFile));
    LuaObject->SetVariadic("StringFormat", [](std::span<const Value> arguments) {
        if (arguments.empty()) throw BadValue("a format string is required");
        return std::vector<Value>{TextUtils::FArgs(arguments[0].To<std::string>(), arguments.subspan(1))};
    });
    // No-op for existing scripts: their functions convert to every described callback type anyway.
    LuaObject->SetVariadic("RegisterLuaDelegateType", [](std::span<const Value>) { return std::vector<Value>(); });
    if (!context.IsNothing()) LuaObject->SetThis(context);
    static constexpr std::pair<const char*, bool> flags[] = {
        {"VORTA_EDITOR", false}, {"DEV_BUILD", false}, {"TEST_BUILD", false}, {"USE_CHEATS", false}, {"WINDOWS", false},
        {"OSX", false},          {"IOS", false},       {"ANDROID", true},     {"GOOGLE", true},      {"AMAZON", false},
    };
    for (const auto& [name, value] : flags) LuaObject->Set(name, value);
}

// --- Loading

bool LuaScriptHelper::Load(const Value& context, const std::function<void()>& run) {
    InitLuaObject(context);
    const Life life = GetLife();
    std::string failure;
    try {
        const Loading loading(*this, "");
        run();
    } catch (const std::exception& error) {
        failure = error.what();
    }
    if (!life.StillExists()) return false;
    if (!failure.empty()) {
        Log(failure);
        Dispose();
    }
    CollectGarbage();
    return LuaObject != nullptr;
}

bool LuaScriptHelper::LoadScript(std::string_view path, const Value& context) {
    scriptPath_ = path;
    return Load(context, [&] { RunFile(path); });
}

bool LuaScriptHelper::DoScript(std::string_view luaScript, std::string_view chunkName, const Value& context) {
    scriptPath_.clear();
    return Load(context, [&] { LuaObject->Run(luaScript, std::string(chunkName)); });
}

void LuaScriptHelper::RunFile(std::string_view path) {
    if (!LuaObject) throw ScriptError("this script has been disposed");
    const std::optional<std::string> source = fs_ ? fs_->ReadFileToString(path) : std::nullopt;
    if (!source) throw ScriptError(fmt::format("File '{}' doesn't exists!", path));
    const Loading loading(*this, std::string(TextUtils::ExtractDirectory(path)));
    LuaObject->Run(*source, ChunkName(path));
}

void LuaScriptHelper::DoFile(std::string_view filePath) {
    if (!folder_) throw ScriptError("dofile works only while a script is loaded; use reloadfile");
    RunFile(Utils::PathCombine({filePath.starts_with('/') ? "" : *folder_, filePath}));
}

void LuaScriptHelper::ReloadFile(std::string_view filePath) {
    const Loading loading(*this, std::string(TextUtils::ExtractDirectory(scriptPath_)));
    DoFile(filePath);
}

void LuaScriptHelper::CollectGarbage() {
    if (LuaObject) LuaObject->CollectGarbage();
}

void LuaScriptHelper::Dispose() {
    functions_.clear();
    LuaObject.reset();
}

// --- Functions

LuaScriptHelper::Function LuaScriptHelper::GetFunction(std::string_view name) const {
    return LuaObject ? LuaObject->GetFunction(name) : nullptr;
}

const LuaScriptHelper::Function& LuaScriptHelper::GetCachedFunction(std::string_view name) {
    const auto found = functions_.find(name);
    return found != functions_.end() ? found->second : functions_.emplace(name, GetFunction(name)).first->second;
}

bool LuaScriptHelper::CallWith(const Function& function, std::string_view name, const Type* type, void* result,
                               std::span<const ScriptArgument> arguments) {
    const Life life = GetLife();
    try {
        if (function && !type) {
            function->CallForNone(arguments);
            return true;
        }
        if (function && type == &typeOf<std::vector<Value>>) {
            *static_cast<std::vector<Value>*>(result) = function->CallWith(arguments);
            return true;
        }
        if (function) {
            bool hasResult = false;
            const Value first = function->CallForOne(arguments, hasResult);
            if (hasResult && ConvertScriptValue(first, *type, result)) return true;
            if (life.StillExists())
                Log(hasResult ? CastFailure(name, first, *type)
                              : fmt::format("Lua function '{}' doesn't return any value!", name));
        }
    } catch (const std::exception& error) {
        if (life.StillExists()) Log(error.what());
    }
    if (type) SetToDefault(*type, result);
    return false;
}

bool LuaScriptHelper::ReadTableValue(const LuaTable& table, const Value& key, const Type& type, void* result,
                                     bool logNoKey) {
    SetToDefault(type, result);
    const Value value = table.Get(key);
    auto nameKey = [&] { return TextUtils::FArgs("{0}", {&key, 1}); };
    if (value.IsNothing()) {
        if (logNoKey) LogError("LuaTable: Key '{}' not found!", nameKey());
        return false;
    }
    if (ConvertScriptValue(value, type, result)) return true;
    SetToDefault(type, result);
    LogError("LuaTable: Couldn't convert '{}' to '{}'! Key: '{}'", value.TypeName(), TypeName(type), nameKey());
    return false;
}

void LuaScriptHelper::Log(std::string_view message) const { LogError("[{}] {}", scriptPath_, message); }

}  // namespace DeduzUrazod
