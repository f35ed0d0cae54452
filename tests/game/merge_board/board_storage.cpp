// The board and its stored rows stay the same after every move, whatever the player, the disk or an old version does.
#include "game/merge_board/rules/board_storage.h"

#include "tests/database.h"
#include "tests/game/merge_board/merge_content.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// The base classes are constructed before the members, so the database is open by the time rows is
// created.
struct Save : GameDatabase, TestContent {
    std::shared_ptr<IDbAccess> rows = std::make_shared<DbAccess>();

    explicit Save(int width = 3, int height = 3) : TestContent(width, height) {}
    // Returns the board as the next start of the game loads it.
    Board Open() {
        // The board and the storage of properties are new in each call, so nothing but the rows
        // carries over from one start to the next.
        Board board(settings);
        BoardStorage(rows, std::make_shared<ItemsPropertiesStorage>(rows)).Fill(board);
        return board;
    }
    void Run(const db::Query& query) { REQUIRE(DataRequesterLocal::ExecuteQuery(query)); }
};

// A board with two items: a2 in a web on cell 3, and e1 on a free cell. The tests below count on
// these two.
struct NewGame : Save {
    NewGame() {
        settings->Map[3] = "a2";
        settings->AddItemAtStart("e1");
        TheEnvironment().random.Seed(1);  // which places it in the same cell each time
    }
};

int CountItems(const Board& board) { return static_cast<int>(std::ranges::count_if(board, &BoardCell::HasItem)); }

}  // namespace

TEST_CASE_FIXTURE(NewGame, "a new board that couldn't be stored completely is created again at the next start") {
    auto& connection = DataRequesterLocal::Connection();
    // Lets rows be inserted but fails each update, so the creation of the board stops halfway with
    // an exception.
    REQUIRE(connection.RunScript(
        "CREATE TRIGGER full BEFORE UPDATE ON merge_game_items BEGIN SELECT RAISE(ABORT, 'the disk is full'); END"));
    CHECK_THROWS(Open());

    DataRequesterLocal::Destroy();
    REQUIRE(DataRequesterLocal::Initialize(file));
    REQUIRE(connection.RunScript("DROP TRIGGER full"));
    CHECK(CountItems(Open()) == 2);
    // The first start creates the board again, the second only loads it; a board created twice
    // would show here.
    CHECK(CountItems(Open()) == 2);
}

TEST_CASE_FIXTURE(NewGame, "a board that the player has emptied stays empty") {
    Open();
    // Removes the items but not the fact that the board was set up, so the next start must not
    // take it for a new one.
    CHECK(rows->CleanupBoard());
    CHECK(CountItems(Open()) == 0);
}

TEST_CASE_FIXTURE(NewGame, "a rectangle that the player has opened stays open") {
    // Column 0, row 0, two cells wide and one high: cells 0 and 1. The settings still contain it
    // at the second start, so only the stored rows can say that it is open.
    settings->AddRectBlocker(2, 0, 0, 2, 1, 3);
    const Board board = Open();
    CHECK(board.IsCellRectBlocked(1));
    BoardStorage(rows, std::make_shared<ItemsPropertiesStorage>(rows))
        .Store(board, {.opened = board.RectBlockers()[0]});
    CHECK_FALSE(Open().IsCellRectBlocked(1));
}

TEST_CASE_FIXTURE(NewGame, "a rectangle without cells or beyond the board is left out") {
    // The first has a width of 0, the second reaches row 3 of a board with rows 0 to 2, and the
    // third begins at row -1. Each gives one error.
    settings->AddRectBlocker(2, 0, 0, 0, 1, 3);
    settings->AddRectBlocker(2, 0, 2, 1, 2, 3);
    settings->AddRectBlocker(2, 0, -1, 1, 2, 3);
    const Errors errors;
    CHECK(Open().RectBlockers().empty());
    CHECK(errors.lines.size() == 3);
}

TEST_CASE_FIXTURE(NewGame, "rows for cells outside the board are left alone") {
    const Board first = Open();
    // The cells of this board are 0 to 8, so these two lie just outside on either side.
    for (int cell : {-1, 9}) Run({"INSERT INTO merge_game_items(type, tag, key_id) VALUES(0, {0}, 1)", cell});
    const Board again = Open();
    CHECK(CountItems(again) == 2);
    // The same ids show that loading didn't delete and insert the rows again.
    for (const BoardCell& cell : again) CHECK(cell.DatabaseId == first[cell.Index].DatabaseId);
}

TEST_CASE_FIXTURE(NewGame, "a cell that has lost its row is empty, and all others keep theirs") {
    const Board first = Open();
    // Cell 3 holds a2, and with this seed e1 isn't on cell 1, so one item is left.
    Run("DELETE FROM merge_game_items WHERE type=0 AND tag IN (1, 3)");
    const Board again = Open();
    CHECK(CountItems(again) == 1);
    for (const BoardCell& cell : again) {
        // Compares two truth values: the id has to be the old one on the other cells, and a
        // different one on cells 1 and 3.
        CHECK((cell.DatabaseId == first[cell.Index].DatabaseId) == (cell.Index != 1 && cell.Index != 3));
    }
}

TEST_CASE_FIXTURE(NewGame, "items unknown to older content are on the stack once the newer content is back") {
    Open();
    // Without chains no key is known, so the board loads empty. The rows must keep the items until
    // the chains are put back.
    const auto chains = std::exchange(settings->ChainsInfo, {});
    {
        const Errors errors;
        CHECK(CountItems(Open()) == 0);
    }
    settings->ChainsInfo = chains;
    // The second start shows that e1 isn't put on the stack again.
    for (int start = 0; start < 2; start++) {
        CHECK(CountItems(Open()) == 1);  // the item in a web doesn't belong to the player
        CHECK(rows->GetItemsCountInStack() == 1);
    }
}

TEST_CASE_FIXTURE(NewGame, "damaged and unknown items are dropped alone, with one error for each kind") {
    Board board = Open();
    for (BoardCell& cell : board) cell.Item = Webbed("a1");
    std::vector<int> all{0, 1, 2, 3, 4, 5, 6, 7, 8};
    BoardStorage(rows, std::make_shared<ItemsPropertiesStorage>(rows)).Store(board, {.cells = all});

    Run("UPDATE merge_game_items SET data='{\"l\":' WHERE type=0 AND tag=1");
    Run("INSERT INTO merge_game_items_keys(value) VALUES('gone7'), ('not a key')");
    for (int cell : {2, 3}) {
        Run(
            {"UPDATE merge_game_items SET key_id=(SELECT key_id FROM merge_game_items_keys WHERE value='gone7') "
             "WHERE type=0 AND tag={0}",
             cell});
    }
    const Errors errors;
    const Board again = Open();
    // Cells 2 and 3 lose their unknown items. Cell 1 keeps its item and only loses the damaged
    // state, so it is no longer in a web.
    CHECK(CountItems(again) == 7);
    CHECK_FALSE(again[1].Item.IsLocked());
    CHECK(again[4].Item.IsLocked());
    REQUIRE(errors.lines.size() == 2);
    // Two cells have this key, but it is named once.
    CHECK(errors.lines[1].ends_with("The following items keys is not found in balance: \ngone7\n"));

    // Clean-up functions for scripts still work on the other items.
    Run("UPDATE merge_game_items SET data='{\"l\":1,\"mtr\":2}' WHERE type=0 AND tag=4");
    Run("UPDATE merge_game_items SET data='{\"mtr\":2}' WHERE type=0 AND tag=5");
    // Removes only "mtr": cell 4 keeps its web, cell 5 has no data left, and the damaged text on
    // cell 1 stays as it is and doesn't stop the others.
    CHECK(IDbAccess::ResetMergeTournamentRewardsField());
    CHECK(rows->ReadBoard()[4].Data == "{\"l\":1}");
    CHECK(rows->ReadBoard()[5].Data.empty());
    CHECK(rows->ReadBoard()[1].Data == "{\"l\":");
}
