// The settings of a feature, which follow the remote configuration. Members that are missing in a new text keep their
// value.
//     RemoteConfigJson<BoosterSettings> settings_{"energy_booster"};
//     settings_.OnValueChanged.Add(*this, [this] { Apply(*settings_); });
#pragma once
#include <string>
#include <utility>

#include "engine/core/container.h"
#include "game/settings/remote_config.h"

namespace Game {

class RemoteConfigJsonBase : public Owner {
  public:
    Event<> OnValueChanged;

  protected:
    explicit RemoteConfigJsonBase(std::string key) : key_(std::move(key)) {}
    void Listen(const Type& type, void* value);

  private:
    bool Update(const Type& type, void* value);

    std::string key_, text_;
};

// A default-constructed T holds the feature's defaults.
template <class T>
class RemoteConfigJson final : public RemoteConfigJsonBase {
  public:
    explicit RemoteConfigJson(std::string key) : RemoteConfigJsonBase(std::move(key)) { Listen(typeOf<T>, &value_); }
    const T& operator*() const { return value_; }
    const T* operator->() const { return &value_; }

  private:
    T value_;
};

}  // namespace Game
