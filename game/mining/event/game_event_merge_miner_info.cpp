/*
 * Runs a pass whose runs lead through one mine location after the other, and hands out the energy
 * bought for it. place_ is the location of the current or last run, and plays_ counts how often
 * each was played. OnActivate moves place_ on and clears what belonged to the previous location,
 * OnStarting sets the energy, and Finish counts the run. When a run ends, the mine's scene is left
 * and destroyed. Bought energy goes to the open run, waits in keptEnergy_ for the next one, or
 * becomes ordinary energy if no run will follow.
 */
#include "game/mining/event/game_event_merge_miner_info.h"

#include "engine/database/data_requester.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "game/mining/rules/board_repository.h"
#include "game/rewards/currency_helper.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::GameEvents {

using MergeMiner::MineLevel;

static constexpr const char* mineScene = "merge_miner";

GameEventMergeMinerInfo::GameEventMergeMinerInfo() {
    Follow(settings_);
    // New remote settings can name another product, and its payments need an owner too.
    energyOffer_.OnValueChanged.Add(*this, &GameEventMergeMinerInfo::RegisterEnergyProducts);
    // Keys and progress are both passed on as OnProgress, so a listener needs only this one event.
    OnKeysChanged.Add(*this, [this] { OnProgress.Raise(); });
    OnProgressSet.Add(*this, [this] { OnProgress.Raise(); });
}

// --- Locations, played one after the other

int GameEventMergeMinerInfo::NextPlace() const {
    // Places beyond the end of plays_ count as not played. With place_ = 1 and plays_ = {1, 1, 0},
    // the result is 2; with an empty plays_, it is place_ itself.
    int place = place_;
    while (place < PlacesCount && place < std::ssize(plays_) && plays_[static_cast<size_t>(place)] > 0) place++;
    return place;
}

bool GameEventMergeMinerInfo::IsAvailable() const { return PassEvent::IsAvailable() && NextPlace() < PlacesCount; }

std::string GameEventMergeMinerInfo::AnalyticsId() const {
    // Places count from 0, so the first keeps the plain name and place 2 gets the suffix "_3".
    return place_ == 0 ? Name() : fmt::format("{}_{}", Name(), place_ + 1);
}

std::shared_ptr<LuaTable> GameEventMergeMinerInfo::ReadPrizes(LuaScriptHelper& script) const {
    std::shared_ptr<LuaTable> prizes;
    // A failed call and a missing table are treated alike, so the caller never receives null.
    if (!script.CallFunction("extern_GetPassItemsTable", Into(prizes), place_) || !prizes)
        throw std::runtime_error(fmt::format("Place {} has no prizes", place_));
    return prizes;
}

std::shared_ptr<const MineLevel> GameEventMergeMinerInfo::Level() {
    // Created at the first request and then shared, until OnActivate or OnRunEnded drops it.
    if (!level_) level_ = std::make_shared<const MineLevel>(place_);
    return level_;
}

// --- Lifecycle

// Another version may have stored a run that is offered with the location of the run before it, and a run that is on with
// paid energy that the player already has.
void GameEventMergeMinerInfo::ReadSettings() {
    RegisterEnergyProducts();
    if (State() == EventState::Started) keptEnergy_ = 0;
    place_ = std::clamp(place_, 0, PlacesCount - 1);
    // An offered run hasn't been counted yet, so a place with a count must belong to an earlier
    // run: with place_ = 2, plays_[2] = 1 and plays_[3] = 0, it becomes 3.
    if (State() == EventState::Active) place_ = std::min(NextPlace(), PlacesCount - 1);
    PassEvent::ReadSettings();
}

// The next location is chosen only here, since late payments for the previous run must give prizes of its location.
void GameEventMergeMinerInfo::OnActivate() {
    PassEvent::OnActivate();
    // Once all six are played, NextPlace returns 6, and the limit keeps place_ at 5, a valid
    // index.
    place_ = std::min(NextPlace(), PlacesCount - 1);
    level_ = nullptr;
    removedBlockers_.clear();
    isEndAnnounced_ = 0;
    try {
        // place_ must be set by now, since the prizes are read for it.
        ReadTrack();
    } catch (const std::exception& error) {  // keeps the prizes of the previous location
        Log().Error("The prizes of place {} can't be read: {}", place_, error.what());
    }
    MergeMiner::BoardRepository::DeleteAll();  // the next session starts from the location's map
}

// Every run starts with the same energy, plus what was paid for while no run was on.
bool GameEventMergeMinerInfo::OnStarting() {
    const auto player = Container::Get<IPlayerGame>();
    const int energy = Level()->Resources->EventEnergyMax;
    player->EventEnergyHandler().Setup(energy, Level()->Resources->EventEnergyFillTime);
    // Only the difference is added, so energy left from an earlier run doesn't pile up. With a
    // maximum of 100, 20 kept and 30 still there, 90 are added and the player starts with 120. The
    // difference is negative if the player has more than that. The 64-bit sum can't overflow as an
    // int could.
    const int64_t missing =
        int64_t{energy} + std::exchange(keptEnergy_, 0) - player->GetCurrencyValue(CurrencyType::EventEnergy);
    return PassEvent::OnStarting() && player->ModifyCurrency(CurrencyType::EventEnergy, missing);
}

// Without its place, the mine would be an empty screen, and an offered run would count as played. So the player can only
// enter once an update has corrected the place.
void GameEventMergeMinerInfo::OnMainButtonClickAction() {
    if (State() != EventState::Inactive && !Level()->Location)
        return Log().Error("Place {} can't be read, so the mine stays closed", place_);
    PassEvent::OnMainButtonClickAction();
}

// Returns at once, while the scene loads in the detached task.
void GameEventMergeMinerInfo::Enter() { EnterMine().RunDetached(); }

// Leaves again if the run has ended while the scene was loading.
Task<> GameEventMergeMinerInfo::EnterMine() {
    const bool hasSwitched = co_await Container::Get<IScenesManager>()->SwitchScene(mineScene);
    if (hasSwitched && !IsOpen()) co_await LeaveMine();
}

void GameEventMergeMinerInfo::Finish(EventEnd end) {
    if (State() != EventState::Inactive) {
        // plays_ starts empty, so it is first filled up with zeros to one entry for each place. An
        // inactive event has no run to count.
        plays_.resize(PlacesCount);
        plays_[static_cast<size_t>(place_)]++;
    }
    PassEvent::Finish(end);
}

void GameEventMergeMinerInfo::OnRunEnded(EventEnd end) {
    // A window of this run that still waits in the queue must not open after the end.
    Container::Get<IWindowsManager>()->RemoveWindowFromQueue("WinMergeMinerNoGoals");
    PassEvent::OnRunEnded(end);
    level_ = nullptr;  // the screen holds its own reference
    LeaveMine().RunDetached();
}

// Also destroys the scene, which would stay in memory otherwise: the next run has another location.
Task<> GameEventMergeMinerInfo::LeaveMine() {
    const auto scenes = Container::Get<IScenesManager>();
    // From another scene, there is nothing to leave and the mine is just destroyed. If the switch
    // back fails, the mine is kept, as the player is still in it.
    bool hasLeft = scenes->CurSceneName() != mineScene;
    if (!hasLeft) hasLeft = co_await scenes->SwitchScene("main_screen");
    if (hasLeft) co_await scenes->DestroyScene(mineScene);
}

void GameEventMergeMinerInfo::SetEnergyBonus(int value) {
    Container::Get<IPlayerGame>()->EventEnergyHandler().SetAdditionalCapacity(value);
}

// --- Energy purchases

void GameEventMergeMinerInfo::RegisterEnergyProducts() {
    const auto own = [this](const std::string& sku) {
        Container::Get<IDelivery>()->RegisterOwner(sku, {*this, &GameEventMergeMinerInfo::OnEnergyPaid});
    };
    own(energyOffer_->Sku);
    // Products seen earlier stay registered, because their payments may arrive when the remote
    // settings already name another product.
    for (const auto& [sku, amount] : offeredEnergy_) own(sku);
}

bool GameEventMergeMinerInfo::OfferEnergy(const std::string& sku, int amount) {
    // An owner is no obstacle if it is this event itself, which is so when the owned SKU is among
    // its own products. Earlier offers are compared by exact spelling, the remote product without
    // regard to case.
    const std::string owned = Container::Get<IDelivery>()->OwnedSku(sku);
    const bool isOwn = offeredEnergy_.contains(owned) || EqualIgnoringCase(owned, energyOffer_->Sku);
    if (!isOwn && Container::Get<IDelivery>()->HasOwner(sku)) return false;
    // A new entry starts at 0, so the first offer of an amount counts as a change and is stored.
    // Showing the same amount again writes nothing.
    if (std::exchange(offeredEnergy_[sku], amount) != amount) Store();
    RegisterEnergyProducts();
    return true;
}

void GameEventMergeMinerInfo::OnEnergyPaid(const Payment& payment) {
    const auto offered = offeredEnergy_.find(payment.sku);
    // If the player saw 50 and the remote settings now say 40, they get 50. The remote amount is
    // used only for a product that has no entry from OfferEnergy.
    const int amount = offered == offeredEnergy_.end() ? energyOffer_->SkuAmount : offered->second;
    if (!GiveBoughtEnergy(amount)) Log().Error("{} event energy can't be given", amount);
}

bool GameEventMergeMinerInfo::GiveBoughtEnergy(int amount) {
    const std::string source = "event_energy_purchase";
    const auto currencies = Container::Get<ICurrencyHelper>();
    if (IsOpen()) return currencies->ModifyCurrency(CurrencyType::EventEnergy, amount, source);
    // Without a later run, kept energy would never be used, so it is given as ordinary energy
    // right away. In the remaining cases, such as a run that is offered but not started, it waits
    // for OnStarting.
    if (State() == EventState::Inactive && !HasLaterRuns())
        return currencies->ModifyCurrency(CurrencyType::Energy, amount, source);
    keptEnergy_ += amount;
    Store();
    return true;
}

// Event energy comes as ordinary energy.
void GameEventMergeMinerInfo::GrantPaidAhead() {
    PassEvent::GrantPaidAhead();
    // As long as another run can follow, the energy stays reserved for it.
    if (HasLaterRuns() || keptEnergy_ == 0) return;
    // Empties keptEnergy_ in the same step, so a second call has nothing left to give.
    Container::Get<ICurrencyHelper>()->ModifyCurrency(CurrencyType::Energy, std::exchange(keptEnergy_, 0),
                                                      AnalyticsId());
    Store();
}

// --- Progress, as the mine needs it

IGameEventMergeMinerInfo::Progress GameEventMergeMinerInfo::GetProgress() const {
    // With everything reached, there is no next item to aim for, so the last item is reported with
    // full keys.
    if (IsAllReached()) return {static_cast<int>(Items().size()), Cost(), Cost()};
    // The index counts from 0 and the progress from 1, so index 0 is reported as item 1.
    return {CurItemIndex() + 1, Keys(), Cost()};
}

void GameEventMergeMinerInfo::RemoveBlocker(const std::string& key) {
    removedBlockers_.push_back(key);
    Store();
}

void GameEventMergeMinerInfo::ClearRemovedBlockers() {
    removedBlockers_.clear();
    Store();
}

bool GameEventMergeMinerInfo::TakeAllObjectivesCompleted() {
    // The exchange comes last, so the flag is set only if the run is open and everything is
    // reached. After the first true, later calls return false; OnActivate clears the flag for the
    // next run.
    if (!IsOpen() || !IsAllReached() || std::exchange(isEndAnnounced_, 1) == 1) return false;
    Store();
    return true;
}

void GameEventMergeMinerInfo::SendAreaUnlockedEvent(int areaId) {
    AnalyticsEvent event("game_event_area_unlocked");
    Send(event.AddMetric("entity_value", areaId));
}

void MergeMinerRemoteSettings::Describe() {
    Class<MergeMinerRemoteSettings> c("Game.GameEvents.MergeMinerRemoteSettings");
    c.bases<PassSettings>();
}

void GameEventMergeMinerInfo::Describe() {
    Class<GameEventMergeMinerInfo> c("Game.GameEvents.GameEventMergeMinerInfo");
    c.bases<PassEvent>();
    c.property("Helper", +[](GameEventMergeMinerInfo& event) { return ForScripts(event.Level()); });
    // The json names belong to the stored data. With another name, values that are already saved
    // would no longer be found.
    c.field("plays", &GameEventMergeMinerInfo::plays_).json("plays").hidden();
    c.property("PlaysCount", +[](const GameEventMergeMinerInfo& event) { return OrNothing(event.plays_); });
    c.field("offeredEnergy", &GameEventMergeMinerInfo::offeredEnergy_).json("offered_products").hidden();
    c.field("keptEnergy", &GameEventMergeMinerInfo::keptEnergy_).json("bought_energy").hidden();
    c.field("removedBlockers", &GameEventMergeMinerInfo::removedBlockers_).json("rblk").hidden();
    c.property("RemovedBlockers",
               +[](const GameEventMergeMinerInfo& event) { return OrNothing(event.removedBlockers_); });
    c.field("_allObjectivesCompleted", &GameEventMergeMinerInfo::isEndAnnounced_).json("objc").hidden();
    // The field holds 0 or 1, while this property shows it as a bool. Setting it stores the event
    // at once.
    c.property("AllObjectivesCompleted", +[](GameEventMergeMinerInfo& event) { return event.isEndAnnounced_ == 1; },
               +[](GameEventMergeMinerInfo& event, bool isCompleted) {
        event.isEndAnnounced_ = isCompleted;
        event.Store();
    });
    c.method("RemoveBlocker", &GameEventMergeMinerInfo::RemoveBlocker);
    // Unlike the C++ method, which always stores, this one leaves that to the caller. Without
    // isStored, the list is only cleared in memory until something else stores the event.
    c.method("ClearRemovedBlockers", +[](GameEventMergeMinerInfo& event, bool isStored) {
        event.removedBlockers_.clear();
        if (isStored) event.Store();
    });
    c.method("SendAreaUnlockedEvent", &GameEventMergeMinerInfo::SendAreaUnlockedEvent);
    // Looks only at the places, without the base class's conditions that IsAvailable checks as
    // well.
    c.method("CanPlayInCurrentLocation",
             +[](const GameEventMergeMinerInfo& event) { return event.NextPlace() < PlacesCount; });
    c.field("_lastStartedLocation", &GameEventMergeMinerInfo::place_).json("lsl").hidden();
}

}  // namespace Game::GameEvents
