// All counted tasks of the player, in groups: the daily tasks are one. Stored tasks continue in the next run.
#pragma once
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "game/tasks/game_task.h"

namespace Game::GameTasks {

class IGameTasksManager {
  public:
    virtual ~IGameTasksManager() = default;
    virtual void Initialize() = 0;  // call once, when the player's data is available
    // The task isn't stored before it is initialised. Returns null and logs an error for an unsupported type.
    virtual std::shared_ptr<IGameTask> CreateTask(const std::string& group, GameTaskType type) = 0;
    // By group, in the order of their first tasks; the newest task of each group comes first.
    virtual std::vector<std::shared_ptr<IGameTask>> AllTasks() const = 0;
    virtual std::vector<std::shared_ptr<IGameTask>> GetTasks(std::string_view group) const = 0;  // oldest first
    virtual std::vector<std::shared_ptr<IGameTask>> GetTasks(GameTaskType type) const = 0;  // ordered like AllTasks()
    virtual void ReleaseTasks(const std::string& group) = 0;
    virtual void RegisterSimpleActivity(GameTaskType type) = 0;  // the player did it once more
};

class GameTasksManager final : public Owner, public IGameTasksManager {
  public:
    void Initialize() override;
    std::shared_ptr<IGameTask> CreateTask(const std::string& group, GameTaskType type) override;
    std::vector<std::shared_ptr<IGameTask>> AllTasks() const override;
    std::vector<std::shared_ptr<IGameTask>> GetTasks(std::string_view group) const override;
    std::vector<std::shared_ptr<IGameTask>> GetTasks(GameTaskType type) const override;
    void ReleaseTasks(const std::string& group) override;
    void RegisterSimpleActivity(GameTaskType type) override;
    static void Describe();

  private:
    void Restore(int row, const std::string& data);
    void Hold(std::shared_ptr<IGameTask> task);

    std::vector<std::shared_ptr<IGameTask>> tasks_;
    std::vector<std::string> groups_;  // all that have had a task in this run
};

}  // namespace Game::GameTasks
