// Which orders of a story are open, and how a story that got stuck goes on. The stories here are invented.
#include "game/orders/game_day_tasks.h"

#include "game/decor/decor_locations_manager.h"
#include "tests/game/player_services.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// Feeds invented days to the order generator and compares the orders it then offers, written as
// text. The tests fill in the story's days, set the player's day and complete orders through the
// fixture, which records them in the board's rows. The generator asks the story for days and
// orders through the reader interface and combines them with that progress. Daily, endless and max
// level orders are never supplied, so the day orders alone decide the result.
struct Story final : IMergeGameTasksReader {
    struct Day {
        std::vector<int> viewPorts;
        int tasks;
        std::set<int> required = {};
        std::vector<BoardItem> emitters = {};
    };
    std::vector<Day> days;

    std::shared_ptr<GameDayTask> ReadGameDayTask(int index) override {
        // An index past the last day gives null; a negative one is not checked.
        if (index >= std::ssize(days)) return nullptr;
        // The second argument tells whether the day has any required order, so an empty set means
        // false.
        auto day = std::make_shared<GameDayTask>(days[index].tasks, !days[index].required.empty());
        day->ViewPorts = days[index].viewPorts;
        return day;
    }
    std::shared_ptr<GameDaySubTask> ReadGameDaySubTask(int day, int task) override {
        // Here the day must exist, as the index is not checked. Each read makes a new order, which
        // leaves nothing for the cache removal below to do.
        return std::make_shared<GameDaySubTask>("rabbit", day, task, days[day].required.contains(task), false, nullptr,
                                                0);
    }
    void RemoveGameDaySubTaskCache(int, int) override {}
    int GetGameDayTasksCount() override { return static_cast<int>(days.size()); }
    std::vector<BoardItem> ReadGameDayTaskEmitters(int index) override { return days.at(index).emitters; }
    int SearchGameDayTaskEmitters(int) override { return -1; }
    std::shared_ptr<MaxLevelTask> ReadMaxLevelTask(const std::string&) override { return nullptr; }
    const std::set<std::string>& MaxLevelTaskItemKeys() const override { return none_; }
    bool GetEveryDayTasks(int, const std::vector<std::shared_ptr<BaseTask>>&,
                          std::vector<std::shared_ptr<EveryDayTask>>&,
                          const std::vector<std::shared_ptr<EmitterInfo>>&) override {
        return false;
    }
    int GetEndlessTaskViewport() override { return 4; }
    void GetEndlessTaskEmitters(std::vector<std::string>&) override {}
    bool GetEndlessTasks(const std::map<std::string, std::shared_ptr<EmitterSettings>>&,
                         std::vector<std::shared_ptr<EndlessTask>>&) override {
        return false;
    }

  private:
    // Stays empty; it is a member because the getter returns a reference that must outlive the
    // call.
    std::set<std::string> none_;
};

struct Reader : BoardAndPlayer {
    std::shared_ptr<Story> story = std::make_shared<Story>();

    Reader() { Container::Register<IDecorLocationsManager>(Make<DecorLocationsManager>()); }
    void Complete(int day, const std::set<int>& tasks) {
        for (const int task : tasks) rows->CompleteTask({day, task});
    }
    // Returns the open orders as "0.1 2.0": day and number of each.
    static std::string Open(GameDayTaskGenerator& source) {
        std::vector<std::shared_ptr<BaseTask>> tasks;
        source.AppendTasks(tasks);
        std::string text;
        for (const auto& task : tasks) {
            // The cast is unchecked. It relies on the story giving no other kind of order.
            const auto& order = static_cast<const GameDaySubTask&>(*task);
            text += fmt::format("{}{}.{}", text.empty() ? "" : " ", order.DayIndex, order.NumIndex);
        }
        return text;
    }
    std::string Open() {
        // A new generator for each call, so the result comes from the stored progress and the
        // story, not from what an earlier generator remembered.
        const auto source = Make<GameDayTaskGenerator>(story);
        return Open(*source);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Reader, "the number of a day's open orders depends on how many are filled") {
    struct Case {
        std::vector<int> viewPorts;
        std::set<int> filled;
        const char* open;
    };
    int day = 0;
    // With none of five orders filled, {2, 3} opens two; with 0 and 2 filled it opens three,
    // though the list has no third entry. An empty list still opens one.
    for (const Case& each : {Case{{2, 3}, {}, "0.0 0.1"}, Case{{2, 3}, {0, 2}, "1.1 1.3 1.4"}, Case{{}, {0}, "2.1"}}) {
        // Each case plays on a day of its own, so orders completed by the case before don't count.
        // The earlier days are given no orders and add nothing to the text.
        story->days.assign(day + 1, {{1}, 0});
        story->days[day] = {each.viewPorts, 5};
        ThePlayer().SetDayTask(day);
        Complete(day, each.filled);
        CHECK(Open() == each.open);
        day++;
    }
}

TEST_CASE_FIXTURE(Reader, "the story waits for its required orders, and for the player's day") {
    story->days = {{{1}, 2, {0}}, {{1}, 1}, {{1}, 2, {1}}, {{1}, 1}, {{1}, 1}};
    CHECK(Open() == "0.0");
    ThePlayer().SetDayTask(3);
    // The player's day alone opens nothing while the required 0.0 is unfilled.
    CHECK(Open() == "0.0");
    Complete(0, {0});
    CHECK(Open() == "0.1 1.0 2.0");  // optional orders may still be filled
    // Fills 2.1 directly, although only 2.0 was open. That lets day 3 in, while day 4 stays shut
    // because the player's day is 3.
    Complete(2, {1});
    CHECK(Open() == "0.1 1.0 2.0 3.0");
}

TEST_CASE_FIXTURE(Reader, "a story that is stuck without orders gets its suitcase, or its next day, once") {
    story->days = {{{1}, 0}, {{1}, 0}, {{1}, 1, {}, {BoardItem{.Key = "ec1", .Type = "ec", .Level = 1}}}, {{1}, 1}};
    const auto source = Make<GameDayTaskGenerator>(story);  // checks at once, and skips the empty first day
    CHECK(ThePlayer().DayTask() == 1);
    CHECK(!source->HasTasks());
    source->SetNoTaskFixState(GameDayTaskGenerator::Fix::None);
    ThePlayer().SetBoxDayTask(1);
    (void)Analytics();
    CHECK(Open(*source) == "2.0");
    CHECK(ThePlayer().DayTask() == 2);  // which the suitcase brings
    std::string gift;
    CHECK(rows->TryGetTopItemFromStack(gift, 0));
    CHECK(gift == "bM1");
    CHECK(Open(*source) == "2.0");
    // The text covers both calls of Open since it was last emptied, whichever of them sent the
    // event.
    CHECK(Analytics().find("fix_applied") != std::string::npos);
    CHECK(Open(*source) == "2.0");
    CHECK(Analytics().empty());
}
