// Calls static methods of Java classes. On the desktop, only what the game calls is simulated; the rest returns null.
//     "java.SignIn": { "error": "SignInCancelled", "code": 12501 }      otherwise it succeeds, with the device's id
// The device has play services if its "playServices" is 0.
#pragma once
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "platform/base/event.h"
#include "platform/types/json.h"

namespace pond::java {

// Receives JSON later, on any thread. Java gets an object with OnHandleResult.
using Callback = std::function<void(const std::string& json)>;
using Arguments = std::vector<std::variant<Json, Callback>>;

// Returns the method's result: a string, a number or a boolean, or null if there is none. If the class has a static
// getInstance(), the method is called on what that returns.
Json Call(const std::string& className, const std::string& method, const Arguments& arguments);
Json StaticField(const std::string& className, const std::string& field);

// Raised when Java sends a message to an object of the game. Receives the names of the object and of its method.
Event<const std::string&, const std::string&>& OnMessage();

}  // namespace pond::java
