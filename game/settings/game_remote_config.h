#pragma once
#include "game/settings/remote_config.h"

namespace Game {

class GameRemoteConfig final : public Owner, public IGameRemoteConfig {
  public:
    // The parameters are told to the service; what is added later has no default there. `cloud` is what cloud::Check
    // answers: without "Available" all stay at their defaults.
    GameRemoteConfig(const std::vector<std::pair<std::string, Value>>& parameters, Task<std::string> cloud);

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
    enum class State { Beginning, Ready, Unusable };

    template <class T>
    T Get(const std::string& key) const;
    Task<> Begin(Task<std::string> cloud);
    Task<> Fetch(Action<bool> onComplete, float seconds);
    Task<bool> FetchNow(float seconds);
    Task<> Retry();
    Task<> OnUpdate(std::string error, std::vector<std::string> keys);

    std::map<std::string, Value> defaults_;
    State state_ = State::Beginning;
    bool isFetching_ = false, hearsUpdates_ = false;
    bool isOwed_ = false;  // the last fetch brought no answer
    Task<> retry_;
};

// All parameters that the game knows from its start on, with their defaults.
std::vector<std::pair<std::string, Value>> StartParameters();

}  // namespace Game
