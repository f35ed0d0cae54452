#include "platform/kits/java.h"

#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace pond::java {
namespace {

constexpr Kit kit("java");

// Java objects are passed as numbers.
Json NewObject() {
    static int last = 0;
    return Json::Object{{"m_HashCode", ++last}};
}

Owner& TheJava() {
    static Owner& java = *new Owner;
    return java;
}

Task<> Answer(Owner& java, std::string call, Callback onResult) {
    Json result;
    Json::Object error{{"m_code", 0}, {"m_message", ""}};
    try {
        if (call == "SignIn" || call == "SilentSignIn") {
            co_await kit.Request(call);
            result.Set("m_linkedObject", NewObject());
        } else {
            co_await NextFrame();
        }
    } catch (const KitError& failure) {
        error = {{"m_code", failure.code}, {"m_message", failure.what()}};
        result.Set("m_linkedObject", Json::Object{{"m_HashCode", -1}});
    }
    result.Set("m_error", error);
    onResult(result.ToText());
}

}  // namespace

Json Call(const std::string& className, const std::string& method, const Arguments& arguments) {
    for (const auto& argument : arguments) {
        if (const Callback* onResult = std::get_if<Callback>(&argument))
            Answer(TheJava(), method, *onResult).RunDetached();
    }
    if (method == "IsGooglePlayServicesAvailable") return TheEnvironment().device.playServices;
    if (method == "Create") return NewObject()["m_HashCode"];
    if (method == "Build" || method == "GetClient") return NewObject().ToText();
    if (method == "GetId") return "gid." + TheEnvironment().device.id;
    return {};
}

}  // namespace pond::java
