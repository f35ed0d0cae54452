#include "game/mining/rules/mine_level.h"
#include "game/mining/rules/moves.h"
#include "tests/fuzz/fuzz.h"
#include "tests/fuzz/played_game.h"
#include "tests/game/mining/mine.h"

using namespace pond;
using namespace Game::MergeMiner;

namespace {

struct Nowhere final : IMineStorage {
    void Store(const Board&, const MineChange&) override {}
    bool Pay(Game::CurrencyValue, const char*, const std::function<void()>& paidAction) override {
        paidAction();
        return true;
    }
};

}  // namespace

// Input: the index of a place, then stored cells of the mine, each a cell, a cell of the place's map that supplies the
// item, and its data up to the end of the line. The game is then played on this board.
static const FuzzTarget mineTarget("mine", [](std::string_view bytes) {
    TheGame();
    static const ResourceManager resources;
    if (bytes.size() < 4 || bytes.size() > 4000) return;
    const auto take = [&bytes] {
        const auto byte = static_cast<uint8_t>(bytes.front());
        bytes.remove_prefix(1);
        return byte;
    };
    static const auto places = [] {
        std::array<std::shared_ptr<const LocationInfo>, 6> all;
        for (int place = 0; place < 6; ++place) all[place] = MineLevel(place).Location;
        return all;
    }();
    const auto& place = places[take() % places.size()];
    Board map(place), board(place);
    map.FillFromMap(resources);
    while (bytes.size() > 3) {
        const int cell = take() % board.CellsCount(), word = take() % board.CellsCount();
        const size_t end = std::min(bytes.find('\n'), bytes.size());
        auto item = BoardItemModel::Load(resources, *place, cell, map[word].Item.Key, bytes.substr(0, end));
        bytes.remove_prefix(std::min(end + 1, bytes.size()));
        if (!item.IsActive() || board[cell].HasItem()) continue;
        const std::string data = item.GetData();
        Insist(BoardItemModel::Load(resources, *place, cell, item.Key, data).GetData() == data);
        board.Put(cell, std::move(item));
    }
    (void)board.CoverAll({});
    board.UpdateBlockers();
    Nowhere nowhere;
    MineMoves moves(board, resources, nowhere);
    int64_t now = 1'700'000'000;
    moves.AdvanceTimers(now);
    Random random(1);
    for (int i = 0; i < 40; ++i) {
        const auto all = FindMoves(board, moves);
        if (!all.empty()) Do(all[random.Range(0, static_cast<int>(all.size()))], moves, now);
        moves.AdvanceTimers(now += 1000);
    }
});
