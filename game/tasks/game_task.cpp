/*
 * Counts the progress of a task and keeps its row in the database up to date. A new task passes
 * through Initialize, which stores it and starts listening; a task read from the database passes
 * through Restore, which listens only if there is still something to count. Progress arrives in
 * Count, which limits and stores the value and raises the events after the commit. The
 * descriptions at the end also define the JSON format in which Store writes a task.
 */
#include "game/tasks/game_task.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/logging/logger.h"
#include "game/economy/player_game.h"
#include "game/rewards/reward.h"
#include "game/tasks/game_tasks_db_access.h"
#include "platform/types/describe.h"

namespace Game::GameTasks {

std::string IGameTask::ClassName() const {
    return "GameTask" + EnumerationText(typeOf<GameTaskType>, static_cast<int>(Type()));
}

void IGameTask::LogError(std::string_view text) const { LogManager::GetLogger(ClassName()).Error(text); }

bool IGameTask::Initialize(const std::vector<Value>& arguments) {
    try {
        if (arguments.size() != ArgumentsCount())
            throw std::runtime_error(fmt::format("Wrong number of arguments ({})!", arguments.size()));
        // Converted before any member changes, so that a wrong type leaves the task as it was.
        const int target = arguments.back().To<int>();
        // A repeated call keeps the first target and still returns true, although it logs an
        // error.
        if (!isNew_) {
            LogError("Class already initialized!");
            return true;
        }
        ReadArguments(arguments);
        targetValue_ = target;
        // Has to be cleared before Store, which saves the flag; otherwise Restore would take the
        // task for a new one and not let it count.
        isNew_ = false;
        Store();
        Listen();
        return true;
    } catch (const std::exception& error) {
        LogError(error.what());
        return false;
    }
}

void IGameTask::Restore(int row) {
    row_ = row;
    // Makes the next Store update this row instead of adding a second one.
    isStored_ = true;
    if (!isNew_ && !isCompleted_) Listen();
}

void IGameTask::SetReward(std::shared_ptr<Game::Reward> reward) {
    reward_ = std::move(reward);
    Store();
}

void IGameTask::MarkRewardAsReceived() {
    if (isRewardReceived_) return LogError("Reward already received!");
    isRewardReceived_ = true;
    Store();
}

void IGameTask::Release() {
    if (isReleased_) return LogError("Task already released!");
    GameTasksDbAccess::RemoveTask(std::exchange(row_, -1));
    // Set before the event, so that listeners already see a released task. From here on Count
    // ignores progress and Store refuses to write.
    isReleased_ = true;
    OnRelease.Raise(*this);
}

void IGameTask::Count(int64_t count) {
    // Counts below 1 occur regularly: a currency task passes a negative number when the balance
    // moves in the other direction.
    if (isCompleted_ || isReleased_ || count < 1) return;
    // The sum is limited in 64 bits before it is converted. With 45 of 50 reached, a count of 10
    // gives 50, not 55.
    currentValue_ = static_cast<int>(std::min<int64_t>(currentValue_ + count, LastValue()));
    isCompleted_ = currentValue_ >= targetValue_;
    Store();
    // The completion is copied because several counts can share a transaction: if the first of two
    // gives 49 of 50 and the second 50, reading the member later would raise OnComplete twice. The
    // reference is checked again before the second event, since a listener of the first may have
    // destroyed the task.
    AfterCommit([task = Ref<IGameTask>(this), isCompleted = isCompleted_] {
        if (task) task->OnValueChanged.Raise(*task);
        if (task && isCompleted) task->OnComplete.Raise(*task);
    });
}

void IGameTask::Store() {
    if (isReleased_) return LogError("Task is released!");
    const std::string json = ToJson(*this);
    // The first call adds a row, later ones update it. If adding gave a negative row, later calls
    // write nothing and don't try to add it again.
    if (!std::exchange(isStored_, true))
        row_ = GameTasksDbAccess::AddTask(json);
    else if (row_ >= 0)
        GameTasksDbAccess::UpdateTask(row_, json);
}

void GameTaskCurrencyAbstract::ReadArguments(const std::vector<Value>& arguments) {
    // Initialize has already checked that there are two arguments, so the index is valid.
    currency_ = arguments[0].To<Game::CurrencyType>();
}

void GameTaskCurrencyAbstract::Listen() {
    Container::Get<IPlayerGame>()->OnCurrencyChanging.Add(
        *this, [this](Game::CurrencyType currency, int64_t before, int64_t now) {
        // For a task that counts spending, a balance going from 100 to 70 counts 30; going from 70
        // to 100 gives -30, which Count ignores.
        if (currency == currency_) Count(CountSpent() ? before - now : now - before);
    });
}

namespace {

template <class T, class Base>
void DescribeKind(const char* name, GameTaskType type) {
    Class<T> c(name);
    c.template bases<Base>();
    // The number of the type is part of the stored JSON and tells the kinds apart, so existing
    // values of the enumeration must not be renumbered.
    c.jsonKind("type", static_cast<int>(type));
    c.jsonAll();
}

void DescribeKinds() {
    Class<GameTaskSimpleActivity> activity("Game.GameTasks.GameTaskSimpleActivity");
    activity.bases<IGameTask>();
    activity.method("RegisterActivity", &GameTaskSimpleActivity::RegisterActivity);
    using Activity = GameTaskSimpleActivity;
    DescribeKind<GameTaskMerges, Activity>("Game.GameTasks.GameTaskMerges", GameTaskType::Merges);
    DescribeKind<GameTaskTasks, Activity>("Game.GameTasks.GameTaskTasks", GameTaskType::Tasks);
    GameTaskCurrencyAbstract::Describe();
    DescribeKind<GameTaskCurrencySpend, GameTaskCurrencyAbstract>("Game.GameTasks.GameTaskCurrencySpend",
                                                                  GameTaskType::CurrencySpend);
}

}  // namespace

void IGameTask::Describe() {
    Enumeration<GameTaskType> type("Game.GameTasks.GameTaskType");
    type.value("Unknown", GameTaskType::Unknown);
    type.value("CurrencySpend", GameTaskType::CurrencySpend);
    type.value("CurrencyEarn", GameTaskType::CurrencyEarn);
    type.value("Merges", GameTaskType::Merges);
    type.value("Tasks", GameTaskType::Tasks);

    Class<IGameTask> task("Game.GameTasks.IGameTask");
    task.property("Type", &IGameTask::Type);
    task.property("Group", &IGameTask::Group);
    task.property("CurrentValue", &IGameTask::CurrentValue);
    task.property("TargetValue", &IGameTask::TargetValue);
    task.property("Completed", &IGameTask::Completed);
    task.property("RewardReceived", &IGameTask::RewardReceived);
    task.property("Reward", &IGameTask::Reward);
    task.property("Initialized", &IGameTask::Initialized);
    task.method("Initialize", &IGameTask::Initialize);
    // A shorter form for kinds whose only argument is the target.
    task.method("Initialize", +[](IGameTask& t, int target) { return t.Initialize({Value(target)}); });
    task.method("SetReward", &IGameTask::SetReward).optional();
    task.method("MarkRewardAsReceived", &IGameTask::MarkRewardAsReceived);
    task.method("Release", &IGameTask::Release);
    task.property("Released", &IGameTask::isReleased_);
    task.field("OnValueChanged", &IGameTask::OnValueChanged);
    task.field("OnComplete", &IGameTask::OnComplete);
    task.field("OnRelease", &IGameTask::OnRelease);
    // These short keys are the format of the stored rows. Renaming one would separate it from the
    // values that were saved under the old key.
    task.field("group", &IGameTask::group_).hidden().json("group");
    task.field("cv", &IGameTask::currentValue_).hidden().json("cv");
    task.field("tv", &IGameTask::targetValue_).hidden().json("tv");
    task.field("cmpl", &IGameTask::isCompleted_).hidden().json("cmpl");
    task.field("rew", &IGameTask::reward_).hidden().json("rew");
    task.field("rew_rcvd", &IGameTask::isRewardReceived_).hidden().json("rew_rcvd");
    task.field("not_init", &IGameTask::isNew_).hidden().json("not_init").unlessZero();
    DescribeKinds();
}

void GameTaskCurrencyAbstract::Describe() {
    Class<GameTaskCurrencyAbstract> c("Game.GameTasks.GameTaskCurrencyAbstract");
    c.bases<IGameTask>();
    c.property("CurrencyType", &GameTaskCurrencyAbstract::CurrencyType);
    // Puts the currency first and the target last, the order that ReadArguments and Initialize
    // rely on.
    c.method("Initialize", +[](GameTaskCurrencyAbstract& task, Game::CurrencyType currency, int target) {
        return task.Initialize({Value(currency), Value(target)});
    });
    c.field("ct", &GameTaskCurrencyAbstract::currency_).hidden().json("ct");
}

}  // namespace Game::GameTasks
