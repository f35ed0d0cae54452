// The picnic: which numbers come up, what a roll stores, how a run ends, whatever happens in between, and how the
// player compares with bots. PONDRA_TELL=1 prints the ranks.
#include "engine/core/app_main.h"
#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "engine/scenes/scenes_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/analytics/player_activity.h"
#include "game/economy/player_game.h"
#include "game/events/board_game/board_game_event.h"
#include "game/events/board_game/board_game_screen.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/shop/delivery.h"
#include "platform/ui/controls.h"
#include "tests/game/full_game.h"
#include "tests/game/gardener.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::GameEvents;

namespace {

// Returns how often each number comes up in a thousand rolls, to the nearest fifty.
std::vector<int> Shares(const std::vector<BoardField>& ring, const BoardState& state, const PayoutPaces& paces) {
    // Rounding to twentieths and scaling by fifty hides the noise of the sample: a sixth is about
    // 3333 of 20000, which gives 3.33, then 3, then 150. The six shares therefore needn't add up
    // to 1000.
    constexpr int rolls = 20000;
    std::vector<int> counts(6);
    for (int i = 0; i < rolls; i++) counts[ChooseRoll(ring, state, paces) - 1]++;
    for (int& count : counts) count = static_cast<int>(std::lround(count * 20.0 / rolls)) * 50;
    return counts;
}

// The bonus comes on top of the points of one of eight fields. From field 0 the die reaches fields
// 1 to 6, so a bonus at 3 belongs to a throw of 3, whose share has index 2, while a bonus at 0 is
// out of reach.
std::vector<BoardField> Ring(int bonusAt) {
    std::vector<BoardField> ring(8, {.points = 10});
    ring[bonusAt].bonus = BonusType::FreeRoll;
    return ring;
}

}  // namespace

TEST_CASE("the die favours what is overdue, and avoids what came too often") {
    TheEnvironment().random.Seed(1);
    // A pace of {1, 10} stands for one free roll in ten rolls. The checks compare it with what the
    // state says was paid: none in 4 rolls favours the throw of 3, one in 5 rules it out, and one
    // in 20 forces it.
    const PayoutPaces paces{{BonusType::FreeRoll, {1, 10}}};
    CHECK(Shares(Ring(0), {}, {}) == std::vector{150, 150, 150, 150, 150, 150});  // a sixth each
    CHECK(Shares(Ring(3), {.rollsCounter = 4}, paces) == std::vector{100, 100, 400, 100, 100, 100});
    const auto after = [&](int rolls) {
        return Shares(Ring(3), {.rollsCounter = rolls, .store = {{BonusType::FreeRoll, 1}}}, paces)[2];
    };
    CHECK(after(5) == 0);      // twice as often as it should
    CHECK(after(20) == 1000);  // half as often
    CHECK(Shares(Ring(3), {.rollsCounter = 50, .store = {{BonusType::FreeRoll, 1}}},
                 {{BonusType::FreeRoll, {0, 10}}})[2] == 0);  // once is enough
    // A pace over zero rolls has no effect: the throw keeps its plain sixth, although no free roll
    // has been paid yet.
    CHECK(Shares(Ring(3), {.rollsCounter = 4}, {{BonusType::FreeRoll, {1, 0}}})[2] == 150);
}

TEST_CASE("a boost doubles the next points or prize, and nothing else uses it up") {
    DescribeProgram();
    const auto diamonds = std::make_shared<SingleReward>();
    diamonds->AddCurrency(CurrencyType::Diamonds, 3);
    struct Case {
        BoardState before;
        BoardField field;
        int points, diamonds;
        bool isBoosted, isNextFree;
    };
    // Each row holds the state before, the field, and then the expected points, diamonds, boost
    // and free roll. A boost turns 20 points into 40 or 3 diamonds into 6 and is spent by that; on
    // a bonus or an empty field it stays.
    const Case cases[] = {
        {{}, {.points = 20}, 20, 0, false, false},
        {{}, {.reward = diamonds}, 0, 3, false, false},
        {{}, {.bonus = BonusType::RewardBoost}, 0, 0, true, false},
        {{.boost = true}, {.points = 20}, 40, 0, false, false},
        {{.boost = true}, {.reward = diamonds}, 0, 6, false, false},
        {{.boost = true}, {.bonus = BonusType::FreeRoll}, 0, 0, true, true},
        {{.boost = true}, {}, 0, 0, true, false},
    };
    for (const Case& each : cases) {
        CAPTURE(&each - cases);
        BoardState state = each.before;
        // All twelve fields are equal, so the outcome doesn't depend on the die. One throw can't
        // get round the ring, so the position, which starts at 0, must equal the number thrown.
        const BoardThrow thrown = state.Roll(std::vector<BoardField>(12, each.field), {});
        CHECK(state.pos == thrown.value);
        CHECK(thrown.points == each.points);
        CHECK((thrown.reward ? thrown.reward->GetItem<RewardItemCurrency>()->Value.Value : 0) == each.diamonds);
        // The store counts what was paid after doubling, so the boosted case has 6 here, not 3. A
        // kind that was never paid reads as 0.
        CHECK(state.store[CurrencyType::Diamonds] == each.diamonds);
        CHECK(state.boost == each.isBoosted);
        CHECK(state.freeroll == each.isNextFree);
    }
}

TEST_CASE("a run's state is stored by name, and names unknown to this version are dropped") {
    DescribeProgram();
    BoardState state{.pos = 7, .boost = true, .freeroll = true, .rollsCounter = 9, .offerPurchased = true};
    // Enum values are written as the full name of their type, a colon and the name of the value; a
    // plain string is written as it is. Since no enum numbers are stored, renumbering an enum
    // leaves saved runs readable, but renaming a value doesn't.
    state.store = {{CurrencyType::Diamonds, 5}, {BonusType::FreeRoll, 1}, {"rose", 2}};
    const std::string text = state.ToJson();
    CHECK(text == R"({"p":7,"b":true,"fr":true,"rc":9,"op":true,"store":{"rose":2,"Game.CurrencyType:Diamonds":5,)"
                  R"("Game.GameEvents.BonusType:FreeRoll":1}})");
    CHECK(BoardState::FromJson(text).ToJson() == text);
    const Errors errors;
    // An unknown type, an unknown value of a known type and a lone colon are dropped with one
    // logged error apiece, hence the three lines. The name without a colon is kept. The text has
    // no position, so that falls back to 0.
    const BoardState other =
        BoardState::FromJson(R"({"store":{"Game.Old:Rose":1,"Game.CurrencyType:Shells":1,":":1,"a":1}})");
    CHECK(other.store == std::map<PayoutKind, int>{{"a", 1}});
    CHECK(other.FieldIndex() == 0);
    CHECK(errors.lines.size() == 3);
}

namespace {

// Picnic lists this base before FullGame. Bases are built in that order, so the remote setting is
// in place before the game starts; swapping them would set it too late.
struct SwitchedOn {
    SwitchedOn() { TheEnvironment().remote["event_boardgame"] = R"({"active":1})"; }
};

struct Picnic : SwitchedOn, FullGame {
    std::shared_ptr<GameEventBoardGameInfo> event =
        Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventBoardGameInfo>();

    // Starts at midnight, since bots only play at certain hours.
    explicit Picnic(uint64_t seed = 1) {
        REQUIRE(event);
        const DateTime now = TheEnvironment().UtcNow();
        // Moves on by what is left of the day, which is nine hours at 15:00. The seed is set after
        // that, so random numbers drawn during startup or the jump don't affect the run.
        TheEnvironment().Advance(now.Date() + TimeSpan::Days(1) - now);
        TheEnvironment().random.Seed(seed);
        event->Start();
    }
    ~Picnic() { event = nullptr; }
    // Returns a ring of equal fields.
    std::vector<BoardField> RingOf(const std::string& name) const {
        return std::vector<BoardField>(12, event->FieldWith(name));
    }
    // With BonusType::Undefined this gives a ring of empty fields, which pay nothing.
    static std::vector<BoardField> RingOf(BonusType bonus) { return std::vector<BoardField>(12, {.bonus = bonus}); }
    int64_t Score() const { return event->Table().CurrentPlayer->Score; }
    // Static, so that a test which builds its own FullGame can use it without a Picnic.
    static int64_t Diamonds() { return Container::Get<IPlayerGame>()->GetCurrencyValue(CurrencyType::Diamonds); }
    // Takes fractions and negative values: 3.1 days are 267840 seconds, and -10 sets the clock
    // back. The wait then lets the game run on at the new time.
    void Sleep(double days) {
        TheEnvironment().Advance(TimeSpan::Seconds(days * 86400));
        Wait(0.2);
    }
};

}  // namespace

// A run starts with 240 tickets and a paid roll costs 30, which is enough for eight. Two rolls
// below are free because the roll before them hit a free-roll field, so ten succeed. The eleventh
// is refused and isn't counted.
TEST_CASE_FIXTURE(Picnic, "a roll takes tickets, moves and pays at once") {
    CHECK(event->Tickets() == 240);
    const auto thrown = event->Roll(RingOf("points_2"));
    REQUIRE(thrown);
    CHECK(event->Run().FieldIndex() == thrown->value);
    CHECK(event->Tickets() == 210);
    CHECK(Score() == 20);

    event->Roll(RingOf(BonusType::RewardBoost));
    event->Roll(RingOf(BonusType::FreeRoll));  // doesn't use up the doubling, and neither does an empty field
    event->Roll(RingOf(BonusType::Undefined));
    event->Roll(RingOf(BonusType::FreeRoll));
    CHECK(event->Tickets() == 120);
    // This roll is free and also spends the doubling that was won four rolls earlier, so a field
    // worth 20 pays 40. The next one pays 20 again and costs 30 tickets.
    CHECK(event->Roll(RingOf("points_2"))->points == 40);
    CHECK(event->Tickets() == 120);
    CHECK(event->Roll(RingOf("points_2"))->points == 20);
    const int64_t diamonds = Diamonds();
    event->Roll(RingOf("diamonds"));
    CHECK(Diamonds() == diamonds + 1);
    // The last two paid rolls have brought the tickets from 120 to 60, which leaves exactly two
    // more.
    for (int i = 0; i < 2; i++) CHECK(event->Roll(RingOf("points_1")));
    CHECK_FALSE(event->Roll(RingOf("points_1")));
    CHECK(event->Tickets() == 0);
    CHECK(event->Run().rollsCounter == 10);
}

TEST_CASE_FIXTURE(Picnic, "each tap on the merge board that costs energy brings a ticket") {
    const auto settings = Container::Get<MergeGames::IMergeGameResourceManager>()->Settings();
    using What = MergeGames::BoardEvent::What;
    // Three events raise the 240 tickets by only one: moving an item doesn't count, and neither
    // does every item that gives something. The first pair is spelled out so that the compiler can
    // deduce the type of the list.
    for (const auto& [what, giver] : {std::pair(What::Gave, "ea1"), {What::Gave, "bA1"}, {What::Moved, "ea1"}})
        event->OnBoardEvent({.what = what, .item = *MergeGames::BoardItemState::Load(*settings, giver)});
    CHECK(event->Tickets() == 241);
}

TEST_CASE_FIXTURE(Picnic, "the score rises as the carrots arrive, even if the player rolls again at once") {
    event->AddTickets(3000);
    event->SwitchToBoardGame();
    Wait(5);
    const auto scene = Container::Get<IScenesManager>()->CurSceneObject();
    const auto& screen = dynamic_cast<const BoardGameMainScreen&>(*scene);
    const auto* score = app::FindVisible("scoreText")->Get<Text>();
    std::string landed = score->GetText();
    // Rolls whenever the screen is at rest, noting the score shown at that moment. The loop ends
    // early only if the score changes while animations still run. A roll without points just leads
    // to the next click, and the extra tickets keep the rolls from running out.
    for (int i = 0; i < 600 && (!screen.HasAnimations() || score->GetText() == landed); i++) {
        if (!screen.HasAnimations()) {
            landed = score->GetText();
            app::FindVisible("btnRoll")->Get<Button>()->Click();
        }
        Wait(0.1);
    }
    CHECK(score->GetText() != landed);
}

TEST_CASE_FIXTURE(Picnic, "the start gives nothing, so a tap on it does nothing") {
    event->SwitchToBoardGame();
    Wait(5);
    const Object& screen = Container::Get<IScenesManager>()->CurSceneObject()->Host();
    // Created after the screen has opened, so that only errors from the tap count.
    const Errors errors;
    screen.GetInChildren<TileStart>()->Host().Get<BoardGameTile>()->ShowInfo();
    CHECK(errors.lines == std::vector<std::string>());
    CHECK_FALSE(app::FindVisible("Win1BtnDlg"));
}

TEST_CASE_FIXTURE(Picnic, "a window that opens while the rabbit walks can be closed") {
    Container::Get<IPlayerGame>()->SetName("Ann");
    event->SwitchToBoardGame();
    Wait(5);
    app::FindVisible("btnRoll")->Get<Button>()->Click();
    const Ref<Object> rabbit = app::FindVisible("tokenRt");
    REQUIRE(rabbit);
    const Vector2 start = rabbit->ToWorld({});
    // Waits in small steps for the rabbit's first movement, for 6 seconds at most, so that the
    // window opens in the middle of the walk.
    for (int i = 0; i < 600 && rabbit->ToWorld({}) == start; i++) Wait(0.01);
    const auto windows = Container::Get<IWindowsManager>();
    windows->OpenWindow("Win1BtnDlg", {"Thank you"});
    Wait(3);
    CHECK(ThePointers().IsEnabled());
    TheInput().PressKey(Key::Escape);
    Wait(1);
    CHECK_FALSE(windows->IsModalWindowOpened());
}

TEST_CASE_FIXTURE(Picnic, "a run ends once, and its prize waits until it is claimed") {
    // Eight rolls at 30 tickets use up all 240, and at 50 points each they make the 400 expected
    // below.
    for (int i = 0; i < 8; i++) event->Roll(RingOf("points_4"));
    Sleep(3.1);
    CHECK(event->State() == EventState::Inactive);
    CHECK(event->IsCompletedLastTime());
    const auto result = event->LastResult();
    REQUIRE(result);
    CHECK(result->score == 400);
    CHECK_FALSE(event->Roll(RingOf("points_4")));
    Sleep(5);
    CHECK_FALSE(event->IsAvailable());  // the next run has to wait

    const int64_t before = Diamonds();
    // Claiming is what frees the next run: five days of waiting didn't, but right after this call
    // the event is available. The second call must return false, or the prize would be paid twice.
    CHECK(event->TakeResult());
    CHECK_FALSE(event->TakeResult());
    CHECK(Diamonds() > before);
    CHECK(event->IsAvailable());
}

TEST_CASE_FIXTURE(Picnic, "setting the clock back doesn't keep the bots from playing") {
    event->Roll(RingOf("points_2"));
    // After this and three steps of 1.01 days the clock is still almost seven days behind the
    // start, yet the run has to be over. A score of 20 ranks below tenth only if the bots have
    // played meanwhile.
    Sleep(-10);
    for (int day = 0; day < 3; day++) Sleep(1.01);
    REQUIRE(event->LastResult());
    CHECK(event->LastResult()->rank > 10);
}

TEST_CASE("a player who only closes the invitation still gets the prize for their rank") {
    const SwitchedOn settings;
    FullGame game("WinBoardGameJoin");
    game.Wait(1);
    // Closing the window starts the run all the same, so a player who never rolls still ends with
    // a result, a score of 0 and a rank.
    app::FindVisible("WinBoardGameJoin/btnClose")->Get<Button>()->Click();
    game.Wait(1);
    const auto event = Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventBoardGameInfo>();
    CHECK(event->State() == EventState::Started);
    TheEnvironment().Advance(TimeSpan::Days(3));
    game.Wait(1);
    const auto result = event->LastResult();
    REQUIRE(result);
    CHECK(result->score == 0);
    CHECK(event->GetReward(result->rank) != event->GetReward(1));
    const int64_t before = Picnic::Diamonds();
    CHECK(event->TakeResult());
    CHECK(Picnic::Diamonds() > before);
    // Reads the stored row right after the claim, with no wait in between, so the claim itself has
    // to save the event.
    const auto stored =
        DataRequesterLocal::Connection().Read<std::string>(QueriesHolder::GetQuery("GameEventGetData", event->Name()));
    CHECK((*stored)->contains(R"("_result":{})"));  // the prize can't be claimed again after a restart
}

TEST_CASE_FIXTURE(Picnic, "bought tickets are added at once, or to the next run if none is on") {
    const auto pay = [](const char* id, const Reward* stored = nullptr) {
        Container::Get<IDelivery>()->Deliver({id, "dice_tickets.1_99", ""}, stored);
    };
    const int64_t diamonds = Diamonds();
    pay("a");
    // The same purchase delivered again must change nothing: 240 + 600 makes 840 tickets, and the
    // 40 diamonds come once.
    pay("a");
    // The restart replaces the game's objects, so the old event is let go first and the new one
    // fetched afterwards.
    event = nullptr;
    app->Restart();
    Wait(1);
    event = Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventBoardGameInfo>();
    CHECK(event->Tickets() == 840);
    CHECK(Diamonds() == diamonds + 40);  // the offer's reward, although no attempt was stored
    CHECK(event->Run().offerPurchased);
    // Unlike a run whose time is up, a stopped one leaves no result to claim. With no run on, the
    // tickets of the next purchase have to be kept.
    event->Stop();
    CHECK_FALSE(event->LastResult());
    pay("b", event->OfferInfo().reward.get());
    CHECK(Diamonds() == diamonds + 80);
    event->Activate();
    // The run is offered but not started, so these tickets are kept too, and they survive the stop
    // that follows.
    pay("c");
    event->Stop();  // the run was only offered
    event->Activate();
    CHECK(event->Start());
    // Purchases b and c both arrive here, 1440 tickets in all. They don't mark the offer as
    // purchased in this run, and the run after it starts with 240 again, since kept tickets are
    // handed out once.
    CHECK(event->Tickets() == 240 + 2 * 600);
    CHECK_FALSE(event->Run().offerPurchased);
    event->Stop();
    event->Activate();
    CHECK(event->Start());
    CHECK(event->Tickets() == 240);
}

// Older versions also kept what was paid for during a run, to add it to the next one.
TEST_CASE_FIXTURE(Picnic, "tickets that an older version has kept during a run aren't added to the next one") {
    // Puts the old key straight into the stored data. The restart makes the game read it, and
    // neither the current run nor the next may gain the 600.
    DataRequesterLocal::ExecuteQuery("UPDATE game_events SET data=json_set(data, '$._bought', 600)");
    event = nullptr;
    app->Restart();
    Wait(1);
    event = Container::Get<IGameEventsManager>()->GetActiveEvent<GameEventBoardGameInfo>();
    CHECK(event->Tickets() == 240);
    event->Stop();
    event->Activate();
    CHECK(event->Start());
    CHECK(event->Tickets() == 240);
}

namespace {

// Taps on the visits of the last three days, by the hour since the first of these days.
struct Visit {
    // Hours run on across days: a visit at 8 on the second day has hour 32.
    double hour, minutes;
    int taps;
};
std::vector<Visit> VisitsOf(const Habits& habits) {
    TheEnvironment().random.Seed(1);
    TheEnvironment().scriptSeeds.Seed(1);
    constexpr int days = 6, shown = 3;
    Gardener gardener(1, habits);
    gardener.Play(days);
    std::vector<Visit> visits;
    const auto& all = gardener.GetDiary().visits;
    const size_t each = habits.visits.size();
    // Relies on the diary holding one entry per planned visit, in order. With two visits a day the
    // loop starts at index 6 of 12; 6 / 2 - 3 makes that day 0, and index 8 is day 1.
    for (size_t i = all.size() - shown * each; i < all.size(); i++) {
        const double day = static_cast<double>(i / each) - (days - shown);
        visits.push_back({24 * day + habits.visits[i % each].hour, all[i].minutes, all[i].taps});
    }
    return visits;
}

// Returns the player's rank after each visit. All tickets that the taps have brought are rolled for.
std::vector<int> RanksOf(const std::vector<Visit>& visits, uint64_t seed) {
    Picnic picnic(seed);
    const char* const names[] = {"start",    "points_1", "gold",     "points_2", "points_1", "free",
                                 "points_3", "flower",   "points_1", "points_2", "double",   "points_2",
                                 "energy",   "points_1", "parcel",   "points_3", "free",     "points_4",
                                 "diamonds", "points_1", "double",   "points_2", "points_3", "gift"};
    std::vector<BoardField> ring;
    // A std::string rather than a pointer, so that the comparisons below look at the text. The
    // start, free and double fields are built here, and the others come from the event's own
    // settings.
    for (const std::string name : names) {
        const BonusType bonus = name == "free"     ? BonusType::FreeRoll
                                : name == "double" ? BonusType::RewardBoost
                                                   : BonusType::Undefined;
        ring.push_back(bonus != BonusType::Undefined || name == "start" ? BoardField{.bonus = bonus}
                                                                        : picnic.event->FieldWith(name));
    }
    std::vector<int> ranks;
    double hour = 0;
    auto& focus = Container::Get<IAppMain>()->OnApplicationFocusEvent();
    for (const Visit& visit : visits) {
        focus.Invoke(false);
        // Sleeps from the end of the last visit to the start of this one, while exchange stores
        // the end of this one. After a six-minute visit at 8, hour is 8.1, so a visit at 20.5
        // follows 12.4 hours later.
        picnic.Sleep((visit.hour - std::exchange(hour, visit.hour + visit.minutes / 60)) / 24);
        focus.Invoke(true);
        picnic.Sleep(visit.minutes / 1440);
        picnic.event->AddTickets(visit.taps);
        Container::Get<IPlayerActivityInspector>()->ReportTaskComplete({{1, visit.taps}});
        // Rolls until one is refused. Fewer than 30 tickets may be left, and they count towards
        // the next visit.
        while (picnic.event->Roll(ring)) {
        }
        const auto table = picnic.event->Table();
        ranks.push_back(table.CurrentPlayer->Rank);
        if (!std::getenv("PONDRA_TELL")) continue;
        fmt::print("{:5.1f} h {:4} taps {:5} points {:2} of {:2}; best {}\n", visit.hour, visit.taps,
                   table.CurrentPlayer->Score, ranks.back(), table.Items.size(), table.Items[0].Score);
    }
    return ranks;
}

}  // namespace

TEST_CASE("over three days a keen player finishes among the first in the picnic, a casual one in the middle") {
    const Habits careless{{{8, 6}, {20.5, 8}}, 1.25, 0.5};
    const Habits keen{{{7.5, 20}, {10.5, 15}, {12.25, 30}, {16, 15}, {18, 30}, {20, 30}, {21.5, 30}}, 1, 0.85, 1};
    for (const bool isKeen : {false, true}) {
        // The taps are worked out once per player, so the seven seeds vary only the picnic.
        const auto visits = VisitsOf(isKeen ? keen : careless);
        std::vector<int> ends;
        int runsUpAndDown = 0;
        for (uint64_t seed = 1; seed <= 7; seed++) {
            const auto ranks = RanksOf(visits, seed);
            // A higher number is a worse rank, so ascending ranks mean that the player never
            // climbed. Ranks such as 9, 6, 8 are sorted neither way and count as up and down; at
            // least two runs of seven must do so.
            const bool onlyFalls = std::ranges::is_sorted(ranks);
            runsUpAndDown += !onlyFalls && !std::ranges::is_sorted(ranks, std::greater());
            ends.push_back(ranks.back());
        }
        CHECK(runsUpAndDown >= 2);
        std::ranges::sort(ends);
        // The fourth of seven sorted ranks, so a single lucky or unlucky run can't decide the
        // test.
        const int middle = ends[ends.size() / 2];
        CAPTURE(fmt::format("{}", fmt::join(ends, " ")));
        if (isKeen)
            CHECK(middle <= 4);
        else
            CHECK((middle >= 7 && middle <= 14));
    }
}
