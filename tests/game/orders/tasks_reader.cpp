// The reader of the orders' script, with scripts that lack functions or change their results.
#include "game/orders/tasks_reader.h"

#include "engine/core/container.h"
#include "engine/scripting/lua_file_system.h"
#include "platform/files/files.h"
#include "tests/game/board_only.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// Tests the reader of the orders' script by giving it small scripts instead of the game's own.
// Each test loads a text, which is written to a temporary folder and read by a newly made reader,
// and then checks what the reader returns. The difficulty comes from a settings object shared with
// the reader, so a test can change it after loading.
struct Settings final : ITaskSettingsProvider {
    int value = 0;
    int Difficulty() const override { return value; }
};

struct Script : BoardOnly {
    TemporaryFolder scriptsFolder;
    std::shared_ptr<Settings> settings = std::make_shared<Settings>();
    std::shared_ptr<MergeGameTasksReader> reader;

    void Load(const std::string& text) {
        // Stops the test if the script can't be written, as nothing after it would mean anything.
        REQUIRE(files::Write(scriptsFolder.path / "orders.lua", text));
        Container::Dispose();  // the game's own scripts have been read
        Container::Register<ILuaFileSystem>(std::make_shared<NativeLuaScriptsFileSystem>(scriptsFolder.path));
        StubServices::Register();
        // The reader gets only the file's name; the folder comes from the file system registered
        // above, which therefore has to be there first.
        reader = Make<MergeGameTasksReader>("orders.lua", manager, settings);
    }
};

// Starts every script here. The line break at its end keeps it apart from the text that is
// appended.
constexpr const char* keys = "function extern_GetMaxLevelTaskChainKeys(keys) keys:Add 'aa10' end\n";

}  // namespace

TEST_CASE_FIXTURE(Script, "functions that the orders' script lacks have neutral results") {
    Load(keys);
    CHECK(reader->GetGameDayTasksCount() == 0);
    CHECK(reader->SearchGameDayTaskEmitters(3) == -1);
    CHECK(reader->GetEndlessTaskViewport() == 4);
    CHECK(reader->MaxLevelTaskItemKeys() == std::set<std::string>{"aa10"});
    std::vector<std::shared_ptr<EveryDayTask>> daily;
    // False because the function is missing; a function that exists but yields no orders gives
    // true, as the next test shows.
    CHECK(!reader->GetEveryDayTasks(1, {}, daily, {}));
    // Created only now, so that the two lines counted below belong to the two reads that follow.
    const Errors errors;
    CHECK(reader->ReadGameDaySubTask(2, 5) == nullptr);
    CHECK(reader->ReadGameDayTaskEmitters(7).empty());
    REQUIRE(errors.lines.size() == 2);
    CHECK(errors.lines[0].ends_with("ReadGameDaySubTask. Unable read sub task by index 2.5"));
    CHECK(errors.lines[1].ends_with("ReadGameDayTaskEmitters. Unable read task emitters by index 7"));
}

TEST_CASE_FIXTURE(Script, "orders that the script fails to create are left out") {
    Load(std::string(keys) + R"(
        function extern_FetchEveryDayTasks(level, current, tasks, emitters) tasks:Add(nil) end
        function extern_FetchEndlessTasks(emitters, tasks) tasks:Add(nil) end)");
    std::vector<std::shared_ptr<EveryDayTask>> daily;
    CHECK(reader->GetEveryDayTasks(1, {}, daily, {}));
    CHECK(daily.empty());
    std::vector<std::shared_ptr<EndlessTask>> endless;
    CHECK(reader->GetEndlessTasks({}, endless));
    CHECK(endless.empty());
}

TEST_CASE_FIXTURE(Script, "an order is read once, until its difficulty changes") {
    // The script passes its own count of calls as the order's number, so NumIndex tells which run
    // made the order. The difficulty is its last argument and comes back as PiggyBankReward.
    Load(std::string(keys) + R"(
        import("Game", "Game") import("Game", "Game.MergeGames.MergeGame")
        local calls = 0
        function extern_FetchGameDaySubTask(day, index)
          calls = calls + 1
          local order = GameDaySubTask("bear", day, calls, true, false, Reward "task", _get_task_difficulty())
          order:AddItem("aa2", this.resm) order:AddItem("zz9", this.resm) order:AddItem("ab3", this.resm)
          return order
        end)");
    const auto first = reader->ReadGameDaySubTask(0, 0);
    REQUIRE(first);
    // The item "zz9" is left out, and the others keep their sequence.
    CHECK(first->ToString() == "aa2,ab3");
    // Compares pointers: the second read returns the same object.
    CHECK(reader->ReadGameDaySubTask(0, 0) == first);
    reader->RemoveGameDaySubTaskCache(0, 0);
    CHECK(reader->ReadGameDaySubTask(0, 0)->NumIndex == 2);
    settings->value = 3;
    // Changing the value tells nobody; the event has to be raised for the reader to drop the order
    // it keeps.
    settings->OnSettingsChanged.Raise();
    CHECK(reader->ReadGameDaySubTask(0, 0)->PiggyBankReward == 3);
}
