// Values that the makers of the game change from afar. Each has a default, whose type is also the only one that it can
// be read as; reading another one or an unknown key is an error line and gives 0, "" or nothing.
#pragma once
#include "platform/types/json.h"

namespace Game {

class IGameRemoteConfig {
  public:
    virtual ~IGameRemoteConfig() = default;
    virtual bool HasParameter(const std::string& key) const = 0;
    // A bool, int, int64_t, double or text; settings are the text of their JSON. The first default of a key stays.
    virtual void AddParameter(const std::string& key, const Value& defaultValue) = 0;
    // Calls back once: whether the service answered, whatever it had to say. `seconds` above 0 replace the usual 10.
    virtual void FetchData(const Action<bool>& onComplete, float seconds) = 0;

    virtual std::string GetStringValue(const std::string& key) const = 0;
    virtual int GetIntValue(const std::string& key) const = 0;
    virtual int64_t GetLongValue(const std::string& key) const = 0;
    virtual double GetDoubleValue(const std::string& key) const = 0;
    virtual bool GetBoolValue(const std::string& key) const = 0;
    virtual std::vector<std::string> GetKeysByPrefix(const std::string& prefix) const = 0;

    // A new T, filled from the value's JSON: what the text doesn't name is 0 or empty. `otherwise` when it can't be read.
    template <class T>
    T GetModel(const std::string& key, const T& otherwise) const {
        T model{};
        return ReadModel(key, typeOf<T>, &model) ? model : otherwise;
    }

    Event<> OnActivateNewConfig;  // new values are there

  protected:
    virtual bool ReadModel(const std::string& key, const Type& type, void* model) const = 0;
};

}  // namespace Game
