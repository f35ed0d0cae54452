// Remote configuration: values that can be changed without a new version of the game. Those of the last fetch outlive the
// process, so that a player without a network has them, too. On the desktop they come from "remote" in the settings file.
// Main thread only.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/event.h"
#include "platform/base/time.h"

namespace pond::remote {

// Values are texts. Converting one throws std::invalid_argument if it has another type.
struct Value {
    enum class Source { None, Default, Remote };
    std::string text;
    Source source = Source::None;

    bool ToBool() const;
    int64_t ToInteger() const;
    double ToReal() const;
};

struct Update {         // new values are available, but not active yet
    std::string error;  // empty, or the reason of a failure
    std::vector<std::string> keys;
};

void SetDefaults(std::map<std::string, std::string> defaults);
Value Get(const std::string& key);
std::vector<std::string> KeysByPrefix(std::string_view prefix);

// Return true if values have changed. Without a response in time, the fetch returns false and its status is `Failure`.
Task<bool> FetchAndActivate(int timeOutMilliseconds);
Task<bool> Activate();
enum class FetchStatus { NoFetchYet, Success, Failure };
FetchStatus LastFetchStatus();
DateTime LastFetchTime();

// Raised when the service reports new values. It does so from the first listener on.
Event<Update>& OnUpdate();

}  // namespace pond::remote
