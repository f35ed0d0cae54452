// Bots: their hours, points and leaderboard, and how they keep pace with the player.
#include "engine/core/container.h"
#include "engine/time/session_manager.h"
#include "game/analytics/player_activity_inspector.h"
#include "game/bots/local_match_db_access.h"
#include "game/bots/match_kinds.h"
#include "game/economy/ltv_helper.h"
#include "platform/lua/state.h"
#include "platform/types/json.h"
#include "tests/game/bots/closed_shop.h"
#include "tests/game/full_game.h"
#include "tests/game/player_services.h"
#include "tests/game/running_app.h"
#include "tests/logged.h"

using namespace Game;

namespace {

// Checks how long bots play, what they make of that time, how they rank and how their factors
// follow the player. Stored() builds a bot with known sessions, so its minutes can be counted by
// hand. The tests of whole matches mostly share the Matches fixture: Initialize() writes a match's
// rows to the database, and Let() moves the time and makes the match count what the bots did
// meanwhile. Where a test changes rows, it does so before it reads the match from JSON, because
// that is when the match takes them over.
constexpr BotPace tickets{"et", "pts", 1.8f, 4, true};
const DateTime midnight = DateTime::Of(2024, 5, 1);

// Makes a bot whose five-minute sessions ("sd") start at the given minutes of the day ("sl"). Time
// up to countedTo ("pt", in ticks) counts as used already. The bot needs two seconds for a unit
// ("et") and has four units left over ("pts"), which the sums below include.
MatchBot Stored(const char* sessions, DateTime countedTo) {
    return {tickets,
            Json::Parse(fmt::format(R"({{"ss":3,"sd":5,"sl":{},"pt":{},"et":2,"pts":4}})", sessions, countedTo.ticks))};
}

}  // namespace

TEST_CASE("bots only play in their own hours") {
    const auto played = [](DateTime from, DateTime to) {
        return Stored("[420,898,1375]", from).UpdatePlayTime(to).TotalSeconds() / 60;
    };
    const auto at = [](int hour, int minute) { return midnight + TimeSpan::Minutes(60 * hour + minute); };
    CHECK(played(midnight, at(6, 59)) == 0);
    CHECK(played(at(7, 2), at(12, 0)) == 3);
    // 7:05 is the end of the first session, which adds nothing more. Of the second, which starts
    // at minute 898, or 14:58, two minutes count.
    CHECK(played(at(7, 5), at(15, 0)) == 2);
    // A clock that was set back gives no time rather than a negative one.
    CHECK(played(at(9, 0), at(8, 0)) == 0);
    // Nine days hold 9 * 3 * 5 = 135 minutes wherever they begin, even within a session, as at
    // 7:01 and 15:01.
    for (const int hour : {0, 7, 15, 23}) CHECK(played(at(hour, 1), at(hour, 1) + TimeSpan::Days(9)) == 135);
}

TEST_CASE("what a bot has made adds up until it is used, even after being stored") {
    MatchBot bot = Stored("[420,898,1375]", midnight);
    // By noon one session is over: 300 seconds / 2 + 4 = 154. By midnight all three are: 900 / 2 +
    // 4 = 454, so asking at noon used up nothing.
    CHECK(bot.UnitsMade(midnight + TimeSpan::Hours(12)) == 154);
    CHECK(bot.UnitsMade(midnight + TimeSpan::Hours(24)) == 454);
    // The second argument is what remains after the use. It may be negative: -3.4 is kept and
    // reads as -3.
    bot.RegisterUse(midnight + TimeSpan::Hours(24), -3.4);
    const MatchBot same(tickets, bot.ToJson());
    CHECK(same.Joined());
    CHECK(same.UnitsMade(midnight + TimeSpan::Hours(24)) == -3);
    CHECK(same.ToJson() == bot.ToJson());
}

TEST_CASE("a bot's sessions fit into one day") {
    for (int i = 0; i < 1000; i++) {
        const Json bot = MatchBot(tickets, midnight).ToJson();
        const auto starts = bot["sl"].To<std::vector<int>>();
        const int minutes = bot["sd"].To<int>();
        REQUIRE(std::ssize(starts) == bot["ss"].To<int>());
        REQUIRE((starts.size() >= 1 && starts.size() <= 4 && minutes >= 3 && minutes <= 13));
        REQUIRE(starts.back() + minutes <= 23 * 60);
        // With several sessions, first start and last end are exactly 16 hours apart, as in
        // Stored() above, where 420 + 960 = 1375 + 5.
        if (starts.size() > 1) REQUIRE(starts.back() + minutes == starts.front() + 16 * 60);
    }
}

namespace {

// Registers the services before a test makes its match. Let() and CheckHugeFactor() are static, so
// that a test without this fixture can use them too.
struct Matches : BoardAndPlayer {
    std::shared_ptr<RunningApp> app = std::make_shared<RunningApp>();

    Matches() {
        TheEnvironment().StepClock(true);
        Container::Register<IAppMain>(app);
        Container::Register<IPlayerActivityInspector>(Make<PlayerActivityInspector>());
        Container::Register<IBankManager>(std::make_shared<ClosedShop>());
        Container::Register<ILtvHelper>(std::make_shared<LtvHelper>());
    }

    static std::shared_ptr<BGMatchLocal> Picnic() {
        auto match = std::make_shared<BGMatchLocal>();
        match->SetFieldInfo({30, 24, {{10, 5}, {20, 4}, {30, 3}, {50, 1}}});
        return match;
    }
    // The time has to move before the update, since bots score for the time that has passed since
    // the last one. An update after no time at all must succeed as well.
    static void Let(MatchLocalAbstract& match, TimeSpan play) {
        TheEnvironment().Advance(play);
        REQUIRE(match.UpdateLocalScores(TheEnvironment().UtcNow()));
    }
    // Scripts can steer the bots. Those that would score forever stop.
    static void CheckHugeFactor(const std::shared_ptr<MatchLocalAbstract>& match) {
        const int64_t best = match->GetLeaderboard().Items[0].Score;
        LuaState script("bots");
        script.Set("match", match);
        script.Run("for _, bot in each(match.Leaderboard.LocalPlayers) do bot:SetFactor(1e300) end", "steer");
        // Bots have at least one session a day, so any that still scored with this factor would
        // have raised the best score by now.
        Let(*match, TimeSpan::Days(1));
        CHECK(match->GetLeaderboard().Items[0].Score == best);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Matches, "a leaderboard begins with the player alone, and bots join within hours") {
    // The rows that follow have larger ids.
    DataRequesterLocal::ExecuteQuery("INSERT INTO local_match_players VALUES(5000000000, 0, '')");
    // The id inserted above is larger than 4294967295, so the rows of this match need 64-bit ids
    // all the way.
    const auto match = Picnic();
    match->Initialize(TheEnvironment().UtcNow());
    CHECK(LocalMatchDbAccess::GetPlayers("event_boardgame").size() == 20);
    CHECK(match->GetLeaderboard().Items.size() == 1);
    Let(*match, TimeSpan::Days(1));
    const auto shown = match->GetLeaderboard();
    CHECK(shown.Items.size() > 12);
    for (size_t i = 0; i < shown.Items.size(); i++) {
        CHECK(shown.Items[i].Rank == static_cast<int>(i) + 1);
        if (i > 0) CHECK(shown.Items[i].Score <= shown.Items[i - 1].Score);
    }
    match->Finish();
    CHECK(LocalMatchDbAccess::GetPlayers("event_boardgame").empty());
}

TEST_CASE_FIXTURE(Matches, "two days of the merge tournament give a full leaderboard with balanced scores") {
    // The bots are made at random, so the seed must be set before Initialize() for the score
    // ranges below to hold each time.
    TheEnvironment().random.Seed(1);
    const auto match = std::make_shared<MTMatchLocal>("event_merge_tournament");
    Tournament tournament;
    tournament.DateStart = TheEnvironment().UtcNow().UnixSeconds() * 1000;
    match->Initialize("id", "", tournament, {});
    match->SetMinScoreToJoin(100'000);
    Let(*match, TimeSpan::Days(1));
    CHECK(match->GetLeaderboard().Items.size() == 1);  // below the minimum score, points still add up
    match->SetMinScoreToJoin(60);
    Let(*match, TimeSpan::Days(1));
    const auto shown = match->GetLeaderboard().Items;
    REQUIRE(shown.size() == 20);
    CAPTURE(shown[0].Score);
    CAPTURE(shown[9].Score);
    CHECK((shown[0].Score > 1000 && shown[0].Score < 4000));
    CHECK((shown[9].Score > 300 && shown[9].Score < 1500));
    CheckHugeFactor(match);
}

TEST_CASE_FIXTURE(Matches, "a match continues unchanged after a restart") {
    const auto match = Picnic();
    match->Initialize(TheEnvironment().UtcNow());
    Let(*match, TimeSpan::Days(1));
    match->SubmitScore(70);
    const auto rows = [] {
        std::string text;
        for (const auto& row : LocalMatchDbAccess::GetPlayers("event_boardgame")) text += row.Data + "\n";
        return text;
    };
    const std::string stored = rows();
    // The JSON holds the match and the database its players, so reading the match again must leave
    // the rows exactly as they are.
    const auto same = FromJson<std::shared_ptr<BGMatchLocal>>(ToJson(match));
    CHECK(rows() == stored);
    REQUIRE(same->GetLeaderboard().CurrentPlayer);
    CHECK(same->GetLeaderboard().CurrentPlayer->Score == 70);
    CHECK(same->GetLeaderboard().Items.size() == match->GetLeaderboard().Items.size());
    // 2^63 - 1 has no exact double, so a score that passed through one on its way would come out
    // changed.
    same->SubmitScore(INT64_MAX);
    CHECK(same->GetLeaderboard().CurrentPlayer->Score == INT64_MAX);
}

TEST_CASE_FIXTURE(Matches, "the named query for a match's key may return other columns as well") {
    // The new text is a parameter, so its own {0} is stored as it stands. It puts the name before
    // the id, and a reader that took the first column would get text instead of the number.
    REQUIRE(DataRequesterLocal::ExecuteQuery({"UPDATE querys SET query={0} WHERE name='LocalMatchPlayersGetKeyId'",
                                              "SELECT name, id AS value FROM local_match_keys WHERE name={0}"}));
    REQUIRE(QueriesHolder::Initialize());
    const int64_t id = LocalMatchDbAccess::GetKeyId("event_boardgame");
    CHECK(id > 0);
    CHECK(LocalMatchDbAccess::GetKeyId("event_boardgame") == id);
}

TEST_CASE_FIXTURE(Matches, "a match with lost and duplicated rows can still be played") {
    Picnic()->Initialize(TheEnvironment().UtcNow());
    auto rows = LocalMatchDbAccess::GetPlayers("event_boardgame");
    SUBCASE("the player's row is there twice: the later one becomes somebody else") { rows[0].Data = rows[19].Data; }
    SUBCASE("the player's row is lost: they begin anew") { rows[19].Data = ""; }
    rows[1].Data = "";
    // The apostrophe would end an SQL string, and the quotes are escaped in JSON, so this name
    // shows whether both survive the way into the table and back.
    rows[2].Data = R"({"name":"O'Neill \"the\" rabbit","score":5,"rank":1,"bot":null})";
    LocalMatchDbAccess::UpdatePlayers(rows);
    const Errors errors;
    const auto match = FromJson<std::shared_ptr<BGMatchLocal>>(R"({"ge_name":"event_boardgame","pl_num":20})");
    const auto isOfMatch = [](const std::string& line) { return line.starts_with("BGMatchLocal: "); };
    CHECK(std::ranges::count_if(errors.lines, isOfMatch) == 2);
    match->SubmitScore(10);
    CHECK(match->GetLeaderboard().Items.size() == 1);
    CHECK(LocalMatchDbAccess::GetPlayers("event_boardgame")[2].Data.contains(R"(O'Neill \"the\" rabbit)"));
}

TEST_CASE_FIXTURE(Matches, "from the second day on, some bots keep the player's pace, depending on their rank") {
    // The first player has 2000 points, the next 1900 and so on. All bots start with factor 3.
    const auto factors = [&](int rank, bool isFirstTime = false, bool isNextDay = true) {
        // Plays a match in which the player has the given rank, and returns the factors of all
        // rows by rank, with "-" for the player.
        Picnic()->Initialize(TheEnvironment().UtcNow());
        auto rows = LocalMatchDbAccess::GetPlayers("event_boardgame");
        MatchBot bot = Stored("[420]", TheEnvironment().UtcNow());
        bot.RegisterUse(TheEnvironment().UtcNow(), 0);
        for (int i = 0; i < 20; i++) {
            // Bots leave out the player's place: with rank 5, i = 3 gets position 4, i = 4 gets 6,
            // and i = 18 gets 20.
            const int position = i == 19 ? rank : i + 1 + (i + 1 >= rank);  // the player is the last row
            Json row = Json::Parse(rows[i].Data);
            row.Set("score", 100 * (21 - position));
            row.Set("factor", 3);
            if (i < 19) row.Set("bot", bot.ToJson());
            rows[i].Data = row.ToText();
        }
        LocalMatchDbAccess::UpdatePlayers(rows);
        const auto match = FromJson<std::shared_ptr<BGMatchLocal>>(R"({"ge_name":"event_boardgame","pl_num":20})");
        match->SetBeginnersHelp(isFirstTime);
        // Scripts can set any number of players. Only those that there are count.
        LuaState script("bots");
        script.Set("match", match);
        script.Run("match.PlayersNumber = -30", "steer");
        Let(*match, {});  // the player's activity counts from here
        Let(*match, TimeSpan::Days(1));
        // Factors change with the first update after the first day. One at exactly 24 hours is too
        // early, as the last check shows.
        if (isNextDay) Let(*match, TimeSpan::Seconds(1));
        std::map<int, std::string> byRank;
        for (const auto& row : LocalMatchDbAccess::GetPlayers("event_boardgame")) {
            const Json json = Json::Parse(row.Data);
            byRank[json["rank"].To<int>()] = fmt::format("{:.2f}", json["factor"].To<double>());
        }
        // Removes the rows, so that the next call begins with a new match of the same name.
        match->Finish();
        std::string text;
        for (const auto& [position, factor] : byRank) text += (position == rank ? "-" : factor) + " ";
        return text;
    };
    const auto others = [](int count) {
        std::string text;
        while (count-- > 0) text += "3.00 ";
        return text;
    };
    CHECK(factors(5) == "1.00 1.00 1.00 1.00 - " + others(15));
    // The player has 600 points. On ranks 8 to 14 the factor equals the player's points divided by
    // the bot's: 600 / 700 = 0.86 on rank 14, 600 / 1300 = 0.46 on rank 8. The first seven get
    // 1.00.
    CHECK(factors(15) == "1.00 1.00 1.00 1.00 1.00 1.00 1.00 0.46 0.50 0.55 0.60 0.67 0.75 0.86 - " + others(5));
    // Here the leaders get the ratio as well: 1600 / 2000 = 0.80 on rank 1, 1600 / 1700 = 0.94 on
    // rank 4.
    CHECK(factors(5, true) == "0.80 0.84 0.89 0.94 - " + others(15));  // in a first run, those ahead are slower
    // Behind a leading player, the next three get twice the ratio: 2 * 2000 / 1900 = 2.11.
    CHECK(factors(1) == "- 2.11 2.22 2.35 " + others(16));
    CHECK(factors(1, false, false) == "- " + others(19));
}

TEST_CASE("new points take a player past those with fewer, not past those with as many") {
    const GameDatabase database;
    std::vector<LeaderboardLocalPlayer> players;
    for (const int score : {25, 20, 20, 5}) {
        players.emplace_back(-1, "somebody", Stored("[420]", midnight));
        players.back().Bot->RegisterUse(midnight, 0);
        players.back().SetScore(score);
    }
    players.emplace_back(-1, "player", std::nullopt);
    LeaderboardLocal table(std::move(players));
    CHECK(table.CurrentPlayer()->Rank == 5);
    table.SetPlayerScore(20);
    // 20 passes the 5 but stays behind both rows that had 20 before. 25 then passes these two and
    // stops behind the other 25.
    CHECK(table.CurrentPlayer()->Rank == 4);
    table.SetPlayerScore(25);
    CHECK(table.CurrentPlayer()->Rank == 2);
    table.Update();
    CHECK(table.CurrentPlayer()->Rank == 2);
    const Errors errors;
    // A negative, an infinite and an undefined factor are each refused with one line in the log.
    for (const double refused : {-0.5, HUGE_VAL, std::nan("")}) table.CurrentPlayer()->SetFactor(refused);
    CHECK(table.CurrentPlayer()->Factor == 1);
    CHECK(errors.lines.size() == 3);
}

TEST_CASE("in the tournament of endless orders, bots fill the player's own orders one after the other") {
    // Takes the place of the Matches fixture. As the first local it also outlives the match.
    const FullGame game;
    TheEnvironment().random.Seed(1);
    const auto match = std::make_shared<EGTMatchLocal>("event_endgame_tournament_b");
    Tournament tournament;
    tournament.DateStart = TheEnvironment().UtcNow().UnixSeconds() * 1000;
    match->Initialize("id", "", tournament, {});
    Matches::Let(*match, TimeSpan::Days(2));
    const auto shown = match->GetLeaderboard().Items;
    REQUIRE(shown.size() > 15);
    CHECK(shown[0].Score > shown[9].Score);
    CHECK(shown[9].Score > 0);
    Matches::CheckHugeFactor(match);
}
