/*
 * Builds a merge board from arbitrary stored rows and plays on it. The input first seeds the
 * random numbers, then fills cells; after that a fixed series of moves touches every cell while
 * the time jumps about. Changes go to a storage that drops them, and at the end the state of each
 * active item must survive being written and read.
 */
#include "game/merge_board/rules/moves.h"
#include "tests/fuzz/fuzz.h"
#include "tests/fuzz/played_game.h"

using namespace pond;
using namespace Game::MergeGames;

namespace {

// Drops the changes that the moves report, so the board exists only in memory.
struct Nowhere final : IBoardStorage {
    void Store(const Board&, const BoardChange&) override {}
};

std::vector<std::string> KeysOf(const MergeGameSettings& settings) {
    std::vector<std::string> keys;
    // The range also covers the punctuation between 'Z' and 'a'; Find filters out such keys. The
    // fixed order matters, since inputs refer to items by their index.
    for (char a = 'A'; a <= 'z'; ++a) {
        for (char b = 'A'; b <= 'z'; ++b) {
            for (int level = 1; level < 20; ++level) {
                std::string key = fmt::format("{}{}{}", a, b, level);
                if (settings.ChainItems.Find(key)) keys.push_back(std::move(key));
            }
        }
    }
    return keys;
}

// Checks that stored states are the same after reading them.
void CheckData(const Board& board, const MergeGameSettings& settings) {
    for (const BoardCell& cell : board) {
        const auto data = cell.Item.GetData();
        if (data && cell.Item.IsActive()) Insist(BoardItemState(settings, cell.Item, *data).GetData() == data);
    }
}

}  // namespace

// Input: stored rows, each a cell, two bytes that pick an item of the content, and its data up to the end of the line.
// The game is then played on this board.
static const FuzzTarget boardTarget("board", [](std::string_view bytes) {
    const auto settings = TheGame().Content().Settings();
    static const std::vector<std::string> keys = KeysOf(*settings);
    if (bytes.size() < 10 || bytes.size() > 4000) return;
    Board board(settings);
    const auto take = [&bytes] {
        const auto byte = static_cast<uint8_t>(bytes.front());
        bytes.remove_prefix(1);
        return byte;
    };
    // The seed comes from the input, so a finding can be repeated.
    TheEnvironment().random.Seed(take());
    // More than three bytes must be left because the loop takes three before it looks for the end
    // of the line.
    for (int rows = 0; bytes.size() > 3 && rows < 40; ++rows) {
        const int cell = take() % board.CellsCount();
        const size_t key = take() * size_t{3};
        // Three items share each value of the first byte: bytes 10 and 4 give index 30 + 4 % 3 =
        // 31. Larger indexes wrap around.
        const std::string& item = keys[(key + take() % 3) % keys.size()];
        const size_t end = std::min(bytes.find('\n'), bytes.size());
        (void)board.FillCell(cell, item, std::string(bytes.substr(0, end)));
        bytes.remove_prefix(std::min(end + 1, bytes.size()));
    }
    static Nowhere nowhere;
    static NoStoryBoxes story;
    constexpr int64_t now = 1'700'000'000;
    BoardMoves moves(board, nowhere, story);
    moves.AdvanceTimers(now);
    for (int i = 0; i < board.CellsCount(); ++i) {
        const int other = (i * 7 + 3) % board.CellsCount();
        moves.WouldMerge(i, other);
        moves.Activate(i, now + i);
        moves.OpenChest(i);
        moves.UnlockBox(i, now);
        moves.Activate(i, now + 400);
        if (i % 5 == 0) moves.Sell(i);
        moves.Drop(i, other);
    }
    // The clock jumps ahead by more than a day, then back by 365 days, then beyond the range of
    // 32-bit seconds.
    for (const int64_t time : {now + 100'000, now - 31'536'000, int64_t{INT32_MAX} * 2}) moves.AdvanceTimers(time);
    CheckData(board, *settings);
});
