// Daily tasks, as those see them whose doings they count.
#pragma once

namespace Game {

enum class GameTaskType { Merges = 3, Tasks = 4 };

class IGameTasksManager {
  public:
    virtual ~IGameTasksManager() = default;
    virtual void RegisterSimpleActivity(GameTaskType type) = 0;  // it was done once more
};

// Nothing is counted yet.
class GameTasksManager final : public IGameTasksManager {
  public:
    void RegisterSimpleActivity(GameTaskType) override {}
};

}  // namespace Game
