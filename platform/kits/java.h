// Static methods of the makers' Java classes. The stand-in plays those that a player signs in with; others give nothing.
//     "java.SignIn": { "error": "SignInCancelled", "code": 12501 }      else it succeeds, with the device's id
// With the device's "playServices": 0 they are there.
#pragma once
#include <functional>

#include "platform/types/json.h"

namespace java {

// What the method gives: a text, a number, true or false; null for nothing.
Json Call(const std::string& className, const std::string& method, const Json::List& arguments);
// For methods that answer later, with JSON and on any thread: Java gets an object with OnHandleResult as last argument.
void Call(const std::string& className, const std::string& method, const Json::List& arguments,
          std::function<void(const std::string& json)> onResult);

}  // namespace java
