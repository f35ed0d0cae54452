// Thousands of random moves on the real board. PONDRA_MOVES sets their number for long tests.
#include "game/merge_screen/inventory_moves.h"
#include "tests/game/board_only.h"
#include "tests/kills.h"
#include "tests/number_from.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// Plays seeded random moves on a board and checks that items get lost neither in a move nor in
// storage. WorthOfAll expresses the whole game as a number of first-level items, and Change works
// out from a move's events how that number must differ afterwards. The first test compares the two
// after its moves and regularly reopens the stored board. The second repeats the moves of a killed
// run on a board in memory, which works because both runs begin with the same seed.
constexpr int64_t start = 1'700'000'000;

// Returns the number of first-level items that an item is made of.
int64_t Worth(const BoardItem& item) { return item.IsActive() ? int64_t{1} << (item.Level - 1) : 0; }

// Returns the worth of all items on the board, on the stack and in the inventory.
int64_t WorthOfAll(const Board& board, BoardOnly& game) {
    int64_t worth = 0;
    for (const BoardCell& cell : board) worth += Worth(cell.Item);
    const auto stored = [&](const std::string& key) { return Worth(*BoardItem::TryCreate(key, game.resources)); };
    std::string key;
    for (int i = 0; game.rows->TryGetTopItemFromStack(key, i); i++) worth += stored(key);
    for (const auto& slot : game.resources.Inventory().Items()) worth += slot->Key.empty() ? 0 : stored(slot->Key);
    return worth;
}

// Returns the worth that a move brought into the game or took out of it.
int64_t Change(const BoardEvents& events, const Board& board) {
    using What = BoardEvent::What;
    // A cut replaces this sum instead of adding to it, so what the other events of that move would
    // add is dropped.
    int64_t change = 0;
    for (const BoardEvent& event : events) {
        const BoardItem& now = board[event.cell].Item;
        const ChainInfo* chain = board.Settings().ChainsInfo.Find(event.item.Type).get();
        // An ordinary merge keeps the worth: two items of level 3 count 4 + 4 and their result 8.
        // A joker of level 1 on an item of level 3 also makes 8, but out of 4 + 1, so the change
        // is 8 / 2 - 1 = 3.
        if (event.what == What::Merged && chain->Type == ChainType::Joker) change += Worth(now) / 2 - Worth(event.item);
        // Scissors turn an item into three of the level below, which adds the worth of one of these.
        if (event.what == What::Cut) return Worth(now) - Worth(event.item);
        if (event.what == What::Spawned || event.what == What::BlockerOpened) change += Worth(now);
        if (event.what == What::Removed || event.what == What::Cashed) change -= Worth(event.item);
    }
    return change;
}

}  // namespace

TEST_CASE_FIXTURE(BoardOnly, "random moves: every item is accounted for, and the next start finds the same board") {
    TheEnvironment().random.Seed(7);
    Board board = Open();
    BoardMoves moves(board, storage, story);
    InventoryMoves inventory(board, storage, moves, resources.Inventory());
    int64_t worth = WorthOfAll(board, *this);
    const int count = NumberFrom("PONDRA_MOVES", 1000);
    int changes = 0;
    for (int i = 1; i <= count; i++) {
        const BoardEvents events = PlayAtRandom(board, moves, start + i);
        // Has to come before the inventory moves below, because it looks into the cells as the
        // random move left them.
        worth += Change(events, board);
        const int cell = i * 5 % board.CellsCount(), slot = i % static_cast<int>(inventory.Slots().size());
        // Put and Take only carry items between the board and the inventory, so the expected worth
        // stays as it is.
        if (i % 7 == 0) inventory.Put(cell);
        if (i % 11 == 0) inventory.Take(slot);
        REQUIRE(WorthOfAll(board, *this) == worth);
        changes += !events.empty();
        if (i % 10 == 0) REQUIRE(Cells(Open()) == Cells(board));
    }
    // Without this, a run in which hardly any move did something would pass, too.
    CHECK(changes > count / 10);
}

TEST_CASE_FIXTURE(BoardOnly, "killed between any two moves, the next start shows the board before or after one") {
    Board board = Open();
    // The expected board lives in memory only. If its moves were stored, they would overwrite the
    // data that the killed run left.
    struct : IBoardStorage {
        void Store(const Board&, const BoardChange&) override {}
    } nowhere;
    BoardMoves expected(board, nowhere, story);
    DataRequesterLocal::Destroy();

    Random random;
    Progress progress;
    int finished = 0;
    for (int round = 0; round < Kills(); round++) {
        const auto begin = [&] { TheEnvironment().random.Seed(round); };
        *progress.done = 0;
        KillDuring(random, 20'000, [&] {
            if (!DataRequesterLocal::Initialize(file)) return;
            Board played = Open();
            BoardMoves moves(played, storage, story);
            // Seeding comes after the board is opened, here and in the replay, so that both draw
            // the same numbers for the same moves.
            begin();
            for (;; ++*progress.done) PlayAtRandom(played, moves, start + round * 1000);
        });
        REQUIRE(DataRequesterLocal::Initialize(file));
        const std::string found = Cells(Open());
        DataRequesterLocal::Destroy();

        begin();
        for (int i = 0; i < *progress.done; i++) PlayAtRandom(board, expected, start + round * 1000);
        finished += *progress.done;
        // The counter rises after a move returns, so a kill in between leaves one stored move
        // uncounted. The generator stands right behind the counted moves, so one more call plays
        // exactly that move.
        if (Cells(board) != found) PlayAtRandom(board, expected, start + round * 1000);
        REQUIRE(Cells(board) == found);
    }
    MESSAGE(finished, " moves were finished");
    REQUIRE(DataRequesterLocal::Initialize(file));
}
