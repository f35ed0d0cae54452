/*
 * Keeps the tasks and the bonus of one day and moves on to the next day when the timer ends.
 * Initialize takes over the stored tasks and either lets a running day continue or settles the old
 * one, after which CheckAvailability decides whether StartNewDay may run. Claims by the player and
 * the settlement at the end of a day both go through Pay, which adds the bonus after the last
 * task. Payments and the flag for the bonus are written within units of work, and listeners are
 * told after the commit.
 */
#include "game/tasks/daily_tasks.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/time/time_tools.h"
#include "game/economy/player_game.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game::GameTasks {
namespace {

const VortaLog log = LogManager::GetLogger("DailyTasksHandler");
constexpr int tasksCount = 3;
constexpr const char *groupName = "DailyTasks", *rewardSource = "daily_task", *scriptPath = "_configs/daily_tasks.lua";
constexpr const char* isBonusPaid = "daily_tasks_bonus_paid";

// Throws if there is no table, so a caller has to catch that or check the table first.
std::shared_ptr<Game::Reward> ReadReward(const Value& value) {
    const auto table = value.To<std::shared_ptr<LuaTable>>();
    if (!table) throw std::runtime_error("The script lacks a reward");
    return std::make_shared<Game::Reward>(table, rewardSource);
}

// Returns the script's arguments for a task, followed by its reward. Empty if that fails.
std::vector<Value> ReadTask(LuaScriptHelper& script, GameTaskType type) {
    std::vector<Value> settings;
    // The last value is the reward and at least one argument precedes it: a merge task needs
    // target and reward, a currency task needs currency, target and reward.
    if (script.CallCachedFunction("extern_GetTaskSettings", Into(settings), type) && settings.size() >= 2)
        return settings;
    log.Error("Couldn't get settings for task '{}'!", EnumerationText(typeOf<GameTaskType>, static_cast<int>(type)));
    return {};
}

// If the content no longer has what was promised for a task, promises what it gives now.
void RenewReward(LuaScriptHelper& script, IGameTask& task) {
    // A task that has no reward at all is left as it is; only a reward that has become empty is
    // replaced.
    if (!task.Reward() || !task.Reward()->IsEmpty()) return;
    const std::vector<Value> settings = ReadTask(script, task.Type());
    std::shared_ptr<LuaTable> reward;
    if (!settings.empty() && settings.back().TryTo(reward) && reward) task.SetReward(ReadReward(reward));
}

bool IsReceived(const std::shared_ptr<IGameTask>& task) { return task->RewardReceived(); }

}  // namespace

TimeSpan DailyTasksSettings::StartTime() const {
    const auto time = TimeTools::ParseTimeOfDay(startTime);
    // A wrong format is logged and replaced by a default TimeSpan, so that a day still gets an
    // end.
    if (!time) LogError("DailyTasksSettings: Invalid time format: '{}'!", startTime);
    return time.value_or(TimeSpan());
}

DailyTasksHandler::DailyTasksHandler()
    : manager_(Container::Get<IGameTasksManager>()),
      timer_(Container::Get<ITimersScheduler>()->GetOrCreateTimer("DailyTasks")) {
    timer_->OnFinish().AddListener({*this, &DailyTasksHandler::CheckAvailability});
    // Changes of the settings or the level only matter while no day could begin. Without the
    // check, each of them would settle the running day and start another.
    const auto retry = [this] {
        if (isWaiting_) CheckAvailability();
    };
    settings_.OnValueChanged.Add(*this, retry);
    Container::Get<IPlayerGame>()->XpPointsHandler().OnLevelChanged.Add(*this, [retry](int) { retry(); });
}

void DailyTasksHandler::Initialize() {
    LuaScriptHelper script(scriptPath);
    if (!ReadBonus(script)) return;
    for (const auto& task : manager_->GetTasks(groupName)) {
        // Done before the task is adopted or settled, so that a settlement already pays the
        // renewed reward.
        RenewReward(script, *task);
        // With five stored tasks, the first three are adopted; the other two are paid if they are
        // claimable, and released.
        if (std::ssize(tasks_) < tasksCount)
            Adopt(task);
        else
            Settle(*task);
    }
    if (timer_->IsActive()) {
        if (!tasks_.empty()) return;
        // The timer keeps its end here, so the new tasks only last for the rest of the running
        // day.
        log.Error("Timer is active, but no tasks!");
        return AddTasks(script);
    }
    isFirstDay_ = timer_->GetAndResetDefaultHandlerCallsCount() < 1;
    // Has to happen before the check: if the settings or the level don't allow a new day,
    // StartNewDay isn't reached and the old rewards would stay unpaid.
    if (!isFirstDay_) SettleDay();
    CheckAvailability();
}

void DailyTasksHandler::Adopt(std::shared_ptr<IGameTask> task) {
    task->OnComplete.Add(*this, [this](IGameTask&) { RaiseUpdate(); });
    tasks_.push_back(std::move(task));
}

void DailyTasksHandler::RaiseUpdate() {
    // Active() is evaluated when the callback runs, so listeners get the state after the whole
    // transaction, not the one at the time of this call.
    AfterCommit([this] { OnUpdate.Raise(Active()); }, this);
}

// --- Days

void DailyTasksHandler::CheckAvailability() {
    // The flag also decides whether the listeners from the constructor try again later.
    isWaiting_ =
        settings_->active == 0 || Container::Get<IPlayerGame>()->XpPointsHandler().Level() < settings_->startLevel;
    if (!isWaiting_) StartNewDay();
}

void DailyTasksHandler::StartNewDay() {
    // Settling the old day and creating the new one belong to one transaction; the units of work
    // in SettleDay and Settle are nested in it.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    SettleDay();
    if (timer_->IsActive()) timer_->Stop();
    LuaScriptHelper script(scriptPath);
    if (ReadBonus(script)) {
        // Must follow SettleDay, which still reads the flag for the old day. If the player had
        // claimed the bonus early, an earlier reset would pay it a second time along with the last
        // task.
        DataAccess::GlobalValueSet(isBonusPaid, false);
        AddTasks(script);
        // If no task could be created, the timer stays off and a change of the settings or the
        // level leads to another attempt.
        isWaiting_ = tasks_.empty();
        if (!isWaiting_) timer_->Start(static_cast<int>(UntilNextDay().TotalSeconds()));
    }
    RaiseUpdate();
    work.CommitOrRestart();
}

// Calculated in local time, in which some days have 23 or 25 hours.
TimeSpan DailyTasksHandler::UntilNextDay() {
    if (!startTime_) startTime_ = settings_->StartTime();
    // With a start time of 12:00, it is 2 hours to the end at 10:00, so the day ends today. At
    // 12:00 exactly nothing is left, so the end is tomorrow. If 10:00 falls on the first day, 2
    // hours are less than 4 and the day lasts 26 hours instead.
    const DateTime now = TheEnvironment().UtcNow(), start = TheEnvironment().ToLocal(now).Date() + *startTime_;
    const auto until = [&](int days) { return TheEnvironment().ToUtc(start + TimeSpan::Days(days)) - now; };
    const int days = until(0) > TimeSpan::Seconds(1) ? 0 : 1;
    // The exchange comes first in the condition so that the flag is cleared even if the day is
    // long enough.
    const bool isTooShort = std::exchange(isFirstDay_, false) && until(days) < TimeSpan::Hours(4);
    return until(isTooShort ? days + 1 : days);
}

bool DailyTasksHandler::ReadBonus(LuaScriptHelper& script) {
    // Cleared first, so that a failure on any path leaves null and not the bonus of an earlier
    // day.
    bonus_ = nullptr;
    if (!script.LuaObject) return false;
    try {
        Value table;
        if (!script.CallCachedFunction("extern_GetBonusReward", Into(table)))
            throw std::runtime_error("Something wrong with function 'extern_GetBonusReward'");
        auto bonus = ReadReward(table);
        if (bonus->IsEmpty()) throw std::runtime_error("Bonus reward is empty!");
        bonus_ = std::move(bonus);
    } catch (const std::exception& error) {
        log.Error("Couldn't get bonus reward: {}", error.what());
    }
    return bonus_ != nullptr;
}

void DailyTasksHandler::AddTasks(LuaScriptHelper& script) {
    // A type that fails is skipped without stopping the others, so a day can have fewer tasks than
    // planned.
    for (const GameTaskType type : {GameTaskType::Merges, GameTaskType::Tasks, GameTaskType::CurrencySpend})
        AddTask(script, type);
}

void DailyTasksHandler::AddTask(LuaScriptHelper& script, GameTaskType type) {
    std::vector<Value> settings = ReadTask(script, type);
    if (settings.empty()) return;
    const auto task = manager_->CreateTask(groupName, type);
    if (!task) return;
    try {
        // The reward is read first, so that a bad one fails before Initialize stores the task. It
        // is then removed, since Initialize accepts only the exact number of arguments.
        const auto reward = ReadReward(settings.back());
        settings.pop_back();
        if (!task->Initialize(settings)) throw std::runtime_error("Initialization error");
        task->SetReward(reward);
        // Comes last, so that a task whose setup failed never gets into the list.
        Adopt(task);
    } catch (const std::exception& error) {
        task->Release();
        log.Error("Couldn't setup task '{}': {}", task->ClassName(), error.what());
    }
}

// --- Rewards

bool DailyTasksHandler::Active() const { return !std::ranges::all_of(tasks_, IsReceived); }

IDailyTasksHandler::Progress DailyTasksHandler::GetBonusProgress() const {
    return {static_cast<int>(std::ranges::count_if(tasks_, IsReceived)), static_cast<int>(tasks_.size())};
}

bool DailyTasksHandler::ClaimReward(IGameTask& task) {
    // Compares addresses. A task of the previous day that a window still holds is no longer in the
    // list and is refused.
    const bool isOfToday = std::ranges::find(tasks_, &task, &std::shared_ptr<IGameTask>::get) != tasks_.end();
    if (!isOfToday) {
        log.Error("Task '{}' isn't daily task!", task.ClassName());
        return false;
    }
    if (!task.Completed()) {
        log.Error("Task isn't completed!");
        return false;
    }
    if (task.RewardReceived()) {
        log.Error("Reward already received!");
        return false;
    }
    db::UnitOfWork work(DataRequesterLocal::Connection());
    Pay(task);
    // Only queued at this point; the listeners run after the commit below.
    RaiseUpdate();
    return work.Commit();
}

void DailyTasksHandler::Pay(IGameTask& task) {
    const auto isAllDone = [this] { return !tasks_.empty() && !Active(); };
    // The bonus is due only when this payment changes the state. With two of three tasks received,
    // the result is false before and true after the third. Settling a surplus task that isn't in
    // the list changes nothing and gives no bonus.
    const bool wasAllDone = isAllDone();
    const auto currencies = Container::Get<ICurrencyHelper>();
    if (task.Reward()) currencies->Reward(*task.Reward());
    task.MarkRewardAsReceived();
    if (!wasAllDone && isAllDone()) PayBonus();
}

void DailyTasksHandler::PayBonus() {
    if (!bonus_ || DataAccess::GlobalValueGetAs<bool>(isBonusPaid)) return;
    // Flag and reward are written in the caller's unit of work, so neither is stored without the
    // other.
    DataAccess::GlobalValueSet(isBonusPaid, true);
    Container::Get<ICurrencyHelper>()->Reward(*bonus_);
}

bool DailyTasksHandler::ClaimBonusReward() {
    const auto completed = std::ranges::count_if(tasks_, [](const auto& task) { return task->Completed(); });
    if (completed != tasksCount) {
        log.Error("{} tasks from {} completed!", completed, tasksCount);
        return false;
    }
    if (!Active()) return true;  // given with the last task
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // Does nothing if the bonus was already paid; the claim then still succeeds.
    PayBonus();
    return work.Commit();
}

void DailyTasksHandler::Settle(IGameTask& task) {
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // Paying has to precede the release, since a released task can no longer store that its reward
    // was received.
    if (task.IsClaimable()) Pay(task);
    task.Release();
    work.CommitOrRestart();
}

// Includes tasks that aren't in `tasks_`, since a script has failed.
void DailyTasksHandler::SettleDay() {
    db::UnitOfWork work(DataRequesterLocal::Connection());
    for (const auto& task : manager_->GetTasks(groupName)) Settle(*task);
    // Cleared only after the loop, because Pay needs the full list and the bonus to recognise the
    // last task. Three completed but unclaimed tasks thus still bring the bonus, while one
    // uncompleted task prevents it.
    tasks_.clear();
    bonus_ = nullptr;
    work.CommitOrRestart();
}

void DailyTasksSettings::Describe() {
    Class<DailyTasksSettings> c("Game.GameTasks.DailyTasksSettings");
    // The names given to json are the keys of the remote setting and have to match it.
    c.field("active", &DailyTasksSettings::active).json("active");
    c.field("start_time", &DailyTasksSettings::startTime).json("start_time");
    c.field("start_level", &DailyTasksSettings::startLevel).json("start_level");
}

void DailyTasksHandler::Describe() {
    DailyTasksSettings::Describe();
    Class<IDailyTasksHandler> handler("Game.GameTasks.IDailyTasksHandler");
    handler.method("Initialize", &IDailyTasksHandler::Initialize);
    handler.property("Active", &IDailyTasksHandler::Active);
    handler.property("Tasks", &IDailyTasksHandler::Tasks);
    handler.property("Timer", &IDailyTasksHandler::Timer);
    handler.property("BonusReward", &IDailyTasksHandler::BonusReward);
    // Passes the two numbers out through references, because the Progress structure itself isn't
    // described here.
    handler.method("GetBonusProgress", +[](IDailyTasksHandler& today, int& current, int& total) {
        current = today.GetBonusProgress().current;
        total = today.GetBonusProgress().total;
    });
    handler.method("ClaimReward", &IDailyTasksHandler::ClaimReward);
    handler.method("ClaimBonusReward", &IDailyTasksHandler::ClaimBonusReward);
    handler.field("OnUpdate", &IDailyTasksHandler::OnUpdate);
    Class<DailyTasksHandler> implementation("Game.GameTasks.DailyTasksHandler");
    implementation.bases<IDailyTasksHandler>();
    implementation.constructor<>();
}

}  // namespace Game::GameTasks
