/*
 * Plays the merge game without a view by looking at the board and choosing one action at a time.
 * Play opens the game for each visit, and Visit repeats Act until the time is over, the energy is
 * gone or too many attempts lead nowhere. Act first refreshes the view of orders and items, and
 * the actions then work on that snapshot until the next refresh. Spend is the one place where an
 * action takes time: it moves the clock, runs a frame, updates the board's timers and hands out
 * what new levels bring. Results are collected in the diary, partly by the actions themselves and
 * partly by listeners on the game's events, which have to be added again after each opening.
 */
#include "tests/game/gardener.h"

#include "engine/scripting/lua_app_config.h"
#include "game/rewards/reward.h"
#include "platform/outside/environment.h"

namespace Game {

using namespace Game;
using namespace MergeGames;
using What = BoardEvent::What;

// Merges three lists that are each in order of time, hence the sort at the end.
std::vector<double> Diary::Successes() const {
    std::vector<double> successes = orders;
    successes.insert(successes.end(), stages.begin(), stages.end());
    successes.insert(successes.end(), levels.begin(), levels.end());
    std::ranges::sort(successes);
    return successes;
}

// --- Visits

Gardener::Clock::Clock() {
    TheEnvironment().StepClock(true);
    // Advances to the next midnight: at 15:00 by 9 hours, and at exactly 0:00 by a whole day. The
    // clock is declared before the game in the class, so the game is already created at that time.
    TheEnvironment().Advance(TheEnvironment().Now().Date() + TimeSpan::Days(1) - TheEnvironment().Now());
}

// The player's own choices draw from chance_, apart from the generators of the environment, so
// that an additional choice here doesn't shift the random numbers that the game gets.
Gardener::Gardener(uint64_t seed, Habits habits) : habits_(std::move(habits)), chance_(seed) {
    TheEnvironment().random.Seed(seed);
    TheEnvironment().scriptSeeds.Seed(seed);
    Listen();
}

// Must run after each opening, since the order sources and the session are new then and know no
// listeners.
void Gardener::Listen() {
    for (const auto& source : game_.Orders().Generators())
        source->OnTasksChanged.Add(*this, [this](ITaskGenerator*) { areOrdersOld_ = true; });
    game_.Session().Moves().OnEvent.Add(*this, &Gardener::Record);
    // Levels are only noted here and handled in Spend, so that blockers and rewards aren't
    // processed in the middle of the change that raised the level.
    PlayerServices::ThePlayer().XpPointsHandler().OnLevelChanged.Add(
        *this, [this](int level) { newLevels_.push_back(level); });
    // What already lies on the board doesn't count as a discovery.
    for (const BoardCell& cell : GetBoard()) diary_.seen.insert(cell.Item.Key);
    areOrdersOld_ = true;
}

void Gardener::Play(int days) {
    const DateTime begin = TheEnvironment().Now().Date();
    for (day_ = 1; day_ <= days; day_++) {
        refillsToday_ = 0;
        for (const auto& [hour, minutes] : habits_.visits) {
            // The second day's visit at hour 20 is due 44 hours after the first midnight. If an
            // earlier visit ran past that time, the next one starts at once, as the clock never
            // goes back.
            const DateTime at = begin + TimeSpan::Days(day_ - 1) + TimeSpan::Hours(hour);
            if (TheEnvironment().Now() < at) TheEnvironment().Advance(at - TheEnvironment().Now());
            // The constructor has already opened the game for the very first visit. That one lasts
            // up to 60 minutes, whatever the habits say.
            if (diary_.played > 0) {
                game_.Open();
                Listen();
            }
            Visit(diary_.played > 0 ? minutes : 60);
            game_.Close();
        }
    }
}

// The limit is checked between actions, so the last action may exceed it. The time is that of play
// in the diary, which Spend increases.
void Gardener::Visit(double minutes) {
    const auto has = [](CurrencyType currency) { return static_cast<int>(PlayerServices::Has(currency)); };
    const double begin = diary_.played;
    const size_t merges = diary_.merges.size(), orders = diary_.orders.size();
    RunFrame();
    const int stuck = diary_.stuck, taps = diary_.taps;
    // The player gives up after 12 fruitless attempts in one visit, counted from its beginning and
    // not in a row.
    while (diary_.played - begin < minutes * 60 && diary_.stuck < stuck + 12) {
        if (Act()) continue;
        // Read before anything is cashed in or refilled, so that the decisions below are about the
        // energy with which Act has failed.
        const bool hadEnergy = has(CurrencyType::Energy) > 0;
        if ((!hadEnergy && GetEnergy()) || CashIn({})) continue;
        // Without energy, and with nothing left to refill or cash in, waiting wouldn't help, so
        // the visit ends early.
        if (!hadEnergy) break;
        diary_.stuck++;
        Spend(5);
    }
    // Minutes, taps, merges and orders are differences for this visit; the values after them are
    // the state or the totals at its end.
    diary_.visits.push_back(
        {day_, (diary_.played - begin) / 60, diary_.taps - taps, static_cast<int>(diary_.merges.size() - merges),
         static_cast<int>(diary_.orders.size() - orders), PlayerServices::ThePlayer().XpPointsHandler().Level(),
         PlayerServices::ThePlayer().DayTask() + 1, has(CurrencyType::Diamonds), diary_.goldEarned,
         static_cast<int>(diary_.stages.size()), static_cast<int>(diary_.seen.size()), IsStoryOver(),
         game_.Garden().AllDecorsCompletedFlag()});
}

// Returns whether all orders of the last day are filled, except for optional ones.
bool Gardener::IsStoryOver() {
    UpdateView();
    return PlayerServices::ThePlayer().DayTask() + 1 == game_.Orders().Reader()->GetGameDayTasksCount() &&
           std::ranges::none_of(orders_, [](const auto& order) {
        // Orders of other types give null here and don't keep the story open.
        const auto* story = dynamic_cast<const GameDaySubTask*>(order.get());
        return story && story->Required;
    });
}

// The first refills are free; others cost diamonds.
bool Gardener::GetEnergy() {
    // The initial 1e9 makes the first call set this. Later calls can't change it, since the time
    // played only grows.
    diary_.energyEnds = std::min(diary_.energyEnds, diary_.played);
    // Energy items on the board are used up first and count as no refill.
    if (CashIn(CurrencyType::Energy)) return true;
    const int freeRefills = LuaAppConfig::Get("AppConfig.EnergyPurchaseFreeCount", 0);
    const int amount = LuaAppConfig::Get("AppConfig.EnergyPurchaseAmount", 0);
    constexpr int price = 20;
    // Counts the refills of the whole game, paid ones too: with 2 free ones, the third is the
    // first to cost diamonds.
    const bool isFree = diary_.refills < freeRefills;
    // The payment happens inside this condition. It has to stay behind the daily limit, or
    // diamonds would be taken for a refill that is then refused.
    if (!isFree && (refillsToday_ >= habits_.refills ||
                    !PlayerServices::Currencies().ModifyCurrency(CurrencyType::Diamonds, -price, "energy"))) {
        return false;
    }
    diary_.refills++;
    refillsToday_ += !isFree;
    PlayerServices::Currencies().ModifyCurrency(CurrencyType::Energy, amount, "energy");
    Spend(4);
    return true;
}

// Lets time pass. Beginners are slower, since they look around first.
void Gardener::Spend(double seconds) {
    // The factor for beginners falls evenly from 1.8 at the start over 1.4 after 360 seconds to 1
    // from 720 seconds on. With a slowness of 1, the very first 2.5 seconds thus become 4.5.
    seconds *= habits_.slowness * (1 + 0.8 * std::max(0.0, 1 - diary_.played / 720));
    diary_.played += seconds;
    TheEnvironment().Advance(TimeSpan::Seconds(seconds));
    RunFrame();
    game_.Session().Moves().AdvanceTimers(Now());
    // The list is emptied before the loop, because a reward may raise the level again. The
    // listener then adds to a fresh list, which the next Spend handles, and not to the one being
    // read.
    for (const int level : std::exchange(newLevels_, {})) {
        diary_.levels.push_back(diary_.played);
        game_.Session().Moves().OpenBlockers(level);
        if (const auto reward = LevelReward(level)) PlayerServices::Currencies().Reward(*reward);
    }
}

void Gardener::Record(const BoardEvent& event) {
    // This is the item in the cell after the event, so for a merge it is the result.
    const BoardItemState& now = GetBoard()[event.cell].Item;
    if (event.what == What::Merged) {
        diary_.merges.push_back(diary_.played);
        const auto& chain = GetBoard().Settings().ChainsInfo.Find(now.Type);
        // Only a merge that reaches the last level of its chain can complete such a task.
        if (chain && now.Level == chain->Count) game_.Orders().CheckMaxLevelTasks();
    }
    if (event.what == What::BlockerOpened) diary_.openings.push_back(diary_.played);
    // The insertion succeeds just once per key, which makes this the first sight of the item.
    if (now.IsActive() && diary_.seen.insert(now.Key).second) diary_.discoveries.push_back(diary_.played);
}

// --- What the player sees

void Gardener::UpdateView() {
    // The flag is cleared before the orders are fetched, so a change reported during the fetch
    // sets it again and causes another round. Clearing it afterwards would lose that change.
    while (std::exchange(areOrdersOld_, false)) {  // getting the orders may create new ones
        orders_.clear();
        needed_.clear();
        game_.Content().GetTasks(orders_);
        for (const auto& order : orders_)
            for (const auto& item : order->Items) needed_[item->Key]++;
    }
    // Built anew each time, as items move without notice to this class. Items in bubbles and on
    // covered cells are left out, so no action based on kinds_ picks them.
    kinds_.clear();
    for (const BoardCell& cell : GetBoard()) {
        if (!cell.HasItem() || cell.Item.InBubble() || cell.IsCovered) continue;
        Kind& kind = kinds_[cell.Item.Key];
        if (kind.item.Key.empty()) kind.item = cell.Item;
        (cell.Item.IsLocked() ? kind.webbed : kind.free).push_back(cell.Index);
    }
    free_ = GetBoard().GetFreeCellsCount();
    diary_.fewestFreeCells = std::min(diary_.fewestFreeCells, free_);
}

int Gardener::Needed(const std::string& key) const {
    const auto found = needed_.find(key);
    return found == needed_.end() ? 0 : found->second;
}

bool Gardener::IsPlain(const BoardItem& item) const {
    const auto& chain = GetBoard().Settings().ChainsInfo.Find(item.Type);
    return chain && chain->CanUseBooster;
}

// Looks for a higher level of the same chain. An order for exactly this item doesn't count; Spare
// already keeps such items back.
bool Gardener::LeadsToOrder(const BoardItem& item) const {
    return std::ranges::any_of(orders_, [&](const auto& order) {
        return std::ranges::any_of(order->Items, [&](const auto& ordered) {
            return ordered->Type == item.Type && ordered->Level > item.Level;
        });
    });
}

int Gardener::ClosedBeside(int cell) const {
    return static_cast<int>(std::ranges::count_if(
        GetBoard().GetCellsInCross(cell), [&](int beside) { return GetBoard()[beside].Item.BlockLevel() == 1; }));
}

// Returns the energy that an order still takes, and the emitter to tap for the largest part of it.
std::pair<double, const BoardCell*> Gardener::Missing(const BaseTask& order, const Emitters& emitters) const {
    double sum = 0, maxValue = 0;
    const BoardCell* emitter = nullptr;
    std::map<std::string, int> used;
    for (const auto& item : order.Items) {
        const auto same = kinds_.find(item->Key);
        // Each free item covers one ordered item only: if the order wants two of a kind and one is
        // free, the second still has to be made.
        if (same != kinds_.end() && used[item->Key]++ < std::ssize(same->second.free)) continue;
        // Measured in items of level 1, of which each level takes twice as many. An ordered level
        // 4 is worth 8; two spare items of level 2 take off 2 each, which leaves 4.
        double value = std::exp2(item->Level - 1);
        for (const auto& [key, kind] : kinds_) {
            if (kind.item.Type == item->Type && kind.item.Level < item->Level)
                value -= std::max(0, Spare(kind)) * std::exp2(kind.item.Level - 1);
        }
        // An item that isn't there yet costs at least 1, even if the spare parts would suffice.
        value = std::max(value, 1.0);
        sum += value;
        const auto found = emitters.find(item->Type);
        // The emitter stays null if no ready one gives a missing chain; the energy is summed up
        // all the same.
        if (value > maxValue && found != emitters.end()) {
            maxValue = value;
            emitter = found->second;
        }
    }
    return {0.8 * sum, emitter};
}

// --- What the player does: the first of these actions that is possible

bool Gardener::Act() {
    UpdateView();
    const bool hasEnergy = PlayerServices::Has(CurrencyType::Energy) > 0;
    // The order is the player's priority, and the first success ends the turn, so that the next
    // one sees a fresh view. With 8 free cells or more and energy left, a merge is considered only
    // with the probability in care. Tapping comes last because it fills the board.
    return FillOrder() || Restore() || TakeFromStack() ||
           ((free_ < 8 || !hasEnergy || chance_.Value() < habits_.care) && Merge()) || UseBooster() ||
           TakeFromInventory() || OpenBox() || MakeRoom() || (hasEnergy && Tap());
}

bool Gardener::FillOrder() {
    for (const auto& order : orders_) {
        // Not all ordered items are on the board yet.
        if (game_.Session().FindItems(*order).size() < order->Items.size()) continue;
        const int day = PlayerServices::ThePlayer().DayTask();
        const int64_t gold = PlayerServices::Has(CurrencyType::Gold);
        Spend(2.5);
        if (game_.Session().FillOrder(order).empty()) continue;
        // Only marks the orders as old. Fetching them here would replace the list that this loop
        // is reading.
        areOrdersOld_ = true;
        diary_.orders.push_back(diary_.played);
        diary_.goldEarned += static_cast<int>(PlayerServices::Has(CurrencyType::Gold) - gold);
        // A step to the next story day is what counts as a suitcase.
        if (PlayerServices::ThePlayer().DayTask() > day) diary_.suitcases.push_back(diary_.played);
        return true;
    }
    return false;
}

bool Gardener::Restore() {
    IDecorLocationsManager& garden = game_.Garden();
    int stage = 0;
    if (garden.GetStagesToComplete(stage) == 0) return false;
    Spend(8);
    // A copy, since the garden may move on to its next location below.
    const DecorLocationPart part = *garden.CurrentLocation()->Parts[static_cast<size_t>(stage)];
    ICurrencyHelper& currencies = PlayerServices::Currencies();
    // Payment, stage and rewards are stored together. Time is spent before this begins, so that no
    // frame runs within the unit of work.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // A stage on offer has to be affordable; otherwise the test fails here.
    REQUIRE(currencies.ModifyCurrency(CurrencyType::Gold, -part.UnlockGoldPrice, "decor"));
    garden.CompleteStage(stage);
    currencies.ModifyCurrency(CurrencyType::XpPoints, part.UnlockRewardXp, "decor");
    if (garden.IsCurrentLocationFinished()) {
        if (const auto reward = garden.CurrentLocation()->Reward) currencies.Reward(*reward);
        garden.NextLocation();
    }
    REQUIRE(work.Commit());
    diary_.stages.push_back(diary_.played);
    return true;
}

bool Gardener::TakeFromStack() {
    // The room is checked first, because asking the session already takes the item.
    if (free_ < 4 || game_.Session().TakeFromStack().empty()) return false;
    Spend(0.8);
    return true;
}

// Prefers merges that free items from webs or open closed cells. Items that orders need aren't merged.
bool Gardener::Merge() {
    int from = -1, to = -1, best = -1000;
    const auto consider = [&](int a, int b, int worth) {
        // On a tie the earlier candidate stays, so the choice follows the order of keys and is the
        // same in each run.
        if (worth > best) {
            from = a;
            to = b;
            best = worth;
        }
    };
    for (const auto& [key, kind] : kinds_) {
        const auto& chain = GetBoard().Settings().ChainsInfo.Find(kind.item.Type);
        if (kind.free.empty() || !chain || kind.item.Level >= chain->Count || chain->Type == ChainType::Box) continue;
        const int level = kind.item.Level, spare = Spare(kind);
        // An item in a web starts at 100, well ahead of free pairs: level 3 beside two closed
        // cells gives 113. Up to level 3, even an item that an order needs is given for this.
        if (!kind.webbed.empty()) {
            if (spare > 0 || level <= 3)
                consider(kind.free[0], kind.webbed[0], 100 + level + 5 * ClosedBeside(kind.webbed[0]));
        } else if (spare >= 2) {
            const int ordered = Needed(DataMapper::ToKey(kind.item.Type, level + 1)) > 0 ? 10 : 0;
            // Both directions are weighed, as only the closed cells around the target count. Low
            // levels go first, unless the result is ordered: level 2 beside one closed cell gives
            // 3, or 13 if level 3 is needed.
            consider(kind.free[0], kind.free[1], 5 * ClosedBeside(kind.free[1]) - level + ordered);
            consider(kind.free[1], kind.free[0], 5 * ClosedBeside(kind.free[0]) - level + ordered);
        }
    }
    if (from < 0) return false;
    Spend(1.5);
    game_.Session().Drop(from, to);
    return true;
}

bool Gardener::UseBooster() {
    for (const char* booster : {"jA1", "sA1"}) {
        const auto held = kinds_.find(booster);
        if (held == kinds_.end() || held->second.free.empty()) continue;
        const bool isWand = held->second.item.Type == "jA";
        int target = -1, best = 0;
        for (const auto& [key, kind] : kinds_) {
            if (!IsPlain(kind.item) || Spare(kind) < 1) continue;
            const auto isNeeded = [&](int by) {
                return Needed(DataMapper::ToKey(kind.item.Type, kind.item.Level + by)) > 0;
            };
            // The first booster favours high levels and those whose next level is ordered. The
            // other is used only where the level below is ordered, and prefers low levels: level 4
            // gives 6, level 6 gives 4.
            int worth = isWand ? kind.item.Level + 3 * isNeeded(1) : isNeeded(-1) ? 10 - kind.item.Level : 0;
            // With 6 or more free cells, the first booster waits for a worth of 7. An unordered
            // level 5 isn't enough then, but one whose level 6 is needed has 8.
            if (kind.item.Level < (isWand ? 5 : 4) || (isWand && worth < 7 && free_ >= 6)) worth = 0;
            // The board's rules are asked last, and only for a better target than the one found so
            // far.
            if (worth > best && game_.Session().Moves().WouldMerge(held->second.free[0], kind.free[0])) {
                target = kind.free[0];
                best = worth;
            }
        }
        if (target < 0) continue;
        Spend(3);
        game_.Session().Drop(held->second.free[0], target);
        return true;
    }
    return false;
}

bool Gardener::OpenBox() {
    // Stops at the first box that could be used, so the board isn't read any further after it has
    // changed.
    return std::ranges::any_of(GetBoard(), [&](const BoardCell& cell) {
        return cell.HasItem() && !cell.Item.IsLocked() && !cell.IsCovered && UseBox(cell);
    });
}

// Moves a box on by one step, depending on its state. If no case applies, the events stay empty
// and the caller tries the next cell.
bool Gardener::UseBox(const BoardCell& cell) {
    BoardMoves& moves = game_.Session().Moves();
    const BoardItemState& item = cell.Item;
    BoardEvents events;
    if (item.Box.IsClosed())
        events = moves.OpenChest(cell.Index);
    else if (item.Box.IsLocked())
        events = game_.Session().UnlockBox(cell.Index, Now());
    else if (free_ >= 4 && (item.Box.IsOpen() || (item.Emitter.Type() == EmitterType::Temporary &&
                                                  PlayerServices::Has(CurrencyType::Energy) > 0)))
        events = game_.Session().Activate(cell.Index, Now());
    // The limit for boxes is reported as an event, but nothing was achieved, so it counts as a
    // failure and takes no time.
    if (events.empty() || events[0].what == What::BoxLimit) return false;
    Spend(1);
    return true;
}

// Returns the best emitter for each chain.
Gardener::Emitters Gardener::FindEmitters() const {
    Emitters emitters;
    for (const BoardCell& cell : GetBoard()) {
        const BoardItemState& item = cell.Item;
        const bool gives = item.Emitter.Type() == EmitterType::ConstOneByOne && !item.Emitter.IsRecharging();
        if (!gives || item.IsLocked() || cell.IsCovered) continue;
        // The entry is created only after the checks above, so the finished map holds no null
        // pointers. An emitter belongs to the chain that is first in its drop list.
        const BoardCell*& best = emitters[item.Settings->Emitter->DropList[0].Type];
        if (!best || best->Item.Level < item.Level) best = &cell;
    }
    return emitters;
}

// Taps for the order that takes the least energy; one that brings the suitcase is preferred.
bool Gardener::Tap() {
    const Emitters emitters = FindEmitters();
    if (free_ < 2 || emitters.empty()) return false;
    const BoardCell* chosen = nullptr;
    double lowest = 1e9;
    for (const auto& order : orders_) {
        auto [energy, emitter] = Missing(*order, emitters);
        // An order with this gift counts for less energy: 10 becomes 6 and wins against an order
        // that takes 7.
        for (const auto& gift : order->Reward()->GetFilteredItems<RewardItemMergeGameItem>())
            if (gift->Key == "bM1") energy *= 0.6;
        if (emitter && energy < lowest) {
            lowest = energy;
            chosen = emitter;
        }
    }
    // No order is brought closer by the emitters that are ready, so the first of them is tapped.
    // Without any orders, the tap counts both as wasted and as aimless.
    if (!chosen) {
        diary_.wastedTaps++;
        chosen = emitters.begin()->second;
    }
    if (orders_.empty()) diary_.aimlessTaps++;
    Spend(0.7);
    diary_.taps++;
    game_.Session().Activate(chosen->Index, Now());
    return true;
}

// Uses the first matching item on the board; without a currency, any will do. Returns false if
// there is none, and no time passes then.
bool Gardener::CashIn(std::optional<CurrencyType> currency) {
    for (const BoardCell& cell : GetBoard()) {
        const BoardItemState& item = cell.Item;
        if (item.IsLocked() || item.InBubble() || !item.Settings || !item.Settings->Currency) continue;
        if (currency && item.Settings->Currency->Currency != *currency) continue;
        if (item.Settings->Currency->Currency == CurrencyType::Gold)
            diary_.goldEarned += item.Settings->Currency->Value;
        Spend(0.8);
        game_.Session().Activate(cell.Index, Now());
        return true;
    }
    return false;
}

// --- When the board gets full: coins first, then the inventory, then a sale

bool Gardener::MakeRoom() {
    // Putting something away with 3 free cells leaves 4, while TakeFromInventory needs 5, so an
    // item doesn't come straight back.
    if (free_ >= 4) return false;
    if (CashIn({})) return true;
    int best = -1, cheapest = -1, bestWorth = -1, lowestWorth = 1000;
    for (const auto& [key, kind] : kinds_) {
        if (!IsPlain(kind.item) || Spare(kind) < 1) continue;
        const int level = kind.item.Level;
        const bool isOrdered = LeadsToOrder(kind.item);
        // For the inventory, high levels that lead to no order are best: level 3 without an order
        // gives 23, level 9 with one only 9.
        if (const int worth = level + (isOrdered ? 0 : 20); worth > bestWorth) {
            best = kind.free[0];
            bestWorth = worth;
        }
        // For a sale it is the reverse: low levels without an order go first, but never level 1.
        if (const int worth = level + (isOrdered ? 10 : 0); level > 1 && worth < lowestWorth) {
            cheapest = kind.free[0];
            lowestWorth = worth;
        }
    }
    if (best >= 0 && game_.Session().Inventory().Put(best)) {
        Spend(2);
        return true;
    }
    if (cheapest < 0) return false;
    Spend(2);
    diary_.sold++;
    // The price has to be read before the sale, which takes the item off the board.
    diary_.goldEarned += GetBoard()[cheapest].Item.SellCost();
    game_.Session().Moves().Sell(cheapest);
    return true;
}

bool Gardener::TakeFromInventory() {
    if (free_ < 5) return false;
    const auto& slots = game_.Session().Inventory().Slots();
    for (size_t slot = 0; slot < slots.size() && !slots[slot]->Key.empty(); slot++) {
        const std::string& key = slots[slot]->Key;
        const auto same = kinds_.find(key);
        const bool hasTwin = same != kinds_.end() && !same->second.free.empty();
        // An item comes back if it can be paired, if an order needs it, or if 16 cells are free.
        if (!hasTwin && Needed(key) == 0 && free_ < 16) continue;
        Spend(1.5);
        return game_.Session().Inventory().Take(static_cast<int>(slot)) >= 0;
    }
    return false;
}

}  // namespace Game
