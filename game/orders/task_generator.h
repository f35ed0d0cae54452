// The sources of the ribbon's orders, one for each kind. The merge content service owns them and asks them all,
// in their order, whenever the ribbon is filled.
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

    // The source's orders may have changed.
    Event<ITaskGenerator*> OnTasksChanged;
};

}  // namespace Game::MergeGames
