// The player's account in the web store, which identifies players by their devices.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/kits/web_store.h"

namespace pond {
class Preferences;
}

namespace DeduzUrazod {

// The content of an access token. Its signature isn't verified here. The token must never be logged.
struct WebStoreToken {
    std::string userId;
    int64_t issued = 0, expires = 0;  // Unix seconds

    // Logs an error and returns nullopt if the text isn't a token.
    static std::optional<WebStoreToken> Read(std::string_view token);
};

class WebStoreAccount final : public Owner {
  public:
    Task<bool> SignIn();                                        // reuses a valid token
    Task<bool> SignInWithDevice();                              // with the device's id
    static std::string UserId(const Preferences& preferences);  // of the last sign-in; empty if none

  private:
    static bool ReadToken();  // false if it has expired or is missing
};

// Adapts the data to the store's limits: an id of at least 16 characters, model and name of at most 99 in total.
web_store::DeviceFacts FitToStoreLimits(web_store::DeviceFacts device);

}  // namespace DeduzUrazod
