// A counted goal with a prize: so many merges, so much energy spent. It counts by itself and stores itself after each
// change, as part of the caller's unit of work where there is one; who listens hears of it when that is through.
#pragma once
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

    // What is counted, and last how many. False, with an error line, for what makes no goal.
    bool Initialize(const std::vector<Value>& arguments);
    bool Initialized() const { return !isNew_; }
    void SetReward(std::shared_ptr<Game::Reward> reward);
    void MarkRewardAsReceived();  // whoever gives it says so
    void Release();               // nobody needs it any more: its row is free

    Event<IGameTask&> OnValueChanged, OnComplete, OnRelease;

    // Of a task that was read from that row.
    void Restore(int row);
    static void Describe();

  protected:
    virtual size_t ArgumentsCount() const { return 1; }
    virtual void ReadArguments(const std::vector<Value>&) {}
    virtual void Listen() {}  // from now on it counts
    void Count(int64_t by);

  private:
    friend class GameTasksManager;
    void Store();
    void LogError(std::string_view text) const;

    std::string group_;
    int currentValue_ = 0, targetValue_ = 0;
    bool isCompleted_ = false, isRewardReceived_ = false;
    std::shared_ptr<Game::Reward> reward_;
    bool isNew_ = false;  // not initialized yet
    bool isStored_ = false, isReleased_ = false;
    int row_ = -1;  // none: storing it failed, and it is lost at the next start
};

// Something that the player does, and that is told to the manager each time.
class GameTaskSimpleActivity : public IGameTask {
  public:
    void RegisterActivity() { Count(1); }
};
class GameTaskMerges final : public GameTaskSimpleActivity {
  public:
    GameTaskType Type() const override { return GameTaskType::Merges; }
};
class GameTaskTasks final : public GameTaskSimpleActivity {  // orders
  public:
    GameTaskType Type() const override { return GameTaskType::Tasks; }
};

// What the balance of a currency loses, whatever for.
class GameTaskCurrencySpend final : public IGameTask {
  public:
    GameTaskType Type() const override { return GameTaskType::CurrencySpend; }
    Game::CurrencyType CurrencyType() const { return currency_; }
    static void Describe();

  protected:
    size_t ArgumentsCount() const override { return 2; }
    void ReadArguments(const std::vector<Value>& arguments) override;
    void Listen() override;

  private:
    Game::CurrencyType currency_{};
};

}  // namespace Game::GameTasks
