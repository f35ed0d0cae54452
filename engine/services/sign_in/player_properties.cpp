/*
 * Asks a web service where the player is and offers the answer to C++ and scripts. FetchLocation()
 * sends the request, and Read() copies the fields and marks the location as known. The getters and
 * ToDictionary() only read these copies, which are empty until a fetch has succeeded.
 */
#include "engine/services/sign_in/player_properties.h"

#include "platform/base/log.h"
#include "platform/http/http.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace DeduzUrazod {

Task<> PlayerPropertiesProvider::FetchLocation() {
    const std::string url = TheEnvironment().Url("geo", "/json/");
    // These cases end quietly, without a log entry. A later call tries again unless the location
    // is known.
    if (isKnown_ || url.empty() || !TheEnvironment().HasNetwork()) co_return;
    const http::Headers headers{{"Accept", "application/json"}, {"Content-Type", "application/json"}};
    const http::Response response = co_await http::Send({.url = url, .headers = headers, .limits = {.total = 30}});
    // Only status 200 is parsed, so that a 204, which has no body, doesn't reach Read().
    if (!response.IsSuccess() || response.status != 200) {
        LogWarning("PlayerPropertiesProvider : {}", response.error);
        co_return;
    }
    Read(response.body);
}

void PlayerPropertiesProvider::Read(const std::string& answer) {
    try {
        const Json location = Json::Parse(answer);
        // Valid JSON can also be null or a list. Without this check, such an answer would count as
        // a known location with empty fields.
        if (!location.AsObject()) throw JsonError("Response JSON is null.");
        const auto text = [&](const char* name) {
            return location[name].AsText() ? *location[name].AsText() : std::string();
        };
        city_ = text("city");
        country_ = text("country_name");
        countryCode_ = text("country_code");
        // Set last: a JsonError skips it, so the next FetchLocation() sends a new request. Single
        // missing fields don't prevent it.
        isKnown_ = true;
    } catch (const JsonError& error) {
        LogError("PlayerPropertiesProvider [ERROR]: {}", error.what());
    }
}

std::map<std::string, std::string> PlayerPropertiesProvider::ToDictionary() const {
    std::map<std::string, std::string> properties{
        {"city", city_}, {"country", country_}, {"country_code", countryCode_}};
    // Leaves out unknown values, so a caller must expect missing keys: with only the country name
    // known, the result has the single key "country".
    std::erase_if(properties, [](const auto& entry) { return entry.second.empty(); });
    return properties;
}

// For scripts, which can't await tasks
static Task<> FetchThenCall(PlayerPropertiesProvider& provider, Action<> onComplete) {
    // Also returns normally if there is no network or the request was refused, so onComplete
    // doesn't mean that the location is known.
    co_await provider.FetchLocation();
    onComplete();
}

void PlayerPropertiesProvider::Describe() {
    Class<IPlayerPropertiesProvider> interface("DeduzUrazod.IPlayerPropertiesProvider");
    interface.property("City", &IPlayerPropertiesProvider::City);
    interface.property("Country", &IPlayerPropertiesProvider::Country);
    interface.property("CountryCode", &IPlayerPropertiesProvider::CountryCode);
    interface.property("Locale", +[](const IPlayerPropertiesProvider&) { return std::string(); });  // never known
    interface.method("FetchLocation", +[](IPlayerPropertiesProvider& provider, const Action<>& onComplete) {
        // Tasks run on the concrete class here; the cast throws std::bad_cast for any other
        // implementation of the interface.
        FetchThenCall(dynamic_cast<PlayerPropertiesProvider&>(provider), onComplete).RunDetached();
    });
    interface.method("ToDictionary", &IPlayerPropertiesProvider::ToDictionary);
    Class<PlayerPropertiesProvider> c("DeduzUrazod.PlayerPropertiesProvider");
    c.bases<IPlayerPropertiesProvider>();
    c.constructor<>();
}

}  // namespace DeduzUrazod
