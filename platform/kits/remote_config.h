// Values that the makers of the game can change without a new version. The stand-in takes them from "remote" in the
// settings file. Main thread only.
#pragma once
#include <map>

#include "platform/base/event.h"
#include "platform/base/time.h"

namespace remote {

// A value as its text, and read as something else. Throws std::invalid_argument where that can't be.
struct Value {
    enum class Source { None, Default, Remote };
    std::string text;
    Source source = Source::None;

    bool ToBool() const;
    int64_t ToWhole() const;
    double ToReal() const;
};

struct Update {         // new values are there to be activated
    std::string error;  // "None", or what went wrong
    std::vector<std::string> keys;
};

void SetDefaults(std::map<std::string, std::string> defaults);
Value Get(const std::string& key);
std::vector<std::string> KeysByPrefix(std::string_view prefix);

// True when values changed by it; false, and the last status is "Failure", when there was no answer in time.
Task<bool> FetchAndActivate(int timeOutMilliseconds);
Task<bool> Activate();
std::string LastFetchStatus();  // "NoFetchYet", "Success", "Failure"
DateTime LastFetchTime();

// The service says by itself that there is something new, from the first listener on.
Event<Update>& OnUpdate();

}  // namespace remote
