// Calls the game's own Java classes on the device. A method returns its result directly, or passes it as JSON to a
// callback. Java objects are represented by numbers, and exist until Dispose().
//     const int builder = Java::CallStatic(builders, "Create", {101}).To<int>(0);
#pragma once
#include <string>

#include "platform/base/action.h"
#include "platform/types/json.h"

namespace QuorvanVorta::Android {

using namespace pond;

constexpr int NullObjectHash = -1;
constexpr int NativeApiNullObjectResponse = 10;  // the expected object is missing in the response

struct Result {
    int code = 0;
    std::string message;
    int linkedObject = NullObjectHash;  // if there is one

    bool HasError() const { return code != 0 || !message.empty(); }
    std::string FullMessage() const;  // starts with the code
    // Parses a response from Java. With `hasObject`, a response without an object is an error.
    static Result FromJson(const std::string& text, bool hasObject);
};

struct Java {
    // `isSecret` keeps the result out of the log.
    static Json CallStatic(const std::string& javaClass, const std::string& method, const Json::List& arguments = {},
                           bool isSecret = false);
    // Runs the callback on the main thread.
    static void CallStaticWithCallback(const std::string& javaClass, const std::string& method,
                                       const Json::List& arguments, const Action<std::string>& onResult);
    static void Dispose(int linkedObject);
};

}  // namespace QuorvanVorta::Android
