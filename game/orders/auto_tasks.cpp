/*
 * Supplies generated orders from two sources and keeps them in the database. Both load their
 * stored orders on construction, get new ones from the reader in CheckNewTasks(), store them to
 * obtain ids and then raise OnTasksChanged. Daily orders accumulate and are all offered. Endless
 * orders form one batch, which is replaced once it is used up and is offered through a limited
 * number of positions. The templates at the top serve both, and MergeEntityType keeps their rows
 * apart.
 */
#include "game/orders/auto_tasks.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "game/economy/every_day_event.h"
#include "game/economy/player_game.h"
#include "game/orders/players_emitters.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game::MergeGames {
namespace {

const VortaLog everyDayLog = LogManager::GetLogger("EveryDayTaskGenerator");
const VortaLog endlessLog = LogManager::GetLogger("EndlessTaskGenerator");
constexpr const char* subscriber = "EveryDayTaskGenerator";

// Skips orders that nobody could fill, because the content no longer has their items.
template <class T>
std::vector<std::shared_ptr<T>> ReadStored(MergeEntityType kind, const VortaLog& log) {
    std::vector<std::shared_ptr<T>> tasks;
    for (const StoredOrder& stored : Container::Get<IDbAccess>()->ReadAllAutoTasks(kind)) {
        auto task = std::make_shared<T>();
        // One unreadable row mustn't cost the player the others, so it is logged and skipped. Its
        // row stays in the database.
        try {
            FillFromJson(*task, stored.Data);
        } catch (const std::exception& error) {
            log.Error("Stored order {} can't be read: {}", stored.Id, error.what());
            continue;
        }
        // Store() writes the JSON before the database has assigned an id, so the id has to come
        // from the row.
        task->Id = stored.Id;
        if (task->Items.empty()) {
            log.Error("Stored order {} requires no known item: {}", stored.Id, stored.Data);
            continue;
        }
        tasks.push_back(std::move(task));
    }
    return tasks;
}

// Sets the ids of the orders.
template <class T>
bool Store(MergeEntityType kind, const std::vector<std::shared_ptr<T>>& tasks) {
    std::vector<StoredOrder> rows;
    for (const auto& task : tasks) rows.push_back({0, ToJson(*task)});
    // On failure the orders remain as they were, without ids from the database. The callers decide
    // whether to keep them.
    if (!Container::Get<IDbAccess>()->AddAutoTasks(kind, rows)) return false;
    // The rows were added in the order of the tasks, so equal indices belong together.
    for (size_t i = 0; i < tasks.size(); i++) tasks[i]->Id = rows[i].Id;
    return true;
}

// Compares orders by address, since those of a batch that couldn't be stored have no ids.
template <class T>
bool Remove(MergeEntityType kind, std::vector<std::shared_ptr<T>>& tasks, const std::shared_ptr<T>& task) {
    // If the order isn't in the list, the database isn't touched. If it is, it leaves the list
    // even when the database then reports a failure.
    return std::erase(tasks, task) && Container::Get<IDbAccess>()->CompleteAutoTask(kind, task->Id);
}

}  // namespace

// --- Daily orders

EveryDayTaskGenerator::EveryDayTaskGenerator(IMergeGameResourceManager& resm,
                                             std::shared_ptr<IMergeGameTasksReader> reader)
    : resm_(resm), reader_(std::move(reader)) {
    // Destroy() removes the listener by the same name.
    Container::Get<IEveryDayEvent>()->AddListener(subscriber, {*this, &EveryDayTaskGenerator::CheckNewTasks});
    tasks_ = ReadStored<EveryDayTask>(MergeEntityType::EveryDayTasks, everyDayLog);
}

void EveryDayTaskGenerator::Destroy() {
    // Uses Find, as the service may be gone by the time this object is destroyed.
    if (const auto days = Container::Find<IEveryDayEvent>()) days->RemoveListener(subscriber);
}

void EveryDayTaskGenerator::AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) {
    tasks.insert(tasks.end(), tasks_.begin(), tasks_.end());
}

void EveryDayTaskGenerator::CheckNewTasks() {
    // The endless mode stops new daily orders; those already in the list are still offered.
    if (resm_.EndlessModeFlag()) return;
    std::vector<std::shared_ptr<BaseTask>> current;
    resm_.GetTasks(current);
    std::vector<std::shared_ptr<EveryDayTask>> added;
    const int level = Container::Get<IPlayerGame>()->XpPointsHandler().Level();
    // A failure is only logged: orders that the reader has added in spite of it are still stored
    // and offered.
    if (!reader_->GetEveryDayTasks(level, current, added, GetEmittersInfo(resm_)))
        everyDayLog.Error("CheckNewTasks. Unable get tasks");
    if (added.empty()) return;
    // Orders enter tasks_ only after they were stored. A batch that couldn't be stored is dropped,
    // so the player doesn't see orders that would be missing after a restart.
    if (!Store(MergeEntityType::EveryDayTasks, added)) {
        return everyDayLog.Error("CheckNewTasks. Unable add new tasks {}", added.size());
    }
    tasks_.insert(tasks_.end(), added.begin(), added.end());
    OnTasksChanged.Raise(this);
}

void EveryDayTaskGenerator::RemoveActiveTask(const std::shared_ptr<EveryDayTask>& task) {
    if (!Remove(MergeEntityType::EveryDayTasks, tasks_, task))
        everyDayLog.Error("RemoveActiveTask. Unable remove task with key {}", task->Id);
}

void EveryDayTaskGenerator::Cleanup() {
    tasks_.clear();
    Container::Get<IDbAccess>()->CleanupAutoTasks(MergeEntityType::EveryDayTasks);
}

void EveryDayTaskGenerator::Describe() {
    Class<EveryDayTaskGenerator> c("Game.MergeGames.MergeGame.EveryDayTaskGenerator");
    c.bases<ITaskGenerator>();
    c.method("GetEmittersInfo", +[](EveryDayTaskGenerator& self) { return GetEmittersInfo(self.resm_); });
    c.method("CheckNewTasks", &EveryDayTaskGenerator::CheckNewTasks);
    c.method("RemoveActiveTask", &EveryDayTaskGenerator::RemoveActiveTask);
    c.method("Cleanup", &EveryDayTaskGenerator::Cleanup);
}

// --- Endless orders

EndlessTaskGenerator::EndlessTaskGenerator(IMergeGameResourceManager& resm,
                                           std::shared_ptr<IMergeGameTasksReader> reader)
    : resm_(resm), reader_(std::move(reader)), viewport_(reader_->GetEndlessTaskViewport()) {
    resm_.OnGetTasks.Add(*this, &EndlessTaskGenerator::CheckNewTasks);
    resm_.OnEndlessModeChanged.Add(*this, [this](bool) { CheckNewTasks(); });  // may follow OnGetTasks
    tasks_ = ReadStored<EndlessTask>(MergeEntityType::EndlessTasks, endlessLog);
    // Places the stored orders without checking for the endless mode.
    FillViewport();
}

void EndlessTaskGenerator::AppendTasks(std::vector<std::shared_ptr<BaseTask>>& tasks) {
    // Vacated positions are left out, so an index in the resulting list isn't a position in
    // shown_.
    std::ranges::copy_if(shown_, std::back_inserter(tasks), [](const auto& task) { return task != nullptr; });
}

// Shows the first orders of the batch that aren't shown yet and returns whether it added any. With
// a viewport of 3 and the batch A to E, A, B and C are shown. After B is completed, position 1 is
// vacated and D takes it: A, D, C.
bool EndlessTaskGenerator::FillViewport() {
    // A negative viewport must become 0 before the conversion to an unsigned type, or the whole
    // batch would be shown. With 2 orders left and a viewport of 3, one position stays empty.
    const size_t target = std::min<size_t>(std::max(viewport_, 0), tasks_.size());
    // vacated_ lists the null positions of shown_, so the difference is the number of orders on
    // display.
    size_t shown = shown_.size() - vacated_.size();
    const size_t before = shown;
    for (const auto& task : tasks_) {
        if (shown >= target) break;
        if (std::ranges::find(shown_, task) != shown_.end()) continue;
        if (vacated_.empty()) {
            // A new position is first entered as vacated, so that the lines below fill new and old
            // positions alike.
            vacated_.push_back(shown_.size());
            shown_.emplace_back();
        }
        shown_[vacated_.back()] = task;
        vacated_.pop_back();
        shown++;
    }
    return shown > before;
}

void EndlessTaskGenerator::CheckNewTasks() {
    if (!resm_.EndlessModeFlag()) return;
    // While the batch lasts, only its free positions are filled, and no event is raised.
    if (!tasks_.empty()) {
        FillViewport();
        return;
    }
    CreateTasksList(tasks_);
    if (tasks_.empty()) return;
    // Unlike a daily batch, this one is already in tasks_ and stays there if it can't be stored.
    // The next check then shows it from memory.
    if (!Store(MergeEntityType::EndlessTasks, tasks_)) {
        return endlessLog.Error("CheckNewTasks. Unable add new tasks {}", tasks_.size());
    }
    // Must come before the event: AppendTasks() offers what is in shown_, not the whole batch.
    if (!FillViewport()) endlessLog.Error("CheckNewTasks. Unable to fill viewport");
    OnTasksChanged.Raise(this);
}

void EndlessTaskGenerator::CreateTasksList(std::vector<std::shared_ptr<EndlessTask>>& listToAdd) {
    // Without emitters the list stays as it is, and that isn't logged as an error.
    const auto emitters = GetEmitterSettings(resm_);
    if (!emitters.empty() && !reader_->GetEndlessTasks(emitters, listToAdd))
        endlessLog.Error("CreateTasksList. Unable get tasks");
}

void EndlessTaskGenerator::RemoveActiveTask(const std::shared_ptr<EndlessTask>& task) {
    const auto it = std::ranges::find(shown_, task);
    if (it != shown_.end()) {
        it->reset();
        // Remembered last, and so filled first: the next order appears where the completed one
        // was.
        vacated_.push_back(it - shown_.begin());
    }
    if (it == shown_.end() || !Remove(MergeEntityType::EndlessTasks, tasks_, task)) {
        return endlessLog.Error("RemoveActiveTask. Unable remove task with key {}", task->Id);
    }
    // Fills the free position. If this was the last order of the batch, tasks_ is empty now and a
    // new batch is requested.
    CheckNewTasks();
}

void EndlessTaskGenerator::Cleanup() {
    // The lists are cleared together, because vacated_ holds indices into shown_, and shown_ holds
    // orders of tasks_.
    tasks_.clear();
    shown_.clear();
    vacated_.clear();
    Container::Get<IDbAccess>()->CleanupAutoTasks(MergeEntityType::EndlessTasks);
}

void EndlessTaskGenerator::Describe() {
    Class<EndlessTaskGenerator> c("Game.MergeGames.MergeGame.EndlessTaskGenerator");
    c.bases<ITaskGenerator>();
    c.method("CreateTasksList", &EndlessTaskGenerator::CreateTasksList);
    c.method("CheckNewTasks", &EndlessTaskGenerator::CheckNewTasks);
    c.method("RemoveActiveTask", &EndlessTaskGenerator::RemoveActiveTask);
    c.method("Cleanup", &EndlessTaskGenerator::Cleanup);
}

}  // namespace Game::MergeGames
