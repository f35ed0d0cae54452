/*
 * Makes the order system available to scripts and to code that knows only its interfaces. One
 * function describes the shared enumeration and the generator interface, then lets each class
 * describe itself, and finally installs the function that creates the order sources. It has to run
 * before anything relies on that function being set here.
 */
#include "game/orders/order_sources.h"
#include "game/orders/task_board.h"
#include "platform/types/describe.h"

using namespace Game;

void DescribeOrders() {
    using namespace MergeGames;
    Enumeration<TaskType> type("Game.MergeGames.MergeGame.TaskType");
    type.value("GameDay", TaskType::GameDay);
    type.value("MaxLevel", TaskType::MaxLevel);
    type.value("EveryDay", TaskType::EveryDay);
    type.value("Endless", TaskType::Endless);
    // Described ahead of the generators below, which name it as their base.
    Class<ITaskGenerator> source("Game.MergeGames.MergeGame.ITaskGenerator");
    source.property("Type", &ITaskGenerator::Type);
    source.method("AppendTasks", +[](ITaskGenerator& source) {  // scripts can't create the list to fill
        std::vector<std::shared_ptr<BaseTask>> tasks;
        source.AppendTasks(tasks);
        return tasks;
    });
    source.field("OnTasksChanged", &ITaskGenerator::OnTasksChanged);
    Class<TaskSettingsProvider> settings("Game.MergeGames.MergeGame.TaskSettingsProvider");
    settings.property("Difficulty", &TaskSettingsProvider::Difficulty);
    settings.method("ChangeDifficulty", &TaskSettingsProvider::ChangeDifficulty);
    settings.field("OnSettingsChanged", &TaskSettingsProvider::OnSettingsChanged);
    BaseTask::Describe();
    TaskSettings::Describe();
    MergeGameTasksReader::Describe();
    GameDayTaskGenerator::Describe();
    MaxLevelTaskGenerator::Describe();
    EveryDayTaskGenerator::Describe();
    EndlessTaskGenerator::Describe();
    UiTaskBoardItem::Describe();
    TaskRewardObject::Describe();
    TaskCell::Describe();
    ItemsStack::Describe();
    DecorNotifications::Describe();
    NoTaskPanel::Describe();
    TaskBoard::Describe();
    // Callers need only IOrderSources, not the concrete class. The function captures nothing, and
    // each call makes a new object for the given resource manager.
    IOrderSources::CreateSources = [](IMergeGameResourceManager& resm) -> std::shared_ptr<IOrderSources> {
        return Make<OrderSources>(resm);
    };
}
