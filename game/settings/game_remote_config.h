#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game/settings/remote_config.h"
#include "platform/base/task_mutex.h"

namespace Game {

class GameRemoteConfig final : public Owner, public IGameRemoteConfig {
  public:
    // The service receives `parameters` as its defaults; it has none for those that are added later. If the device
    // doesn't support it, all values stay at their defaults.
    explicit GameRemoteConfig(const std::vector<std::pair<std::string, Value>>& parameters);

    bool HasParameter(const std::string& key) const override { return defaults_.contains(key); }
    void AddParameter(const std::string& key, const Value& defaultValue) override;
    void FetchData(const Action<bool>& onComplete, float seconds) override;

    std::string GetStringValue(const std::string& key) const override { return Get<std::string>(key); }
    int GetIntValue(const std::string& key) const override { return Get<int>(key); }
    int64_t GetLongValue(const std::string& key) const override { return Get<int64_t>(key); }
    double GetDoubleValue(const std::string& key) const override { return Get<double>(key); }
    bool GetBoolValue(const std::string& key) const override { return Get<bool>(key); }
    std::vector<std::string> GetKeysByPrefix(const std::string& prefix) const override;

    static void Describe();

  protected:
    bool ReadModel(const std::string& key, const Type& type, void* model) const override;

  private:
    enum class State { Initializing, Ready, Unavailable };

    template <class T>
    T Get(const std::string& key) const;
    Task<> Initialize();
    Task<> Fetch(Action<bool> onComplete, float seconds);
    Task<bool> FetchNow(float seconds);
    Task<> OnUpdate(std::string error, std::vector<std::string> keys);

    std::map<std::string, Value> defaults_;
    State state_ = State::Initializing;
    bool isListening_ = false;
    TaskMutex requests_;  // held during the initialization and each fetch
};

// Fills `model` from the JSON of the value `key`. Logs a warning for each unknown member, once per run. Throws if the text
// isn't valid.
void FillRemoteModel(const std::string& key, const Type& type, void* model, const std::string& text);

// Returns the parameters that exist from the startup on, with their defaults.
std::vector<std::pair<std::string, Value>> StartParameters();

}  // namespace Game
