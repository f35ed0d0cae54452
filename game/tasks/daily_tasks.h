// Three daily tasks, and a bonus for completing all of them. A day ends at a certain local time: rewards that weren't
// claimed are then given automatically, and three new tasks begin. The script _configs/daily_tasks.lua defines tasks
// and rewards, the remote setting "daily_tasks" the required level and the time.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scripting/lua_script_helper.h"
#include "engine/time/timers_scheduler.h"
#include "game/settings/remote_config_json.h"
#include "game/tasks/game_tasks.h"

namespace Game::GameTasks {

class IDailyTasksHandler {
  public:
    virtual ~IDailyTasksHandler() = default;
    virtual void Initialize() = 0;    // call once, when the tasks have been loaded
    virtual bool Active() const = 0;  // something of the day remains to be done or claimed
    virtual const std::vector<std::shared_ptr<IGameTask>>& Tasks() const = 0;
    virtual const std::shared_ptr<Game::Reward>& BonusReward() const = 0;  // may be null
    virtual IScheduledTimer& Timer() const = 0;                            // runs until the day ends
    // Returns false and logs an error if the task can't be claimed. The last task of the day gives the bonus as well;
    // both are stored in one transaction.
    virtual bool ClaimReward(IGameTask& task) = 0;
    // Gives the bonus before the last task is claimed. Returns false and logs an error unless all tasks are completed.
    // The bonus is given once a day, however often it is claimed.
    virtual bool ClaimBonusReward() = 0;

    struct Progress {
        int current, total;
    };
    virtual Progress GetBonusProgress() const = 0;  // number of claimed tasks

    Event<bool> OnUpdate;  // a task was completed or claimed, or a new day began; receives Active()
};

struct DailyTasksSettings {
    int active = 0;
    std::string startTime = "12:00";  // local time
    int startLevel = 0;
    TimeSpan StartTime() const;
    static void Describe();
};

class DailyTasksHandler final : public Owner, public IDailyTasksHandler {
  public:
    DailyTasksHandler();
    void Initialize() override;
    bool Active() const override;
    const std::vector<std::shared_ptr<IGameTask>>& Tasks() const override { return tasks_; }
    const std::shared_ptr<Game::Reward>& BonusReward() const override { return bonus_; }
    IScheduledTimer& Timer() const override { return *timer_; }
    bool ClaimReward(IGameTask& task) override;
    bool ClaimBonusReward() override;
    Progress GetBonusProgress() const override;
    static void Describe();

  private:
    void RaiseUpdate();
    void Adopt(std::shared_ptr<IGameTask> task);
    void CheckAvailability();
    void StartNewDay();
    bool ReadBonus(LuaScriptHelper& script);
    void AddTask(LuaScriptHelper& script, GameTaskType type);
    void AddTasks(LuaScriptHelper& script);
    TimeSpan UntilNextDay();
    void Pay(IGameTask& task);
    void PayBonus();
    void Settle(IGameTask& task);
    void SettleDay();

    RemoteConfigJson<DailyTasksSettings> settings_{"daily_tasks"};
    std::shared_ptr<IGameTasksManager> manager_;
    std::shared_ptr<IScheduledTimer> timer_;
    std::vector<std::shared_ptr<IGameTask>> tasks_;
    std::shared_ptr<Game::Reward> bonus_;
    std::optional<TimeSpan> startTime_;  // of a day, as set when the first one began in this run of the game
    bool isWaiting_ = false;             // for the required level, or for a remote setting
    bool isFirstDay_ = false;            // the first day is extended if it would be short
};

}  // namespace Game::GameTasks
