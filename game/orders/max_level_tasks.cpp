/*
 * Opens an order for an item key once enough such items exist, and mirrors the open keys in the
 * database so that they survive a restart. The constructor restores the saved orders,
 * CheckNewTasks compares counted items with the script and opens new ones, and RemoveActiveTask
 * closes one in the rows, in `activeKeys_` and in `tasks_`. Cleanup empties all three at once.
 */
#include "game/orders/max_level_tasks.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "game/merge_board/items/db_access.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

const VortaLog log = LogManager::GetLogger("MaxLevelTaskGenerator");
std::shared_ptr<IDbAccess> Rows() { return Container::Get<IDbAccess>(); }

}  // namespace

// A key whose order is no longer in the script stays in `activeKeys_`, so that no guest comes for it before the next
// start.
MaxLevelTaskGenerator::MaxLevelTaskGenerator(std::shared_ptr<IMergeGameTasksReader> reader,
                                             std::function<std::vector<std::string>()> items)
    : reader_(std::move(reader)), items_(std::move(items)), activeKeys_(Rows()->GetMaxLevelActiveTasks()) {
    for (const std::string& key : activeKeys_) {
        if (const auto task = reader_->ReadMaxLevelTask(key))
            Add(*task);
        else
            Rows()->SetMaxLevelTaskActive(key, false);
    }
}

// The reader returns the same object again for the next order of this key, but each guest needs an order of their own.
void MaxLevelTaskGenerator::Add(const MaxLevelTask& task) { tasks_.push_back(std::make_shared<MaxLevelTask>(task)); }

void MaxLevelTaskGenerator::AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) {
    tasks.insert(tasks.end(), tasks_.begin(), tasks_.end());
}

void MaxLevelTaskGenerator::CheckNewTasks() {
    // A vector instead of a map, so that new orders open in the order in which their items were
    // met.
    std::vector<std::pair<std::string, int>> counts;  // in order of occurrence
    for (const std::string& key : items_()) {
        // Keys in `activeKeys_` are skipped, so a key has at most one open order at a time.
        if (!reader_->MaxLevelTaskItemKeys().contains(key) || activeKeys_.contains(key)) continue;
        auto found = std::ranges::find(counts, key, &std::pair<std::string, int>::first);
        if (found == counts.end()) found = counts.insert(found, {key, 0});
        found->second++;
    }
    const size_t before = tasks_.size();
    for (const auto& [key, count] : counts) {
        const auto task = reader_->ReadMaxLevelTask(key);
        // With `ItemsCount` 3, two items open nothing and three do. The row is written last and
        // only then; if that fails, the key stays inactive and the next call tries again.
        if (!task || count < task->ItemsCount || !Rows()->SetMaxLevelTaskActive(key, true)) continue;
        activeKeys_.insert(key);
        Add(*task);
    }
    if (tasks_.size() != before) OnTasksChanged.Raise(this);
}

void MaxLevelTaskGenerator::RemoveActiveTask(const MaxLevelTask& task) {
    const std::string key = task.Key;
    if (!Rows()->SetMaxLevelTaskActive(key, false)) log.Error("RemoveActiveTask. Can't deactivate task \"{}\"", key);
    if (!activeKeys_.erase(key)) log.Error("RemoveActiveTask. Can't remove active task \"{}\"", key);
    // Compares addresses, not keys, so `task` must be the object that AppendTasks handed out. An
    // equal copy isn't found.
    if (!std::erase_if(tasks_, [&](const auto& existing) { return existing.get() == &task; }))
        log.Error("RemoveActiveTask. Unable delete task with key {}", key);
}

void MaxLevelTaskGenerator::Cleanup() {
    tasks_.clear();
    activeKeys_.clear();
    Rows()->CleanupAutoTasks(MergeEntityType::MaxLevelTasks);
}

void MaxLevelTaskGenerator::Describe() {
    Class<MaxLevelTaskGenerator> c("Game.MergeGames.MergeGame.MaxLevelTaskGenerator");
    c.bases<ITaskGenerator>();
    c.method("CheckNewTasks", &MaxLevelTaskGenerator::CheckNewTasks);
    c.method("RemoveActiveTask", &MaxLevelTaskGenerator::RemoveActiveTask);
    c.method("Cleanup", &MaxLevelTaskGenerator::Cleanup);
}

}  // namespace Game::MergeGames
