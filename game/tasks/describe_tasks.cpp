#include "game/tasks/game_tasks.h"
#include "platform/types/describe.h"

void DescribeTasks() {
    using namespace Game;
    Enumeration<GameTaskType> type("Game.GameTaskType");
    type.value("Merges", GameTaskType::Merges);
    type.value("Tasks", GameTaskType::Tasks);
    Class<IGameTasksManager> manager("Game.IGameTasksManager");
    manager.method("RegisterSimpleActivity", &IGameTasksManager::RegisterSimpleActivity);
    Class<GameTasksManager> made("Game.GameTasksManager");
    made.bases<IGameTasksManager>();
    made.constructor<>();
}
