// Settings that can be changed remotely. Each has a default, and can only be read as the type of that default. Reading
// another type or an unknown key logs an error and returns 0, false or an empty string.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "platform/types/json.h"

namespace Game {

class IGameRemoteConfig {
  public:
    virtual ~IGameRemoteConfig() = default;
    virtual bool HasParameter(const std::string& key) const = 0;
    // Supports bool, int, int64_t, double and text; structured settings are JSON text. An existing key keeps its first
    // default.
    virtual void AddParameter(const std::string& key, const Value& defaultValue) = 0;
    // Calls back once, with whether the service has responded. `seconds` is the timeout, by default (0) 10.
    virtual void FetchData(const Action<bool>& onComplete, float seconds) = 0;

    virtual std::string GetStringValue(const std::string& key) const = 0;
    virtual int GetIntValue(const std::string& key) const = 0;
    virtual int64_t GetLongValue(const std::string& key) const = 0;
    virtual double GetDoubleValue(const std::string& key) const = 0;
    virtual bool GetBoolValue(const std::string& key) const = 0;
    virtual std::vector<std::string> GetKeysByPrefix(const std::string& prefix) const = 0;

    // Returns a new T that is filled from the value's JSON; missing members are 0 or empty. Returns `fallback` if that
    // fails.
    template <class T>
    T GetModel(const std::string& key, const T& fallback) const {
        T model{};
        return ReadModel(key, typeOf<T>, &model) ? model : fallback;
    }

    Event<> OnActivateNewConfig;  // new values are available

  protected:
    virtual bool ReadModel(const std::string& key, const Type& type, void* model) const = 0;
};

}  // namespace Game
