/*
 * Answers questions about orders by calling functions of a Lua script. Single story and max level
 * orders go through Read, which looks into a map first and stores what the script returns. A new
 * difficulty drops the story's orders and emitters; a new merge game balance first lets the script
 * update its configs, and then drops the other stored answers too. Daily and endless orders aren't
 * kept here: the script fills the caller's list on each request.
 */
#include "game/orders/tasks_reader.h"

#include "engine/core/container.h"
#include "engine/logging/logger.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::MergeGames {
namespace {
const VortaLog log = LogManager::GetLogger("MergeGameTasksReader");
}

MergeGameTasksReader::MergeGameTasksReader(std::string_view scriptPath,
                                           std::shared_ptr<IMergeGameBaseResourceManager> resm,
                                           std::shared_ptr<ITaskSettingsProvider> settings)
    : resm_(std::move(resm)), settings_(std::move(settings)) {
    Container::Get<IBalanceInfoProvider>()->OnBalanceChanged.Add(*this, &MergeGameTasksReader::OnBalanceChanged);
    settings_->OnSettingsChanged.Add(*this, &MergeGameTasksReader::OnDifficultyChanged);
    // The keys are fetched right after loading, and only if that succeeded, because
    // MaxLevelTaskItemKeys() just returns the stored set and never asks the script.
    if (!script_.LoadScript(scriptPath, this) || !FetchMaxLevelKeys()) log.Error("Unable read settings");
    if (!script_.LuaObject) return;
    // The function holds the settings themselves, not the reader, and asks for the difficulty at
    // each call. A change therefore reaches the script without setting the function again.
    script_.LuaObject->SetVariadic("_get_task_difficulty", [settings = settings_](std::span<const Value>) {
        return std::vector<Value>{settings->Difficulty()};
    });
}

bool MergeGameTasksReader::FetchMaxLevelKeys() {
    return script_.CallFunction("extern_GetMaxLevelTaskChainKeys", maxLevelKeys_);
}

// Days, their number and the max level orders stay. Orders already handed out live on with their
// holders, but the next read creates a new object for the same indices.
void MergeGameTasksReader::OnDifficultyChanged() {
    orders_.clear();
    emitters_.clear();
}

void MergeGameTasksReader::OnBalanceChanged(BalanceEntity entity) {
    // The script has to update its configs before anything is dropped, or the next read would
    // store old answers again. If the update fails, all stored answers stay in use.
    if (entity != BalanceEntity::MergeGame || !script_.CallFunction("extern_UpdateConfigs")) return;
    maxLevelKeys_.clear();
    if (!FetchMaxLevelKeys()) return;
    days_.clear();
    maxLevelOrders_.clear();
    OnDifficultyChanged();
    // Fetched again when the number is next requested.
    daysCount_.reset();
    log.Info("Settings updated");
}

template <class T, class K, class... A>
std::shared_ptr<T> MergeGameTasksReader::Read(std::map<K, std::shared_ptr<T>>& cache, const K& key,
                                              std::string_view function, const std::string& failure,
                                              const A&... arguments) {
    if (const auto cached = cache.find(key); cached != cache.end()) return cached->second;
    std::shared_ptr<T> result;
    // Both tests are needed, since a call can succeed and still return nothing. Null is never
    // stored, so a stored entry can be returned unchecked.
    if (!script_.CallCachedFunction(function, Into(result), arguments...) || !result) {
        log.Error(failure);
        return nullptr;
    }
    // Later callers share this object until its entry is erased.
    return cache[key] = result;
}

std::shared_ptr<GameDayTask> MergeGameTasksReader::ReadGameDayTask(int index) {
    return Read(days_, index, "extern_FetchGameDayTask",
                fmt::format("ReadGameDayTask. Unable read task by index {}", index), index);
}

std::shared_ptr<GameDaySubTask> MergeGameTasksReader::ReadGameDaySubTask(int dayIndex, int taskIndex) {
    // Order 1 of day 3 is stored under {3, 1}, the same pair that RemoveGameDaySubTaskCache
    // erases, and appears as "3.1" in the log.
    return Read(orders_, std::pair(dayIndex, taskIndex), "extern_FetchGameDaySubTask",
                fmt::format("ReadGameDaySubTask. Unable read sub task by index {}.{}", dayIndex, taskIndex), dayIndex,
                taskIndex);
}

int MergeGameTasksReader::GetGameDayTasksCount() {
    int count = 0;
    // A successful answer of 0 is stored like any other number. After a failed call daysCount_
    // stays empty, so the caller also gets 0, but the script is asked again next time.
    if (!daysCount_ && script_.CallCachedFunction("extern_GetGameDayTasksCount", Into(count))) daysCount_ = count;
    return daysCount_.value_or(0);
}

std::vector<BoardItem> MergeGameTasksReader::ReadGameDayTaskEmitters(int index) {
    if (const auto cached = emitters_.find(index); cached != emitters_.end()) return cached->second;
    std::vector<std::shared_ptr<BoardItem>> result;
    // An empty list counts as a failure and isn't stored.
    if (!script_.CallCachedFunction("extern_FetchGameDayTaskEmitters", index, result) || result.empty()) {
        log.Error("ReadGameDayTaskEmitters. Unable read task emitters by index {}", index);
        return {};
    }
    // The entry is created only after the checks above; earlier, a failed call would leave an
    // empty list that later calls take for the answer.
    std::vector<BoardItem>& emitters = emitters_[index];
    for (const auto& item : result)
        if (item) emitters.push_back(*item);
    // Returns a copy, so callers can change their list without touching the stored one.
    return emitters;
}

int MergeGameTasksReader::SearchGameDayTaskEmitters(int startIndex) {
    int64_t day = 0;
    if (!script_.CallCachedFunction("extern_SearchGameDayTaskEmitters", Into(day), startIndex)) return -1;
    // Keeps the lower 32 bits, so an answer of 4294967295 becomes -1, the same as a failed call.
    return static_cast<int32_t>(day);
}

std::shared_ptr<MaxLevelTask> MergeGameTasksReader::ReadMaxLevelTask(const std::string& itemKey) {
    return Read(maxLevelOrders_, itemKey, "extern_FetchMaxLevelTask",
                "ReadMaxLevelTask. Unable read task by key " + itemKey, itemKey);
}

// The script fills the caller's list directly. Orders that are already in it aren't cleared here.
bool MergeGameTasksReader::GetEveryDayTasks(int playerLevel, const std::vector<std::shared_ptr<BaseTask>>& currentTasks,
                                            std::vector<std::shared_ptr<EveryDayTask>>& resultTasks,
                                            const std::vector<std::shared_ptr<EmitterInfo>>& emittersInfo) {
    const bool isDone =
        script_.CallCachedFunction("extern_FetchEveryDayTasks", playerLevel, currentTasks, resultTasks, emittersInfo);
    std::erase(resultTasks, nullptr);  // scripts may put nil into the lists that they fill
    return isDone;
}

int MergeGameTasksReader::GetEndlessTaskViewport() {
    int viewport = 0;
    // The 4 applies only if the call fails; a 0 from the script is passed on.
    return script_.CallCachedFunction("extern_GetEndlessTasksViewport", Into(viewport)) ? viewport : 4;
}

// A failed call isn't reported to the caller.
void MergeGameTasksReader::GetEndlessTaskEmitters(std::vector<std::string>& emitters) {
    script_.CallCachedFunction("extern_GetEndlessTasksEmitters", emitters);
}

bool MergeGameTasksReader::GetEndlessTasks(
    const std::map<std::string, std::shared_ptr<EmitterSettings>>& emitterSettings,
    std::vector<std::shared_ptr<EndlessTask>>& resultTasks) {
    const bool isDone = script_.CallCachedFunction("extern_FetchEndlessTasks", emitterSettings, resultTasks);
    // Also done after a failed call, so that the list holds no null in either case.
    std::erase(resultTasks, nullptr);
    return isDone;
}

void MergeGameTasksReader::Describe() {
    Class<IMergeGameTasksReader> reader("Game.MergeGames.MergeGame.IMergeGameTasksReader");
    reader.method("GetGameDayTasksCount", &IMergeGameTasksReader::GetGameDayTasksCount);
    reader.method("ReadGameDayTask", &IMergeGameTasksReader::ReadGameDayTask);
    reader.method("ReadGameDaySubTask", &IMergeGameTasksReader::ReadGameDaySubTask);
    reader.method("ReadMaxLevelTask", &IMergeGameTasksReader::ReadMaxLevelTask);
    reader.property("MaxLevelTaskItemKeys", &IMergeGameTasksReader::MaxLevelTaskItemKeys);
    reader.method("RemoveGameDaySubTaskCache", &IMergeGameTasksReader::RemoveGameDaySubTaskCache);
    // Scripts can't create lists to fill, nor access items that aren't shared.
    reader.method("ReadGameDayTaskEmitters", +[](IMergeGameTasksReader& self, int index) {
        return OrNothing(Shared(self.ReadGameDayTaskEmitters(index)));
    });
    reader.method("SearchGameDayTaskEmitters", &IMergeGameTasksReader::SearchGameDayTaskEmitters);
    // The script gets the list alone, without the success flag, so it can't tell a failed call
    // from one that found no orders. GetEndlessTasks below does the same.
    reader.method("GetEveryDayTasks", +[](IMergeGameTasksReader& self, int playerLevel,
                                          const std::vector<std::shared_ptr<BaseTask>>& currentTasks,
                                          const std::vector<std::shared_ptr<EmitterInfo>>& emittersInfo) {
        std::vector<std::shared_ptr<EveryDayTask>> tasks;
        self.GetEveryDayTasks(playerLevel, currentTasks, tasks, emittersInfo);
        return tasks;
    });
    reader.method("GetEndlessTaskViewport", &IMergeGameTasksReader::GetEndlessTaskViewport);
    reader.method("GetEndlessTaskEmitters", +[](IMergeGameTasksReader& self) {
        std::vector<std::string> emitters;
        self.GetEndlessTaskEmitters(emitters);
        return emitters;
    });
    reader.method("GetEndlessTasks", +[](IMergeGameTasksReader& self,
                                         const std::map<std::string, std::shared_ptr<EmitterSettings>>& emitters) {
        std::vector<std::shared_ptr<EndlessTask>> tasks;
        self.GetEndlessTasks(emitters, tasks);
        return tasks;
    });
    Class<MergeGameTasksReader> c("Game.MergeGames.MergeGame.MergeGameTasksReader");
    c.bases<IMergeGameTasksReader>();
    // The reader's own methods don't use resm_; it is registered for scripts.
    c.property("resm", &MergeGameTasksReader::resm_).onlyThis();
}

}  // namespace Game::MergeGames
