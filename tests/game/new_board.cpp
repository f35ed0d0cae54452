// The board that a new player gets, as the game's own script describes it.
#include "game/merge_board/hint_pairs.h"
#include "tests/game/real_game.h"

using namespace Game::MergeGames;

namespace {

struct NothingStored : IBoardStorage {
    void Store(const Board&, std::span<const int>, std::span<const BoardItem>) override {}
};
// Merges what the board shows, and asks for more when there is nothing to merge. Whether everything is open then.
bool PlayToTheEnd(Board& board, int64_t& now, int& moves) {
    NothingStored storage;
    NoStory story;
    BoardMoves player(board, storage, story);
    const auto isClosed = [](const BoardCell& cell) { return cell.Item.Blocker || cell.Item.IsLocked(); };
    for (moves = 0; std::ranges::any_of(board, isClosed); moves++) {
        player.PassTime(++now);
        if (const auto pairs = FindPairsForHint(board); !pairs.empty()) {
            player.Drop(pairs[0].Cell2, pairs[0].Cell1);
            continue;
        }
        const int cell = TheOutside().random.Range(0, board.CellsCount());
        if (moves > 100'000) return false;
        player.OpenChest(cell);
        player.Activate(cell, now);
    }
    return true;
}

}  // namespace

TEST_CASE_FIXTURE(RealGame, "a new board can be opened to its last cell") {
    for (int seed = 1; seed <= 5; seed++) {
        TheOutside().random.Seed(seed);
        Board board(resources.Settings());
        REQUIRE(board.FillFromConfig());
        int64_t now = 1'700'000'000;
        int moves = 0;
        CHECK_MESSAGE(PlayToTheEnd(board, now, moves), "seed " << seed << " after " << moves);
    }
}
