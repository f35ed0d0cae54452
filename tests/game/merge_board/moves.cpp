/*
 * Plays whole moves on small boards and compares the cells afterwards, the events returned, and
 * what was stored and paid. Player turns a line of text into a board and joins it to a BoardMoves,
 * with a storage that keeps counts and sums and a companion that records calls and sets prices. A
 * call such as Drop or Activate changes the board and returns its events; Cells and TextOf turn
 * both back into text. Time is passed in as an argument, so timers advance only when a test calls
 * AdvanceTimers. Moves that cost something need `rows.gold` set first.
 */
#include "game/merge_board/rules/moves.h"

#include <doctest/doctest.h>

#include <sstream>

#include "tests/game/merge_board/merge_content.h"

using namespace Game::MergeGames;

namespace {

constexpr int64_t now = 1'700'000'000;

// Cells as text: "a1" is an item, "wa1" one in a web, "#a1" a closed cell, "." an empty one.
struct Player : TestContent {
    // Records what the moves store. `cells` holds just the last call, while `calls`, `stacked` and
    // `gold` add up. Amounts go into `gold` whatever their currency, so this one number pays for
    // energy, coins and diamonds alike.
    struct Rows : IBoardStorage {
        int calls = 0;
        std::set<int> cells;  // of the last call
        std::string stacked;
        int gold = 0;
        void Store(const Board&, const BoardChange& change) override {
            calls++;
            cells = std::set(change.cells.begin(), change.cells.end());
            for (const BoardItem& item : change.toStack) stacked += item.Key + " ";
            gold += change.earned.Value;
            opened += change.opened != nullptr;
        }
        bool HasMoney(Game::CurrencyValue price) override { return gold >= price.Value; }
        void Pay(Game::CurrencyValue price, const char* source, const std::function<bool()>& paidAction) override {
            // The action runs only when there is enough gold, and the price is taken only if it
            // returns true, so an action that fails costs nothing. `paidFor` joins the sources
            // without a separator.
            if (gold < price.Value || !paidAction()) return;
            gold -= price.Value;
            paidFor += source;
        }
        int opened = 0;
        std::string paidFor;
    } rows;
    struct Companion : IMovesCompanion {
        std::string calls;
        bool leavesBubbles = false, isBoosted = false;
        void BeforeMerge(const BoardItemState& dragged, int cell) override {
            calls += fmt::format("{}>{} ", dragged.Key, cell);
        }
        void AfterRise(int cell) override { calls += fmt::format("rose{} ", cell); }
        bool IsNeedShowBubbleOnMerge(const BoardItemState&) override { return leavesBubbles; }
        bool IsEnergyBoosted() override { return isBoosted; }
        // With 600 seconds left an emitter costs 1 + 600 / 60 = 11; a box with 3600 seconds left
        // costs 60.
        int GetEmitterUnlockPrice(const EmitterSettings&, int seconds) override { return 1 + seconds / 60; }
        int GetBoxUnlockPrice(const BoxSettings&, int seconds) override { return seconds / 60; }
    } companion;
    NoStoryBoxes story;
    Board board;
    // Declared last because it is built from the members above, which have to exist before it and
    // outlive it. It is given the address of this object's companion, so a Player shouldn't be
    // copied.
    BoardMoves moves{board, rows, story, &companion};

    Player(int width, int height, const std::string& cells) : TestContent(width, height), board(settings) {
        std::istringstream text(cells);
        // The text needs a word for each cell: for a missing one, find_first_not_of gives npos and
        // substr throws. Leading w and # are cut off, so no chain in these texts can have a name
        // that begins with w.
        for (BoardCell& cell : board) {
            std::string word;
            text >> word;
            if (word == ".") continue;
            const std::string key = word.substr(word.find_first_not_of("w#"));
            if (word[0] == '#')
                cell.Item = Closed(key);
            else
                cell.Item = word[0] == 'w' ? Webbed(key) : Item(key);
        }
    }
    std::string Cells() const {
        std::string text;
        for (const BoardCell& cell : board) {
            const std::string key = cell.Item.Blocker ? "#" + cell.Item.Blocker->Item->Key : cell.Item.Key;
            text += (cell.Item.IsLocked() ? "w" : "") + (key.empty() ? "." : key) + " ";
        }
        return text;
    }
    std::string TextOf(const BoardEvents& events) const {
        // Events used in these tests need an entry here, as `at` throws for one that has no name.
        static const std::map<BoardEvent::What, std::string> names = {
            {BoardEvent::What::Moved, "moved"},       {BoardEvent::What::Merged, "merged"},
            {BoardEvent::What::Cut, "cut"},           {BoardEvent::What::Spawned, "spawned"},
            {BoardEvent::What::Removed, "removed"},   {BoardEvent::What::BlockerOpened, "opened"},
            {BoardEvent::What::Returned, "returned"}, {BoardEvent::What::Changed, "changed"},
            {BoardEvent::What::NoPlace, "full"},      {BoardEvent::What::Recharging, "rests"},
            {BoardEvent::What::MaxLevel, "best"},     {BoardEvent::What::BoxLimit, "another"},
            {BoardEvent::What::BubbleBurst, "burst"}, {BoardEvent::What::ChestOpened, "chest"},
            {BoardEvent::What::Cashed, "cashed"},     {BoardEvent::What::Sold, "sold"},
            {BoardEvent::What::MadeRoom, "room"},     {BoardEvent::What::Gave, "gave"},
            {BoardEvent::What::Arrived, "arrived"},   {BoardEvent::What::Ordered, "ordered"},
            {BoardEvent::What::RectOpened, "rect"},   {BoardEvent::What::NoMoney, "poor"}};
        std::string text;
        for (const BoardEvent& event : events) text += fmt::format("{}{} ", names.at(event.what), event.cell);
        return text;
    }
};

}  // namespace

TEST_CASE("dropping an item moves, merges, makes room or brings it back") {
    // A refused drop still gives `moved` for the cell it came from, so the item can be shown going
    // back, but nothing is stored. Beside the merge in cell 1, cell 3 lies directly below and
    // opens into a web, while 2 is only diagonal and stays closed. Cutting a3 makes three a2: one
    // stays in place, and the others look for free cells clockwise, first 3, then 2.
    struct {
        const char* name;
        const char* before;
        int from, to;
        const char* after;
        const char* expected;
        int stored;  // number of cells
    } const cases[] = {
        {"onto an empty cell", "a1 . . .", 0, 3, ". . . a1 ", "moved3 ", 2},
        {"onto its own cell", "a1 . . .", 0, 0, "a1 . . . ", "moved0 ", 0},
        {"onto an equal item", "a1 a1 . .", 0, 1, ". a2 . . ", "merged1 ", 2},
        {"onto an equal item in a web", "a1 wa1 . .", 0, 1, ". a2 . . ", "merged1 ", 2},
        {"beside closed cells", "a1 a1 #b1 #b2", 0, 1, ". a2 #b1 wb2 ", "merged1 opened3 ", 3},
        {"onto another item", "a1 b1 . a3", 0, 1, ". a1 b1 a3 ", "room2 moved1 ", 3},
        {"onto another one, with no room but its own", "a1 b1 a2 a3", 0, 1, "b1 a1 a2 a3 ", "room0 moved1 ", 2},
        {"onto another one in a web", "a1 wb1 . .", 0, 1, "a1 wb1 . . ", "moved0 ", 0},
        {"onto a closed cell", "a1 #a1 . .", 0, 1, "a1 #a1 . . ", "moved0 ", 0},
        {"two of the highest level", "a5 a5 . .", 0, 1, "a5 a5 . . ", "best1 moved0 ", 0},
        {"scissors", "s1 a3 . .", 0, 1, ". a2 a2 a2 ", "cut1 spawned3 spawned2 ", 4},
        {"scissors onto the lowest level", "s1 a1 . .", 0, 1, "s1 a1 . . ", "moved0 ", 0},
        {"scissors without room but their own", "s1 a3 b1 b1", 0, 1, "a2 a2 b1 b1 ", "cut1 spawned0 ", 2},
        {"one in a web", "wa1 . . .", 0, 1, "wa1 . . . ", "", 0},
        {"nothing", ". a1 . .", 0, 1, ". a1 . . ", "", 0},
    };
    for (const auto& c : cases) {
        Player game(2, 2, c.before);
        CHECK_MESSAGE(game.TextOf(game.moves.Drop(c.from, c.to)) == c.expected, c.name);
        CHECK_MESSAGE(game.Cells() == c.after, c.name);
        CHECK_MESSAGE(game.rows.calls == (c.stored > 0), c.name);  // all in one call
        CHECK_MESSAGE(game.rows.cells.size() == c.stored, c.name);
    }
    // The points of a cut item are paid once, and no piece keeps them.
    Player cut(2, 2, "s1 a3 . .");
    cut.board[1].Item.SetMergeTournamentReward(5);
    CHECK(cut.moves.Drop(0, 1)[0].cutReward == 5);
    for (const BoardCell& cell : cut.board) CHECK(cell.Item.MergeTournamentReward() == 0);

    // Items without a place go to the stack.
    Player full(2, 2, "s1 a3 b1 b1");
    // One a2 stays in cell 1, the second takes the cell of the used scissors, and the third finds
    // no place.
    full.moves.Drop(0, 1);
    CHECK(full.rows.stacked == "a2 ");
}

TEST_CASE("emitters give until they rest, boxes until they are empty") {
    Player game(3, 2, "e1 . . . . .");
    game.rows.gold = 100;
    // Free cells are taken clockwise around the emitter: 1 on its right, then 4 and 3. The farther
    // cells 2 and 5 come after these.
    for (const char* expected : {"spawned1 gave0 ", "spawned4 gave0 ", "spawned3 gave0 "}) {
        CHECK(game.TextOf(game.moves.Activate(0, now)) == expected);
        CHECK(game.rows.cells.size() == 2);
    }
    game.moves.Activate(0, now);
    game.moves.Activate(0, now);
    CHECK(game.Cells() == "e1 a1 a1 a1 a1 a1 ");
    // The fifth item used up both the cycle and the free cells, and the rest is what gets
    // reported. The lack of room shows only after the rest has ended, at `now + 601`.
    CHECK(game.TextOf(game.moves.Activate(0, now)) == "rests0 ");
    CHECK(game.moves.AdvanceTimers(now + 599).empty());
    CHECK(game.TextOf(game.moves.AdvanceTimers(now + 600)) == "changed0 ");
    CHECK(game.TextOf(game.moves.Activate(0, now + 601)) == "full0 ");
    game.board[0].Item = {};
    game.board[1].Item = game.Item("e1");
    CHECK(game.TextOf(game.moves.Activate(1, now)) == "spawned0 gave1 ");

    Player box(2, 2, "o1 . . .");
    CHECK(box.TextOf(box.moves.Activate(0, now)) == "spawned1 gave0 ");
    // The second item is the last of the box's ItemsCount of 2, so the box goes in the same move.
    CHECK(box.TextOf(box.moves.Activate(0, now)) == "spawned3 gave0 removed0 ");
    CHECK(box.Cells() == ". a2 . a2 ");
    Player full(2, 1, "o1 a1");
    CHECK(full.TextOf(full.moves.Activate(0, now)) == "full0 ");

    Player chest(2, 2, "c1 p1 p1 .");
    CHECK(chest.moves.Activate(0, now).empty());
    CHECK(chest.TextOf(chest.moves.OpenChest(0)) == "chest0 ");
    CHECK(chest.TextOf(chest.moves.Activate(0, now)) == "spawned3 gave0 ");
    // The last argument is a time that must be over before a box can start: `now + 1` is refused
    // and `now` accepted. Even without it, a box already running on this board holds back the next
    // one.
    CHECK(chest.TextOf(chest.moves.UnlockBox(1, now, now + 1)) == "another1 ");
    CHECK(chest.TextOf(chest.moves.UnlockBox(1, now, now)) == "changed1 ");
    CHECK(chest.TextOf(chest.moves.UnlockBox(2, now)) == "another2 ");
    CHECK(chest.TextOf(chest.moves.AdvanceTimers(now + 3600)) == "chest1 ");
    chest.board[3].Item = {};
    CHECK(chest.TextOf(chest.moves.Activate(1, now + 3600)) == "spawned3 gave1 ");
    CHECK(chest.TextOf(chest.moves.UnlockBox(2, now + 3600)) == "changed2 ");
}

TEST_CASE("timed items change when their time is over") {
    Player game(3, 3, "t2 . . . f1 . . . .");
    game["a1"].SetBubbleSettings(0, 0, false, "b2");
    game.board[8].Item = game.Item("a1");
    game.board[8].Item.Bubble = {BubbleType::UnlockByDiamonds, now};
    game.board[7].Item = game.Item("a1");
    game.board[7].Item.Bubble = {BubbleType::UnlockByAds, now};
    // f1 gives its three items without a tap, as soon as the timers advance. Clockwise around cell
    // 4 the first free cells are 1, 2 and 5.
    CHECK(game.TextOf(game.moves.AdvanceTimers(now)) == "spawned1 spawned2 spawned5 changed4 ");
    // f1 has recharged and could give three items again, but only 6 and 3 are free, because the
    // bubbles in 7 and 8 are handled after it. Then the bubble for ads disappears with its item,
    // while the one for diamonds leaves the burst item b2.
    CHECK(game.TextOf(game.moves.AdvanceTimers(now + 60)) == "changed4 spawned6 spawned3 changed4 removed7 burst8 ");
    CHECK(game.board[8].Item.Key == "b2");

    // After its last item, a temporary emitter becomes its reduced level.
    Player plant(2, 2, "t2 . . .");
    plant.rows.gold = 100;
    // Two items end the first cycle. After 30 seconds the single item of the second one follows,
    // and with it t2 turns into t1. The gold pays the energy for these taps.
    for (int i = 0; i < 2; i++) plant.moves.Activate(0, now);
    plant.moves.AdvanceTimers(now + 30);
    plant.moves.Activate(0, now + 30);
    CHECK(plant.Cells() == "t1 a5 a5 a5 ");

    // A merged one begins anew.
    Player merged(2, 2, "t1 t1 . .");
    merged.moves.Drop(0, 1);
    // t1 has no emitter settings; the merged t2 starts with its first cycle of 2 items.
    CHECK(merged.board[1].Item.Emitter.ItemsLeft() == 2);

    // Nothing ends under a web, or in a bubble that is being paid for.
    Player still(2, 2, "f1 . a1 .");
    still.board[0].Item.SetLocked(true);
    still.board[2].Item.Bubble = {BubbleType::UnlockByAds, now};
    // Holds back the bubble in cell 2 until Pause(-1) ends the pause. f1 stays silent throughout
    // because of its web.
    still.moves.Pause(2);
    CHECK(still.moves.AdvanceTimers(now + 600).empty());
    still.moves.Pause(-1);
    CHECK(still.TextOf(still.moves.AdvanceTimers(now + 600)) == "removed2 ");
}

TEST_CASE("a sale can be undone until its cell is taken, and coins are collected with a tap") {
    Player game(2, 2, "a2 a2 wa2 b1");
    // Settings are shared by key, so this price also holds for the items already on the board. b1
    // has none and can't be sold.
    game["a2"].SellCost = 7;
    CHECK(game.moves.Sell(2).empty());
    CHECK(game.moves.Sell(3).empty());
    CHECK(game.TextOf(game.moves.Sell(0)) == "sold0 ");
    CHECK(game.rows.gold == 7);
    CHECK(game.TextOf(game.moves.UndoSale()) == "returned0 ");
    CHECK(game.moves.UndoSale().empty());
    CHECK(game.Cells() == "a2 a2 wa2 b1 ");
    CHECK(game.rows.gold == 0);
    game.moves.Sell(0);
    game.rows.gold = 6;  // some of it is spent
    // Being one gold short of the 7 doesn't use up the undo. It ends only when the drop below
    // fills the cell.
    CHECK(game.TextOf(game.moves.UndoSale()) == "poor0 ");
    CHECK(game.moves.CanUndoSale());
    game.moves.Drop(1, 0);
    CHECK(game.moves.UndoSale().empty());

    for (const int cell : {0, 2}) game.board[cell].Item.SetMergeTournamentReward(5);
    game.moves.Sell(0);
    // The sold item is no longer on the board, yet its points have to be cleared too, or undoing
    // the sale would bring them back. The event names only cell 2, as cell 0 is empty at this
    // moment.
    CHECK(game.TextOf(game.moves.ResetTournamentRewards()) == "changed2 ");  // the tournament ends meanwhile
    game.moves.UndoSale();
    for (const int cell : {0, 2}) CHECK(game.board[cell].Item.MergeTournamentReward() == 0);

    game["b1"].SetCurrency(Game::CurrencyType::Diamonds, 3);
    CHECK(game.TextOf(game.moves.Activate(3, now)) == "cashed3 ");
    CHECK(game.Cells() == "a2 . wa2 . ");
    CHECK(game.rows.gold == 6 + 3);
}

TEST_CASE("cells under a blocked rectangle can't be used until the player opens it") {
    Player game(3, 3, "a1 a1 e1 . . . . . a1");
    game.rows.gold = 10;
    const auto blocker = std::make_shared<RectBlocker>(5, 1, 0, 2, 2, 3);  // all but the left column and the last row
    game.board.Cover(blocker);
    CHECK(game.TextOf(game.moves.Drop(0, 1)) == "moved0 ");
    CHECK(game.TextOf(game.moves.Drop(0, 4)) == "moved0 ");
    CHECK(game.moves.Drop(1, 0).empty());
    CHECK(game.moves.Activate(2, now).empty());
    // Five cells are empty, but 4 and 5 lie under the rectangle, so 3, 6 and 7 remain.
    CHECK(game.board.GetFreeCellsCount() == 3);
    CHECK(game.moves.OpenRect(4, 4).empty());
    // The rectangle is asked for through cell 4, and the event names 1, its first cell. The second
    // argument is refused at 4 and accepted at 5, the first number given to the blocker.
    CHECK(game.TextOf(game.moves.OpenRect(4, 5)) == "rect1 ");
    CHECK(game.rows.opened == 1);
    CHECK(game.TextOf(game.moves.Drop(0, 1)) == "merged1 ");
}

TEST_CASE("a box in a web can only be merged") {
    Player game(2, 2, "c1 p1 c1 p1");
    for (const int cell : {0, 1}) game.board[cell].Item.SetLocked(true);
    CHECK(game.moves.OpenChest(0).empty());
    CHECK(game.moves.UnlockBox(1, now).empty());
    CHECK(game.TextOf(game.moves.Drop(2, 0)) == "merged0 ");
    CHECK(game.TextOf(game.moves.Drop(3, 1)) == "merged1 ");
}

TEST_CASE("on a full board, items aren't exchanged while the dragged item's own cell is busy") {
    Player game(2, 2, "a1 b1 a3 a4");
    // Cell 0 is the only place b1 could go to, and the animation marks it as busy, so the exchange
    // that works with an idle cell is refused.
    game.board[0].HasAnimation = true;
    CHECK(game.TextOf(game.moves.Drop(0, 1)) == "moved0 ");
    CHECK(game.Cells() == "a1 b1 a3 a4 ");
}

TEST_CASE("no timer runs longer than its own duration, even if the clock was ahead") {
    Player game(2, 2, "e1 p1 a1 .");
    game.rows.gold = 5;
    const int64_t ahead = now + 1'000'000;
    for (int i = 0; i < 5; i++) {
        game.moves.Activate(0, ahead);
        game.board[3].Item = {};
    }
    game.moves.UnlockBox(1, ahead);
    game.board[2].Item.Bubble = {BubbleType::UnlockByAds, ahead};
    // No event comes, but the stored cells show that all three timers were corrected. They now
    // count from `now`: the rest ends 600 seconds later and the lock after 3600, instead of a
    // million seconds on top.
    CHECK(game.moves.AdvanceTimers(now).empty());
    CHECK(game.rows.cells == std::set{0, 1, 2});
    CHECK(game.TextOf(game.moves.AdvanceTimers(now + 600)) == "changed0 removed2 ");
    CHECK(game.TextOf(game.moves.AdvanceTimers(now + 3600)) == "chest1 ");
}

TEST_CASE("currency ends rests and locks and opens bubbles, and emitters need energy") {
    Player game(3, 2, "e1 p1 a1 . . .");
    game["a1"].SetBubbleSettings(0, 7, true, "b1");
    game.board[2].Item.Bubble = {BubbleType::UnlockByDiamonds, now};
    CHECK(game.moves.Activate(0, now).empty());  // without energy
    CHECK(game.Cells() == "e1 p1 a1 . . . ");
    game.rows.gold = 1000;
    game.companion.isBoosted = true;
    // A boosted tap costs 2 gold and gives a2 in place of a1. It still counts as one of the five
    // items in the cycle, so four more taps bring the rest that is paid off below.
    game.moves.Activate(0, now);
    CHECK(game.Cells() == "e1 p1 a1 . a2 . ");
    CHECK(game.rows.gold == 998);
    for (int i = 0; i < 4; i++) {
        game.board[4].Item = {};
        game.moves.Activate(0, now);
    }
    // A box whose lock isn't running yet has nothing to pay off.
    CHECK(game.moves.GetUnlockPrice(1, now) == 0);
    game.moves.UnlockBox(1, now);
    // 7 for the bubble, 1 + 600 / 60 = 11 for the rest and 3600 / 60 = 60 for the lock, so the
    // three payments use up the gold exactly.
    game.rows.gold = 7 + 11 + 60;
    for (const int cell : {0, 1, 2}) CHECK(game.moves.GetUnlockPrice(cell, now) > 0);
    CHECK(game.TextOf(game.moves.Unlock(0, now)) == "changed0 ");
    CHECK(game.TextOf(game.moves.Unlock(1, now)) == "chest1 ");
    CHECK(game.TextOf(game.moves.Unlock(2, now)) == "burst2 ");
    // A bubble that is paid for leaves its own item, not the burst item b1.
    CHECK(game.board[2].Item.Key == "a1");
    CHECK_FALSE(game.board[2].Item.InBubble());
    CHECK(game.rows.gold == 0);
    CHECK(game.rows.paidFor == "emitter_unlockbox_unlockbubble_purchased");
}

TEST_CASE("a companion can change a merge before it is stored, and listeners are notified afterwards") {
    Player game(2, 2, "a1 a1 . .");
    std::string raised;
    game.moves.OnEvent.Add([&](const BoardEvent& event) { raised += game.TextOf({event}); });
    CHECK(game.TextOf(game.moves.Drop(0, 1)) == "merged1 ");
    CHECK(game.companion.calls == "a1>1 rose1 ");
    CHECK(raised == "merged1 ");
}

TEST_CASE("a merge leaves a bubble if the script allows it, the item is still there, and there is room") {
    Player game(2, 2, "a2 b1 . .");
    game["a2"].SetBubbleSettings(0, 7, false, "b1");
    CHECK(game.moves.LeaveBubble(0, now).empty());
    game.companion.leavesBubbles = true;
    CHECK(game.moves.LeaveBubble(2, now).empty());  // a script has removed it
    CHECK(game.moves.LeaveBubble(1, now).empty());  // its chain has no bubbles
    CHECK(game.rows.calls == 0);
    CHECK(game.TextOf(game.moves.LeaveBubble(0, now)) == "spawned3 ");
    CHECK(game.board[3].Item.Bubble.Type == BubbleType::UnlockByDiamonds);
    CHECK(game.rows.cells == std::set{3});
    // With the new bubble in 3, this fills the last free cell.
    game.board[2].Item = game.Item("b1");
    CHECK(game.moves.LeaveBubble(0, now).empty());
}

TEST_CASE("orders take items, the stack brings them, levels open cells") {
    Player game(3, 2, "a1 wa1 a2 . . .");
    // An order is filled completely or not at all: the webbed a1 in cell 1 can't be taken, so the
    // free one in cell 0 stays as well.
    CHECK(game.moves.FillOrder({0, 1}).empty());
    CHECK(game.TextOf(game.moves.FillOrder({0, 2})) == "ordered0 ordered2 ");
    CHECK(game.Cells() == ". wa1 . . . . ");
    CHECK(game.moves.TakeFromStack("b2").size() == 1);
    CHECK(game.board.GetItemsCount("b2") == 1);
    CHECK(game.moves.TakeFromStack("zz9").empty());  // the content no longer has it
    // Both boxes are now closed by their settings, so the loop can tell them apart: q1, whose
    // items come from "tasks", arrives open, while c1 waits for OpenChest.
    game["q1"].Box->Closed = true;
    for (const char* box : {"q1", "c1"}) {  // only the story's box opens by itself
        const int cell = game.moves.TakeFromStack(box).at(0).cell;
        CHECK(game.board[cell].Item.Box.IsOpen() == (box[0] == 'q'));
    }

    Player closed(2, 2, ". . . .");
    for (const int level : {1, 3, 4}) {
        std::shared_ptr<BlockerInfo> blocker;
        // The keys are "a1.1", "a3.3" and "a4.4", in cells 0, 2 and 3. Level 3 opens only the
        // blocker with exactly that number, not the lower 1 either, and its item appears in a web.
        BlockerInfo::TryCreate(fmt::format("a{}.{}", level, level), blocker, closed);
        closed.board[level - 1].Item = BoardItemState::Blocked(blocker);
    }
    CHECK(closed.TextOf(closed.moves.OpenBlockers(3)) == "opened2 ");
    CHECK(closed.Cells() == "#a1 . wa3 #a4 ");
}
