// The pace of the game: simulated players play the first hour and the first weeks by its rules. PONDRA_TELL=1 prints
// how each of them fared, and writes first_weeks.txt beside this file; PONDRA_PLAYERS sets their number for long tests.
#include "engine/scripting/lua_script_helper.h"
#include "game/tasks/game_task.h"
#include "tests/game/gardener.h"

using namespace Game;

namespace {

const Habits twoShortVisits{{{8, 6}, {20.5, 8}}, 1.25, 0.5};
const Habits keen{{{7.5, 20}, {10.5, 15}, {12.25, 30}, {16, 15}, {18, 30}, {20, 30}, {21.5, 30}}, 1, 0.85, 1};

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

// Returns whether the story advances by a day per day on average, until it is over.
bool HasSuitcaseEachDay(const Diary& diary) {
    constexpr int lastStoryDay = 14;
    for (size_t i = 0; i < diary.visits.size(); i++) {
        const bool isLastOfDay = i + 1 == diary.visits.size() || diary.visits[i + 1].day > diary.visits[i].day;
        if (isLastOfDay && diary.visits[i].storyDay < std::min(diary.visits[i].day + 1, lastStoryDay)) return false;
    }
    return true;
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

// Returns a table with a row for each day.
std::string Days(const std::string& who, const Diary& diary) {
    std::string text = fmt::format("{}\n day  played  energy  orders  gold  level  story  garden  diamonds\n", who);
    int gold = 0;
    for (size_t i = 0; i < diary.visits.size();) {
        const int day = diary.visits[i].day;
        double minutes = 0;
        int energy = 0, orders = 0;
        for (; i < diary.visits.size() && diary.visits[i].day == day; i++) {
            minutes += diary.visits[i].minutes;
            energy += diary.visits[i].taps;
            orders += diary.visits[i].orders;
        }
        const Diary::Visit& last = diary.visits[i - 1];
        text += fmt::format("{:4} {:6.0f}' {:7} {:7} {:5} {:6} {:6} {:7} {:9}\n", day, minutes, energy, orders,
                            last.goldEarned - std::exchange(gold, last.goldEarned), last.level, last.storyDay,
                            last.garden + 1, last.diamonds);
    }
    return text + "\n";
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

TEST_CASE("over weeks no player gets stuck or runs out of orders") {
    const int players = Players(1), days = players > 1 ? 40 : 14;
    std::string table;
    for (int i = 0; i < 2 * players; i++) {
        const bool isKeen = i % 2 == 1;
        const Habits& habits = isKeen ? keen : twoShortVisits;
        Gardener player(static_cast<uint64_t>(i / 2 + 1), habits);
        player.Play(days);
        const Diary& diary = player.GetDiary();
        const std::string summary =
            fmt::format("{}, seed {}: {}", isKeen ? "keen" : "two visits", i / 2 + 1, Summary(diary));
        INFO(summary);
        if (IsPrinting()) fmt::print("{}\n", summary);
        if (i < 2) table += Days(isKeen ? "Keen" : "Two short visits a day", diary);
        CHECK(diary.stuck + diary.aimlessTaps == 0);
        CHECK(diary.wastedTaps <= diary.taps / 100);
        CHECK(UsualWait(diary.Successes()) <= 120 * habits.slowness);
        for (const Diary::Visit& visit : diary.visits) CHECK(visit.orders + visit.taps > 0);
        if (isKeen) CHECK(HasSuitcaseEachDay(diary));
        for (const std::string& line : player.GetErrors().lines) CHECK(line == "");
    }
    if (IsPrinting()) CHECK(files::Write(PONDRA_SOURCE "/tests/game/first_weeks.txt", table));
}

TEST_CASE("after the first day, a visit of five minutes completes a daily task, and two complete all three") {
    using enum GameTasks::GameTaskType;
    Gardener player(1, {{{8, 5}, {20.5, 5}}, 1.25, 0.5});
    std::map<GameTasks::GameTaskType, int> targets;
    DeduzUrazod::LuaScriptHelper script("_configs/daily_tasks.lua");
    for (const auto type : {Merges, Tasks, CurrencySpend}) {
        std::vector<Value> settings;  // the last two are the target and the reward
        REQUIRE(script.CallCachedFunction("extern_GetTaskSettings", DeduzUrazod::Into(settings), type));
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
