// Live events that are played on the merge board are notified of what the player does there.
#include "game/merge_screen/events_on_board.h"

#include "engine/database/data_access.h"
#include "game/events/collect_rewards/game_event_collect_rewards_info.h"
#include "game/merge_screen/board_analytics.h"
#include "game/rewards/reward.h"
#include "tests/game/game_without_view.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// Records its calls.
struct Live final : GameEvents::IGameEventInfo {
    std::string name = "event";
    // This type is played on the merge board. The second test changes it to Standalone for an
    // event that is played elsewhere.
    GameEventType type = GameEventType::GrindInMainGame;
    // A log in the order of the calls, which the tests compare as a whole.
    std::string received;
    Events::TavroEvent<TimeSpan> ticks;

    const std::string& Name() const override { return name; }
    GameEventType Type() const override { return type; }
    GameEvents::EventState State() const override { return GameEvents::EventState::Started; }
    TimeSpan Duration() const override { return {}; }
    TimeSpan CurTime() const override { return {}; }
    void OnMainButtonClickAction() override {}
    Events::ITavroEvent<TimeSpan>& TimerUpdateEvent() override { return ticks; }
    void OnOrderFilled(const BaseTask&, const BoardEvents& taken) override {
        received += fmt::format("order of {}, ", taken.size());
    }
    // Accepts only Gave but records the others, too, so a test can tell an event that was refused
    // from one that never arrived.
    bool OnBoardEvent(const BoardEvent& event) override {
        received += event.item.Key + ", ";
        return event.what == BoardEvent::What::Gave;
    }
    bool MarksBoardItems() const override { return true; }
};

struct Manager final : GameEvents::IGameEventsManager {
    // Stands for both the registered and the active events. Tests replace it to let an event
    // disappear.
    Events all;
    Events RegisteredGameEvents() const override { return all; }
    Events ActiveEvents() const override { return all; }
    std::shared_ptr<GameEvents::IGameEventInfo> CurrentEventInfo() const override { return nullptr; }
    std::shared_ptr<GameEvents::IGameEventInfo> GetEvent(const std::string&) const override { return nullptr; }
};

GameDaySubTask Order(int gold) {
    auto reward = std::make_shared<Reward>("task");
    // Without gold the reward stays empty, which is different from a reward of 0 gold.
    if (gold > 0) reward->AddCurrency(CurrencyType::Gold, gold);
    return {"rabbit", 0, 0, true, false, reward, 7};
}

}  // namespace

TEST_CASE_FIXTURE(GameScripts, "an order's gold brings points, which grow slowly for large amounts") {
    std::vector<int> points;
    for (const int gold : {49, 50, 75, 100, 500, 1000, 0})
        points.push_back(GameEvents::GameEventCollectRewardsInfo::PointsFor(Order(gold)));
    // Up to 50, one gold brings one point. After that 25 more gold bring 5 points, the 400 from
    // 100 to 500 bring 15, and the next 500 only 10.
    CHECK(points == std::vector{49, 50, 55, 60, 75, 85, 0});
}

TEST_CASE_FIXTURE(BoardOnly,
                  "all events receive orders until they end, and those played on the board its other events") {
    const auto events = std::make_shared<Manager>();
    const auto live = std::make_shared<Live>(), elsewhere = std::make_shared<Live>();
    elsewhere->type = GameEventType::Standalone;
    events->all = {live, elsewhere};
    // The manager has to be registered before Follow, so that the events are found there.
    Container::Register<GameEvents::IGameEventsManager>(events);
    LuaApi script;
    EventsOnBoard onBoard{script};
    int wiped = 0;
    onBoard.OnMarksExpired.Add(onBoard, [&] { wiped++; });
    onBoard.Follow();

    const BoardItemState flower = *BoardItemState::Load(Open().Settings(), "aa2");
    onBoard.OnFillOrder(Order(1), {{.what = BoardEvent::What::Ordered, .item = flower}});
    CHECK(onBoard.OnBoardEvent({.what = BoardEvent::What::Gave, .item = flower}));
    // The answer comes from the live event, which refuses Moved but has still recorded it: hence
    // aa2 appears twice below.
    CHECK_FALSE(onBoard.OnBoardEvent({.what = BoardEvent::What::Moved, .item = flower}));
    CHECK(live->received == "order of 1, aa2, aa2, ");
    // The end is announced first, and then the event leaves the list. From here on it must receive
    // neither orders nor board events.
    live->OnFinish.Raise(*live, true);
    events->all = {elsewhere};
    onBoard.OnFillOrder(Order(10), {});
    onBoard.OnBoardEvent({.what = BoardEvent::What::Gave, .item = flower});
    CHECK(live->received == "order of 1, aa2, aa2, ");
    // The event played elsewhere got both orders, even the one filled after the other event's end,
    // but no board events.
    CHECK(elsewhere->received == "order of 1, order of 0, ");
    // Marks are wiped once, when the event that put them on items ends.
    CHECK(wiped == 1);
}

TEST_CASE("what a live event stores for a tap or a drop is part of the same transaction") {
    const GameWithoutView game;
    BoardSession& session = game.Session();
    int received = 0;
    // Stands in for a live event that saves its progress in answer to a move. An empty move is
    // stored but not counted.
    session.OnMove.Add(
        [&](const BoardEvents& move) { DataAccess::GlobalValueSet("tickets", received += !move.empty()); });
    const auto commits = [] { return DataRequesterLocal::Connection().Commits(); };
    const int before = commits();
    const std::vector<int> twins = session.GetBoard()->FindItems("aa1", ItemState::Free, 2);
    session.Drop(twins[0], twins[1]);
    // The move and the value of the handler share one commit. If the handler's write had its own
    // transaction, there would be two.
    CHECK(commits() == before + 1);
    session.Activate(session.GetBoard()->FindItems("ea1", ItemState::Free, 1)[0], UnixNow());
    CHECK(commits() == before + 2);
    // Shows that the handler really ran for both moves, without which the commit counts would
    // prove nothing.
    CHECK(received == 2);
}

TEST_CASE_FIXTURE(BoardAndPlayer, "analytics receive what boxes of one chain contain") {
    Board board(resources.Settings());
    const auto reported = [&](const std::string& chain) {
        // The cell holds what came out of the box, while the event carries the box itself.
        board[1].Item = *BoardItemState::Load(board.Settings(), "aa3");
        BoardItemState box = *BoardItemState::Load(board.Settings(), "bB1");
        // Only the chain is exchanged, so the two reports differ in nothing but the chain.
        box.Type = chain;
        MergeGames::Analytics::ReportBoardEvent(board, {BoardEvent::What::Spawned, 1, 0, box});
        return Analytics();
    };
    // Reading the analytics also empties them, so this drops what was reported before the test's
    // own events.
    Analytics();
    // The report names the content, aa3, and not the box.
    CHECK(reported("bI") == "mg_item_spawn aa3; ");
    CHECK(reported("bB").empty());
}
