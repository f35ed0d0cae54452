// The merge screen's script is notified of what happens on the board, at the right moment.
#include "game/merge_board/view/script_board.h"
#include "game/merge_screen/lua_api.h"
#include "platform/outside/environment.h"
#include "tests/game/board_only.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeGames;

namespace {

// A board with its moves and the real script, but without a scene. The order of the members
// matters: the moves get the address of the hooks and a reference to the board, so both are
// declared before them. The constructor then connects the hooks to the script and to the board's
// events, before any test makes a move.
struct Screen : BoardOnly {
    LuaScriptHelper script{"merge_game/merge_game.lua"};
    std::vector<Ref<Cell>> cells;
    LuaApi hooks;
    std::shared_ptr<Board> board = std::make_shared<Board>(Open());
    BoardMoves moves{*board, storage, story, &hooks};

    Screen() {
        cells.resize(static_cast<size_t>(board->CellsCount()));
        hooks.Setup(script, board, cells);
        moves.OnEvent.Add(*manager, [this](const BoardEvent& e) { hooks.OnBoardEvent(e); });
    }
    // Reads a counter that the script keeps in its table "done". One that was never set is nil
    // there, and "or 0" turns it into a number.
    int Done(const std::string& what) {
        const auto answer = script.LuaObject->Run("return done." + what + " or 0", "test");
        return answer.at(0).To<int>();
    }
    // The result of Load is dereferenced unchecked, so the key must be one that the settings know.
    BoardItemState Item(const std::string& key, const std::string& data = {}) const {
        return *BoardItemState::Load(board->Settings(), key, data);
    }
    // Throws if the board is full, since the list is empty then.
    int FreeCell() const { return board->GetFreeRandomCells(1).at(0); }
    // Writes the item straight into the cell, not by a move, so the script isn't notified of it
    // and the counters show only what the test does next.
    int Put(const std::string& key) {
        const int cell = FreeCell();
        (*board)[cell].Item = Item(key);
        return cell;
    }
    // Runs Lua code with the cell's item as `item`.
    void Run(int cell, const std::string& code) {
        // The pointer shares ownership of the board but points at the item inside it. Lua thus
        // works on the item in place, and the board lives as long as Lua holds the item.
        script.LuaObject->Set("item", std::shared_ptr<BoardItemState>(board, &(*board)[cell].Item));
        script.LuaObject->Run(code, "test");
    }
    // Joins the key and the data as stored, such as aa2 and {"l":1}. A cell without a stored item
    // gives an empty string.
    std::string Stored(int cell) {
        const MergeGameItem item = rows->ReadBoard()[cell];
        return item.Key + item.Data;
    }
};

}  // namespace

TEST_CASE_FIXTURE(Screen, "the script is notified once of each merge, sale, exchange and tap") {
    const int cell = Put("aa2");
    moves.Drop(Put("aa2"), cell);
    CHECK(Done("merge") == 1);
    // Two aa2 made an aa3, and the script remembers its level.
    CHECK(Done("best") == 3);
    moves.Sell(cell);
    CHECK(Done("sell") == 1);
    // Items of different chains don't merge, so they change places.
    moves.Drop(Put("aa1"), Put("ab1"));
    CHECK(Done("exchange") == 1);
    moves.Activate(Put("ea1"), 1'700'000'000);
    CHECK(Done("emitter") == 1);
}

TEST_CASE_FIXTURE(Screen, "a merge leaves Flower Show points on items for guests, but not on currency") {
    script.LuaObject->Run("extern_OnGameEventActivate{ Name = 'event_merge_tournament' }", "test");
    const auto pointsOfTwo = [this](const std::string& key) {
        const int cell = Put(key);
        // The second item is dropped on the first, so the merged item and its points are in the
        // first one's cell.
        moves.Drop(Put(key), cell);
        return (*board)[cell].Item.MergeTournamentReward();
    };
    CHECK(pointsOfTwo("aa2") == 1);
    CHECK(pointsOfTwo("cG4") == 0);
}

TEST_CASE_FIXTURE(Screen, "ending a rest or lock early costs less the nearer its end is") {
    const auto& content = board->Settings().ChainItems;
    const EmitterSettings& plant = *content.Find("ea1")->Emitter;
    CHECK(hooks.GetEmitterUnlockPrice(plant, 300) == 3);
    // The last second still costs 1, and only a rest that is over costs nothing.
    CHECK(hooks.GetEmitterUnlockPrice(plant, 1) == 1);
    CHECK(hooks.GetEmitterUnlockPrice(plant, 0) == 0);
    const BoxSettings& gift = *content.Find("bG1")->Box;
    CHECK(hooks.GetBoxUnlockPrice(gift, 60) == 2);
    // The price depends on the box too: this one is free with 300 left, while the gift above costs
    // 2 with 60.
    CHECK(hooks.GetBoxUnlockPrice(*content.Find("bA1")->Box, 300) == 0);
    CHECK(hooks.GetInventorySlotPrice(6) == 10);
}

TEST_CASE_FIXTURE(Screen, "a gift keeps its items if the script chooses none") {
    const int gift = FreeCell();
    (*board)[gift].Item = *BoardItemState::Load(board->Settings(), "bB1", R"({"ic":2})");
    const Errors errors;
    moves.Activate(gift, 1'700'000'000);
    // The failure is logged once, and the gift stays on the board instead of being used up.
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
    // This pointer leads to the very item on the board. The copy in the next check has the same
    // content but isn't found, so items are compared by identity.
    CHECK(finds({board, &item}));
    CHECK_FALSE(finds(std::make_shared<BoardItemState>(item)));
    CHECK_FALSE(finds(nullptr));
    // The messages stand in the order of the calls, and the successful search adds none.
    CHECK(errors.lines ==
          std::vector<std::string>{"Board: TryGetCell. Cell is not found", "Board: TryGetCell. Item is null"});
}

TEST_CASE_FIXTURE(Screen, "what a script changes about an item is stored") {
    // Each case gives the key and data before the script, the code, and the key with data expected
    // in storage. An empty result means that nothing is left in the cell.
    const struct {
        std::string key, data, code, stored;
    } cases[] = {
        {"aa2", "", "item.Locked = true", R"(aa2{"l":1})"},
        {"aa2", R"({"l":1})", "item.Locked = false", "aa2"},
        {"aa2", R"({"l":1})", "item:IncLevel()", R"(aa3{"l":1})"},
        {"aa2", "", "item:DecLevel()", "aa1"},
        {"aa4", R"({"bts":5,"bt":1})", "item:RemoveBubble()", "aa4"},
        {"bA1", R"({"ic":4,"bc":1})", "item:OpenChest()", R"(bA1{"ic":4})"},
        {"bG1", R"({"ic":1,"but":5})", "item:OnBoxTimeFinished()", R"(bG1{"ic":1})"},
        {"ea1", R"({"et":5,"emlt":6})", "assert(item:OnCycleTimeFinished())", "ea1" + *Item("ea1").GetData()},
        {"ei1", R"({"ic":1})", "assert(item:OnCycleTimeFinished())", ""},  // a basket without cycles disappears
        {"aa2", R"({"l":1})", "item:AssignKey('ab3')", R"(ab3{"l":1})"},   // still in its web
        {"aa2", "", R"(item:AssignKey('ab3', '{"l":1}'))", R"(ab3{"l":1})"},
        {"aa2", "", "item:Assign('ea', 1)", "ea1" + *Item("ea1").GetData()},
        {"aa2", "", "item:Assign(other)", R"(ab1{"l":1})"},
        {"aa2", "", "item:Hide() item:Hide()", ""},
        {"aa2", "", "item:AssignBlocker(BlockerInfo(1, other))", "#"},
        {"aa2", "", "item:AssignBlocker(BlockerInfo(1, other)) item:AssignBlockerItemKey(true)", R"(ab1{"l":1})"},
        {"aa2", "", "item:AssignBlocker(BlockerInfo(1, nil)) item:AssignBlockerItemKey(true)", ""},
    };
    script.LuaObject->Run("import('Game', 'Game.MergeGames.Common')", "test");
    // This item belongs to the script alone and isn't on the board, so assigning it or hiding it
    // under a blocker must copy its state.
    script.LuaObject->Set("other", std::make_shared<BoardItemState>(Item("ab1", R"({"l":1})")));
    const int cell = FreeCell();
    for (const auto& c : cases) {
        CAPTURE(c.code);
        (*board)[cell].Item = Item(c.key, c.data);
        Run(cell, c.code);
        // Each case changes one cell, however many calls its code makes: hiding an item twice is
        // still one change. The second call below finds nothing, because a change is handed over
        // only once.
        CHECK(moves.StoreScriptChanges().size() == 1);
        CHECK(Stored(cell) == c.stored);
        CHECK(moves.StoreScriptChanges().empty());
    }
    // Taken before the script runs, because the bubble and the box use the current time. The
    // checks use >= since the clock may move on meanwhile.
    const int64_t before = UnixNow();
    (*board)[cell].Item = Item("aa4");
    Run(cell, "item:AssignBubble(BubbleType.UnlockByAds)");
    CHECK((*board)[cell].Item.Bubble.Type == BubbleType::UnlockByAds);
    CHECK((*board)[cell].Item.Bubble.Start >= before);
    (*board)[cell].Item = Item("bG1");
    Run(cell, "item:UnlockBox()");
    // The lock of bG1 lasts 60 seconds, so it ends no earlier than that after the start.
    CHECK((*board)[cell].Item.Box.GetUnlockTime() >= before + 60);
}

TEST_CASE_FIXTURE(Screen, "a script that changes nothing, or asks for a level that doesn't exist, has no effect") {
    const int cell = Put("aa1");
    // The item has no lock, bubble or chest to change, so these calls do nothing.
    Run(cell, "item.Locked = false item:RemoveBubble() item:OpenChest() assert(not item:ResetCycle(0))");
    const Errors errors;
    Run(cell, "item:DecLevel() item:AssignKey('zz1') item:AssignKey('#') item:AssignBlockerItemKey(true)");
    // One error for each call: there is no level below aa1, neither key can be assigned, and there
    // is no blocker to take an item from.
    CHECK(errors.lines.size() == 4);
    CHECK((*board)[cell].Item.Key == "aa1");
    CHECK(moves.StoreScriptChanges().empty());
}

TEST_CASE_FIXTURE(Screen, "what a script changes during a merge is stored with it") {
    const int cell = Put("aa1"), other = Put("ab1");
    script.LuaObject->Set("other", std::shared_ptr<BoardItemState>(board, &(*board)[other].Item));
    script.LuaObject->Run(
        "function extern_HandleMergeItem(item) item:IncLevel() item.Locked = true other.Locked = true end", "test");
    // The merge makes aa2 and the hook raises it to aa3 and locks it. The other item takes no part
    // in the merge, but its lock is stored along with it.
    moves.Drop(Put("aa1"), cell);
    CHECK(Stored(cell) == R"(aa3{"l":1})");
    CHECK(Stored(other) == R"(ab1{"l":1})");
    CHECK(moves.StoreScriptChanges().empty());
}

TEST_CASE_FIXTURE(Screen, "of a slot's price, only the low 32 bits count") {
    script.LuaObject->Run("function extern_GetInventorySlotPrice(capacity) return (1 << 32) + capacity end", "test");
    // The script returns 4294967296 + 6, and the cut to 32 bits leaves 6.
    CHECK(hooks.GetInventorySlotPrice(6) == 6);
}
