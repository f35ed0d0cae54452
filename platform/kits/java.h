// Calls static methods of the game's Java classes. On the desktop, only the methods for signing in are simulated;
// others return null.
//     "java.SignIn": { "error": "SignInCancelled", "code": 12501 }      otherwise it succeeds, with the device's id
// The device has play services if its "playServices" is 0.
#pragma once
#include <functional>
#include <string>
#include <variant>
#include <vector>

#include "platform/types/json.h"

namespace pond::java {

// Receives JSON later, on any thread. Java gets an object with OnHandleResult.
using Callback = std::function<void(const std::string& json)>;
using Arguments = std::vector<std::variant<Json, Callback>>;

// Returns the method's result: a string, a number or a boolean, or null if there is none.
Json Call(const std::string& className, const std::string& method, const Arguments& arguments);

}  // namespace pond::java
