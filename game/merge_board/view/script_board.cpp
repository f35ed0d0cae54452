/*
 * Gives scripts access to a Board, mostly through small lambdas that ask the rules for cell
 * indexes and turn these into Cell views with At(). Describe() is the entry point: it registers
 * the helper types for merges and hints, then the groups of board methods. How a fruitless search
 * is reported depends on the method: an empty list, no list at all by way of AnyAt(), or -1, null
 * or false. Hints are computed from the current board on each request rather than stored here.
 */
#include "game/merge_board/view/script_board.h"

#include "engine/logging/logger.h"
#include "game/merge_board/rules/hint_pairs.h"
#include "game/merge_board/rules/merge_rule.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

const VortaLog log = LogManager::GetLogger("Board");

// A pair of items that the board suggests, as scripts see it.
struct ScriptHintPair {
    // Holds cell indexes, not items, so Item1() and Item2() return whatever is in these cells at
    // the time of the call.
    HintPair pair;
    std::shared_ptr<Board> board;
    // The pointer leads to the item inside the board but shares ownership of the board itself, so
    // a script that keeps the item keeps the whole board alive and the address valid.
    std::shared_ptr<BoardItemState> Item1() const { return {board, &(*board)[pair.Cell1].Item}; }
    std::shared_ptr<BoardItemState> Item2() const { return {board, &(*board)[pair.Cell2].Item}; }
};

// Lets scripts ask what a drop would do.
void DescribeMergeRule() {
    Enumeration<UseItemsResult> result("Game.MergeGames.UseItemsResult");
    result.value("CanNotApply", UseItemsResult::CanNotApply);
    result.value("EmptyCell", UseItemsResult::EmptyCell);
    result.value("ExchangeItems", UseItemsResult::ExchangeItems);
    result.value("MergeSameItems", UseItemsResult::MergeSameItems);
    result.value("MergeWithJoker", UseItemsResult::MergeWithJoker);
    result.value("MergeWithScissors", UseItemsResult::MergeWithScissors);
    result.value("ErrorItemsHasMaxLevels", UseItemsResult::ErrorItemsHasMaxLevels);
    result.value("ErrorScissorsMinLevel", UseItemsResult::ErrorScissorsMinLevel);
    struct Validator {
        // The argument isn't stored, because Validate() takes the settings from the board of the
        // cell it is given.
        explicit Validator(std::shared_ptr<Catalogue<ChainInfo>>) {}  // the chains of the board
    };
    Class<Validator> validator("Game.MergeGames.ItemsUseValidator");
    validator.constructor<std::shared_ptr<Catalogue<ChainInfo>>>();
    validator.method("Validate", +[](Validator&, const BoardItemState& itemOnCursor, const Cell& dragOnCell) {
        const Board& board = *dragOnCell.GetBoard();
        // Scripts pass the view of a cell, while the rule works on the board's own cell with the
        // same index.
        return ItemsUseValidator(board.Settings()).Validate(itemOnCursor, board[dragOnCell.Index()]);
    });
    validator.method("MapToBool",
                     +[](Validator&, UseItemsResult result) { return ItemsUseValidator::MapToBool(result); });
}

void DescribeHintPair() {
    Class<ScriptHintPair> pair("Game.MergeGames.HintPair");
    pair.property("Priority", +[](const ScriptHintPair& hint) { return hint.pair.Priority; });
    pair.property("Order", +[](const ScriptHintPair& hint) { return hint.pair.Order; });
    pair.property("Item1", &ScriptHintPair::Item1);
    pair.property("Item2", &ScriptHintPair::Item2);
    // Checked against the board as it is now, which may have changed since the hint was found.
    pair.property("IsValid", +[](const ScriptHintPair& hint) { return hint.pair.IsValid(*hint.board); });
    pair.method("Contains", +[](const ScriptHintPair& hint, const BoardItemState* item) {
        // Compares addresses, not contents, so an equal item elsewhere or a copy isn't contained,
        // and neither is null.
        return item == hint.Item1().get() || item == hint.Item2().get();
    }).optional();
}

using B = ScriptBoard;

void DescribeFreeCells(Class<B>& c) {
    c.method("IsFreeCell", +[](B& b, Point position) {
        const Board& board = b.GetBoard();
        // The position has to be tested first, so that one outside the board gives false before
        // any cell is looked up.
        return board.IsInside(position) && board[board.PositionToIndex(position)].IsFree();
    });
    c.method("GetFreeCellsCount", +[](B& b) { return b.GetBoard().GetFreeCellsCount(); });
    c.method("HasFreeCells", +[](B& b, int count) { return b.GetBoard().HasFreeCells(count); });
    c.method("TryGetFreeRandomCells", +[](B& b, int count, Value& cells) {  // a Cells& would expect a list to fill
        const std::vector<int> free = b.GetBoard().GetFreeRandomCells(count);
        // Scripts receive the cells even if the result is false: if two are found for a count of
        // 3, they get these two and false. Finding none is false even for a count of 0.
        cells = b.At(free);
        return !free.empty() && static_cast<int>(free.size()) == count;
    });
    c.method("PutInventoryItem",
             +[](B& b, const std::string& key, const std::optional<std::string>& data) -> Ref<Cell> {
        // Without data, the item is loaded from its key and an empty string.
        auto item = BoardItemState::Load(b.GetBoard().Settings(), key, data.value_or(""));
        // Takes the first free cell in the order of the board, not a random one.
        const auto free = std::ranges::find_if(b.GetBoard(), &BoardCell::IsFree);
        // If the key doesn't load or no cell is free, scripts get null and the board stays
        // unchanged.
        if (!item || free == b.GetBoard().end()) return nullptr;
        free->Item = *std::move(item);
        // Has to follow the assignment, which replaces the whole item and with it this flag.
        free->Item.IsChangedByScript = true;
        return b.At(free->Index);
    });
    c.method("GetFreeCellAround", +[](B& b, int cell) { return b.GetBoard().GetFreeCellAround(cell); });  // an index
    c.method("GetFreeCellInRadius", +[](B& b, Point centre, int radius) {
        const std::vector<int> cells = b.GetBoard().GetCellsInRadius(centre, radius);
        // The order of GetCellsInRadius() decides which free cell wins. The result is an index,
        // not a Cell, hence -1 for none.
        const auto free = std::ranges::find_if(cells, [&](int cell) { return b.GetBoard()[cell].IsFree(); });
        return free == cells.end() ? -1 : *free;
    });
}

void DescribeNeighbours(Class<B>& c) {
    c.method("GetCellsInRadius",
             +[](B& b, Point centre, int radius) { return b.At(b.GetBoard().GetCellsInRadius(centre, radius)); });
    c.method("GetCellsAround",
             +[](B& b, int cell, int radius) { return b.At(b.GetBoard().GetCellsAround(cell, radius)); });
    c.method("GetFreeCellsAround",
             +[](B& b, int cell, int radius) { return b.At(b.GetBoard().GetFreeCellsAround(cell, radius)); });
    c.method("GetCellsInCross", +[](B& b, int cell) { return b.At(b.GetBoard().GetCellsInCross(cell)); });
}

void DescribeItems(Class<B>& c) {
    c.method("GetCellsForHint", +[](B& b) { return b.At(GetCellsForHint(b.GetBoard())); });
    c.method("TryFindPairForHint", &B::TryFindPairForHint);
    c.method("TryGetCell", +[](B& b, const BoardItemState* item, Ref<Cell>& cell, std::optional<LogLevel> logLevel) {
        // Applies to both messages below; scripts can choose another level for lookups that may
        // well fail.
        const LogLevel level = logLevel.value_or(LogLevel::Info);
        if (!item) {
            log.Error(level, "TryGetCell. Item is null");
            return false;
        }
        // Searches by the address of the item, so only a pointer to an item in a cell of this very
        // board is found, not an equal copy.
        const auto found = std::ranges::find(b.GetBoard(), item, [](const BoardCell& each) { return &each.Item; });
        if (found == b.GetBoard().end()) {
            log.Error(level, "TryGetCell. Cell is not found");
            return false;
        }
        // Written only on success; after a failure the caller's variable keeps its value.
        cell = b.At(found->Index);
        return true;
    }).optional();
    c.method("GetCellsWithItems", +[](B& b) {
        B::Cells cells;
        for (const BoardCell& cell : b.GetBoard()) {
            // Empty cells are left out, so a position in this list isn't a cell index.
            if (cell.HasItem()) cells.push_back(b.At(cell.Index));
        }
        return cells;
    });
    c.method("GetItemsCount", +[](B& b, const BoardItem& item) { return b.GetBoard().GetItemsCount(item.Key); });
    c.method("FindItems",
             +[](B& b, std::string_view key, bool locked, int quantity, std::optional<bool> ignoreAnimation) {
        // Selects one state only: without `locked`, items in a web aren't found.
        // FindUnLockedAndLockedItems is there for a search without that choice.
        const ItemState state = locked ? ItemState::InWeb : ItemState::Free;
        return b.AnyAt(b.GetBoard().FindItems(key, state, quantity, ignoreAnimation.value_or(false)));
    });
    c.method("FindUnLockedAndLockedItems",
             +[](B& b, std::string_view key) { return b.AnyAt(b.GetBoard().FindUnLockedAndLockedItems(key)); });
    c.method("FindMarkedItem", +[](B& b, std::string_view key) { return b.At(b.GetBoard().FindMarkedItem(key)); });
    c.method("FindLockedBox", +[](B& b) {
        const int box = b.GetBoard().FindLockedBox();
        // A negative index means that there is no box. A single index is wrapped in a list so that
        // scripts get the same kind of result as from FindItems: a list, or nothing at all.
        return b.AnyAt(box < 0 ? std::vector<int>() : std::vector{box});
    });
    c.method("IsCellRectBlocked", +[](B& b, const Cell& cell) { return b.GetBoard().IsCellRectBlocked(cell.Index()); });
}

}  // namespace

ScriptBoard::Cells ScriptBoard::At(const std::vector<int>& indexes) const {
    Cells cells;
    // Keeps the order of the indexes, including any duplicates.
    for (const int index : indexes) cells.push_back(At(index));
    return cells;
}

std::optional<ScriptBoard::Cells> ScriptBoard::AnyAt(const std::vector<int>& indexes) const {
    // Turns an empty result into no list, so that scripts can test for its presence instead of its
    // length.
    return indexes.empty() ? std::nullopt : std::optional(At(indexes));
}

bool ScriptBoard::TryFindPairForHint(Value& pairs) const {
    std::vector<std::shared_ptr<ScriptHintPair>> found;
    for (const HintPair& pair : FindPairsForHint(*board_))
        found.push_back(std::make_shared<ScriptHintPair>(pair, board_));
    // Must be read before the move below, after which `found` no longer tells whether there were
    // pairs.
    const bool isThere = !found.empty();
    // Assigned even if there are no pairs, so the caller gets an empty list along with false.
    pairs = std::move(found);
    return isThere;
}

bool ScriptBoard::TryGetHintPair(int cell1, int cell2, Value& pair) const {
    const std::vector<HintPair> pairs = FindPairsForHint(*board_);
    const auto found =
        std::ranges::find_if(pairs, [&](const HintPair& each) { return each.Contains(cell1) && each.Contains(cell2); });
    // A pair that a script asks about may have stopped being a hint after a move; `pair` is then
    // left untouched.
    if (found == pairs.end()) return false;
    pair = std::make_shared<ScriptHintPair>(*found, board_);
    return true;
}

void ScriptBoard::Describe() {
    DescribeMergeRule();
    DescribeHintPair();
    Class<B> c("Game.MergeGames.MergeGame.Board");
    c.property("Size", +[](B& b) { return b.GetBoard().Size(); });
    c.property("CellsCount", +[](B& b) { return b.GetBoard().CellsCount(); });
    c.method("[]", +[](B& b, int index) {
        // The index comes from a script, so one outside the board is logged and answered with null
        // instead of being passed to At().
        const bool isInside = index >= 0 && index < b.GetBoard().CellsCount();
        if (!isInside) log.Error("Invalid index {}. Expected range [0..{}]", index, b.GetBoard().CellsCount());
        return isInside ? b.At(index) : nullptr;
    });
    c.method("IndexToPosition", +[](B& b, int index) { return b.GetBoard().IndexToPosition(index); });
    c.method("PositionToIndex", +[](B& b, Point position) { return b.GetBoard().PositionToIndex(position); });
    DescribeFreeCells(c);
    DescribeNeighbours(c);
    DescribeItems(c);
}

}  // namespace Game::MergeGames
