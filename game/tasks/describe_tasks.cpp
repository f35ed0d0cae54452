/*
 * Runs the type descriptions of the tasks, their storage and their user interface in one call; the
 * concrete kinds of task are described from within IGameTask::Describe.
 */
#include "game/tasks/daily_tasks.h"
#include "game/tasks/game_tasks_db_access.h"
#include "game/tasks/panel_button.h"
#include "game/tasks/win_daily_tasks.h"

void DescribeTasks() {
    using namespace Game::GameTasks;
    GameTasksDbAccess::Describe();
    IGameTask::Describe();
    GameTasksManager::Describe();
    DailyTasksHandler::Describe();
    PanelButton::Describe();
    DailyTaskNormalUI::Describe();
    DailyTaskReadyUI::Describe();
    DailyTaskCompleteUI::Describe();
    DailyTaskBonusUI::Describe();
    WinDailyTasks::Describe();
}
