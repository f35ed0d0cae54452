// The maker's Java classes on the phone. A method answers at once or, by JSON, later; objects of theirs are numbers here,
// which Java keeps until Dispose.
//     const int builder = Java::CallStatic(builders, "Create", {101}).To<int>(0);
#pragma once
#include "platform/base/action.h"
#include "platform/types/json.h"

namespace QuorvanVorta::Android {

constexpr int NullObjectHash = -1;
constexpr int NativeApiNullObjectResponse = 10;  // an answer without the object that it should have

struct Result {
    int code = 0;
    std::string message;
    int linkedObject = NullObjectHash;  // if there is one

    bool HasError() const { return code != 0 || !message.empty(); }
    std::string FullMessage() const;  // with the code before it
    // As Java tells it. `hasObject`: then one without an object is an error.
    static Result FromJson(const std::string& text, bool hasObject);
};

struct Java {
    // `isSecret`: the answer isn't for logs.
    static Json CallStatic(const std::string& javaClass, const std::string& method, const Json::List& arguments = {},
                           bool isSecret = false);
    // Calls back on the main thread.
    static void CallStaticWithCallback(const std::string& javaClass, const std::string& method,
                                       const Json::List& arguments, const Action<std::string>& onResult);
    static void Dispose(int linkedObject);
};

}  // namespace QuorvanVorta::Android
