// Orders that a script generates from what the player can obtain, and that are stored with the player: new ones every
// day, and endless ones once the story and the gardens are finished.
#pragma once
#include <cstddef>
#include <memory>
#include <vector>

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

    void CheckNewTasks();                                              // called once a day
    void RemoveActiveTask(const std::shared_ptr<EveryDayTask>& task);  // after it was completed
    void Cleanup();
    static void Describe();

  private:
    IMergeGameResourceManager& resm_;  // owns this object
    std::shared_ptr<IMergeGameTasksReader> reader_;
    std::vector<std::shared_ptr<EveryDayTask>> tasks_;
};

// Generates orders in batches, of which only a few are shown at a time. The next order of the batch takes the place of
// a completed one.
class EndlessTaskGenerator final : public Owner, public ITaskGenerator {
  public:
    EndlessTaskGenerator(IMergeGameResourceManager& resm, std::shared_ptr<IMergeGameTasksReader> reader);
    TaskType Type() const override { return TaskType::Endless; }
    void AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) override;
    void Destroy() override {}

    void CheckNewTasks();
    void RemoveActiveTask(const std::shared_ptr<EndlessTask>& task);  // after it was completed
    // Gets a batch from the script, even outside the endless mode: bots use it, too.
    void CreateTasksList(std::vector<std::shared_ptr<EndlessTask>>& listToAdd);
    void Cleanup();
    static void Describe();

  private:
    bool FillViewport();

    IMergeGameResourceManager& resm_;  // owns this object
    std::shared_ptr<IMergeGameTasksReader> reader_;
    int viewport_;
    std::vector<std::shared_ptr<EndlessTask>> tasks_;  // the current batch
    std::vector<std::shared_ptr<EndlessTask>> shown_;  // by position; null: vacated
    std::vector<size_t> vacated_;                      // positions, the latest last
};

}  // namespace Game::MergeGames
