/*
 * Answers calls to Java by the name of the method or field alone; the class name is ignored.
 * Direct results come mostly from the environment's device settings. Callbacks are served by
 * Answer(), a detached coroutine whose Owner is never destroyed.
 */
#include "platform/kits/java.h"

#include "platform/files/files.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/system_ui/system_ui.h"

namespace pond::java {
namespace {

constexpr Kit kit("java");

// Java objects are passed as numbers.
Json NewObject() {
    // The first object gets 1 and numbers aren't reused, so none equals the -1 that Answer() gives
    // for a failed sign-in.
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
        // Only the sign-ins are requests that can fail. Other calls wait for a frame, so that
        // their callback doesn't run inside Call(), and get no linked object.
        if (call == "SignIn" || call == "SilentSignIn") {
            co_await kit.Request(call);
            result.Set("m_linkedObject", NewObject());
        } else {
            co_await NextFrame();
        }
    } catch (const KitError& failure) {
        // With the code 12501 in the settings file, `m_code` is 12501; after a success it stays 0.
        error = {{"m_code", failure.code}, {"m_message", failure.what()}};
        result.Set("m_linkedObject", Json::Object{{"m_HashCode", -1}});
    }
    result.Set("m_error", error);
    onResult(result.ToText());
}

int64_t FreeSpace(const std::string& folder) {
    // A negative setting means that the real folder is measured. 0 is a valid setting and
    // simulates a full disk.
    const int64_t set = TheEnvironment().device.freeSpace;
    return set >= 0 ? set : files::FreeSpace(folder);
}

void ShowFatalErrorDialog(const std::string& title, const std::string& message, const std::string& ok) {
    // The answer isn't looked at, so the game gets the same message however the dialog is closed.
    system_ui::ShowDialog({.title = title, .message = message, .yes = ok},
                          [](system_ui::DialogAnswer) { OnMessage().Raise("DeduzUrazodAndroidPopUp", "OnClick"); });
}

}  // namespace

Json Call(const std::string& className, const std::string& method, const Arguments& arguments) {
    // Callbacks are answered whatever the method is, in addition to the direct result below.
    for (const auto& argument : arguments) {
        if (const Callback* onResult = std::get_if<Callback>(&argument))
            Answer(TheJava(), method, *onResult).RunDetached();
    }
    // Throws if the argument is missing or is a callback. It is only evaluated for the methods
    // that use it.
    const auto text = [&](size_t index) { return std::get<Json>(arguments.at(index)).To<std::string>(""); };
    if (method == "getAvailableMemorySize") return FreeSpace(text(0));
    if (method == "ShowFatalErrorDialog") ShowFatalErrorDialog(text(0), text(1), text(2));
    // This name and the next differ only in the case of their first letter, but read different
    // settings.
    if (method == "isGooglePlayServicesAvailable") return TheEnvironment().device.storeServices;
    if (method == "IsGooglePlayServicesAvailable") return TheEnvironment().device.playServices;
    // Gives the bare number, whereas the next line gives the whole object as JSON text.
    if (method == "Create") return NewObject()["m_HashCode"];
    if (method == "Build" || method == "GetClient") return NewObject().ToText();
    if (method == "GetId") return "gid." + TheEnvironment().device.id;
    return {};
}

Json StaticField(const std::string&, const std::string& field) {
    if (field == "SDK_INT") return TheEnvironment().device.sdk;
    return {};
}

Event<const std::string&, const std::string&>& OnMessage() {
    static auto& onMessage = *new Event<const std::string&, const std::string&>;
    return onMessage;
}

}  // namespace pond::java
