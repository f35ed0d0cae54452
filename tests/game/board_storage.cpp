/*
 * Fills boards from a real database to check what BoardStorage stores and finds again. Each new
 * Board stands for another start of the game, so a second Fill must bring back the same items and
 * not add the starting ones again.
 */
#include "game/merge_board/board_storage.h"

#include "tests/database.h"
#include "tests/game/merge_content.h"

using namespace Game::MergeGames;
using DeduzUrazod::DataRequesterLocal;

namespace {

int CountItems(const Board& board) { return static_cast<int>(std::ranges::count_if(board, &BoardCell::HasItem)); }

// A board of nine cells that begins with two items: one from the map and one added at the start.
struct NewGame : GameDatabase, TestContent {
    NewGame() : TestContent(3, 3) {
        settings->Map[3] = "a2";
        settings->AddItemAtStart("e1");
    }
};

}  // namespace

TEST_CASE_FIXTURE(NewGame, "a new board that couldn't be stored whole begins anew at the next start") {
    auto& connection = DataRequesterLocal::Connection();
    // Makes updates of the items fail, so the first Fill breaks off.
    REQUIRE(connection.RunScript(
        "CREATE TRIGGER full BEFORE UPDATE ON merge_game_items BEGIN SELECT RAISE(ABORT, 'the disk is full'); END"));
    Board first(settings);
    CHECK_FALSE(BoardStorage().Fill(first));

    // Closes and reopens the same file, as a restart would.
    DataRequesterLocal::Destroy();
    REQUIRE(DataRequesterLocal::Initialize(file));
    REQUIRE(connection.RunScript("DROP TRIGGER full"));
    Board next(settings);
    REQUIRE(BoardStorage().Fill(next));
    CHECK(CountItems(next) == 2);
    Board again(settings);
    REQUIRE(BoardStorage().Fill(again));
    CHECK(CountItems(again) == 2);
}

TEST_CASE_FIXTURE(NewGame, "rows of cells that the board doesn't have are left alone") {
    Board first(settings);
    REQUIRE(BoardStorage().Fill(first));
    // The nearest numbers outside the cells 0 to 8.
    for (int cell : {-1, 9}) {
        REQUIRE(DataRequesterLocal::ExecuteQuery(
            db::Query("INSERT INTO merge_game_items(type, tag, key_id) VALUES(0, {0}, 1)", cell)));
    }
    Board again(settings);
    REQUIRE(BoardStorage().Fill(again));
    CHECK(CountItems(again) == 2);
    for (const BoardCell& cell : again) CHECK(cell.DatabaseId == first[cell.Index].DatabaseId);
}
