// Calls the game's own Java classes on the device. A method returns its result directly, or passes it as JSON to a
// callback. Java objects are represented by numbers, and exist until Dispose().
//     const int builder = Java::CallStatic(builders, "Create", {101}).To<int>(0);
#pragma once
#include <string>
#include <utility>

#include "platform/base/action.h"
#include "platform/kits/java.h"

namespace QuorvanVorta::Android {

using namespace pond;

constexpr int NullObjectHash = -1;
constexpr int NativeApiNullObjectResponse = 10;  // the expected object is missing in the response

struct Result {
    int code = 0;
    std::string message;
    int linkedObject = NullObjectHash;  // if there is one
    // Which of these has the data depends on the method.
    std::string requestId = {}, stringData = {}, data = {}, objectJson = {};

    bool HasError() const { return code != 0 || !message.empty(); }
    std::string FullMessage() const;  // starts with the code
    // Parses a response from Java. With `hasObject`, a response without an object is an error.
    static Result FromJson(const std::string& text, bool hasObject);
};

// Calls a method whose callbacks aren't its last arguments, or that has several.
//     JavaRequestBuilder("com.example.Shop", "Buy").AddCallback(onPaid).AddArgument(sku).AddCallback(onShipped).Invoke();
class JavaRequestBuilder {
  public:
    JavaRequestBuilder(std::string javaClass, std::string method)
        : javaClass_(std::move(javaClass)), method_(std::move(method)) {}
    JavaRequestBuilder& AddArgument(const Json& argument);
    JavaRequestBuilder& AddCallback(const Action<std::string>& onResult);  // runs on the main thread
    Json Invoke(bool isSecret = false) const;  // `isSecret` keeps the returned value out of the log

  private:
    const std::string javaClass_, method_;
    java::Arguments arguments_;
};

struct Java {
    static Json CallStatic(const std::string& javaClass, const std::string& method, const Json::List& arguments = {},
                           bool isSecret = false);
    // Runs the callback on the main thread. Also returns the method's own value, if it has one.
    static Json CallStaticWithCallback(const std::string& javaClass, const std::string& method,
                                       const Json::List& arguments, const Action<std::string>& onResult);
    static void Dispose(int linkedObject);
};

struct AndroidLogger {  // Java's own log
    static void Info(const std::string& message) { Log("Info", message); }
    static void Warn(const std::string& message) { Log("Warn", message); }
    static void Error(const std::string& message) { Log("Error", message); }

  private:
    static void Log(const char* method, const std::string& message);
};

}  // namespace QuorvanVorta::Android
