/*
 * Calls static Java methods and translates between their arguments, JSON answers and C++ values.
 * The functions of Java fill a JavaRequestBuilder, whose Invoke() prepares the Java side once,
 * logs the call and makes it. Answers to callbacks are moved to the main thread before the caller
 * gets them.
 */
#include "engine/services/sign_in/java/java_bridge.h"

#include <fmt/format.h>

#include "platform/base/frame.h"
#include "platform/outside/environment.h"

namespace QuorvanVorta::Android {
namespace {

#define QVX_PACKAGE "com.zentrafolk.vorta.core.utility."

// Calls contain details of accounts, so they are only logged in development builds.
void LogCommunication(const std::string& line) {
    if (TheEnvironment().device.development) AndroidLogger::Info(line);
}

std::string TextOf(const Json& value) { return value.AsText() ? *value.AsText() : value.ToText(); }

void Begin() {
    static bool hasBegun = false;
    // The flag is set before the calls below, so they are made once even if one of them throws.
    // They use java::Call directly, since Invoke() would write to Java's log before its level is
    // set.
    if (std::exchange(hasBegun, true)) return;
    java::Call(QVX_PACKAGE "QVX_VortaBridge", "RegisterMessageHandler", {});
    java::Call(QVX_PACKAGE "QVX_Logger", "SetLogLevel",
               {Json(TheEnvironment().device.development), Json(true), Json(true)});
}

}  // namespace

std::string Result::FullMessage() const {
    // Code 12501 with the message "Cancelled" gives "12501::Cancelled", but "12501: Cancelled" is
    // returned unchanged.
    const std::string number = fmt::to_string(code);
    return message.starts_with(number) ? message : number + "::" + message;
}

Result Result::FromJson(const std::string& text, bool hasObject) {
    const Json json = Json::Parse(text);
    const Json& error = json["m_error"];
    Result result{error["m_code"].To<int>(0), error["m_message"].To<std::string>(""),
                  json["m_linkedObject"]["m_HashCode"].To<int>(NullObjectHash)};
    result.requestId = json["m_requestId"].To<std::string>("");
    result.stringData = json["m_stringData"].To<std::string>("");
    result.data = json["m_Data"].To<std::string>("");
    result.objectJson = json["m_ObjectJSON"].To<std::string>("");
    // An error reported by Java is kept, as it explains the missing object better. The code set
    // here equals CommonStatusCodes::DeveloperError, so the message is what tells the two apart.
    if (hasObject && result.linkedObject == NullObjectHash && !result.HasError()) {
        result.code = NativeApiNullObjectResponse;
        result.message = "Native API responded with a null object";
    }
    return result;
}

// Passes plain values on as they are, objects and lists as JSON text, and null as an empty string.
JavaRequestBuilder& JavaRequestBuilder::AddArgument(const Json& argument) {
    const bool isWhole = argument.AsObject() || argument.AsList();
    arguments_.emplace_back(argument.IsNull() ? Json("") : isWhole ? Json(argument.ToText()) : argument);
    return *this;
}

JavaRequestBuilder& JavaRequestBuilder::AddCallback(const Action<std::string>& onResult) {
    // Both lambdas copy what they use: the builder may be gone when Java answers, and `json` is
    // only a reference until the main thread gets its turn.
    arguments_.emplace_back(java::Callback([onResult](const std::string& json) {
        RunOnMainThread([onResult, json] {
            LogCommunication("[Async] Sent to Vorta ->: " + json);
            onResult(json);
        });
    }));
    return *this;
}

// Logs the call as "QVX_HashStorage.Dispose :: 7".
Json JavaRequestBuilder::Invoke(bool isSecret) const {
    Begin();
    std::string list;
    for (const auto& argument : arguments_) {
        // Callbacks have no text and are skipped: 5, "abc" and a callback are logged as "5 | abc".
        if (const Json* value = std::get_if<Json>(&argument)) list += (list.empty() ? "" : " | ") + TextOf(*value);
    }
    // For a class without a package, rfind() returns npos; adding 1 wraps to 0, which keeps the
    // whole name.
    LogCommunication(fmt::format("Sent to Java -> {}.{}{}{}", javaClass_.substr(javaClass_.rfind('.') + 1), method_,
                                 list.empty() ? "" : " :: ", list));
    Json answer = java::Call(javaClass_, method_, arguments_);
    if (!answer.IsNull()) LogCommunication("[Sync] Sent to Vorta ->: " + (isSecret ? "(a secret)" : TextOf(answer)));
    return answer;
}

Json Java::CallStatic(const std::string& javaClass, const std::string& method, const Json::List& arguments,
                      bool isSecret) {
    JavaRequestBuilder request(javaClass, method);
    for (const Json& argument : arguments) request.AddArgument(argument);
    return request.Invoke(isSecret);
}

Json Java::CallStaticWithCallback(const std::string& javaClass, const std::string& method, const Json::List& arguments,
                                  const Action<std::string>& onResult) {
    JavaRequestBuilder request(javaClass, method);
    for (const Json& argument : arguments) request.AddArgument(argument);
    // The callback is added after all arguments, so the Java method must take it as its last
    // parameter.
    return request.AddCallback(onResult).Invoke();
}

// The number must not be used afterwards, since the object exists only until this call.
void Java::Dispose(int linkedObject) { CallStatic(QVX_PACKAGE "QVX_HashStorage", "Dispose", {linkedObject}); }

void AndroidLogger::Log(const char* method, const std::string& message) {
    // A message can be the first contact with Java, so the setup may have to happen here. The call
    // below bypasses JavaRequestBuilder, whose Invoke() logs through this function and would
    // recurse in development builds.
    Begin();
    java::Call(QVX_PACKAGE "QVX_Logger", method, {Json("Vorta: " + message)});
}

}  // namespace QuorvanVorta::Android
