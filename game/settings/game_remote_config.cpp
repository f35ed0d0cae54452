/*
 * Gives typed values by key from the remote configuration service, falling back to defaults
 * registered with AddParameter(). Initialize() hands the defaults to the service once cloud
 * services are ready, and fetches wait for it because both hold the same mutex. A fetch that
 * brings new values, or an update pushed by the service, raises OnActivateNewConfig, after which
 * readers should ask for their values again. The type of a default also decides how its key may be
 * read.
 */
#include "game/settings/game_remote_config.h"

#include <fmt/format.h>

#include <set>

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "engine/support/cloud_services.h"
#include "engine/time/session_manager.h"
#include "platform/kits/remote_config.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("GameRemoteConfig");
constexpr float defaultTimeout = 10;  // seconds

template <class T>
T Read(const remote::Value& value) {
    // The remaining types are integers, which are read at full width and then cast to T.
    if constexpr (std::is_same_v<T, std::string>)
        return value.text;
    else if constexpr (std::is_same_v<T, bool>)
        return value.ToBool();
    else if constexpr (std::is_same_v<T, double>)
        return value.ToReal();
    else
        return static_cast<T>(value.ToInteger());
}

std::string TextOf(const Value& value) {
    // Text is passed on as it is, because JSON would put quotes around it. Other values, such as
    // numbers and flags, become their JSON form.
    return value.GetType().kind == Kind::Text ? value.To<std::string>() : ToJson(value.GetType(), value.Address());
}

// `known` holds all members of the model.
void WarnOfUnknownMembers(const std::string& path, const Json& given, const Json& known) {
    static std::set<std::string> logged;  // models are read repeatedly
    // The descent stops where either side isn't an object, so the elements of lists aren't
    // checked.
    if (!given.AsObject() || !known.AsObject()) return;
    for (const auto& [name, value] : *given.AsObject()) {
        // The path names the nested place: for the key "ads" and the text {"energy":{"cap":1}}, a
        // model without "cap" gives "ads.energy.cap".
        const std::string member = path + "." + name;
        if (const Json* found = known.Find(name))
            WarnOfUnknownMembers(member, value, *found);
        else if (logged.insert(member).second)
            log.Warning("There is no remote value \"{}\"", member);
    }
}

}  // namespace

void FillRemoteModel(const std::string& key, const Type& type, void* model, const std::string& text) {
    const Json given = Json::Parse(text);
    FillFromJson(type, model, given);
    // The filled model is written back with all its members to learn which names it knows; a
    // member left out there would be reported as unknown. Exceptions pass to the caller, and
    // ReadModel() turns them into false.
    WarnOfUnknownMembers(key, given, Json::Parse(ToJson(type, model, JsonMembers::All)));
}

GameRemoteConfig::GameRemoteConfig(const std::vector<std::pair<std::string, Value>>& parameters) {
    for (const auto& [key, value] : parameters) AddParameter(key, value);
    Container::CallOnRegister<ISessionManager>({*this, [this](const auto& sessions) {
        // Each new session starts a fetch; Fetch() replaces the 0 with the default timeout.
        sessions->OnNewSession().AddListener({*this, [this] { FetchData({}, 0); }});
    }});
    // Must follow the loop above, because Initialize() copies the defaults to the service once.
    Initialize().RunDetached();
}

void GameRemoteConfig::AddParameter(const std::string& key, const Value& value) {
    if (value.IsNothing()) return log.Error("AddParameter. defaultValue is null");
    if (HasParameter(key)) return log.Error("AddParameter. Parameter with key {} already exist", key);
    const Type& type = value.GetType();
    if (type.kind == Kind::Pointer) {  // an object
        // An object is kept as JSON text, so its key is read as text or through ReadModel(), and
        // later changes to the object have no effect. If it can't be converted, "{}" remains,
        // which names no members.
        std::string text = "{}";
        try {
            text = ToJson(type, value.Address());
        } catch (const std::exception& error) {
            log.Error("AddParameter. {}", error.what());
        }
        defaults_[key] = text;
        return;
    }
    const bool isPlain = type.kind == Kind::Bool || type.kind == Kind::Int32 || type.kind == Kind::Int64 ||
                         type.kind == Kind::Double || type.kind == Kind::Text;
    if (!isPlain) return log.Error("AddParameter. Parameter type {} is not supported", TypeName(type));
    defaults_[key] = value;
}

Task<> GameRemoteConfig::Initialize() {
    // Held while waiting for the cloud services, so that a fetch requested early waits instead of
    // failing as not initialized.
    const TaskMutex::Lock lock = co_await requests_.Acquire();
    if (co_await Container::Get<ICloudServicesInitializator>()->IsInitialized()) {
        std::map<std::string, std::string> texts;
        for (const auto& [key, value] : defaults_) texts[key] = TextOf(value);
        remote::SetDefaults(std::move(texts));
        state_ = State::Ready;
        log.Info("Initialized.");
    } else {
        state_ = State::Unavailable;
        log.Info("Not initialized.");
    }
}

void GameRemoteConfig::FetchData(const Action<bool>& onComplete, float seconds) {
    Fetch(onComplete, seconds).RunDetached();
}

// Fetches never overlap: a new one waits for the current one, then sends its own request.
Task<> GameRemoteConfig::Fetch(Action<bool> onComplete, float seconds) {
    // Checks once per frame. Several waiting fetches may find the mutex free in the same frame,
    // and Acquire() in FetchNow() then lets them through one at a time.
    while (requests_.IsLocked()) {
        const bool isFirst = state_ == State::Initializing;
        log.Info("FetchData: Waiting {}", isFirst ? "initialization" : "data fetch");
        co_await NextFrame();
    }
    const bool isFetched = co_await FetchNow(seconds > 0 ? seconds : defaultTimeout);
    onComplete(isFetched);
}

Task<bool> GameRemoteConfig::FetchNow(float seconds) {
    const TaskMutex::Lock lock = co_await requests_.Acquire();
    if (state_ != State::Ready) {
        log.Error("FetchData. Is not initialized");
        co_return false;
    }
    if (!TheEnvironment().HasNetwork()) {
        log.Info("FetchData. No connection");
        co_return false;
    }
    log.Info("FetchData: Applying config");
    log.Info("FetchData: Starting new fetch");
    bool isNew = false, isDone = false;
    try {
        // The service takes whole seconds, at least one, as milliseconds: 10 gives 10000, and 2.7
        // gives 2000. The outer limit is a little longer, 10.1 seconds for 10, so that the
        // service's own timeout comes first and shows in its status.
        isNew = co_await Within(seconds + 0.1, remote::FetchAndActivate(std::max(static_cast<int>(seconds), 1) * 1000));
        // Success is judged by the status, since isNew is also false when the fetch worked but
        // brought nothing new.
        isDone = remote::LastFetchStatus() == remote::FetchStatus::Success;
        if (!isDone) log.Error("FetchData. Timed out");
    } catch (const TimedOut&) {
        log.Error("FetchData. Timed out");
    } catch (const std::exception& error) {
        log.Error(error);
    }
    if (!isDone) co_return false;
    log.Info("FetchData. [{}] LastFetchStatus: {} FetchTime: {}", isNew ? "True" : "False",
             EnumerationText(typeOf<remote::FetchStatus>, static_cast<int>(remote::LastFetchStatus())),
             remote::LastFetchTime().ToText("MM/dd/yyyy HH:mm:ss"));
    // Subscribes once, after the first successful fetch; later fetches find the flag set.
    if (!std::exchange(isListening_, true)) {
        remote::OnUpdate().Add(
            *this, [this](const remote::Update& update) { OnUpdate(update.error, update.keys).RunDetached(); });
    }
    // The mutex is still held here, so a fetch started by a listener waits until this one has
    // ended.
    if (isNew) OnActivateNewConfig.Raise();
    co_return true;
}

// The arguments are taken by value because the task can outlive the update that the callback
// received by reference.
Task<> GameRemoteConfig::OnUpdate(std::string error, std::vector<std::string> keys) {
    if (!error.empty()) {
        log.Warning("OnConfigUpdateListener: {}", error);
        co_return;
    }
    log.Info("OnConfigUpdateListener: Updated keys: {}", fmt::join(keys, ", "));
    // Activation comes first, so that listeners of the event read the new values.
    co_await remote::Activate();
    OnActivateNewConfig.Raise();
}

template <class T>
T GameRemoteConfig::Get(const std::string& key) const {
    if (key.empty()) {
        log.Error("key is null or empty");
        return T{};
    }
    // The defaults are searched first, as a key must be registered there to be readable. A missing
    // key, like a wrong type, is logged and gives T{}: 0, false or an empty text.
    const auto found = defaults_.find(key);
    if (found == defaults_.end()) {
        log.Error("\"{}\" is not found in defaults", key);
        return T{};
    }
    // Types must match exactly, with no conversion between number types: a default registered as a
    // 32-bit 5 and read as a 64-bit number gives 0, not 5.
    if (const Type& type = found->second.GetType(); &type != &typeOf<T>) {
        log.Error("Incorrect type {} in parameter {}. Default type is {}", TypeName(typeOf<T>), key, TypeName(type));
        return T{};
    }
    try {
        const remote::Value value = remote::Get(key);
        // The service has no defaults before it is ready, and none for parameters that were added later.
        if (value.source != remote::Value::Source::None) return Read<T>(value);
    } catch (const std::exception& error) {
        log.Error(error);
    }
    // Also reached when the remote value can't be converted to T, so a malformed value gives the
    // default.
    return found->second.To<T>();
}

bool GameRemoteConfig::ReadModel(const std::string& key, const Type& type, void* model) const {
    try {
        // On failure the model may already be partly filled, so callers should use it only if this
        // returns true.
        FillRemoteModel(key, type, model, GetStringValue(key));
        return true;
    } catch (const std::exception& error) {
        log.Error(error);
        return false;
    }
}

std::vector<std::string> GameRemoteConfig::GetKeysByPrefix(const std::string& prefix) const {
    // Asks the service, not defaults_, so a key that only defaults_ holds isn't listed.
    return remote::KeysByPrefix(prefix);
}

void GameRemoteConfig::Describe() {
    Class<IGameRemoteConfig> c("Game.IGameRemoteConfig");
    c.method("AddParameter", &IGameRemoteConfig::AddParameter);
    c.property("Defaults", +[](const IGameRemoteConfig& config) {
        // The cast throws for another implementation of the interface. The lambda returns a copy,
        // so changing it doesn't affect the registered defaults.
        return dynamic_cast<const GameRemoteConfig&>(config).defaults_;
    });
    c.method("FetchData", &IGameRemoteConfig::FetchData);
    c.method("GetStringValue", &IGameRemoteConfig::GetStringValue);
    c.method("GetIntValue", &IGameRemoteConfig::GetIntValue);
    c.method("GetLongValue", &IGameRemoteConfig::GetLongValue);
    c.method("GetDoubleValue", &IGameRemoteConfig::GetDoubleValue);
    c.method("GetBoolValue", &IGameRemoteConfig::GetBoolValue);
    c.method("GetKeysByPrefix", &IGameRemoteConfig::GetKeysByPrefix);
    c.field("OnActivateNewConfig", &IGameRemoteConfig::OnActivateNewConfig);
}

}  // namespace Game
