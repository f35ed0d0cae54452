// The orders of the story. A few orders of each day are open at a time, up to the first day that still has a required
// order. If no order is left although the story isn't over, this class tries once to repair that.
#pragma once
#include <cstddef>
#include <map>
#include <memory>
#include <set>
#include <vector>

#include "game/orders/task_generator.h"
#include "game/orders/tasks_reader.h"

namespace Game::MergeGames {

class GameDayTaskGenerator final : public Owner, public ITaskGenerator {
  public:
    explicit GameDayTaskGenerator(std::shared_ptr<IMergeGameTasksReader> reader);
    TaskType Type() const override { return TaskType::GameDay; }
    void AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) override;
    void Destroy() override;

    bool HasTasks() const { return hasTasks_; }         // when orders were last collected
    Event<> NoTasksEvent;                               // raised whenever there are no orders
    void RemoveActiveTask(const GameDaySubTask& task);  // after it was completed
    int GetMaxDay() { return reader_->GetGameDayTasksCount(); }
    bool HasGameDays();  // whether the story continues after the player's day

    enum class Fix { None, Applied, Finished };
    void SetNoTaskFixState(Fix state) { fix_ = state; }

    static void Describe();

  private:
    using Completed = std::map<int, std::set<int>>;  // order numbers by day
    std::vector<std::shared_ptr<GameDaySubTask>> OpenTasks();
    int LastDayToShow(const Completed& completed);
    bool HasRequiredTask(int day, int count, const std::set<int>& completed);
    void AppendDay(int day, const std::set<int>& completed, std::vector<std::shared_ptr<GameDaySubTask>>& tasks);
    void CheckNoTasks(size_t count);
    bool TryFix();
    void OnDayTaskChanged();

    std::shared_ptr<IMergeGameTasksReader> reader_;
    bool hasTasks_ = false;
    Fix fix_ = Fix::None;
};

}  // namespace Game::MergeGames
