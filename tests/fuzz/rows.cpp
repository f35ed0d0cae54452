/*
 * Starts the game on a database with damaged values and plays a little. The first run plays a long
 * game once, and keeps the bytes of its database and a list of the values stored in it. Each run
 * then writes those bytes back, replaces the values that the input names, opens the game and makes
 * 30 moves. The game stays open until the next run closes it, so the order of closing, writing and
 * opening matters.
 */
#include <fstream>

#include "engine/application/journal.h"
#include "engine/scenes/location_messages.h"
#include "engine/scenes/scenes_service.h"
#include "engine/ui/windows/window_stack.h"
#include "game/hud/windows_helper.h"
#include "game/rewards/loot_box_manager.h"
#include "platform/files/files.h"
#include "tests/fuzz/fuzz.h"
#include "tests/fuzz/played_game.h"
#include "tests/stored_values.h"

using namespace Game;
using db::Query;

namespace {

void Play(int moves) {
    MergeGames::BoardSession& session = TheGame().Session();
    int64_t now = 1'700'000'000;
    for (int i = 0; i < moves; ++i) {
        // Time advances by 7 with each move. The inventory and the stack take part at fixed
        // intervals, so that their rows are written too.
        MergeGames::PlayAtRandom(*session.GetBoard(), session.Moves(), now += 7);
        if (i % 9 == 0) session.Inventory().Put(i % session.GetBoard()->CellsCount());
        if (i % 13 == 0) session.Inventory().Take(i % static_cast<int>(session.Inventory().Slots().size()));
        if (i % 11 == 0) session.TakeFromStack();
    }
    std::vector<std::shared_ptr<MergeGames::BaseTask>> orders;
    TheGame().Content().GetTasks(orders);
    for (const auto& order : orders) session.FillOrder(order);
}

// Returns the player's database after some play, with a row of each kind.
std::string Played() {
    // The fixed seed keeps the play repeatable. Inputs address values by number, so a different
    // database would give stored findings another meaning.
    TheEnvironment().random.Seed(1);
    Play(1000);
    auto& connection = DataRequesterLocal::Connection();
    for (const char* row : {
             R"(merge_game_windows VALUES('a', 1, '', 'WinPlayerLevelUp',
                'Game.MergeGames.MergeGame.WinPlayerLevelUpModel', '{"l":2,"id":"a"}'))",
             R"(merge_game_windows VALUES('b', 2, 'main_screen', 'WinDecorLocationCompleted',
                'Game.MergeGames.MergeGame.WinDecorLocationCompletedModel', '{"i":0,"id":"b"}'))",
             R"(scene_messages VALUES('main_screen', '[["gift","gold"],["purchase",null]]'))",
             "u_actions_h VALUES(1, 'DeduzUrazod.Actions.Classes.ActionSetSceneLuaValue')",
             "u_actions_t VALUES(1, 'start_a')",
             "u_actions VALUES(1, 1, 1, 2, 's:main_screen;s:value;l:i[1,2]')",
             R"(merge_game_items(type, tag, data) VALUES(5, 1,
                '{"CharName":"anna","PiggyBankReward":1,"keys":["aa1"],"Reward":{"_items":[{"ItemType":1}]}}'))",
         })
        REQUIRE(connection.Run(Query::Trusted(fmt::format("INSERT INTO {}", row))));
    // The game is closed before its file is read, so the copy is taken after its last writes.
    TheGame().Close();
    return *files::Read(TheGame().database.file);
}

// Lists the stored values through a connection of its own that can only read. It expects the file
// that Played has just left closed.
std::vector<StoredValue> Values() {
    SqliteConnection connection;
    REQUIRE(connection.Open(TheGame().database.file, db::Access::OnlyRead));
    return ValuesIn(connection);
}

// Runs everything that reads stored data at the start.
void Start() {
    TheGame().Open();
    const auto scenes = std::dynamic_pointer_cast<ScenesManager>(Container::Get<IScenesManager>());
    Container::Register<IWindowsManager>(Make<WindowsManager>());
    Container::Register<ILootBoxManager>(std::make_shared<LootBoxManager>());
    // Created by its type name, and destroyed at the end of this function.
    const std::unique_ptr<IWindowsHelper> windows(NewObject<IWindowsHelper>(*FindType("Game.WindowsHelper")));
    MakeLocationMessageDispatcher(*scenes)->SendMessage("main_screen", "gift", {});
    Actions::Worker::Initialize();
    // The prefix matches the tag start_a that Played inserted, so the stored action is picked up
    // here.
    Actions::Worker::Instance()->RestorePendingActions(Actions::Worker::QueryType::TagMask, "start_");
}

}  // namespace

// Input: changes of stored values, one per line, with two bytes for the place and the new value. Then the game is
// played.
static const FuzzTarget rowsTarget("rows", [](std::string_view bytes) {
    // Must stay ahead of the values, which are listed from the file that this call creates.
    static const std::string played = Played();
    static const std::vector<StoredValue> values = Values();
    static const Frame frame(0.016, 0.016);
    static bool isOpen = false;
    // On the first run Played has already closed the game. Later runs find it open from the run
    // before.
    if (std::exchange(isOpen, true)) TheGame().Close();
    // The temporary stream is destroyed at the end of this statement, which flushes and closes the
    // file before SQLite opens it.
    std::ofstream(TheGame().database.file, std::ios::binary) << played;
    {
        // The inner block closes this connection before the game opens the same file.
        SqliteConnection connection;
        REQUIRE(connection.Open(TheGame().database.file));
        while (bytes.size() > 2) {
            // Bytes 1 and 2 give 1 * 256 + 2 = 258; the remainder below turns that into a valid
            // index.
            const size_t number = static_cast<uint8_t>(bytes[0]) * size_t{256} + static_cast<uint8_t>(bytes[1]);
            // Without a line break the length becomes huge, and substr cuts it to the rest of the
            // input.
            const std::string_view value = bytes.substr(2, bytes.find('\n', 2) - 2);
            // The 3 stands for the two index bytes and the line break.
            bytes.remove_prefix(std::min(bytes.size(), value.size() + 3));
            values[number % values.size()].Replace(connection, std::string(value));
        }
    }
    Start();
    Play(30);
});
