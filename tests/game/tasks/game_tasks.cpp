// Daily tasks: how they count, what remains of them after a restart, and that every reward is paid once.
#include "game/tasks/daily_tasks.h"

#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>

#include "game/rewards/reward.h"
#include "platform/files/files.h"
#include "tests/game/game_without_view.h"
#include "tests/game/writes.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::GameTasks;

namespace {

// A game with a board, a player and daily tasks that can be restarted within a test. Close and
// Open end and rebuild the services on the same database, so whatever a test sees after them was
// either stored or kept in the remote settings. Pointers to tasks from before a restart belong to
// the old handler, so tests fetch them from today again.
struct Goals : BoardAndPlayer {
    std::shared_ptr<IGameRemoteConfig> remote = Container::Get<IGameRemoteConfig>();  // kept across restarts
    std::shared_ptr<IDailyTasksHandler> today;

    Goals() {
        TheEnvironment().StepClock(true);
        SetClock(9);
        BeginGoals();
    }
    // The handler is released before the base class takes the game down.
    ~Goals() { today = nullptr; }
    // Advances the clock to the next time at which it is this hour for the player.
    static void SetClock(double hour) {
        // Adding a day before the modulo keeps the step from being negative. From 9:00 to 7:00 it
        // is (7 - 9 + 24) % 24 = 22 hours, and to the same hour it is 0.
        const TimeSpan now = TheEnvironment().Now() - TheEnvironment().Now().Date();
        TheEnvironment().Advance(
            {(TimeSpan::Seconds(hour * 3600).ticks - now.ticks + TimeSpan::Days(1).ticks) % TimeSpan::Days(1).ticks});
    }
    // The manager comes first, because the tasks of the handler count through it.
    void BeginGoals() {
        Container::Register<IGameTasksManager>(Make<GameTasksManager>());
        All().Initialize();
        today = Make<DailyTasksHandler>();
        Container::Register<IDailyTasksHandler>(today);
        today->Initialize();
    }
    // The clock moves while nothing runs, so the game can notice the elapsed time only at its next
    // start. With 0 hours this is a plain restart.
    void CloseFor(double hours) {
        Close();
        TheEnvironment().Advance(TimeSpan::Seconds(hours * 3600));
        Open();
    }
    void Close() {
        today = nullptr;
        End();
    }
    // The kept settings are registered before the tasks begin, so that these start with the same
    // configuration as before the restart, and TheRemoteValues still refers to the same object.
    void Open() {
        OpenDatabase();
        MergeGames::GameScripts::Register();
        Container::Register(remote);
        MergeServices::Register();
        Begin();
        BeginGoals();
    }
    // In contrast to CloseFor, the game keeps running, and one frame lets it react to the new
    // time.
    void Pass(double hours) {
        TheEnvironment().Advance(TimeSpan::Seconds(hours * 3600));
        RunFrame();
    }
    static IGameTasksManager& All() { return *Container::Get<IGameTasksManager>(); }
    static void Do(GameTaskType type, int times) {
        for (int i = 0; i < times; i++) All().RegisterSimpleActivity(type);
    }
    // Reaches the three targets of a day: 60 merges, 4 orders and 100 spent energy. The energy is
    // added first, so that there is enough to spend and the balance ends where it began. Tasks
    // that have progress already stop at their targets.
    static void ReachAll() {
        Do(GameTaskType::Merges, 60);
        Do(GameTaskType::Tasks, 4);
        ThePlayer().ModifyCurrency(CurrencyType::Energy, 100);
        ThePlayer().ModifyCurrency(CurrencyType::Energy, -100);
    }
    // Writes "value/target " for each task, with "!" for a completed one and "+" once its reward
    // is received. The "+" is checked first, since a paid task is completed as well.
    std::string Progress() const {
        std::string text;
        for (const auto& task : today->Tasks())
            text += fmt::format("{}/{}{} ", task->CurrentValue(), task->TargetValue(),
                                task->RewardReceived() ? "+"
                                : task->Completed()    ? "!"
                                                       : "");
        return text;
    }
    int Waiting() const { return rows->GetItemsCountInStack(); }
};

}  // namespace

TEST_CASE_FIXTURE(Goals, "daily tasks count, survive a restart, and pay once, the last one with the bonus") {
    CHECK(Progress() == "");  // not enabled yet
    CHECK_FALSE(today->Active());
    // Set raises the event of a new configuration, and the day begins at once, without a frame or
    // a restart.
    TheRemoteValues().Set("daily_tasks", R"({"active":1,"start_time":"12:00"})");
    CHECK(Progress() == "0/60 0/4 0/100 ");
    // It is 9:00, so the next 12:00 is only 3 hours away. The day runs until the one after it: 3 +
    // 24 = 27.
    CHECK(today->Timer().GetTimeRemains() == TimeSpan::Hours(27));  // the first day is never a short one

    Do(GameTaskType::Merges, 59);
    Do(GameTaskType::Tasks, 4);
    // Spent gold must not count for the energy task, which shows just the 7 energy below.
    ThePlayer().ModifyCurrency(CurrencyType::Gold, 50);
    ThePlayer().ModifyCurrency(CurrencyType::Gold, -50);
    ThePlayer().ModifyCurrency(CurrencyType::Energy, -7);
    CHECK(Progress() == "59/60 4/4! 7/100 ");
    // 20 of the 27 hours pass, so the same day goes on after the restart, with 7 hours left.
    CloseFor(20);
    CHECK(Progress() == "59/60 4/4! 7/100 ");

    const Errors errors;
    const int64_t diamonds = Has(CurrencyType::Diamonds);
    // Two claims are refused, each with an error: this one because the task is at 59 of 60, and
    // the repeated one below because its reward is already paid.
    CHECK_FALSE(today->ClaimReward(*today->Tasks()[0]));
    CHECK(today->ClaimReward(*today->Tasks()[1]));
    CHECK_FALSE(today->ClaimReward(*today->Tasks()[1]));
    CHECK(errors.lines.size() == 2);
    CHECK(Has(CurrencyType::Diamonds) == diamonds + 1);
    ReachAll();
    CHECK(Progress() == "60/60! 4/4+ 100/100! ");
    CHECK(today->ClaimReward(*today->Tasks()[0]));
    CHECK(Has(CurrencyType::Diamonds) == diamonds + 1);
    CHECK(today->Active());
    // The last claim also pays the bonus and ends the activity, though the day's timer still runs.
    CHECK(today->ClaimReward(*today->Tasks()[2]));
    CHECK(Has(CurrencyType::Diamonds) >= diamonds + 3);
    CHECK_FALSE(today->Active());

    const int64_t all = Has(CurrencyType::Diamonds);
    // The remaining 7 hours end the day. Everything was claimed, so the change of day pays nothing
    // more, and the new day has its full 24 hours.
    Pass(7);
    CHECK(Progress() == "0/60 0/4 0/100 ");
    CHECK(today->Timer().GetTimeRemains() == TimeSpan::Hours(24));
    CHECK(Has(CurrencyType::Diamonds) == all);
}

TEST_CASE_FIXTURE(Goals, "unclaimed rewards are paid with the bonus when the day ends, even while the game is closed") {
    TheRemoteValues().Set("daily_tasks", R"({"active":1})");
    ReachAll();
    const int64_t diamonds = Has(CurrencyType::Diamonds);
    const int items = Waiting();
    // The test runs once for each subcase, each time with a new fixture. Both must give the same
    // result, whether a frame or the next start finds the day over.
    SUBCASE("while it runs") { Pass(28); }
    SUBCASE("while it is closed") { CloseFor(28); }
    CHECK(Progress() == "0/60 0/4 0/100 ");
    CHECK(Has(CurrencyType::Diamonds) >= diamonds + 3);
    CHECK(Waiting() >= items + 2);
    const int64_t all = Has(CurrencyType::Diamonds);
    // Another day without progress pays nothing, and the earlier rewards aren't paid again.
    Pass(24);
    CHECK(Has(CurrencyType::Diamonds) == all);
}

TEST_CASE_FIXTURE(Goals, "a day with only two tasks pays its bonus, too") {
    TheRemoteValues().Set("daily_tasks", R"({"active":1})");
    // The released task is gone after the restart. The bonus must then depend on the tasks that
    // the day has, not on a fixed number of three.
    today->Tasks()[1]->Release();
    CloseFor(0.1);
    CHECK(Progress() == "0/60 0/100 ");
    ReachAll();
    const int64_t diamonds = Has(CurrencyType::Diamonds);
    for (const auto& task : today->Tasks()) CHECK(today->ClaimReward(*task));
    CHECK(Has(CurrencyType::Diamonds) >= diamonds + 2);
}

TEST_CASE_FIXTURE(Goals, "a bonus claimed before the rewards of the tasks is paid once") {
    TheRemoteValues().Set("daily_tasks", R"({"active":1})");
    Do(GameTaskType::Merges, 60);
    {
        const Errors errors;
        CHECK_FALSE(today->ClaimBonusReward());
        CHECK(errors.lines == std::vector<std::string>{"DailyTasksHandler: 1 tasks from 3 completed!"});
    }
    ReachAll();
    const int64_t diamonds = Has(CurrencyType::Diamonds);
    CHECK(today->ClaimBonusReward());
    const int64_t paid = Has(CurrencyType::Diamonds);
    CHECK(paid > diamonds);
    // A repeated claim returns true but pays nothing, so the result means that the bonus is
    // claimed, not that it was paid just now. The restart below shows that this is stored.
    CHECK(today->ClaimBonusReward());
    CloseFor(0.1);
    CHECK(today->ClaimBonusReward());
    CHECK(Has(CurrencyType::Diamonds) == paid);
    // Adds up the rewards of the tasks alone. Claiming the last task normally pays the bonus too,
    // so a second bonus would make the final balance exceed this sum.
    int rewards = 0;
    for (const auto& task : today->Tasks()) {
        rewards += task->Reward()->AmountOf(CurrencyType::Diamonds);
        CHECK(today->ClaimReward(*task));
    }
    CHECK(today->ClaimBonusReward());
    CHECK(Has(CurrencyType::Diamonds) == paid + rewards);
}

TEST_CASE_FIXTURE(Goals, "a task whose prize no longer exists pays the current one") {
    TheRemoteValues().Set("daily_tasks", R"({"active":1})");
    ReachAll();
    // Replaces the item in the stored rewards by one that doesn't exist. The running tasks don't
    // see this, hence the restart.
    DataRequesterLocal::ExecuteQuery("UPDATE game_tasks SET data = replace(data, 'aa4', 'gone')");
    CloseFor(0.1);
    const int items = Waiting();
    CHECK(today->ClaimReward(*today->Tasks()[0]));
    CHECK(Waiting() == items + 1);
}

TEST_CASE_FIXTURE(Goals, "a task with the target 0 is completed by the first merge or spending") {
    const auto merges = All().CreateTask("test", GameTaskType::Merges);
    const auto spending = All().CreateTask("test", GameTaskType::CurrencySpend);
    REQUIRE(merges->Initialize({Value(0)}));
    REQUIRE(spending->Initialize({Value(CurrencyType::Energy), Value(0)}));
    // The second merge is no longer counted, because the first one completed the task.
    Do(GameTaskType::Merges, 2);
    // Having 0 of 0 doesn't complete a task by itself. It takes an activity of the right kind.
    CHECK_FALSE(spending->Completed());
    ThePlayer().ModifyCurrency(CurrencyType::Energy, -7);
    CHECK(merges->Completed());
    CHECK(merges->CurrentValue() == 1);
    CHECK(spending->Completed());
    // The spent 7 are cut to the target of 0, whereas the merge above counted as 1.
    CHECK(spending->CurrentValue() == 0);
}

TEST_CASE_FIXTURE(Goals, "a day ends at the configured local time") {
    // From 7:00 to 12:00 there are 5 hours, enough for a first day, but from 9:00 there are only
    // 3, so a day is added. At 12:00 sharp a full day begins. "25:00" and "noon" aren't times:
    // each logs an error, and the day ends at midnight, 24 - 7 = 17 hours later.
    const struct {
        double hour;
        const char* start;
        double left;
        int errors;
    } cases[] = {
        {7, "12:00", 5, 0},   {9, "12:00", 27, 0}, {12, "12:00", 24, 0},
        {23, "4:30", 5.5, 0}, {7, "25:00", 17, 1}, {7, "noon", 17, 1},
    };
    for (const auto& [hour, start, left, expectedErrors] : cases) {
        CAPTURE(start);
        // Each case starts from nothing. The rows and texts are removed before the restart, or it
        // would resume the previous day or begin one with the old setting. The clock is set before
        // it as well, so that the day that Set begins below starts at the wanted hour.
        DataRequesterLocal::ExecuteQuery("DELETE FROM timers");
        DataRequesterLocal::ExecuteQuery("DELETE FROM game_tasks");
        TheRemoteValues().texts.clear();
        SetClock(hour);
        CloseFor(0);
        // Created after the restart, so that only errors about the start time are counted.
        const Errors errors;
        TheRemoteValues().Set("daily_tasks", fmt::format(R"({{"active":1,"start_time":"{}"}})", start));
        CHECK(today->Timer().GetTimeRemains().TotalSeconds() / 3600 == doctest::Approx(left).epsilon(0.001));
        CHECK(errors.lines.size() == expectedErrors);
    }
}

TEST_CASE_FIXTURE(Goals, "stored tasks are read back unchanged, and unreadable ones are kept for another version") {
    // Row 1 is a valid task, with a quote in its group that SQL needs doubled. Row 2 was never
    // initialized, row 3 has a type that isn't implemented, row 4 a type that doesn't exist, and
    // row 5 isn't JSON. Each of the last four logs one error.
    DataRequesterLocal::ExecuteQuery(
        R"(INSERT INTO game_tasks(id, data) VALUES
           (1, '{"cv":3,"tv":50,"type":3,"group":"It''s mine","cmpl":false,"rew":null,"rew_rcvd":false}'),
           (2, '{"type":3,"group":"a","not_init":true}'), (3, '{"type":2}'), (4, '{"type":7}'), (5, 'nonsense'))");
    const Errors errors;
    CloseFor(0);
    const auto found = All().GetTasks("It's mine");
    REQUIRE(found.size() == 1);
    CHECK(found[0]->TargetValue() == 50);
    // Raises "cv" from 3 to 4, which makes the game write the row, so the check below covers
    // writing as well as reading.
    All().RegisterSimpleActivity(GameTaskType::Merges);
    // A freed row has NULL as its data, which is turned into a text here so that the column can be
    // read as strings.
    const auto stored = DataRequesterLocal::Connection().ReadColumn<std::string>(
        "SELECT ifnull(data, 'free') FROM game_tasks ORDER BY id");
    REQUIRE(stored);
    // Compared as parsed JSON, since the order of the keys may change when the task is written.
    CHECK(Json::Parse((*stored)[0]) ==
          Json::Parse(R"({"type":3,"group":"It's mine","cv":4,"tv":50,"cmpl":false,"rew":null,"rew_rcvd":false})"));
    // The task that was never initialized gives up its row, while the unreadable text in the last
    // row stays as it was.
    CHECK((*stored)[1] == "free");
    CHECK((*stored)[4] == "nonsense");
    std::vector<std::string> lines = errors.lines;
    REQUIRE(lines.size() == 4);
    // Sorted so that the checks don't depend on the order in which the rows are read.
    std::ranges::sort(lines);
    CHECK(lines[0].ends_with("'CurrencyEarn' doesn't implemented!"));
    CHECK(lines[1].ends_with("Game.GameTasks.GameTaskType.7 doesn't exist!"));
    CHECK(lines[3].ends_with("Task 'GameTaskMerges' is not configured!"));
}

TEST_CASE_FIXTURE(Goals, "named queries may return the columns of tasks in any order") {
    // Both queries put the data before the id, so code that took columns by position would mix
    // them up. The first one also reverses the rows, yet the tasks must keep their order after the
    // restart.
    for (const auto& [name, query] :
         {std::pair("GameTasksGetAll", "SELECT data, id FROM game_tasks WHERE data IS NOT NULL ORDER BY id DESC"),
          std::pair("GameTaskGetFreeId", "SELECT data, id AS value FROM game_tasks WHERE data IS NULL LIMIT 1")}) {
        REQUIRE(DataRequesterLocal::ExecuteQuery({"UPDATE querys SET query={1} WHERE name={0}", name, query}));
    }
    // Loads the queries again, so that the changed texts are used.
    REQUIRE(QueriesHolder::Initialize());
    TheRemoteValues().Set("daily_tasks", R"({"active":1})");
    Do(GameTaskType::Merges, 5);
    CloseFor(0.1);
    CHECK(Progress() == "5/60 0/4 0/100 ");
    Pass(28);  // the next day's tasks use the same rows
    // Three rows and not six: the second query found the rows that the finished day had freed.
    CHECK(DataRequesterLocal::Connection().Read<int>("SELECT count(*) FROM game_tasks") == 3);
}

// Each round restores the same database, lets a child process claim everything and kills it at one
// write, later by one in every round. The parent then opens what the child left and compares the
// balance with the claims that are marked as paid. The loop ends with the first round in which the
// child gets through all its writes.
TEST_CASE_FIXTURE(Goals,
                  "killed before any write of three claims, the game pays each once and the bonus with the last") {
    TheRemoteValues().Set("daily_tasks", R"({"active":1})");
    ReachAll();
    const int64_t diamonds = Has(CurrencyType::Diamonds);
    const int items = Waiting();
    const auto worth = [](const Reward& reward) {  // diamonds, and items for the board
        std::pair<int64_t, int> sum;
        for (const auto& item : reward.GetFilteredItems<RewardItemCurrency>()) sum.first += item->Value.Value;
        for (const auto& item : reward.GetFilteredItems<RewardItemMergeGameItem>()) sum.second += item->Count;
        return sum;
    };
    // The game is closed before its file is copied, and no database connection is open when the
    // process forks. SQLite connections must not be carried across a fork.
    Close();
    const std::string stored = *files::Read(file);
    std::set<int> claims;
    bool isWhole = false;
    for (int write = 1; !isWhole; write++) {
        CAPTURE(write);
        // These files belong to the previous round. SQLite could apply a leftover log to the
        // restored database.
        for (const char* suffix : {"-wal", "-shm"}) std::filesystem::remove(file.string() + suffix);
        REQUIRE(files::Write(file, stored));
        // Buffered output would be copied into the child and printed a second time when it reopens
        // stdout.
        std::fflush(nullptr);
        const pid_t child = fork();
        REQUIRE(child >= 0);
        if (child == 0) {
            std::freopen("/dev/null", "w", stdout);
            Open();
            // Set after the game has opened, so that the writes of the start aren't counted, only
            // those of the claims.
            KillAtWrite(write);
            for (const auto& task : today->Tasks()) today->ClaimReward(*task);
            // Leaves without running destructors or the rest of the tests in the child. Only a
            // child that gets here exits normally, which is how the parent tells it from a killed
            // one.
            _exit(0);
        }
        int end = 0;
        waitpid(child, &end, 0);
        isWhole = WIFEXITED(end);
        Open();
        // Starts from the balance before the claims and adds the rewards that are marked as
        // received. A reward that was marked but not paid, or paid but not marked, makes the
        // comparison fail.
        std::pair<int64_t, int> expected{diamonds, items};
        const auto add = [&](const Reward& reward) {
            expected.first += worth(reward).first;
            expected.second += worth(reward).second;
        };
        for (const auto& task : today->Tasks())
            if (task->RewardReceived()) add(*task->Reward());
        // The day is inactive only after the last claim, which has to include the bonus.
        if (!today->Active()) add(*today->BonusReward());
        CHECK(std::pair(Has(CurrencyType::Diamonds), Waiting()) == expected);
        claims.insert(today->GetBonusProgress().current);
        Close();
    }
    // The kills must have left every number of claims from none to all three. Otherwise the rounds
    // would have missed the states between the claims.
    CHECK(claims == std::set{0, 1, 2, 3});
    Open();
}

TEST_CASE("the board counts merges and filled orders, but no other moves") {
    GameWithoutView game;
    MergeGames::BoardSession& session = game.Session();
    // The target of 9 is out of reach here, so no task completes and stops counting.
    const auto count = [](GameTaskType type) {
        const auto task = Container::Get<IGameTasksManager>()->CreateTask("test", type);
        CHECK(task->Initialize({Value(9)}));
        return task;
    };
    const auto merges = count(GameTaskType::Merges), orders = count(GameTaskType::Tasks);
    const std::vector<int> twins = session.GetBoard()->FindItems("aa1", MergeGames::ItemState::Free, 2);
    const int free = session.GetBoard()->GetFreeCellAround(twins[0]);
    // A drop on a free cell only moves the item. The next drop starts from that cell and hits the
    // twin, which is a merge.
    session.Drop(twins[0], free);
    CHECK(merges->CurrentValue() == 0);
    session.Drop(free, twins[1]);
    CHECK(merges->CurrentValue() == 1);
    const auto first = game.Orders().Reader()->ReadGameDaySubTask(0, 0);
    CHECK(!session.FillOrder(first).empty());
    // An order that can't be filled returns nothing and must not count, so the orders stay at 1.
    CHECK(session.FillOrder(first).empty());  // the item is gone
    CHECK(orders->CurrentValue() == 1);
}

TEST_CASE("spent energy is counted in the transaction that spends it") {
    GameWithoutView game;
    const auto task = Container::Get<IGameTasksManager>()->CreateTask("test", GameTaskType::CurrencySpend);
    CHECK(task->Initialize({Value(CurrencyType::Energy), Value(9)}));
    const int before = DataRequesterLocal::Connection().Commits();
    game.Session().Activate(game.Session().GetBoard()->FindItems("ea1", MergeGames::ItemState::Free, 1)[0], UnixNow());
    CHECK(task->CurrentValue() == 1);
    // Exactly one commit covers both the activation and the progress of the task. With two, a game
    // killed between them would have spent the energy without counting it.
    CHECK(DataRequesterLocal::Connection().Commits() == before + 1);
}
