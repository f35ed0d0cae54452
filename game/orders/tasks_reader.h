// The only access to the script that defines all orders, merge_game/merge_game_tasks.lua. Its answers about the story
// are cached until the balance changes. A failed call logs an error, and is repeated next time.
#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scripting/lua_script_helper.h"
#include "game/merge_board/items/settings.h"
#include "game/orders/task_settings.h"
#include "game/orders/tasks.h"
#include "game/settings/balance_info.h"

namespace Game::MergeGames {

class IMergeGameTasksReader {
  public:
    virtual ~IMergeGameTasksReader() = default;

    // --- Story orders, by day. Null if there is none.
    virtual std::shared_ptr<GameDayTask> ReadGameDayTask(int index) = 0;
    virtual std::shared_ptr<GameDaySubTask> ReadGameDaySubTask(int dayIndex, int taskIndex) = 0;
    virtual void RemoveGameDaySubTaskCache(int dayIndex, int taskIndex) = 0;
    virtual int GetGameDayTasksCount() = 0;
    // Contents of a day's suitcase; empty if there is none.
    virtual std::vector<BoardItem> ReadGameDayTaskEmitters(int index) = 0;
    virtual int SearchGameDayTaskEmitters(int startIndex) = 0;  // next day with a suitcase, or -1

    // --- Orders for the best items
    virtual std::shared_ptr<MaxLevelTask> ReadMaxLevelTask(const std::string& itemKey) = 0;
    virtual const std::set<std::string>& MaxLevelTaskItemKeys() const = 0;

    // --- Generated orders, based on what the player has
    virtual bool GetEveryDayTasks(int playerLevel, const std::vector<std::shared_ptr<BaseTask>>& currentTasks,
                                  std::vector<std::shared_ptr<EveryDayTask>>& resultTasks,
                                  const std::vector<std::shared_ptr<EmitterInfo>>& emittersInfo) = 0;
    virtual int GetEndlessTaskViewport() = 0;  // number of orders shown at once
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
    // Returns the script's answer and stores it in `cache`. Logs an error and returns null if there is none.
    template <class T, class K, class... A>
    std::shared_ptr<T> Read(std::map<K, std::shared_ptr<T>>& cache, const K& key, std::string_view function,
                            const std::string& failure, const A&... arguments);

    std::shared_ptr<IMergeGameBaseResourceManager> resm_;
    std::shared_ptr<ITaskSettingsProvider> settings_;
    LuaScriptHelper script_;
    std::map<int, std::shared_ptr<GameDayTask>> days_;
    std::map<std::pair<int, int>, std::shared_ptr<GameDaySubTask>> orders_;
    std::map<int, std::vector<BoardItem>> emitters_;
    std::map<std::string, std::shared_ptr<MaxLevelTask>> maxLevelOrders_;
    std::set<std::string> maxLevelKeys_;
    std::optional<int> daysCount_;
};

}  // namespace Game::MergeGames
