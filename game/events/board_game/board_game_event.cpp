/*
 * Runs a board game event in which tickets pay for rolls, and rolls earn rewards and points in a
 * match against bots. The script supplies prices, tiles, payout targets and rank prizes;
 * OnActivate then resets the run and OnStarting creates its match. When the run ends, Finish lets
 * the bots catch up, and GrantRewards keeps the player's rank and score in result_ before it drops
 * the match. TakeResult pays the prize later, and until then no new run is available. Progress is
 * stored in two places: the fields named in Describe, and state_ as JSON under its own key.
 */
#include "game/events/board_game/board_game_event.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/merge_board/rules/moves.h"
#include "game/rewards/currency_helper.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::GameEvents {

namespace {

constexpr const char* stateKey = "ms_data";
constexpr const char* boardScene = "boardgame_ms";
constexpr const char* joinWindow = "WinBoardGameJoin";

db::Connection& Connection() { return DataRequesterLocal::Connection(); }

// Used both for reading the script's weights and for looking them up from scripts, so that equal
// keys meet in the map. A key that is neither enum must convert to a string.
PayoutKind KindOf(const Value& key) {
    if (key.Is<CurrencyType>()) return key.To<CurrencyType>();
    if (key.Is<BonusType>()) return key.To<BonusType>();
    return key.To<std::string>();
}

}  // namespace

GameEventBoardGameInfo::GameEventBoardGameInfo() { Follow(settings_); }

GameEventType GameEventBoardGameInfo::Type() const {
    using enum GameEventType;
    // The event has three types at once, joined as bits. Test for one of them with a mask, not
    // with ==.
    return static_cast<GameEventType>(static_cast<int>(Standalone) | static_cast<int>(GrindInMainGame) |
                                      static_cast<int>(Tournament));
}

// --- Script

// Older versions also kept the tickets that were paid for during a run, which the player already has.
void GameEventBoardGameInfo::ReadSettings() {
    CadencedEvent::ReadSettings();
    // OnPaid adds to this field only outside a started run, and OnStarting moves it into tickets_,
    // so a started run has nothing to keep here.
    if (State() == EventState::Started) boughtTickets_ = 0;
    const auto helper = ReadScript();
    const LuaState& script = *helper->LuaObject;
    startTickets_ = script.Get("Settings.Tickets").To<int>();
    field_ = {.rollPrice = script.Get("Settings.RollPrice").To<int>(),
              .totalCells = script.Get("FieldInfo.TotalCells").To<int>(),
              .pointsCells = {}};
    for (const auto& [points, count] : TableOf(script.Get("FieldInfo.PointsCells"))->GetData())
        field_.pointsCells.emplace_back(points.To<int>(), count.To<int>());
    // Points and rewards are two maps with the tile's name as key. A tile may be in either or
    // both, and FieldWith joins them.
    for (const auto& [name, points] : TableOf(script.Get("TilePoints"))->GetData())
        tilePoints_[name.To<std::string>()] = points.To<int>();
    for (const auto& [name, reward] : TableOf(script.Get("TileRewards"))->GetData())
        tileRewards_[name.To<std::string>()] =
            std::make_shared<SingleReward>(reward.To<std::shared_ptr<LuaTable>>(), Name());
    for (const auto& [key, value] : TableOf(script.Get("Weights"))->GetData()) {
        const auto pace = value.To<std::shared_ptr<LuaTable>>();
        paces_[KindOf(key)] = {pace->Get(1).To<int>(), pace->Get(2).To<int>()};
    }
    ReadRankRewards(*TableOf(script.Get("RankRewards")));

    offer_.rolls = script.Get("OfferSettings.Rolls").To<int>();
    offer_.reward = std::make_shared<Game::Reward>(TableOf(script.Get("OfferSettings.Reward")), Name());
    script.Get("OfferSettings.SKU").TryTo(offer_.sku);
    // Registered with the settings and not at the start of a run, so payments can also arrive
    // between runs. The offer must be filled in before this, because OnPaid reads its rolls and
    // reward.
    Container::Get<IDelivery>()->RegisterOwner(offer_.sku, {*this, &GameEventBoardGameInfo::OnPaid});
}

void GameEventBoardGameInfo::ReadRankRewards(const LuaTable& table) {
    // Script arrays count from 1, and the first missing index ends the list: an entry behind a gap
    // is not read.
    for (int i = 1; true; i++) {
        std::shared_ptr<LuaTable> entry;
        if (!table.Get(i).TryTo(entry) || !entry) break;
        const auto ranks = TableOf(entry->Get(1));
        rankRewards_.push_back({ranks->Get(1).To<int>(), ranks->Get(2).To<int>(),
                                std::make_shared<Game::Reward>(entry->Get(2).To<std::shared_ptr<LuaTable>>(), Name())});
    }
    std::ranges::stable_sort(rankRewards_, {}, &RankReward::from);
    int expected = 1;
    // The ranges should join without gaps or overlaps. With 1-1, 2-3 and 5-10, rank 4 is expected
    // after the second range, so the third is logged. It stays in use, and rank 4 has no prize.
    for (const RankReward& reward : rankRewards_) {
        if (reward.from != expected)
            Log().Error("GameEventBoardGameInfo: Incorrect reward sequence for ranks [{}-{}]. Expect from rank {}",
                        reward.from, reward.to, expected);
        expected = reward.to + 1;
    }
}

// A name that is in neither map is logged, but still gives a field, which then pays nothing.
BoardField GameEventBoardGameInfo::FieldWith(const std::string& rewardName) const {
    BoardField field{.rewardName = rewardName};
    if (const auto points = tilePoints_.find(rewardName); points != tilePoints_.end()) field.points = points->second;
    if (const auto reward = tileRewards_.find(rewardName); reward != tileRewards_.end()) field.reward = reward->second;
    if (field.points == 0 && !field.reward) Log().Error("Invalid reward name '{}'!", rewardName);
    return field;
}

std::shared_ptr<Game::Reward> GameEventBoardGameInfo::GetReward(int rank) const {
    // Both ends of a range count. If ranges overlap, the one that starts first wins; a rank
    // outside all of them gives null, which TakeResult accepts as no prize.
    const auto found = std::ranges::find_if(
        rankRewards_, [rank](const RankReward& reward) { return reward.from <= rank && rank <= reward.to; });
    return found == rankRewards_.end() ? nullptr : found->reward;
}

// --- A run

// The next run waits until the player has claimed the last one's prize.
bool GameEventBoardGameInfo::IsAvailable() const { return CadencedEvent::IsAvailable() && !LastResult(); }

void GameEventBoardGameInfo::CatchUp() {
    // Read before the base class catches up: if that offers a new run, the reset in OnActivate
    // must not be overwritten by the old state. Content that can't be read leaves state_ as it
    // was.
    if (const auto stored = GetCustomContent(stateKey)) {
        try {
            state_ = BoardState::FromJson(*stored);
        } catch (const std::runtime_error& error) {
            Log().Error("'{}' can't be read: {}", stateKey, error.what());
        }
    }
    CadencedEvent::CatchUp();
    // Roll and PostScore use match_ without a check of their own once the run is started, so a
    // started run must not go on without one.
    if (State() == EventState::Started && !match_) {
        Log().Error("GameEventBoardGameInfo: Match not created!");
        Stop();
    }
    if (State() == EventState::Active) OpenJoinWindow(false);
    // The result is stored with the event, so a prize left unclaimed in an earlier session brings
    // its window back here.
    ShowResult();
}

void GameEventBoardGameInfo::OnActivate() {
    // Tickets left from the last run are dropped, but boughtTickets_ is kept for OnStarting. With
    // 10 start tickets and 5 bought between runs, the run begins with 15.
    tickets_ = startTickets_;
    rolls_ = 0;
    match_ = nullptr;
    state_ = {};
}

// The run starts once this window is open. Players who only close it take part, too: they can begin to roll at any time,
// and get the prize for their final rank even if they never do.
void GameEventBoardGameInfo::OpenJoinWindow(bool immediately) {
    const auto windows = Container::Get<IWindowsManager>();
    if (immediately)
        windows->OpenQueuedWindow(joinWindow, {this});
    else
        windows->PushWindowOnce(joinWindow, {this});
}

bool GameEventBoardGameInfo::OnStarting() {
    try {
        match_ = std::make_shared<BGMatchLocal>(Name());
        match_->Initialize(TheEnvironment().UtcNow());
        // Comes after the steps that can throw: if the match can't be created, the bought tickets
        // stay in boughtTickets_ for the next attempt.
        tickets_ += std::exchange(boughtTickets_, 0);
        return true;
    } catch (const std::exception& error) {
        match_ = nullptr;
        Log().Error("GameEventBoardGameInfo: {}", error.what());
        return false;
    }
}

void GameEventBoardGameInfo::OnMainButtonClickAction() {
    if (State() == EventState::Started) return SwitchToBoardGame();
    if (State() == EventState::Active) return OpenJoinWindow(true);
    CadencedEvent::OnMainButtonClickAction();
}

void GameEventBoardGameInfo::SwitchToBoardGame() {
    if (!IsStarted("SwitchToBoardGame")) return;
    OnOpenEvent.Raise(*this);
    Container::Get<IScenesManager>()->SwitchScene(boardScene).RunDetached();
}

void GameEventBoardGameInfo::Close() { Container::Get<IScenesManager>()->SwitchScene("main_screen").RunDetached(); }

// --- End of a run

// Lets the bots play up to the end of the run first. While the content that they need isn't loaded yet, as during
// startup, the run ends in the next frame instead. A run whose time is over counts as completed.
void GameEventBoardGameInfo::Finish(EventEnd end) {
    const bool isPlayed = State() == EventState::Started && match_ && end != EventEnd::Stopped;
    // The bots must be up to date before the base class goes on, because GrantRewards takes the
    // final rank from the leaderboard. The table's listeners are also told while the match still
    // exists.
    if (isPlayed && !UpdateBots()) return FinishInNextFrame(end).RunDetached();
    if (isPlayed) OnTableChanged.Raise();
    CadencedEvent::Finish(end == EventEnd::ByTime ? EventEnd::Completed : end);
}

Task<> GameEventBoardGameInfo::FinishInNextFrame(EventEnd end) {
    co_await NextFrame();
    // Another call may have ended the run during the frame, and then nothing is left to do.
    // Otherwise Finish tries again, and waits one more frame each time the bots still can't play.
    if (State() == EventState::Started) Finish(end);
}

// A run that was stopped grants nothing, and scripts can still read its match until the next one is offered.
void GameEventBoardGameInfo::GrantRewards(EventEnd end) {
    if (!match_ || end == EventEnd::Stopped) return;
    // Copied before the match is dropped, since TakeResult needs the rank afterwards. If the
    // leaderboard has no current player, result_ stays unchanged.
    if (const auto player = match_->GetLeaderboard().CurrentPlayer) result_ = {player->Rank, player->Score};
    match_->Finish();
    match_ = nullptr;
}

void GameEventBoardGameInfo::OnRunEnded(EventEnd) {
    const auto windows = Container::Get<IWindowsManager>();
    // A join window that is still queued would offer a run that is already over.
    windows->RemoveWindowFromQueue(joinWindow);
    ShowResult();
}

void GameEventBoardGameInfo::ShowResult() {
    if (LastResult()) Container::Get<IWindowsManager>()->PushWindowOnce(ClosingWindow(), {this});
}

std::optional<GameEventBoardGameInfo::Result> GameEventBoardGameInfo::LastResult() const {
    // Ranks start at 1, so rank 0 stands for no result. Resetting result_ to {} therefore marks it
    // as claimed.
    return result_.rank > 0 ? std::optional(result_) : std::nullopt;
}

bool GameEventBoardGameInfo::TakeResult() {
    if (!LastResult()) return false;
    // The prize and the cleared result go into one unit of work, so the database can't hold one
    // without the other. A rank without a prize is cleared as well, or it would block the next
    // run.
    db::UnitOfWork work(Connection());
    if (const auto reward = GetReward(result_.rank)) Container::Get<ICurrencyHelper>()->Reward(*reward);
    result_ = {};
    Store();
    // Has to follow the reset of result_, because IsAvailable refuses a new run while there is a
    // result.
    CheckEventAvailability();
    return work.Commit();
}

void GameEventBoardGameInfo::AddCustomAnalytics(AnalyticsEvent& event) {
    if (event.Name() != "game_event_finish") return;
    event.AddMetric("entity_value2", rolls_).AddMetric("quantity", tickets_);
}

// --- Tickets

void GameEventBoardGameInfo::AddTickets(int value) {
    tickets_ += value;
    Store();
    // Listeners are told only after the commit, so they don't react to tickets that a caller's
    // unit of work may still discard.
    AfterCommit([this] { OnTicketsChanged.Raise(); }, &OnTicketsChanged);
}

bool GameEventBoardGameInfo::OnBoardEvent(const MergeGames::BoardEvent& event) {
    using MergeGames::EmitterType;
    const EmitterType emitter = event.item.Emitter.Type();
    // One ticket for each item that an emitter of these two types gives, whatever the item is.
    // Other board events return false and change nothing.
    const bool isPaid = emitter == EmitterType::Temporary || emitter == EmitterType::ConstOneByOne;
    if (event.what != MergeGames::BoardEvent::What::Gave || !isPaid) return false;
    AddTickets(1);
    return true;
}

// Called inside the unit of work that delivers the purchase. The offer's window and the run may be gone by then.
// A payment that matches no stored attempt comes without the offer's reward.
void GameEventBoardGameInfo::OnPaid(const Payment& payment) {
    // The payment says whether its reward was already granted; granting it here regardless would
    // pay it twice.
    if (!payment.isRewardGranted) Container::Get<ICurrencyHelper>()->Reward(*offer_.reward);
    if (State() != EventState::Started) {
        // Without a started run the rolls wait here, as OnActivate would overwrite them in
        // tickets_. The purchase isn't marked in state_ either, since that belongs to a single
        // run.
        boughtTickets_ += offer_.rolls;
        return Store();
    }
    state_.offerPurchased = true;
    StoreState();
    AddTickets(offer_.rolls);
}

// --- A roll

void GameEventBoardGameInfo::StoreState() { SetCustomContent(stateKey, state_.ToJson()); }

void GameEventBoardGameInfo::SetBoost(bool isBoosted) {
    state_.boost = isBoosted;
    StoreState();
}

// Takes the price and counts the roll in memory only; storing is left to the caller. If the
// tickets don't suffice, nothing changes.
bool GameEventBoardGameInfo::Pay() {
    if (tickets_ < RollPrice()) return false;
    tickets_ -= RollPrice();
    rolls_++;
    return true;
}

std::optional<BoardThrow> GameEventBoardGameInfo::Roll(const std::vector<BoardField>& ring) {
    // A free roll is allowed with any number of tickets. An empty ring has no field to land on, so
    // it is refused before anything is paid.
    if (!IsStarted("Roll") || ring.empty() || (!state_.freeroll && tickets_ < RollPrice())) return {};
    // Price, points and reward are stored together or not at all. The throw is returned only after
    // the commit, so the caller doesn't show a payout that wasn't stored.
    db::UnitOfWork work(Connection());
    // The free roll is used up before the throw, so that clearing it can't erase one that the
    // throw itself may set. It skips Pay, so rolls_ counts paid rolls only.
    if (!std::exchange(state_.freeroll, false)) Pay();
    const BoardThrow thrown = state_.Roll(ring, paces_);
    if (thrown.points > 0) match_->SubmitScore(thrown.points);
    if (thrown.reward) Container::Get<ICurrencyHelper>()->Reward(*thrown.reward);
    StoreState();
    if (!work.Commit()) return {};
    return thrown;
}

void GameEventBoardGameInfo::PostScore(int64_t score) {
    if (!IsStarted("PostScore")) return;
    db::UnitOfWork work(Connection());
    match_->SubmitScore(score);
    Store();
    AfterCommit([this] { OnTableChanged.Raise(); }, &OnTableChanged);
    work.CommitOrRestart();
}

// The time is counted back from the end of the run: if the clock is set back, the run continues by its timer, and the
// bots continue with it.
bool GameEventBoardGameInfo::UpdateBots() {
    // Needs a match, which Finish and Table check first. The result is false while the bots can't
    // play yet.
    match_->SetFieldInfo(field_);
    // Decided only before the first update, so the help doesn't change in the middle of a match.
    // It is meant for players who have not completed a run.
    if (!match_->HasUpdated()) match_->SetBeginnersHelp(CompletionNumber() == 0);
    // With 2 hours left of a run that ends at 12:00, the bots play up to 10:00. Once the time is
    // over, the remainder counts as 0 and they stop exactly at 12:00, however late this is called.
    return match_->UpdateLocalScores(FinishTime() - std::max(CurTime(), TimeSpan()));
}

Leaderboard GameEventBoardGameInfo::Table() {
    if (!match_) return {};
    // The result is ignored on purpose of display: if the bots can't play yet, the table shows the
    // scores so far.
    UpdateBots();
    return match_->GetLeaderboard();
}

void BoardGameSettings::Describe() {
    Class<BoardGameSettings> c("Game.GameEvents.BoardGameSettings");
    c.bases<EventSettings>();
}

namespace {

// The script's targets, by kind of payout.
struct Weights {
    PayoutPaces paces;
};

void DescribeRecords() {
    using Result = GameEventBoardGameInfo::Result;
    Class<Result> result("Game.GameEvents.BoardGameResult");
    // These short names are the keys in the stored JSON. Changing them would lose results that
    // players haven't claimed yet.
    result.field("rank", &Result::rank).json("r");
    result.field("score", &Result::score).json("s");
    using Offer = GameEventBoardGameInfo::Offer;
    Class<Offer> offer("Game.GameEvents.OfferInfo");
    offer.property("rolls", &Offer::rolls);
    offer.property("sku", +[](const Offer& offer) { return OrNothing(offer.sku); });
    offer.property("reward", &Offer::reward);
    Class<Weights> weights("Game.GameEvents.BoardGameWeights");
    weights.method("[]", +[](const Weights& weights, const Value& kind) {  // the amount and the number of rolls
        // Scripts may index with a currency, a bonus or a name. A kind without a target gives
        // nothing instead of an error.
        const auto found = weights.paces.find(KindOf(kind));
        const bool isThere = found != weights.paces.end();
        return isThere ? std::optional(Point(found->second.amount, found->second.rolls)) : std::nullopt;
    });
}

}  // namespace

void GameEventBoardGameInfo::Describe() {
    DescribeRecords();
    Class<GameEventBoardGameInfo> c("Game.GameEvents.GameEventBoardGameInfo");
    c.bases<GameEventInfo>();
    // The json names of these five fields are the storage format, so they must stay even if a
    // member is renamed. state_ is not among them: StoreState writes it under stateKey.
    c.field("tickets", &GameEventBoardGameInfo::tickets_).hidden().json("_tickets").always();
    c.field("rolls", &GameEventBoardGameInfo::rolls_).hidden().json("_rolls").always();
    c.field("boughtTickets", &GameEventBoardGameInfo::boughtTickets_).hidden().json("_bought").always();
    c.field("result", &GameEventBoardGameInfo::result_).hidden().json("_result").always();
    c.field("match", &GameEventBoardGameInfo::match_).hidden().json("_match").always();
    c.method("SwitchToBoardGame", &GameEventBoardGameInfo::SwitchToBoardGame);
    c.method("Close", &GameEventBoardGameInfo::Close);
    c.field("OnOpenEvent", &GameEventBoardGameInfo::OnOpenEvent);
    c.field("OnCloseEvent", &GameEventBoardGameInfo::OnCloseEvent);
    c.property("Tickets", &GameEventBoardGameInfo::Tickets);
    c.method("AddTickets", &GameEventBoardGameInfo::AddTickets);
    c.property("RollPrice", &GameEventBoardGameInfo::RollPrice);
    // Scripts pay here without a Roll that would store the change afterwards, so this version has
    // to do it itself.
    c.method("Pay", +[](GameEventBoardGameInfo& event) {
        const bool isPaid = event.Pay();
        if (isPaid) event.AddTickets(0);  // stores the event and notifies its listeners
        return isPaid;
    });
    c.property("OfferInfo", &GameEventBoardGameInfo::offer_);
    c.property("FieldInfo",
               +[](GameEventBoardGameInfo& event) { return std::make_shared<FieldInfoStruct>(event.field_); });
    // Scripts get a copy of the targets, made anew for each read, so it doesn't depend on how long
    // the event lives.
    c.property("Weights", +[](GameEventBoardGameInfo& event) { return std::make_shared<Weights>(event.paces_); });
    // Only raises the event; the scene is left through Close.
    c.method("OnClickBack", +[](GameEventBoardGameInfo& event) { event.OnCloseEvent.Raise(event); });
    c.property("Match", +[](GameEventBoardGameInfo& event) {
        event.Table();  // lets the bots catch up
        return event.match_;
    });
    c.property("TileRewards", &GameEventBoardGameInfo::tileRewards_);
    c.property("TilePoints", &GameEventBoardGameInfo::tilePoints_);
    c.method("PostScore", &GameEventBoardGameInfo::PostScore);
    c.method("GetReward", &GameEventBoardGameInfo::GetReward);
}

}  // namespace Game::GameEvents
