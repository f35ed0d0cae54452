// A task with a counter and a reward: a number of merges, an amount of energy to spend. It counts by itself and is
// stored after each change, as part of the caller's unit of work if there is one. Events are raised after the commit.
#pragma once
#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/event.h"
#include "platform/types/types.h"

namespace Game {
class Reward;
enum class CurrencyType;
}  // namespace Game

namespace Game::GameTasks {

enum class GameTaskType { Unknown = 0, CurrencySpend = 1, CurrencyEarn = 2, Merges = 3, Tasks = 4 };

class IGameTask : public Owner {
  public:
    virtual GameTaskType Type() const = 0;
    const std::string& Group() const { return group_; }
    std::string ClassName() const;  // "GameTaskMerges"

    int CurrentValue() const { return currentValue_; }
    int TargetValue() const { return targetValue_; }
    bool Completed() const { return isCompleted_; }
    const std::shared_ptr<Game::Reward>& Reward() const { return reward_; }  // may be null
    bool RewardReceived() const { return isRewardReceived_; }
    bool IsClaimable() const { return isCompleted_ && !isRewardReceived_ && reward_; }

    // Sets what is counted; the last argument is the target value. Returns false and logs an error for invalid
    // arguments.
    bool Initialize(const std::vector<Value>& arguments);
    bool Initialized() const { return !isNew_; }
    void SetReward(std::shared_ptr<Game::Reward> reward);
    void MarkRewardAsReceived();  // call when giving the reward
    void Release();               // deletes the task and frees its row

    Event<IGameTask&> OnValueChanged, OnComplete, OnRelease;

    // Called after the task has been read from this row.
    void Restore(int row);
    static void Describe();

  protected:
    virtual size_t ArgumentsCount() const { return 1; }
    virtual void ReadArguments(const std::vector<Value>&) {}
    virtual void Listen() {}                                // starts counting
    virtual int LastValue() const { return targetValue_; }  // the counter's value once the task is completed
    void Count(int64_t count);

  private:
    friend class GameTasksManager;
    void Store();
    void LogError(std::string_view text) const;

    std::string group_;
    int currentValue_ = 0, targetValue_ = 0;
    bool isCompleted_ = false, isRewardReceived_ = false;
    std::shared_ptr<Game::Reward> reward_;
    bool isNew_ = false;  // not initialised yet
    bool isStored_ = false, isReleased_ = false;
    int row_ = -1;  // -1: it couldn't be stored, and is lost at the next start
};

// An activity of the player that is reported to the manager each time.
class GameTaskSimpleActivity : public IGameTask {
  public:
    void RegisterActivity() { Count(1); }

  protected:
    int LastValue() const override { return std::max(TargetValue(), 1); }  // the first activity completes a target of 0
};
class GameTaskMerges final : public GameTaskSimpleActivity {
  public:
    GameTaskType Type() const override { return GameTaskType::Merges; }
};
class GameTaskTasks final : public GameTaskSimpleActivity {  // filled orders
  public:
    GameTaskType Type() const override { return GameTaskType::Tasks; }
};

// Counts each change of a currency's balance in one direction, whatever the reason.
class GameTaskCurrencyAbstract : public IGameTask {
  public:
    Game::CurrencyType CurrencyType() const { return currency_; }
    static void Describe();

  protected:
    virtual bool CountSpent() const = 0;  // false: counts what is earned
    size_t ArgumentsCount() const override { return 2; }
    void ReadArguments(const std::vector<Value>& arguments) override;
    void Listen() override;

  private:
    Game::CurrencyType currency_{};
};
class GameTaskCurrencySpend final : public GameTaskCurrencyAbstract {
  public:
    GameTaskType Type() const override { return GameTaskType::CurrencySpend; }

  protected:
    bool CountSpent() const override { return true; }
};

}  // namespace Game::GameTasks
