#include "game/tasks/daily_tasks.h"

void DescribeTasks() {
    using namespace Game::GameTasks;
    IGameTask::Describe();
    GameTasksManager::Describe();
    DailyTasksHandler::Describe();
}
