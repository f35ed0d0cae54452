/*
 * Creates the sources of orders, collects their orders in one list and switches between story and
 * endless mode. The sources share one reader, which takes its settings from `settings_`. The end
 * of the story's orders or of the last decor leads to CheckEndlessMode, which compares the stored
 * flag with the wanted mode and, on a change, clears the generated orders in the same unit of
 * work. New settings or a new balance are passed on as a change of the story's orders.
 */
#include "game/orders/order_sources.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "platform/types/types.h"

namespace Game::MergeGames {

OrderSources::OrderSources(IMergeGameResourceManager& resm)
    : resm_(resm),
      decor_(Container::Get<IDecorLocationsManager>()),
      settings_(Make<TaskSettingsProvider>()),
      reader_(Make<MergeGameTasksReader>("merge_game/merge_game_tasks.lua",
                                         Container::Get<IMergeGameBaseResourceManager>(), settings_)),
      story_(Make<GameDayTaskGenerator>(reader_)) {
    decor_->OnLastDecorCompleted.Add(*this, &OrderSources::CheckEndlessMode);
    story_->NoTasksEvent.Add(*this, &OrderSources::CheckEndlessMode);
    // Orders that don't fit the mode are deleted before the sources below load them.
    if (MustChangeMode()) {
        db::UnitOfWork work(DataRequesterLocal::Connection());
        resm_.SetEndlessMode(!resm_.EndlessModeFlag());
        const auto rows = Container::Get<IDbAccess>();
        // Reads the flag after the switch: false means that the endless mode has just ended, so
        // its orders go as well.
        if (!resm_.EndlessModeFlag()) rows->CleanupAutoTasks(MergeEntityType::EndlessTasks);
        rows->CleanupAutoTasks(MergeEntityType::EveryDayTasks);
        rows->CleanupAutoTasks(MergeEntityType::MaxLevelTasks);
        work.CommitOrRestart();
    }
    maxLevel_ = Make<MaxLevelTaskGenerator>(
        reader_, [&resm] { return resm.GetBoardAndInventoryItems(BoardItemsFetchMode::SimpleItems); });
    everyDay_ = Make<EveryDayTaskGenerator>(resm_, reader_);
    endless_ = Make<EndlessTaskGenerator>(resm_, reader_);
    // AppendTasks follows this order, so the story's orders come first in the list.
    generators_ = {story_, maxLevel_, everyDay_, endless_};
    settings_->OnSettingsChanged.Add(*this, &OrderSources::OnNewStory);
    Container::Get<IBalanceInfoProvider>()->OnBalanceChanged.Add(*this, [this](BalanceEntity) { OnNewStory(); });
}

void OrderSources::OnNewStory() { story_->OnTasksChanged.Raise(story_.get()); }

OrderSources::~OrderSources() {
    // The sources hold the reader, so they are torn down before it is disposed.
    for (const auto& source : generators_) source->Destroy();
    reader_->Dispose();
}

Value OrderSources::Find(TaskType type) const {
    const auto source = std::ranges::find(generators_, type, [](const auto& each) { return each->Type(); });
    return source == generators_.end() ? Value() : Value(*source);
}

void OrderSources::AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) {
    for (const auto& source : generators_) source->AppendTasks(tasks);
}

// The casts rely on Type() naming the concrete class of the order.
void OrderSources::RemoveActiveTask(const std::shared_ptr<BaseTask>& task) {
    switch (task->Type()) {
        case TaskType::GameDay: return story_->RemoveActiveTask(static_cast<const GameDaySubTask&>(*task));
        case TaskType::MaxLevel: return maxLevel_->RemoveActiveTask(static_cast<const MaxLevelTask&>(*task));
        case TaskType::EveryDay: return everyDay_->RemoveActiveTask(std::static_pointer_cast<EveryDayTask>(task));
        case TaskType::Endless: return endless_->RemoveActiveTask(std::static_pointer_cast<EndlessTask>(task));
    }
}

// The endless mode begins when the story and the gardens are finished, so that there are always orders. A new story
// ends it.
bool OrderSources::MustChangeMode() const {
    // Without story orders and with all decors completed the wanted flag is true, so a stored
    // false asks for a switch. One open story order makes the wanted flag false.
    return resm_.EndlessModeFlag() != (!story_->HasTasks() && decor_->AllDecorsCompletedFlag());
}

void OrderSources::CheckEndlessMode() {
    // `endless_` is created last in the constructor. Events that arrive before that are ignored,
    // since the other sources may not exist yet.
    if (!endless_ || !MustChangeMode()) return;
    // Listeners are notified after the commit, when the old orders no longer exist.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    resm_.SetEndlessMode(!resm_.EndlessModeFlag());
    if (!resm_.EndlessModeFlag()) endless_->Cleanup();
    everyDay_->Cleanup();
    maxLevel_->Cleanup();
    work.CommitOrRestart();
}

}  // namespace Game::MergeGames
