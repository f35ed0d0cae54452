/*
 * Loads the gardens from a Lua script, keeps the player's progress through them in global database
 * values, and tells listeners and analytics about each step. Settings and progress are separate: a
 * balance change rebuilds the lists but leaves the index and the completed stages alone. Progress
 * changes in memory and in the database together, while events wait for the commit. The stage
 * queries treat groups as a sequence in which a group opens once the one before it is complete.
 * Trophy locations split a single running total of trophies between them.
 */
#include "game/decor/decor_locations_manager.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/resources/load_task.h"
#include "engine/scripting/lua_script_helper.h"
#include "game/analytics/game_analytics.h"
#include "game/decor/stage_points.h"
#include "game/decor/ui_decor_location.h"
#include "game/decor/ui_trophy_location.h"
#include "game/economy/player_game.h"
#include "game/hud/windows_helper.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "game/settings/balance_info.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("DecorLocationsManager");

// Players' progress is stored under these names. Under another name for the first one, an existing
// player would count as new and start at garden 0.
constexpr const char* locationKey = "decor_location";
constexpr const char* stagesKey = "decor_location_stages";

IPlayerGame& Player() { return *Container::Get<IPlayerGame>(); }

}  // namespace

DecorLocationsManager::DecorLocationsManager() : shownTrophies_(InGlobalValue("trophy_locations")) {
    ReadSettings();
    // The order matters from here on: isNew must be read before the value is written below, and
    // ReadStages needs both the settings and index_ to check the stored stages against the current
    // garden.
    const bool isNew = !DataAccess::GlobalValueIsExists(locationKey);
    index_ = std::max(DataAccess::GlobalValueGetAs<int>(locationKey), 0);
    ReadStages();
    Container::Get<IGameAnalyticsManager>()->OnSend.Add(*this, &DecorLocationsManager::CompleteEvent);
    if (isNew) {
        DataAccess::GlobalValueSet(locationKey, 0);
        SendAfterCommit(AnalyticsEvent("decor_started"));
    }
    Container::Get<IBalanceInfoProvider>()->OnBalanceChanged.Add(*this, [this](BalanceEntity entity) {
        // Other balance changes don't touch the gardens. Locations handed out earlier are no
        // longer in the lists after the reload, so views have to fetch them again when
        // OnUpdateLocationView is raised.
        if (entity != BalanceEntity::MergeGame) return;
        ReadSettings();
        log.Info("Settings updated");
        OnUpdateLocationView.Raise();
    });
}

void DecorLocationsManager::ReadSettings() {
    locations_.clear();
    trophies_.clear();
    // The script gets this manager and fills the lists by calling CreateDecorLocation and
    // CreateTrophyLocation, so they must be empty before it runs.
    LuaScriptHelper script("merge_game/decor_locations.lua", Ref<DecorLocationsManager>(this));
    if (!script.LuaObject) return;
    script.CallFunction("extern_FetchSettings");
    if (locations_.empty()) log.Error("ReadSettings. Empty locations list");
}

std::shared_ptr<DecorLocation> DecorLocationsManager::CreateDecorLocation(const std::string& resId,
                                                                          const std::shared_ptr<Reward>& reward) {
    auto location = std::make_shared<DecorLocation>();
    // Taken before the garden is added, so it equals the garden's position in the list.
    location->Index = static_cast<int>(locations_.size());
    location->ResId = resId;
    location->Reward = reward;
    return locations_.emplace_back(std::move(location));
}

void DecorLocationsManager::CreateTrophyLocation(const std::string& resId, int itemsCount) {
    auto location = std::make_shared<TrophyLocation>();
    // Trophy locations are numbered on from the gardens: after six gardens the first one gets 6
    // and the second 7. The gardens must therefore all be created first, or an index would be
    // given twice and GetLocationByIndex would find the wrong place.
    location->Index = static_cast<int>(locations_.size() + trophies_.size());
    location->ResId = resId;
    location->ItemsCount = itemsCount;
    trophies_.push_back(std::move(location));
}

// Drops unknown and duplicate stages, which would prevent the garden from ever being finished.
void DecorLocationsManager::ReadStages() {
    const std::string text = DataAccess::GlobalValueGetAs<std::string>(stagesKey);
    if (text.empty()) return;
    const PersistedJson<std::vector<int>> stored(InGlobalValue(stagesKey));
    const auto location = CurrentLocation();
    // In a garden of five parts, a stored [2, 2, 9] becomes [2]. Without a current garden nothing
    // is kept.
    for (const int stage : *stored) {
        if (location && stage >= 0 && stage < std::ssize(location->Parts) && !IsCompleted(stage))
            stages_.push_back(stage);
    }
}

// --- Current location

std::shared_ptr<DecorLocation> DecorLocationsManager::CurrentLocation() const {
    return AllDecorsCompletedFlag() ? nullptr : locations_[index_];
}

std::shared_ptr<TrophyLocation> DecorLocationsManager::CurrentTrophyLocation() const {
    // Trophies begin only when all gardens are completed; until then the result is null.
    if (!AllDecorsCompletedFlag() || trophies_.empty()) return {};
    const auto hasRoom = [this](const auto& location) {
        return GetReceivedTrophyItems(*location) < location->ItemsCount;
    };
    const auto found = std::ranges::find_if(trophies_, hasRoom);
    // When all of them are full, the last one stays current, so there is still a place to show.
    return found == trophies_.end() ? trophies_.back() : *found;
}

// An index of -1 means the current place: the garden, or the trophy location once the gardens are
// completed. Other indexes count gardens first and then trophy locations, so with six gardens, 7
// is trophies_[1]. If there is no current place either, -1 ends in the error below and gives null.
std::shared_ptr<BaseDecorLocation> DecorLocationsManager::GetLocationByIndex(int index) const {
    const int gardens = static_cast<int>(locations_.size());
    if (index == -1 && CurrentLocation()) return CurrentLocation();
    if (index == -1 && CurrentTrophyLocation()) return CurrentTrophyLocation();
    if (index >= 0 && index < gardens) return locations_[index];
    if (index >= gardens && index < gardens + std::ssize(trophies_)) return trophies_[index - gardens];
    log.Error("Invalid index ({})!", index);
    return {};
}

std::vector<std::shared_ptr<BaseDecorLocation>> IDecorLocationsManager::AllLocations() const {
    std::vector<std::shared_ptr<BaseDecorLocation>> all(Locations().begin(), Locations().end());
    all.insert(all.end(), TrophyLocations().begin(), TrophyLocations().end());
    return all;
}

std::vector<ResourceLoadTask> DecorLocationsManager::GetDecorLocationResourcesForLoad(int index) {
    const auto location = GetLocationByIndex(index);
    if (!location) return {};
    return {ResourceLoadTask(ResourceType::UISprite, location->ResId, this)};
}

// Shares the player's total out in index order, filling one location before the next. With room
// for 10 and 20 and a total of 15, the first has 10 and the second 15 - 10 = 5. With a total of 8,
// the second comes to -2, which is clamped to 0.
int DecorLocationsManager::GetReceivedTrophyItems(const TrophyLocation& location) const {
    int64_t received = Player().TotalTrophyCount();
    for (const auto& before : trophies_) {
        if (before->Index < location.Index) received -= before->ItemsCount;
    }
    // The inner max keeps the upper bound from falling below the lower one, which std::clamp
    // doesn't allow.
    return static_cast<int>(std::clamp<int64_t>(received, 0, std::max(location.ItemsCount, 0)));
}

// This count is stored separately from the received one and grows only through TrophyItemShown, so
// it can lag behind. A location without an entry has shown none.
int DecorLocationsManager::GetReceivedTrophyItemsShown(const TrophyLocation& location) const {
    const auto found = shownTrophies_->find(location.Index);
    return found == shownTrophies_->end() ? 0 : found->second;
}

void DecorLocationsManager::TrophyItemShown(const TrophyLocation& location) {
    (*shownTrophies_)[location.Index]++;
    shownTrophies_.Save();
}

// --- Restoring

bool DecorLocationsManager::TryGetCurrentLocationStageGroupIndex(int& groupIndex, int& groupStartIndex) const {
    groupIndex = groupStartIndex = 0;
    const auto location = CurrentLocation();
    if (!location) return false;
    for (const int count : location->Groups) {
        for (int stage = groupStartIndex; stage < groupStartIndex + count; stage++) {
            if (!IsCompleted(stage)) return true;
        }
        groupStartIndex += count;
        groupIndex++;
    }
    groupIndex = 0;
    return false;
}

// Returns the remaining stages of a group, cheapest first.
std::vector<int> DecorLocationsManager::StagesByPrice(int first, int count) const {
    const auto& parts = CurrentLocation()->Parts;
    std::vector<int> stages;
    // Groups and parts are set up separately, so a group that reaches past the last part is cut
    // off here.
    for (int stage = first; stage < std::min(first + count, static_cast<int>(parts.size())); stage++) {
        if (!IsCompleted(stage)) stages.push_back(stage);
    }
    // Being stable, the sort leaves stages of equal price in index order, so the same stage is
    // suggested each time.
    std::ranges::stable_sort(stages, {}, [&](int stage) { return parts[stage]->UnlockGoldPrice; });
    return stages;
}

// Counts how many stages the gold would pay for if the cheapest open one were bought each time,
// and puts the first of them in stageIndex, or -1 if there is none. With 100 gold and a group
// priced 50, 20 and 40, it pays 20 and 40, has 40 left and stops at 50: the count is 2 and
// stageIndex is the stage that costs 20.
int DecorLocationsManager::GetStagesToComplete(int& stageIndex) const {
    stageIndex = -1;
    int64_t gold = Player().GetCurrencyValue(CurrencyType::Gold);
    int group = 0, first = 0, count = 0;
    if (gold <= 0 || !TryGetCurrentLocationStageGroupIndex(group, first)) return 0;
    const auto location = CurrentLocation();
    // The step adds the size of the group just handled to first and only then moves to the next
    // group.
    for (; group < std::ssize(location->Groups); first += location->Groups[group++]) {
        const std::vector<int> stages = StagesByPrice(first, location->Groups[group]);
        for (const int stage : stages) {
            const int price = location->Parts[stage]->UnlockGoldPrice;
            // The rest of the group costs at least as much, and later groups stay closed until
            // this one is complete, so the search ends here.
            if (price > gold) return count;
            gold -= price;
            if (count++ == 0) stageIndex = stage;
        }
    }
    return count;
}

bool DecorLocationsManager::CanPlayerGetEmitterBoxFromDecor() const {
    int stage = 0;
    const int count = GetStagesToComplete(stage);
    const auto location = CurrentLocation();
    // The gold must cover all that remains: with 7 of 10 parts completed, count has to be 3. The
    // test for 0 comes first because it also covers a missing garden, for which
    // GetStagesToComplete gives 0; location is null then.
    if (count == 0 || count + std::ssize(stages_) != std::ssize(location->Parts) || !location->Reward) return false;
    return std::ranges::any_of(location->Reward->Items(), &IRewardItem::IsSuitcase);
}

bool DecorLocationsManager::IsCurrentLocationFinished() const {
    const auto location = CurrentLocation();
    // Comparing sizes is enough because stages_ holds only valid indexes and none twice.
    return location && stages_.size() == location->Parts.size();
}

void DecorLocationsManager::CompleteStage(int index) {
    const auto location = CurrentLocation();
    if (!location || index < 0 || index >= std::ssize(location->Parts))
        return log.Error("CompleteStage. There is no stage {}", index);
    // A repeated call changes nothing and sends no second event.
    if (IsCompleted(index)) return;
    stages_.push_back(index);
    // The whole list is stored again, not just the new stage.
    DataAccess::GlobalValueSet(stagesKey, ToJson(stages_));
    AfterCommit([this] { OnStageCompleted.Raise(); });
    AnalyticsEvent event("decor_waypoint_completed");
    event.AddAttribute("currency_name", "gold").AddMetric("quantity", location->Parts[index]->UnlockGoldPrice);
    SendAfterCommit(event);
}

void DecorLocationsManager::NextLocation() {
    // Keeps the index from growing beyond one past the last garden.
    if (AllDecorsCompletedFlag()) return;
    const auto send = [this](const std::string& name) {
        AnalyticsEvent event(name);
        AddProgress(event);  // of the finished garden: the next one is current by the time this is sent
        SendAfterCommit(std::move(event));
    };
    // These must come before index_ and stages_ change, since AddProgress reads both.
    send("decor_completed");
    if (index_ == 1 || index_ == 3 || index_ == 5) send(fmt::format("mst_decor{}", index_));
    // The index and the emptied stage list are stored in one unit of work; otherwise the next
    // garden could start with the stages of the finished one.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    DataAccess::GlobalValueSet(locationKey, ++index_);
    DataAccess::GlobalValueSet(stagesKey, "");
    stages_.clear();
    SendAfterCommit(AnalyticsEvent("decor_started"));
    AfterCommit([this] {
        // index_ has moved on by now, so the flag tells whether the garden just finished was the
        // last. Listeners hear of that before the general change of location.
        if (AllDecorsCompletedFlag()) OnLastDecorCompleted.Raise();
        OnLocationChanged.Raise();
    });
    work.CommitOrRestart();
}

bool RestoreStage(int stage) {
    const auto gardens = Container::Get<IDecorLocationsManager>();
    const auto currencies = Container::Get<ICurrencyHelper>();
    // The caller must make sure that there is a current garden and that the stage is one of its
    // parts. The part is copied, so price and reward stay the same throughout.
    const DecorLocationPart part = *gardens->CurrentLocation()->Parts[static_cast<size_t>(stage)];
    if (!currencies->IsEnough(CurrencyType::Gold, part.UnlockGoldPrice)) return false;
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // A free stage makes no currency change at all, and likewise one without experience below.
    if (part.UnlockGoldPrice > 0)
        currencies->ModifyCurrency(CurrencyType::Gold, -part.UnlockGoldPrice, "decor_waypoint");
    if (part.UnlockRewardXp > 0)
        currencies->ModifyCurrency(CurrencyType::XpPoints, part.UnlockRewardXp, "decor_waypoint");
    gardens->CompleteStage(stage);
    // Asked after CompleteStage, which adds the stage that may finish the garden. The garden stays
    // current until NextLocation is called.
    if (gardens->IsCurrentLocationFinished())
        Container::Get<IWindowsHelper>()->ShowDecorLocationCompletedWindow(gardens->CurrentLocationIndex());
    return work.Commit();
}

void DecorLocationsManager::AddProgress(AnalyticsEvent& event) const {
    event.AddMetric("decor_scene", index_);
    const auto location = CurrentLocation();
    const size_t parts = location ? location->Parts.size() : 0;
    // A whole percentage, rounded down: 3 of 7 stages give 300 / 7 = 42. With no garden or no
    // parts it is 0, which also avoids dividing by zero.
    event.AddMetric("decor_waypoint", parts ? static_cast<double>(stages_.size() * 100 / parts) : 0);
}

// Runs for events as they are sent and adds the player's progress. Events that already carry
// "decor_scene", such as those from NextLocation, keep their own figures, because by now the
// current garden may be another one.
void DecorLocationsManager::CompleteEvent(AnalyticsEvent& event) const {
    const auto isProgress = [](const auto& metric) { return metric.first == "decor_scene"; };
    if (std::ranges::none_of(event.Metrics(), isProgress)) AddProgress(event);
    event.AddMetric("endless", Container::Get<MergeGames::IMergeGameResourceManager>()->EndlessModeFlag());
}

// --- Scripting

void DecorLocationsManager::Describe() {
    Class<DecorLocationPart> part("Game.DecorLocationPart");
    part.property("UnlockGoldPrice", &DecorLocationPart::UnlockGoldPrice);
    part.property("UnlockRewardXp", &DecorLocationPart::UnlockRewardXp);
    Class<BaseDecorLocation> base("Game.BaseDecorLocation");
    base.property("Index", &BaseDecorLocation::Index);
    base.property("ResId", &BaseDecorLocation::ResId);
    Class<DecorLocation> location("Game.DecorLocation");
    location.bases<BaseDecorLocation>();
    location.property("Reward", &DecorLocation::Reward);
    // The declared reference type hands out the garden's own list; a plain auto would copy it on
    // each access.
    location.property("Parts", +[](const DecorLocation& garden) -> const auto& { return garden.Parts; });
    location.property("Groups", +[](const DecorLocation& garden) -> const auto& { return garden.Groups; });
    location.method("AddPartSettings", &DecorLocation::AddPartSettings);
    location.method("AddGroupSettings", &DecorLocation::AddGroupSettings);
    Class<TrophyLocation> trophies("Game.TrophyLocation");
    trophies.bases<BaseDecorLocation>();
    trophies.property("ItemsCount", &TrophyLocation::ItemsCount);

    using I = IDecorLocationsManager;
    Class<I> c("Game.IDecorLocationsManager");
    c.property("Locations", &I::Locations);
    c.property("TrophyLocations", &I::TrophyLocations);
    c.property("AllLocations", &I::AllLocations);
    c.property("CurrentLocationIndex", &I::CurrentLocationIndex);
    c.property("CurrentLocation", &I::CurrentLocation);
    c.property("CurrentTrophyLocation", &I::CurrentTrophyLocation);
    c.property("AllDecorsCompletedFlag", &I::AllDecorsCompletedFlag);
    c.property("CompletedStages", +[](const I& gardens) {
        const auto& stages = gardens.CompletedStages();
        // Scripts get a sorted copy, so the order in which the stages were completed isn't visible
        // to them.
        return std::set<int>(stages.begin(), stages.end());
    });
    c.field("RestoreStage", &I::RestoreStage);
    c.method("GetLocationByIndex", &I::GetLocationByIndex);
    c.method("TryGetCurrentLocationStageGroupIndex", &I::TryGetCurrentLocationStageGroupIndex);
    c.method("GetStagesToComplete", &I::GetStagesToComplete);
    c.method("CanPlayerGetEmitterBoxFromDecor", &I::CanPlayerGetEmitterBoxFromDecor);
    c.method("CompleteStage", &I::CompleteStage);
    c.method("IsCurrentLocationFinished", &I::IsCurrentLocationFinished);
    c.method("NextLocation", &I::NextLocation);
    c.method("GetReceivedTrophyItems", &I::GetReceivedTrophyItems);
    c.method("GetReceivedTrophyItemsShown", &I::GetReceivedTrophyItemsShown);
    c.method("TrophyItemShown", &I::TrophyItemShown);
    c.field("OnStageCompleted", &I::OnStageCompleted);
    c.field("OnUpdateLocationView", &I::OnUpdateLocationView);
    c.field("OnLastDecorCompleted", &I::OnLastDecorCompleted);
    c.field("OnLocationChanged", &I::OnLocationChanged);

    Class<DecorLocationsManager> manager("Game.DecorLocationsManager");
    manager.bases<IDecorLocationsManager>();
    manager.constructor<>();
    // These two are registered on the manager and not on the interface, since it is the manager
    // itself that ReadSettings passes to the settings script.
    manager.method("CreateDecorLocation", &DecorLocationsManager::CreateDecorLocation).onlyThis();
    manager.method("CreateTrophyLocation", &DecorLocationsManager::CreateTrophyLocation).onlyThis();
}

}  // namespace Game
