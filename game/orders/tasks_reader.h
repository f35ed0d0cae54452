// The only way into the script that knows all orders: merge_game/merge_game_tasks.lua. What the script tells of the
// story is kept until the balance changes; an answer that can't be had is an error line and asked for again.
#pragma once
#include <map>
#include <set>

#include "engine/scripting/lua_script_helper.h"
#include "game/merge_board/items/settings.h"
#include "game/orders/task_settings.h"
#include "game/orders/tasks.h"
#include "game/settings/balance_info.h"

namespace Game::MergeGames {

class IMergeGameTasksReader {
  public:
    virtual ~IMergeGameTasksReader() = default;

    // --- The story, by day. Null where there is none.
    virtual std::shared_ptr<GameDayTask> ReadGameDayTask(int index) = 0;
    virtual std::shared_ptr<GameDaySubTask> ReadGameDaySubTask(int dayIndex, int taskIndex) = 0;
    virtual void RemoveGameDaySubTaskCache(int dayIndex, int taskIndex) = 0;
    virtual int GetGameDayTasksCount() = 0;
    // The content of a day's suitcase; empty where it brings nothing.
    virtual std::vector<BoardItem> ReadGameDayTaskEmitters(int index) = 0;
    virtual int SearchGameDayTaskEmitters(int startIndex) = 0;  // the next day with a suitcase, or -1

    // --- For the best items
    virtual std::shared_ptr<MaxLevelTask> ReadMaxLevelTask(const std::string& itemKey) = 0;
    virtual const std::set<std::string>& MaxLevelTaskItemKeys() const = 0;

    // --- New ones, made for what the player has
    virtual bool GetEveryDayTasks(int playerLevel, const std::vector<std::shared_ptr<BaseTask>>& currentTasks,
                                  std::vector<std::shared_ptr<EveryDayTask>>& resultTasks,
                                  const std::vector<std::shared_ptr<EmitterInfo>>& emittersInfo) = 0;
    virtual int GetEndlessTaskViewport() = 0;  // how many are shown at once
    virtual void GetEndlessTaskEmitters(std::vector<std::string>& emitters) = 0;
    virtual bool GetEndlessTasks(const std::map<std::string, std::shared_ptr<EmitterSettings>>& emitterSettings,
                                 std::vector<std::shared_ptr<EndlessTask>>& resultTasks) = 0;
};

class MergeGameTasksReader final : public Owner, public IMergeGameTasksReader {
  public:
    MergeGameTasksReader(std::string_view scriptPath, std::shared_ptr<IMergeGameBaseResourceManager> resm,
                         std::shared_ptr<ITaskSettingsProvider> settings);
    void Dispose() { script_.Dispose(); }

    std::shared_ptr<GameDayTask> ReadGameDayTask(int index) override;
    std::shared_ptr<GameDaySubTask> ReadGameDaySubTask(int dayIndex, int taskIndex) override;
    void RemoveGameDaySubTaskCache(int dayIndex, int taskIndex) override { orders_.erase({dayIndex, taskIndex}); }
    int GetGameDayTasksCount() override;
    std::vector<BoardItem> ReadGameDayTaskEmitters(int index) override;
    int SearchGameDayTaskEmitters(int startIndex) override;
    std::shared_ptr<MaxLevelTask> ReadMaxLevelTask(const std::string& itemKey) override;
    const std::set<std::string>& MaxLevelTaskItemKeys() const override { return maxLevelKeys_; }
    bool GetEveryDayTasks(int playerLevel, const std::vector<std::shared_ptr<BaseTask>>& currentTasks,
                          std::vector<std::shared_ptr<EveryDayTask>>& resultTasks,
                          const std::vector<std::shared_ptr<EmitterInfo>>& emittersInfo) override;
    int GetEndlessTaskViewport() override;
    void GetEndlessTaskEmitters(std::vector<std::string>& emitters) override;
    bool GetEndlessTasks(const std::map<std::string, std::shared_ptr<EmitterSettings>>& emitterSettings,
                         std::vector<std::shared_ptr<EndlessTask>>& resultTasks) override;

    static void Describe();

  private:
    void OnDifficultyChanged();
    void OnBalanceChanged(BalanceEntity entity);
    bool FetchMaxLevelKeys();
    // The answer of the script, kept in `cache`; an error line and null when there is none.
    template <class T, class K, class... A>
    std::shared_ptr<T> Read(std::map<K, std::shared_ptr<T>>& cache, const K& key, std::string_view function,
                            const std::string& failure, const A&... arguments);

    std::shared_ptr<IMergeGameBaseResourceManager> resm_;
    std::shared_ptr<ITaskSettingsProvider> settings_;
    DeduzUrazod::LuaScriptHelper script_;
    std::map<int, std::shared_ptr<GameDayTask>> days_;
    std::map<std::pair<int, int>, std::shared_ptr<GameDaySubTask>> orders_;
    std::map<int, std::vector<BoardItem>> emitters_;
    std::map<std::string, std::shared_ptr<MaxLevelTask>> maxLevel_;
    std::set<std::string> maxLevelKeys_;
    std::optional<int> daysCount_;
};

}  // namespace Game::MergeGames
