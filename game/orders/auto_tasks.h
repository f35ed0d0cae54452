// Orders that a script makes for what the player can grow, and that are stored with the player: new ones every day, and
// those without end once story and gardens are done.
#pragma once
#include "game/merge_board/items/db_access.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/orders/task_generator.h"
#include "game/orders/tasks_reader.h"

namespace Game::MergeGames {

class EveryDayTaskGenerator final : public Owner, public ITaskGenerator {
  public:
    EveryDayTaskGenerator(IMergeGameResourceManager& resm, std::shared_ptr<IMergeGameTasksReader> reader);
    TaskType Type() const override { return TaskType::EveryDay; }
    void AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) override;
    void Destroy() override;

    void CheckNewTasks();                                              // once a day
    void RemoveActiveTask(const std::shared_ptr<EveryDayTask>& task);  // it is completed
    void Cleanup();
    static void Describe();

  private:
    IMergeGameResourceManager& resm_;  // owns this
    std::shared_ptr<IMergeGameTasksReader> reader_;
    std::vector<std::shared_ptr<EveryDayTask>> tasks_;
};

// A batch at a time, of which a few are on the ribbon; the next one takes the place of one that was completed.
class EndlessTaskGenerator final : public Owner, public ITaskGenerator {
  public:
    EndlessTaskGenerator(IMergeGameResourceManager& resm, std::shared_ptr<IMergeGameTasksReader> reader);
    TaskType Type() const override { return TaskType::Endless; }
    void AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) override;
    void Destroy() override {}

    void CheckNewTasks();
    void RemoveActiveTask(const std::shared_ptr<EndlessTask>& task);  // it is completed
    // Asks the script for a batch, whatever the player plays: simulated opponents use it too.
    void CreateTasksList(std::vector<std::shared_ptr<EndlessTask>>& listToAdd);
    void Cleanup();
    static void Describe();

  private:
    bool FillViewport();

    IMergeGameResourceManager& resm_;  // owns this
    std::shared_ptr<IMergeGameTasksReader> reader_;
    int viewport_;
    std::vector<std::shared_ptr<EndlessTask>> tasks_;  // the batch
    std::vector<std::shared_ptr<EndlessTask>> shown_;  // by place; null: vacated
    std::vector<size_t> vacated_;                      // places, the latest last
};

}  // namespace Game::MergeGames
