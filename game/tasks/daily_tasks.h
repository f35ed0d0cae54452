// Three goals a day and a bonus for all of them. A day ends at a time of the player's clock; what wasn't claimed by then
// is paid, and the next three come. The script _configs/daily_tasks.lua says what is asked for and given, the remote
// value "daily_tasks" from which level on and when.
#pragma once
#include "engine/scripting/lua_script_helper.h"
#include "engine/time/timers_scheduler.h"
#include "game/settings/remote_config_json.h"
#include "game/tasks/game_tasks.h"

namespace Game::GameTasks {

class IDailyTasksHandler {
  public:
    virtual ~IDailyTasksHandler() = default;
    virtual void Initialize() = 0;    // once, when the goals are there
    virtual bool Active() const = 0;  // something of the day is still to be done or claimed
    virtual const std::vector<std::shared_ptr<IGameTask>>& Tasks() const = 0;
    virtual const std::shared_ptr<Game::Reward>& BonusReward() const = 0;  // may be null
    virtual DeduzUrazod::IScheduledTimer& Timer() const = 0;               // until the day ends
    // False, with an error line, for a goal that can't be claimed. The last one of the day brings the bonus too: all of
    // it is stored, or nothing.
    virtual bool ClaimReward(IGameTask& task) = 0;

    struct Progress {
        int current, total;
    };
    virtual Progress GetBonusProgress() const = 0;  // how many are claimed

    Event<> OnUpdate;  // a goal was reached or claimed, or another day began
};

struct DailyTasksSettings {
    int active = 0;
    std::string startTime = "12:00";  // of the player's day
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
    DeduzUrazod::IScheduledTimer& Timer() const override { return *timer_; }
    bool ClaimReward(IGameTask& task) override;
    Progress GetBonusProgress() const override;
    static void Describe();

  private:
    void Tell();
    void Adopt(std::shared_ptr<IGameTask> task);
    void CheckAvailability();
    void StartNewDay();
    bool ReadBonus(DeduzUrazod::LuaScriptHelper& script);
    void AddTask(DeduzUrazod::LuaScriptHelper& script, GameTaskType type);
    void AddTasks(DeduzUrazod::LuaScriptHelper& script);
    TimeSpan UntilNextDay();
    void Pay(IGameTask& task);
    void Settle(IGameTask& task);
    void SettleDay();

    RemoteConfigJson<DailyTasksSettings> settings_{"daily_tasks"};
    std::shared_ptr<IGameTasksManager> goals_;
    std::shared_ptr<DeduzUrazod::IScheduledTimer> timer_;
    std::vector<std::shared_ptr<IGameTask>> tasks_;
    std::shared_ptr<Game::Reward> bonus_;
    bool isWaiting_ = false;    // for a level or a remote value
    bool hasNoDayYet_ = false;  // the first day is a long one
};

}  // namespace Game::GameTasks
