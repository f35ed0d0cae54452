// Orders for the best item of a chain. A guest comes as soon as board and inventory hold enough of them, and stays.
#pragma once
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/orders/task_generator.h"
#include "game/orders/tasks_reader.h"

namespace Game::MergeGames {

class MaxLevelTaskGenerator final : public Owner, public ITaskGenerator {
  public:
    // `items` returns the keys of all items on the board and in the inventory.
    MaxLevelTaskGenerator(std::shared_ptr<IMergeGameTasksReader> reader,
                          std::function<std::vector<std::string>()> items);
    TaskType Type() const override { return TaskType::MaxLevel; }
    void AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) override;
    void Destroy() override {}

    void CheckNewTasks();
    void RemoveActiveTask(const MaxLevelTask& task);  // after it was completed
    void Cleanup();
    static void Describe();

  private:
    void Add(const MaxLevelTask& task);

    std::shared_ptr<IMergeGameTasksReader> reader_;
    std::function<std::vector<std::string>()> items_;
    std::vector<std::shared_ptr<MaxLevelTask>> tasks_;
    std::set<std::string> activeKeys_;
};

}  // namespace Game::MergeGames
