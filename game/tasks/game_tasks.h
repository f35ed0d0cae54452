// All counted goals of the player, by groups: those of the day are one. What was stored goes on at the next start.
#pragma once
#include "game/tasks/game_task.h"

namespace Game::GameTasks {

class IGameTasksManager {
  public:
    virtual ~IGameTasksManager() = default;
    virtual void Initialize() = 0;  // once, when the player is there
    // Not stored before it is initialized. Null, with an error line, for a kind without a class.
    virtual std::shared_ptr<IGameTask> CreateTask(const std::string& group, GameTaskType type) = 0;
    virtual std::vector<std::shared_ptr<IGameTask>> AllTasks() const = 0;  // the oldest first, as in the lists below
    virtual std::vector<std::shared_ptr<IGameTask>> GetTasks(std::string_view group) const = 0;
    virtual std::vector<std::shared_ptr<IGameTask>> GetTasks(GameTaskType type) const = 0;  // of whatever group
    virtual void ReleaseTasks(const std::string& group) = 0;
    virtual void RegisterSimpleActivity(GameTaskType type) = 0;  // it was done once more
};

class GameTasksManager final : public Owner, public IGameTasksManager {
  public:
    void Initialize() override;
    std::shared_ptr<IGameTask> CreateTask(const std::string& group, GameTaskType type) override;
    std::vector<std::shared_ptr<IGameTask>> AllTasks() const override { return tasks_; }
    std::vector<std::shared_ptr<IGameTask>> GetTasks(std::string_view group) const override;
    std::vector<std::shared_ptr<IGameTask>> GetTasks(GameTaskType type) const override;
    void ReleaseTasks(const std::string& group) override;
    void RegisterSimpleActivity(GameTaskType type) override;
    static void Describe();

  private:
    void Restore(int row, const std::string& data);
    void Hold(std::shared_ptr<IGameTask> task);

    std::vector<std::shared_ptr<IGameTask>> tasks_;
};

}  // namespace Game::GameTasks
