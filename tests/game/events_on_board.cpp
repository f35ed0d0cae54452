// Live events that are played on the board get their share of what the player does there.
#include "game/merge_screen/events_on_board.h"

#include "game/rewards/reward.h"
#include "game/tournaments/tournaments.h"
#include "tests/game/real_game.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// Writes down what it is given.
template <class Kind>
struct Live : Kind {
    std::string name = "event";
    // Decides whether the board counts for this event: GrindInMainGame does, while the last test
    // sets Standalone to be left out.
    GameEventType type = GameEventType::GrindInMainGame;
    // Holds the amounts in the order of the calls. The tests compare the whole list, so a
    // superfluous call fails as well as a wrong amount.
    std::vector<int> given;
    const std::string& Name() const override { return name; }
    GameEventType Type() const override { return type; }
};
struct LiveRewards final : Live<IGameEventCollectRewardsInfo> {
    void AddValue(int value) override { given.push_back(value); }
};
struct LiveBank final : Live<IGameEventPiggyBankInfo> {
    void AddValue(int value) override { given.push_back(value); }
};
struct LiveBoardGame final : Live<IGameEventBoardGameInfo> {
    void AddTickets(int count) override { given.push_back(count); }
};
// The score goes to the object returned by GameEventTournament(), so this type implements both
// interfaces and returns itself.
struct LiveTournament final : Live<IGameEventMergeTournamentInfo>, IGameEventTournamentBase {
    IGameEventTournamentBase& GameEventTournament() override { return *this; }
    void PostScore(int64_t score) override { given.push_back(static_cast<int>(score)); }
};

// Only the list of active events has an answer. The lookups by name or type find nothing, so the
// code under test has to get its events from the list or from OnEventActivate.
struct Manager final : IGameEventsManager {
    std::vector<std::shared_ptr<IGameEventInfo>> all;
    std::vector<std::shared_ptr<IGameEventInfo>> ActiveEvents() const override { return all; }
    std::shared_ptr<IGameEventInfo> GetEvent(const std::string&) const override { return nullptr; }
    std::shared_ptr<IGameEventInfo> GetEvent(GameEventType) const override { return nullptr; }
    std::shared_ptr<IGameEventInfo> GetActiveEvent(const std::string&) const override { return nullptr; }
    std::shared_ptr<IGameEventInfo> GetActiveEvent(GameEventType) const override { return nullptr; }
};

struct LiveGame : RealGame {
    std::shared_ptr<LiveRewards> rewards = std::make_shared<LiveRewards>();
    std::shared_ptr<LiveBank> bank = std::make_shared<LiveBank>();
    std::shared_ptr<LiveBoardGame> boardGame = std::make_shared<LiveBoardGame>();
    std::shared_ptr<LiveTournament> tournament = std::make_shared<LiveTournament>();
    std::shared_ptr<Manager> events = std::make_shared<Manager>();
    LuaApi script;
    EventsOnBoard onBoard{script};
    Board board = Open();
    // Built from the board, so it has to be declared after it.
    BoardMoves moves{board, storage, story};

    LiveGame() {
        events->all = {rewards, bank, boardGame, tournament};
        DeduzUrazod::Container::Register<IGameEventsManager>(events);
        moves.OnEvent.Add(onBoard, [this](const BoardEvent& event) { onBoard.Hear(event); });
        // Comes last, since the manager has to be registered and its list filled before the active
        // events can be followed.
        onBoard.Follow();
    }
    // Without gold the reward stays empty. The final 7 is the share that the bank is expected to
    // receive for the order.
    static GameDaySubTask Order(int gold) {
        auto reward = std::make_shared<Reward>("task");
        if (gold > 0) reward->AddCurrency(CurrencyType::Gold, gold);
        return {"rabbit", 0, 0, true, false, reward, 7};
    }
    int Put(const std::string& key) {
        // at(0) throws if the board has no free cell, so a full board fails the test at once.
        const int cell = board.GetFreeRandomCells(1).at(0);
        board[cell].Item = *BoardItemState::Load(board.Settings(), key);
        return cell;
    }
};

}  // namespace

TEST_CASE_FIXTURE(LiveGame, "an order's gold brings points, ever less for much, and its share goes into the bank") {
    // Up to 50 gold each piece is a point; then 75 gives 55, 100 gives 60, 500 gives 75 and 1000
    // gives 85. The order without gold adds no entry for the points, hence six values for seven
    // orders, but the bank gets its 7 each time.
    for (const int gold : {49, 50, 75, 100, 500, 1000, 0}) onBoard.OnFillOrder(Order(gold), {});
    CHECK(rewards->given == std::vector{49, 50, 55, 60, 75, 85});
    CHECK(bank->given == std::vector(7, 7));
}

TEST_CASE_FIXTURE(LiveGame,
                  "paid taps bring tickets; marked items bring their score when a guest has them or they are cut") {
    moves.Activate(Put("ea1"), 1'700'000'000);
    moves.Activate(Put("eh1"), 1'700'000'000);  // gives for nothing
    // One entry after two activations: the item that gives for nothing brought no ticket, not even
    // an entry of 0.
    CHECK(boardGame->given == std::vector{1});
    const int cut = Put("aa3");
    board[cut].Item.SetMergeTournamentReward(5);
    // Dropping this item on the marked one cuts it, which posts the 5 that the marked item
    // carried.
    moves.Drop(Put("sA1"), cut);
    BoardItemState given = *BoardItemState::Load(board.Settings(), "aa2");
    given.SetMergeTournamentReward(8);
    // The score of a delivered item comes from the events passed along with the order, so no item
    // has to lie on the board.
    onBoard.OnFillOrder(Order(1), {{.what = BoardEvent::What::Ordered, .item = given}});
    CHECK(tournament->given == std::vector{5, 8});
}

TEST_CASE_FIXTURE(LiveGame, "an event counts until it is over, and only when it is played here") {
    int over = 0;
    onBoard.OnTournamentOver.Add(onBoard, [&] { over++; });
    LiveRewards elsewhere;
    // Has to be set before the event is announced in the next line, since the type decides whether
    // it is followed.
    elsewhere.type = GameEventType::Standalone;
    events->OnEventActivate.Raise(elsewhere);
    for (const auto& event : events->all) event->OnFinish.Raise(*event, true);
    onBoard.OnFillOrder(Order(10), {});
    CHECK((rewards->given.empty() && bank->given.empty() && elsewhere.given.empty()));
    // All four events finished, but only the tournament's end is passed on.
    CHECK(over == 1);
}
