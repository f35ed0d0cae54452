/*
 * Keeps three layers of values: defaults set by the game, active values saved in the player's
 * folder, and those in the environment, which play the part of the server. A fetch or an
 * activation copies the environment's values over the active ones; an update only changes the
 * environment and tells listeners. Lookups see the active values first and then the defaults, so
 * an update has no effect on them until the next activation.
 */
#include "platform/kits/remote_config.h"

#include "platform/base/numbers.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"
#include "platform/types/persisted_json.h"

namespace pond::remote {

namespace {

constexpr Kit kit("remote");
using Values = std::map<std::string, std::string>;

class Service final : public Owner {
  public:
    Service() {
        kit.Subscribe("Update", [this](const KitReply& reply) { OnUpdate(reply); });
    }

    Task<bool> FetchAndActivate(int timeOut) {
        // Set before waiting, so that a timeout and a KitError both leave Failure behind. A
        // timeout returns false, while other exceptions reach the caller.
        status = FetchStatus::Failure;  // until there is a response
        try {
            // Within() takes seconds: a timeOut of 1500 becomes 1.5.
            co_await Within(timeOut / 1000.0, kit.Request("Fetch", {{"timeOut", timeOut}}));
        } catch (const TimedOut&) {  // the caller may no longer exist
            co_return false;
        }
        status = FetchStatus::Success;
        fetchTime = TheEnvironment().UtcNow();
        co_return UseFetched();
    }
    Task<bool> Activate() {
        co_await kit.Request("Activate");
        co_return UseFetched();
    }

    // The values of the last fetch. As in a real service, they outlive the process.
    PersistedJson<Values>& Active() {
        // Checked at each access, because the folder changes with the player. The values are then
        // opened anew from that player's file.
        if (!active_ || folder_ != KitsPlayersFolder()) {
            folder_ = KitsPlayersFolder();
            active_.emplace(InFile(folder_ / "remote.json"));
        }
        return *active_;
    }

    Values defaults;
    FetchStatus status = FetchStatus::NoFetchYet;
    DateTime fetchTime;
    Event<Update> onUpdate;

  private:
    // Returns whether any value has changed.
    bool UseFetched() {
        const Values& fetched = TheEnvironment().remote;
        // Replaces the active values and compares the old ones in one step. The file is only
        // written if something differs; a key that is gone from the environment counts as a
        // change, too.
        if (std::exchange(*Active(), fetched) == fetched) return false;
        Active().Save();
        return true;
    }

    void OnUpdate(const KitReply& reply) {
        Update update{.error = reply.error, .keys = {}};
        for (auto& [key, value] : reply.answer.To<Values>({})) {
            // Merged key by key, so keys that the reply doesn't mention keep their values.
            TheEnvironment().remote[key] = value;
            update.keys.push_back(key);
        }
        onUpdate.Raise(update);
    }

    std::optional<PersistedJson<Values>> active_;
    std::filesystem::path folder_;  // the player's folder with these values
};

Service& TheService() {
    // Never deleted, since the kit's subscription holds a pointer to it.
    static Service& service = *new Service;
    return service;
}

template <class T>
T ReadNumber(const std::string& text) {
    const auto number = ParseNumber<T>(text);
    if (!number) throw std::invalid_argument(fmt::format("\"{}\" is not a number", text));
    return *number;
}

}  // namespace

// Only these exact spellings count: "True" and "yes" throw. Empty text is false, so a key without
// any value reads as false, and as 0 in the conversions below.
bool Value::ToBool() const {
    if (text == "true" || text == "1") return true;
    if (text == "false" || text == "0" || text.empty()) return false;
    throw std::invalid_argument(fmt::format("\"{}\" is neither true nor false", text));
}
int64_t Value::ToInteger() const { return text.empty() ? 0 : ReadNumber<int64_t>(text); }
double Value::ToReal() const { return text.empty() ? 0 : ReadNumber<double>(text); }

void SetDefaults(std::map<std::string, std::string> defaults) {
    kit.LogCall("SetDefaults", {{"count", defaults.size()}});
    // Replaces all earlier defaults instead of adding to them.
    TheService().defaults = std::move(defaults);
}

Value Get(const std::string& key) {
    Service& service = TheService();
    const Values& active = *service.Active();
    // An active value wins even if its text is empty; the default is then not consulted.
    if (auto found = active.find(key); found != active.end()) return {found->second, Value::Source::Remote};
    if (auto found = service.defaults.find(key); found != service.defaults.end())
        return {found->second, Value::Source::Default};
    return {};
}

std::vector<std::string> KeysByPrefix(std::string_view prefix) {
    // A set, because a key can have both an active value and a default. The result is sorted and
    // without duplicates.
    std::set<std::string> keys;
    for (const Values* values : {&*TheService().Active(), &TheService().defaults}) {
        for (auto& [key, value] : *values) {
            if (key.starts_with(prefix)) keys.insert(key);
        }
    }
    return {keys.begin(), keys.end()};
}

Task<bool> FetchAndActivate(int timeOutMilliseconds) { return TheService().FetchAndActivate(timeOutMilliseconds); }
Task<bool> Activate() { return TheService().Activate(); }
FetchStatus LastFetchStatus() { return TheService().status; }
DateTime LastFetchTime() { return TheService().fetchTime; }
Event<Update>& OnUpdate() { return TheService().onUpdate; }

}  // namespace pond::remote
