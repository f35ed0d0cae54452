// Orders: the items that guests need, and their rewards. Created by the script merge_game/merge_game_tasks.lua. The
// reader, the sources and the ribbon share them, so that the same order is always the same object.
#pragma once
#include <memory>
#include <string>
#include <utility>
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

    std::string CharName;                           // name of the guest's picture
    std::vector<std::shared_ptr<BoardItem>> Items;  // the same key may occur several times
    int PiggyBankReward = 0;                        // amount that goes into the piggy bank

    const std::shared_ptr<Game::Reward>& Reward() const { return reward_; }
    bool RewardHasMergeGameItem() const { return rewardHasItem_; }
    // Ignores a key that isn't in the content.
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
    std::vector<std::string> keys_;  // the keys of `Items`, only during serialisation
};

// An order of the story.
class GameDaySubTask final : public BaseTask {
  public:
    GameDaySubTask(std::string charName, int day, int num, bool required, bool incGameDay,
                   std::shared_ptr<Game::Reward> reward, int piggyBankReward);
    TaskType Type() const override { return TaskType::GameDay; }
    int DayIndex, NumIndex;  // the day, and the position among its orders
    bool Required;           // the day isn't finished without it
    bool IncGameDay;         // starts the next day
};

// A day of the story.
class GameDayTask {
  public:
    GameDayTask(int tasksCount, bool hasRequiredTasks) : TasksCount(tasksCount), HasRequiredTasks(hasRequiredTasks) {}
    void AddViewPort(int value) { ViewPorts.push_back(value); }
    int ViewPort(int completed) const;  // number of open orders to show

    std::vector<int> ViewPorts;  // by number of completed orders; the last one also applies to all higher numbers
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
