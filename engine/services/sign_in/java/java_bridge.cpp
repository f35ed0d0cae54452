#include "engine/services/sign_in/java/java_bridge.h"

#include <fmt/format.h>

#include "engine/core/app_global.h"
#include "platform/base/frame.h"
#include "platform/kits/java.h"

namespace QuorvanVorta::Android {
namespace {

#define QVX_PACKAGE "com.zentrafolk.vorta.core.utility."

// Writes to Java's own log, which is only used in the sandbox.
void LogInJava(const std::string& line) {
    if (DeduzUrazod::AppGlobal::IsSandbox()) java::Call(QVX_PACKAGE "QVX_Logger", "Info", {"Vorta: " + line});
}

std::string TextOf(const Json& value) { return value.AsText() ? *value.AsText() : value.ToText(); }

// Logs a call as "QVX_HashStorage.Dispose :: 7".
void LogCall(const std::string& javaClass, const std::string& method, const Json::List& arguments) {
    std::string list;
    for (const Json& argument : arguments) list += (list.empty() ? " :: " : " | ") + TextOf(argument);
    LogInJava(fmt::format("Sent to Java -> {}.{}{}", javaClass.substr(javaClass.rfind('.') + 1), method, list));
}

// Passes plain values on as they are, objects and lists as JSON text, and null as an empty string.
Json::List Converted(const Json::List& arguments) {
    Json::List converted;
    for (const Json& argument : arguments) {
        const bool isWhole = argument.AsObject() || argument.AsList();
        converted.push_back(argument.IsNull() ? Json("") : isWhole ? Json(argument.ToText()) : argument);
    }
    return converted;
}

void Begin() {
    static bool hasBegun = false;
    if (std::exchange(hasBegun, true)) return;
    java::Call(QVX_PACKAGE "QVX_VortaBridge", "RegisterMessageHandler", {});
    java::Call(QVX_PACKAGE "QVX_Logger", "SetLogLevel", {DeduzUrazod::AppGlobal::IsSandbox(), true, true});
}

}  // namespace

std::string Result::FullMessage() const {
    const std::string number = fmt::to_string(code);
    return message.starts_with(number) ? message : number + "::" + message;
}

Result Result::FromJson(const std::string& text, bool hasObject) {
    const Json json = Json::Parse(text);
    const Json& error = json["m_error"];
    Result result{error["m_code"].To<int>(0), error["m_message"].To<std::string>(""),
                  json["m_linkedObject"]["m_HashCode"].To<int>(NullObjectHash)};
    if (hasObject && result.linkedObject == NullObjectHash && !result.HasError()) {
        result.code = NativeApiNullObjectResponse;
        result.message = "Native API responded with a null object";
    }
    return result;
}

Json Java::CallStatic(const std::string& javaClass, const std::string& method, const Json::List& arguments,
                      bool isSecret) {
    Begin();
    const Json::List converted = Converted(arguments);
    LogCall(javaClass, method, converted);
    Json answer = java::Call(javaClass, method, converted);
    if (!answer.IsNull()) LogInJava("[Sync] Sent to Vorta ->: " + (isSecret ? "(a secret)" : TextOf(answer)));
    return answer;
}

void Java::CallStaticWithCallback(const std::string& javaClass, const std::string& method, const Json::List& arguments,
                                  const Action<std::string>& onResult) {
    Begin();
    const Json::List converted = Converted(arguments);
    LogCall(javaClass, method, converted);
    java::Call(javaClass, method, converted, [onResult](const std::string& json) {
        RunOnMainThread([onResult, json] {
            LogInJava("[Async] Sent to Vorta ->: " + json);
            onResult(json);
        });
    });
}

void Java::Dispose(int linkedObject) { CallStatic(QVX_PACKAGE "QVX_HashStorage", "Dispose", {linkedObject}); }

}  // namespace QuorvanVorta::Android
