// The pace of the game: simulated players play the first hour and the first weeks by its rules. PONDRA_TELL=1 prints
// how each of them fared, and writes first_weeks.txt beside this file; PONDRA_PLAYERS sets their number for long tests.
#include "engine/scripting/lua_script_helper.h"
#include "game/tasks/game_task.h"
#include "tests/game/gardener.h"

using namespace Game;

namespace {

// The most days in a row without progress, and the first and last day on which gardens and story may be finished. Each
// change of the rules deals all players other luck, so the limits are above the worst of 80 plays.
struct Pace {
    int stage, storyDay, news;
    int earliestEnd = 0, latestEnd = 0;  // 0: takes longer than ten weeks
};
struct Player {
    const char* name;
    Habits habits;
    Pace pace;
};
const Player allPlayers[] = {
    {"Two visits a day until the energy is used up: ten minutes",
     {{{8, 12}, {20.5, 12}}, 1.25, 0.5},
     {3, 5, 4, 43, 58}},
    {"Two visits a day in a hurry: seven minutes", {{{8, 6}, {20.5, 8}}, 1.25, 0.5}, {5, 5, 3}},
    {"One visit a day: five minutes", {{{19, 5}}, 1.25, 0.5}, {8, 17, 7}},
    {"Keen: three quarters of an hour a day",
     {{{7.5, 20}, {10.5, 15}, {12.25, 30}, {16, 15}, {18, 30}, {20, 30}, {21.5, 30}}, 1, 0.85, 1},
     {1, 1, 1, 21, 28}},
};

int Players(int fallback) {
    const char* count = std::getenv("PONDRA_PLAYERS");
    return count ? std::atoi(count) : fallback;
}
bool IsPrinting() { return std::getenv("PONDRA_TELL") != nullptr; }

int Until(const std::vector<double>& times, double until) {
    return static_cast<int>(std::ranges::upper_bound(times, until) - times.begin());
}
double First(const std::vector<double>& times) { return times.empty() ? 1e9 : times[0]; }

// Returns the 90th percentile of the waits between these times.
double UsualWait(const std::vector<double>& times) {
    std::vector<double> waits;
    double last = 0;
    for (const double time : times) waits.push_back(time - std::exchange(last, time));
    std::ranges::sort(waits);
    return waits.empty() ? 1e9 : waits[waits.size() * 9 / 10];
}

bool IsLastOfDay(const Diary& diary, size_t visit) {
    return visit + 1 == diary.visits.size() || diary.visits[visit + 1].day > diary.visits[visit].day;
}

// Returns the most days in a row that ended without a change of `progress`, until that is over.
int LongestPause(const Diary& diary, int (*progress)(const Diary::Visit&), bool (*isOver)(const Diary::Visit&)) {
    int longest = 0, last = -1, since = 0;
    for (size_t i = 0; i < diary.visits.size(); i++) {
        const Diary::Visit& visit = diary.visits[i];
        if (!IsLastOfDay(diary, i)) continue;
        if (isOver(visit)) break;
        if (const int now = progress(visit); now != last) {
            last = now;
            since = visit.day;
        }
        longest = std::max(longest, visit.day - since);
    }
    return longest;
}
int DaysWithoutStage(const Diary& diary) {
    return LongestPause(diary, [](const Diary::Visit& visit) { return visit.stages; },
                        [](const Diary::Visit& visit) { return visit.areGardensOver; });
}
int DaysWithoutStory(const Diary& diary) {
    return LongestPause(diary, [](const Diary::Visit& visit) { return visit.storyDay; },
                        [](const Diary::Visit& visit) { return visit.isStoryOver; });
}
// News are stages, days of the story, levels, and items never seen before.
int DaysWithoutNews(const Diary& diary) {
    return LongestPause(diary, [](const Diary::Visit& visit) {
        return visit.stages + visit.storyDay + visit.level + visit.seen;
    }, [](const Diary::Visit& visit) { return visit.areGardensOver && visit.isStoryOver; });
}

// Returns the first day that ended with this, or 0.
int DayOf(const Diary& diary, bool Diary::Visit::* what) {
    const auto found = std::ranges::find(diary.visits, true, what);
    return found == diary.visits.end() ? 0 : found->day;
}

std::string Summary(const Diary& diary) {
    std::string text;
    for (const int minute : {1, 2, 5, 10, 20}) {
        const double time = minute * 60.0;
        text += fmt::format("{}': {} merges, {} cells, {} discoveries, {} orders, level {}; ", minute,
                            Until(diary.merges, time), Until(diary.openings, time), Until(diary.discoveries, time),
                            Until(diary.orders, time), 1 + Until(diary.levels, time));
    }
    return text +
           fmt::format(
               "energy ends after {:.1f}', the visit after {:.1f}'; stage {:.1f}', suitcase {:.1f}'; nine of ten "
               "orders within {:.0f} s, successes {:.0f} s; sold {}, stuck {}, wasted taps {}, free cells {}",
               diary.energyEnds / 60, diary.visits[0].minutes, First(diary.stages) / 60, First(diary.suitcases) / 60,
               UsualWait(diary.orders), UsualWait(diary.Successes()), diary.sold, diary.stuck, diary.wastedTaps,
               diary.fewestFreeCells);
}

// Returns a table with a row for each day of the first week, and one for each later week with averages per day.
std::string Weeks(const std::string& who, const Diary& diary) {
    std::string text = fmt::format("{}\n day  played  energy  orders  gold  level  story  stages  diamonds\n", who);
    double minutes = 0;
    int energy = 0, orders = 0, gold = 0, lastDay = 0;
    for (size_t i = 0; i < diary.visits.size(); i++) {
        const Diary::Visit& visit = diary.visits[i];
        minutes += visit.minutes;
        energy += visit.taps;
        orders += visit.orders;
        if (!IsLastOfDay(diary, i) || (visit.day > 7 && visit.day % 7 != 0)) continue;
        const int days = visit.day - std::exchange(lastDay, visit.day);
        text += fmt::format("{:4} {:6.0f}' {:7} {:7} {:5} {:6} {:>6} {:7} {:9}\n", visit.day,
                            std::exchange(minutes, 0) / days, std::exchange(energy, 0) / days,
                            std::exchange(orders, 0) / days,
                            (visit.goldEarned - std::exchange(gold, visit.goldEarned)) / days, visit.level,
                            visit.isStoryOver ? "over" : fmt::to_string(visit.storyDay), visit.stages, visit.diamonds);
    }
    const auto end = [&](bool Diary::Visit::* what) {
        const int day = DayOf(diary, what);
        return day ? fmt::format("on day {}", day) : "later";
    };
    return text + fmt::format(
                      "The gardens are over {}, the story {}. Most days in a row without a new stage: {}, story day: "
                      "{}, anything new: {}.\n\n",
                      end(&Diary::Visit::areGardensOver), end(&Diary::Visit::isStoryOver), DaysWithoutStage(diary),
                      DaysWithoutStory(diary), DaysWithoutNews(diary));
}

}  // namespace

TEST_CASE("a new player's first hour is lively, and long enough") {
    for (int seed = 1; seed <= Players(3); seed++) {
        Gardener player(static_cast<uint64_t>(seed), {});
        player.Visit(60);
        const Diary& diary = player.GetDiary();
        const std::string summary = fmt::format("seed {}: {}", seed, Summary(diary));
        INFO(summary);
        if (IsPrinting()) fmt::print("{}\n", summary);
        CHECK(diary.energyEnds >= 600);
        // These limits allow for bad luck: usually the stage comes after three to four minutes, the suitcase after
        // nine.
        CHECK(First(diary.stages) >= 120);
        CHECK(First(diary.stages) <= 300);
        CHECK(First(diary.suitcases) <= 720);
        CHECK(UsualWait(diary.orders) <= 120);
        CHECK(diary.stuck + diary.aimlessTaps + diary.sold == 0);
        CHECK(Until(diary.openings, 60) >= 2);
        CHECK(Until(diary.discoveries, 300) >= 12);
        CHECK(player.GetErrors().lines.empty());
    }
}

TEST_CASE("over weeks no player gets stuck, and gardens and story go on until they end together") {
    const int seeds = std::min(Players(1), 3);
    const bool areAllLong = seeds > 1 || IsPrinting();
    std::string table;
    for (const Player& who : allPlayers) {
        for (int seed = 1; seed <= seeds; seed++) {
            Gardener player(static_cast<uint64_t>(seed), who.habits);
            // Otherwise only one of them plays to the end, since this takes seconds.
            const int days = areAllLong ? 70 : &who == allPlayers ? who.pace.latestEnd : 14;
            player.Play(days);
            const Diary& diary = player.GetDiary();
            const std::string weeks = Weeks(who.name, diary);
            INFO(weeks);
            CAPTURE(seed);
            if (IsPrinting()) fmt::print("{}Seed {}: {}\n\n", weeks, seed, Summary(diary));
            if (seed == 1) table += weeks;
            CHECK(diary.stuck + diary.aimlessTaps == 0);
            CHECK(diary.wastedTaps <= diary.taps / 100);
            CHECK(UsualWait(diary.Successes()) <= 120 * who.habits.slowness);
            CHECK(DaysWithoutStage(diary) <= who.pace.stage);
            CHECK(DaysWithoutStory(diary) <= who.pace.storyDay);
            CHECK(DaysWithoutNews(diary) <= who.pace.news);
            if (who.pace.latestEnd > 0 && days >= who.pace.latestEnd) {
                const int gardens = DayOf(diary, &Diary::Visit::areGardensOver);
                const int story = DayOf(diary, &Diary::Visit::isStoryOver);
                CHECK(story >= who.pace.earliestEnd);
                CHECK(story <= who.pace.latestEnd);
                CHECK(gardens <= story);  // which pays the gold
                CHECK(gardens >= story * 3 / 4);
            }
            for (const Diary::Visit& visit : diary.visits) CHECK(visit.orders + visit.taps > 0);
            for (const std::string& line : player.GetErrors().lines) CHECK(line == "");
        }
    }
    if (IsPrinting()) CHECK(files::Write(PONDRA_SOURCE "/tests/game/first_weeks.txt", table));
}

TEST_CASE("after the first day, a visit of five minutes completes a daily task, and two complete all three") {
    using enum GameTasks::GameTaskType;
    Gardener player(1, {{{8, 5}, {20.5, 5}}, 1.25, 0.5});
    std::map<GameTasks::GameTaskType, int> targets;
    LuaScriptHelper script("_configs/daily_tasks.lua");
    for (const auto type : {Merges, Tasks, CurrencySpend}) {
        std::vector<Value> settings;  // the last two are the target and the reward
        REQUIRE(script.CallCachedFunction("extern_GetTaskSettings", Into(settings), type));
        targets[type] = settings.at(settings.size() - 2).To<int>();
    }
    const auto completed = [&](int merges, int orders, int energy) {
        return (merges >= targets[Merges]) + (orders >= targets[Tasks]) + (energy >= targets[CurrencySpend]);
    };
    player.Play(14);
    const auto& visits = player.GetDiary().visits;
    for (size_t i = 2; i < visits.size(); i += 2) {
        const Diary::Visit &morning = visits[i], &evening = visits[i + 1];
        CAPTURE(morning.day);
        CHECK(completed(morning.merges, morning.orders, morning.taps) >= 1);
        CHECK(completed(evening.merges, evening.orders, evening.taps) >= 1);
        CHECK(completed(morning.merges + evening.merges, morning.orders + evening.orders,
                        morning.taps + evening.taps) == 3);
    }
}
