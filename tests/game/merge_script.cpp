// The merge screen's script is notified of what happens on the board, at the right moment.
#include "game/merge_board/view/script_board.h"
#include "game/merge_screen/lua_api.h"
#include "platform/outside/environment.h"
#include "tests/game/real_game.h"
#include "tests/logged.h"

using namespace pond;
using namespace Game::MergeGames;

namespace {

// The moves are declared after the board and the hooks because they refer to both. The script is
// loaded first, and the constructor connects it to the hooks before a test can move anything.
struct Screen : RealGame {
    DeduzUrazod::LuaScriptHelper script{"merge_game/merge_game.lua"};
    std::vector<Cell*> cells;
    LuaApi hooks;
    std::shared_ptr<Board> board = std::make_shared<Board>(Open());
    BoardMoves moves{*board, storage, story, &hooks};

    Screen() {
        // Fills the list with one null pointer for each cell, as there are no views in these
        // tests.
        cells.resize(static_cast<size_t>(board->CellsCount()));
        hooks.Setup(script, board, cells);
        moves.OnEvent.Add(*manager, [this](const BoardEvent& e) { hooks.OnBoardEvent(e); });
    }
    // A counter that the script hasn't set yet is nil, so "or 0" makes it a number that can be
    // compared.
    int Done(const std::string& what) {
        const auto answer = script.LuaObject->Run("return done." + what + " or 0", "test");
        return answer.at(0).To<int>();
    }
    int FreeCell() const { return board->GetFreeRandomCells(1).at(0); }
    // Puts the item into the cell directly, without a move, so preparing a test doesn't raise the
    // script's counters. The key must exist, because the loaded state is dereferenced unchecked.
    int Put(const std::string& key) {
        const int cell = FreeCell();
        (*board)[cell].Item = *BoardItemState::Load(board->Settings(), key);
        return cell;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Screen, "the script is notified once of each merge, sale, exchange and tap") {
    const int cell = Put("aa2");
    // Dropping one aa2 on another gives aa3, hence the best level of 3 below.
    moves.Drop(Put("aa2"), cell, UnixNow());
    CHECK(Done("merge") == 1);
    CHECK(Done("best") == 3);
    moves.Sell(cell);
    CHECK(Done("sell") == 1);
    // These two can't merge because their chains differ, so the drop exchanges them.
    moves.Drop(Put("aa1"), Put("ab1"), UnixNow());
    CHECK(Done("exchange") == 1);
    moves.Activate(Put("ea1"), 1'700'000'000);
    CHECK(Done("emitter") == 1);
}

TEST_CASE_FIXTURE(Screen, "a merge leaves Flower Show points on items for guests, but not on currency") {
    script.LuaObject->Run("extern_OnGameEventActivate{ Name = 'event_merge_tournament' }", "test");
    const auto pointsOfTwo = [this](const std::string& key) {
        const int cell = Put(key);
        moves.Drop(Put(key), cell, UnixNow());
        // Reads the cell of the item that was dropped on, where the result of the merge lies.
        return (*board)[cell].Item.MergeTournamentReward();
    };
    CHECK(pointsOfTwo("aa2") == 1);
    CHECK(pointsOfTwo("cG4") == 0);
}

TEST_CASE_FIXTURE(Screen, "ending a rest or lock early costs less the nearer its end is") {
    const auto& content = board->Settings().ChainItems;
    const EmitterSettings& plant = *content.Find("ea1")->Emitter;
    CHECK(hooks.GetEmitterUnlockPrice(plant, 300) == 3);
    // A single second left is still charged, and the price is zero only when nothing is left.
    CHECK(hooks.GetEmitterUnlockPrice(plant, 1) == 1);
    CHECK(hooks.GetEmitterUnlockPrice(plant, 0) == 0);
    const BoxSettings& gift = *content.Find("bG1")->Box;
    CHECK(hooks.GetBoxUnlockPrice(gift, 60) == 2);
    // The remaining time alone doesn't decide: this box costs nothing even with 300 left.
    CHECK(hooks.GetBoxUnlockPrice(*content.Find("bA1")->Box, 300) == 0);
    CHECK(hooks.GetInventorySlotPrice(6) == 10);
}

TEST_CASE_FIXTURE(Screen, "a gift keeps its items if the script chooses none") {
    const int gift = FreeCell();
    (*board)[gift].Item = *BoardItemState::Load(board->Settings(), "bB1", R"({"ic":2})");
    const Errors errors;
    moves.Activate(gift, 1'700'000'000);
    // Exactly one error is expected, and the next check makes sure that the gift wasn't used up by
    // the failed attempt.
    CHECK(errors.lines.size() == 1);
    CHECK((*board)[gift].Item.Key == "bB1");
}

TEST_CASE_FIXTURE(Screen, "the script finds the cell of an item, unless there is no item or it isn't on the board") {
    script.LuaObject->Set("board", std::make_shared<ScriptBoard>(board, cells));
    const auto finds = [this](const std::shared_ptr<BoardItemState>& item) {
        script.LuaObject->Set("item", item);
        return script.LuaObject->Run("return board:TryGetCell(item)", "test").at(0).To<bool>();
    };
    BoardItemState& item = (*board)[Put("aa2")].Item;
    const Errors errors;
    // The pointer shares the board's ownership and leads to the item inside it, so the search
    // succeeds. A copy with equal content fails, because it is another object.
    CHECK(finds({board, &item}));
    CHECK_FALSE(finds(std::make_shared<BoardItemState>(item)));
    CHECK_FALSE(finds(nullptr));
    // Only the two failed searches are logged, in the order in which they were made.
    CHECK(errors.lines ==
          std::vector<std::string>{"Board: TryGetCell. Cell is not found", "Board: TryGetCell. Item is null"});
}
