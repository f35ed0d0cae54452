#include "game/tasks/daily_tasks.h"
#include "game/tasks/panel_button.h"
#include "game/tasks/win_daily_tasks.h"

void DescribeTasks() {
    using namespace Game::GameTasks;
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
