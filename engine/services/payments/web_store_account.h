// Who the player is in the store on the web, which knows players by their phones.
#pragma once
#include "platform/kits/web_store.h"

namespace DeduzUrazod {

// What an access token tells. Nobody checks its signature here, and nobody may log the token.
struct WebStoreToken {
    std::string userId;
    int64_t issued = 0, expires = 0;  // Unix seconds

    // Nothing, with an error line, for a text that is none.
    static std::optional<WebStoreToken> Read(std::string_view token);
};

class WebStoreAccount final : public Owner {
  public:
    Task<bool> SignIn();          // quickly while the token is good
    Task<bool> SignInAnew();      // by the phone
    static std::string UserId();  // the last one that signed in; empty before

  private:
    static bool ReadToken();  // false when it is over, or there is none
};

// As the store wants them: its id has 16 letters at least, model and name together 99 at most.
web_store::DeviceFacts Fitting(web_store::DeviceFacts device);

}  // namespace DeduzUrazod
