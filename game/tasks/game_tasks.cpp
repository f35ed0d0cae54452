/*
 * Holds the player's tasks in one list, oldest first, and hands them out by group or by type.
 * Tasks enter through Hold(), whether read back from their database rows at the start or newly
 * created, and leave it through the handler that Hold() adds to their release event. Group names
 * are kept in a second list that only grows and sets the order of AllTasks(). Scripts reach the
 * manager through what Describe() registers.
 */
#include "game/tasks/game_tasks.h"

#include <ranges>

#include "engine/logging/logger.h"
#include "game/tasks/game_tasks_db_access.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game::GameTasks {
namespace {

const VortaLog log = LogManager::GetLogger("GameTasksManager");

// Decides which types are supported: CreateTask() and CheckKind() both refuse a type for which
// this returns null, so a new type needs a case here.
std::shared_ptr<IGameTask> MakeTask(GameTaskType type) {
    switch (type) {
        case GameTaskType::CurrencySpend: return Make<GameTaskCurrencySpend>();
        case GameTaskType::Merges: return Make<GameTaskMerges>();
        case GameTaskType::Tasks: return Make<GameTaskTasks>();
        default: return nullptr;
    }
}

// Throws if the type of a stored task is unknown.
void CheckKind(const Json& json) {
    const int number = json["type"].To<int>();
    // A number without a name comes back as its own digits: 99 gives "99", which counts as
    // unknown.
    const std::string name = EnumerationText(typeOf<GameTaskType>, number);
    if (name == std::to_string(number))
        throw BadValue(fmt::format("{}.{} doesn't exist!", TypeName(typeOf<GameTaskType>), number));
    // The type has a name but no class in MakeTask(). The task made here is dropped at once; it
    // only serves as the test.
    if (!MakeTask(static_cast<GameTaskType>(number))) throw BadValue(fmt::format("'{}' doesn't implemented!", name));
}

}  // namespace

void GameTasksManager::Initialize() {
    const auto stored = GameTasksDbAccess::GetAllTasks();
    // The rows come newest first. Reversing them keeps tasks_ oldest first, the order on which
    // GetTasks() by group and AllTasks() rely.
    for (const auto& row : stored | std::views::reverse) Restore(row.DbId, row.Data);
}

// Tasks that can't be read remain stored: another version of the game may support them.
void GameTasksManager::Restore(int row, const std::string& data) {
    std::shared_ptr<IGameTask> task;
    try {
        const Json json = Json::Parse(data);
        // Checked before the conversion, so that an unsupported type ends in an error that names
        // it.
        CheckKind(json);
        FillFromJson(task, json);
        task->Restore(row);
    } catch (const std::exception& error) {
        return LogError("GameTaskJsonConverter: {}", error.what());
    }
    // Only a configured task is held. Any other is released without having entered the list, so
    // the handler from Hold() plays no part.
    if (task->Initialized()) return Hold(std::move(task));
    task->Release();
    log.Error("Task '{}' is not configured!", task->ClassName());
}

// From here on the list shares ownership of the task until the task announces its release.
void GameTasksManager::Hold(std::shared_ptr<IGameTask> task) {
    task->OnRelease.Add(*this, [this](IGameTask& released) {
        const auto it = std::ranges::find(tasks_, &released, &std::shared_ptr<IGameTask>::get);
        // A release that is announced again finds nothing and changes nothing.
        if (it == tasks_.end()) return;
        const std::shared_ptr<IGameTask> last = std::move(*it);  // destroyed only after it has left the list
        tasks_.erase(it);
    });
    // Stands before the move below, which leaves the pointer null. A name is never removed, so a
    // group that runs empty keeps its place in the order.
    if (std::ranges::find(groups_, task->Group()) == groups_.end()) groups_.push_back(task->Group());
    tasks_.push_back(std::move(task));
}

std::shared_ptr<IGameTask> GameTasksManager::CreateTask(const std::string& group, GameTaskType type) {
    auto task = MakeTask(type);
    if (!task) {
        log.Error("Class for game task with type '{}' is not found!",
                  EnumerationText(typeOf<GameTaskType>, static_cast<int>(type)));
        return nullptr;
    }
    // Must be set before Hold(), which enters the group's name in the list of groups.
    task->group_ = group;
    task->isNew_ = true;
    Hold(task);
    return task;
}

// If the tasks a1, b1 and a2 were added in this order to the groups a and b, the result is a2, a1,
// b1.
std::vector<std::shared_ptr<IGameTask>> GameTasksManager::AllTasks() const {
    std::vector<std::shared_ptr<IGameTask>> all;
    for (const std::string& group : groups_)
        std::ranges::copy(GetTasks(group) | std::views::reverse, std::back_inserter(all));
    return all;
}

std::vector<std::shared_ptr<IGameTask>> GameTasksManager::GetTasks(std::string_view group) const {
    std::vector<std::shared_ptr<IGameTask>> found;
    std::ranges::copy_if(tasks_, std::back_inserter(found), [&](const auto& task) { return task->Group() == group; });
    return found;
}

std::vector<std::shared_ptr<IGameTask>> GameTasksManager::GetTasks(GameTaskType type) const {
    std::vector<std::shared_ptr<IGameTask>> found;
    std::ranges::copy_if(AllTasks(), std::back_inserter(found),
                         [type](const auto& task) { return task->Type() == type; });
    return found;
}

void GameTasksManager::ReleaseTasks(const std::string& group) {
    // GetTasks() returns a copy, so the loop stays valid while each release removes a task from
    // tasks_. The copy also keeps the tasks alive until the loop ends.
    for (const auto& task : GetTasks(group)) task->Release();
}

void GameTasksManager::RegisterSimpleActivity(GameTaskType type) {
    // Also runs over a copy: tasks may be added or released while an activity is registered.
    for (const auto& task : GetTasks(type)) {
        if (auto* activity = dynamic_cast<GameTaskSimpleActivity*>(task.get()))
            activity->RegisterActivity();
        else
            log.Error("Task {} doesn't inherit 'ISimpleActivity' interface!", task->ClassName());
    }
}

void GameTasksManager::Describe() {
    Class<IGameTasksManager> manager("Game.GameTasks.IGameTasksManager");
    manager.method("Initialize", &IGameTasksManager::Initialize);
    manager.method("CreateTask", &IGameTasksManager::CreateTask);
    manager.property("AllTasks", &IGameTasksManager::AllTasks);
    using ByType = std::vector<std::shared_ptr<IGameTask>>(GameTaskType);
    // The alias selects the overload by type. The one by group is registered with the
    // implementation below, because its result for scripts can be nil.
    manager.method<ByType>("GetTasks", &IGameTasksManager::GetTasks);
    manager.method("ReleaseTasks", &IGameTasksManager::ReleaseTasks);
    manager.method("RegisterSimpleActivity", &IGameTasksManager::RegisterSimpleActivity);
    Class<GameTasksManager> implementation("Game.GameTasks.GameTasksManager");
    implementation.bases<IGameTasksManager>();
    implementation.constructor<>();
    // Returns nil for a group that scripts have yet to fill.
    implementation.method("GetTasks", +[](const GameTasksManager& tasks, const std::string& group) {
        // A group whose tasks have all been released is still known and gives an empty list, not
        // nil.
        const bool isKnown = std::ranges::find(tasks.groups_, group) != tasks.groups_.end();
        return isKnown ? std::optional(tasks.GetTasks(group)) : std::nullopt;
    });
}

}  // namespace Game::GameTasks
