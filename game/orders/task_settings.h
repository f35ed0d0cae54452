// The difficulty of orders, from the remote value "task_settings": {"difficulty":0}.
#pragma once
#include "game/settings/remote_config_json.h"

namespace Game::MergeGames {

struct TaskSettings {
    int Difficulty = 0;
    static void Describe();
};

class ITaskSettingsProvider {
  public:
    virtual ~ITaskSettingsProvider() = default;
    virtual int Difficulty() const = 0;
    Event<> OnSettingsChanged;
};

class TaskSettingsProvider final : public Owner, public ITaskSettingsProvider {
  public:
    TaskSettingsProvider() {
        remote_.OnValueChanged.Add(*this, [this] { ChangeDifficulty(remote_->Difficulty); });
        ChangeDifficulty(remote_->Difficulty);
    }
    int Difficulty() const override { return difficulty_; }
    // Returns false and raises no event if `value` is negative or unchanged.
    bool ChangeDifficulty(int value);

  private:
    RemoteConfigJson<TaskSettings> remote_{"task_settings"};
    int difficulty_ = 0;
};

}  // namespace Game::MergeGames
