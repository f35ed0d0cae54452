// Orders: what guests wish for and what they give. The script merge_game/merge_game_tasks.lua makes them; they are
// shared between its reader, the sources and the ribbon, and the same order is the same object.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/merge_board/items/item_key.h"

namespace Game {
class Reward;
}

namespace Game::MergeGames {

enum class TaskType { GameDay = 0, MaxLevel = 1, EveryDay = 2, Endless = 3 };

class BaseTask {
  public:
    virtual ~BaseTask() = default;
    virtual TaskType Type() const = 0;

    std::string CharName;                           // the guest's picture
    std::vector<std::shared_ptr<BoardItem>> Items;  // one key may stand there several times
    int PiggyBankReward = 0;                        // what the piggy bank gets of it

    const std::shared_ptr<Game::Reward>& Reward() const { return reward_; }
    bool RewardHasMergeGameItem() const { return rewardHasItem_; }
    // A key that the content doesn't know is left out.
    void AddItem(const std::string& itemKey, const IMergeGameBaseResourceManager& resm);
    std::string ToString() const;  // "ab3,ab3,aa2"

    static void Describe();

  protected:
    BaseTask() = default;
    BaseTask(std::string charName, std::shared_ptr<Game::Reward> reward, int piggyBankReward);

  private:
    void BeforeJson();
    void AfterJson();

    std::shared_ptr<Game::Reward> reward_;
    bool rewardHasItem_ = false;
    std::vector<std::string> keys_;  // of the items, only while JSON is written or read
};

// An order of the story.
class GameDaySubTask final : public BaseTask {
  public:
    GameDaySubTask(std::string charName, int day, int num, bool required, bool incGameDay,
                   std::shared_ptr<Game::Reward> reward, int piggyBankReward);
    TaskType Type() const override { return TaskType::GameDay; }
    int DayIndex, NumIndex;  // the day, and the place among its orders
    bool Required;           // the day isn't done without it
    bool IncGameDay;         // brings the next day
};

// A day of the story.
class GameDayTask {
  public:
    GameDayTask(int tasksCount, bool hasRequiredTasks) : TasksCount(tasksCount), HasRequiredTasks(hasRequiredTasks) {}
    void AddViewPort(int value) { ViewPorts.push_back(value); }
    int ViewPort(int completed) const;  // how many of its open orders are shown then

    std::vector<int> ViewPorts;  // by how many are completed; the last one holds for all that follow
    int TasksCount;
    bool HasRequiredTasks;
};

// An order for the best item of a chain.
class MaxLevelTask final : public BaseTask {
  public:
    MaxLevelTask(std::string charName, std::shared_ptr<Game::Reward> reward, int piggyBankReward, std::string itemKey,
                 int count, const IMergeGameBaseResourceManager& resm);
    TaskType Type() const override { return TaskType::MaxLevel; }
    std::string Key;
    int ItemsCount;
};

// An order that is stored with the player.
class AutoBaseTask : public BaseTask {
  public:
    int Id = 0;  // 0 until it is stored

  protected:
    using BaseTask::BaseTask;
};
class EveryDayTask final : public AutoBaseTask {
  public:
    EveryDayTask() = default;
    EveryDayTask(std::string charName, std::shared_ptr<Game::Reward> reward, int piggyBankReward)
        : AutoBaseTask(std::move(charName), std::move(reward), piggyBankReward) {}
    TaskType Type() const override { return TaskType::EveryDay; }
};
class EndlessTask final : public AutoBaseTask {
  public:
    EndlessTask() = default;
    EndlessTask(std::string charName, std::shared_ptr<Game::Reward> reward, int piggyBankReward)
        : AutoBaseTask(std::move(charName), std::move(reward), piggyBankReward) {}
    TaskType Type() const override { return TaskType::Endless; }
};

}  // namespace Game::MergeGames
