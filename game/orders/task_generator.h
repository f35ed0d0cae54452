// The sources of the ribbon's orders, one for each type. The merge content service owns them. Whenever the ribbon is
// filled, it collects the orders of all sources, in their order.
#pragma once
#include <memory>
#include <vector>

#include "platform/base/event.h"

namespace Game::MergeGames {

class BaseTask;
enum class TaskType;

class ITaskGenerator {
  public:
    virtual ~ITaskGenerator() = default;
    virtual TaskType Type() const = 0;
    virtual void AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) = 0;
    virtual void Destroy() = 0;

    // Raised when the orders of this source may have changed.
    Event<ITaskGenerator*> OnTasksChanged;
};

}  // namespace Game::MergeGames
