/*
 * Checks the rules of the mine on tiny boards that are written and compared as text. The fixture
 * describes a place with two emitters, a barrier and a merge reward; AddFog adds fog to it, and
 * Lay then builds the board and the moves from it, so fog has to be added first. Tests act through
 * the moves with explicit times, and read the results from the returned events, the text of the
 * cells and the purse. Others query hints, searches, the origin of items, the stored format and
 * the shape of walls.
 */
#include <doctest/doctest.h>

#include <sstream>

#include "game/mining/rules/hint_pairs.h"
#include "game/mining/rules/item_origin.h"
#include "game/mining/view/board_builder.h"
#include "tests/game/board_only.h"
#include "tests/game/mining/mine.h"

namespace Game::MergeMiner {
namespace {

constexpr int64_t start = 1'700'000'000;

// A price of 0 makes the dig free, a count of 0 makes it give nothing. In the latter case the key
// may be empty, as it isn't read.
std::shared_ptr<EmitterCycle> Cycle(int price, const std::string& key, int count) {
    auto cycle = std::make_shared<EmitterCycle>();
    if (price > 0) cycle->UnlockCost = {{CurrencyType::EventEnergy, price}};
    // Splits tool1 into the chain tool and level 1, so a key needs exactly four letters and one
    // digit here.
    if (count > 0) cycle->UnlockItems.push_back({{key, key.substr(0, 4), key[4] - '0'}, count});
    return cycle;
}

// The mine's own chains on a small map: "tool1" is an item, "?tool1" one that is locked in by its surroundings, "." an
// empty cell. E gives five tools for 5 event energy, then nothing for 9, then a light; R gives a light and rests for
// 600 seconds; D is a barrier that opens for light2.
struct Mine : MergeGames::GameScripts {
    struct Purse : IMineStorage {
        int sparks = 100, diamonds = 20, keys = 0, gold = 0;
        bool isOpen = true;
        bool IsOpen() override { return isOpen; }
        void Store(const Board&, const MineChange& change) override {
            keys += change.keys;
            if (change.earned.Currency == CurrencyType::Gold) gold += change.earned.Value;
        }
        bool Pay(CurrencyValue price, const char*, const std::function<void()>& paidAction) override {
            // A price that isn't in diamonds is taken from the event energy.
            int& money = price.Currency == CurrencyType::Diamonds ? diamonds : sparks;
            if (money < price.Value) return false;
            money -= price.Value;
            paidAction();
            return true;
        }
    } purse;
    ResourceManager resources;
    std::shared_ptr<LocationInfo> place = std::make_shared<LocationInfo>();
    // Board and moves are optional so that Lay can build them anew within a test.
    std::optional<Board> board;
    std::optional<MineMoves> moves;

    Mine() {
        // The name is what the map says, the key is the item that it makes. E and R share bE1, so
        // Cells() shows both alike.
        const auto add = [&](const char* name, const char* key) {
            return place->Properties[name] = std::make_shared<LocationProperty>(name, key);
        };
        const auto cycles = [](const EmitterCycles& list) { return std::make_shared<EmitterCycles>(list); };
        // The 7 are the points that arrive in purse.keys with the last dig.
        add("E", "bE1")->Emitter = std::make_shared<EmitterProperty>(
            7, cycles({{Cycle(5, "tool1", 5), Cycle(9, "", 0), Cycle(0, "ligh1", 1)}}));
        // Skipping the full rest of 600 seconds costs 20 diamonds, and less as time passes.
        add("R", "bE1")->EndlessEmitter =
            std::make_shared<EndlessEmitterProperty>(cycles({{Cycle(0, "ligh1", 1)}}), 600, 20);
        add("D", "plan1")->Barrier = std::make_shared<BarrierProperty>(BoardItem{"ligh2", "ligh", 2});
        place->Properties["D"]->Barrier->ItemsAtEnd = {"gold1", "gold2", "gold3"};
        place->MergeActions["ligh3"] =
            std::make_shared<LocationMergeAction>(std::vector<std::string>{"gold1", "gold1"});
    }
    void AddFog(const std::string& key, Point corner, Point size, const std::string& items, int keys = 3) {
        auto fog =
            std::make_shared<LocationBlocker>(static_cast<int>(place->Blockers.size()) + 1, key, corner, size, keys);
        std::istringstream text(items);
        // Each word must be an item with a count, such as tool1=2, since the parsed value is used
        // without a test.
        for (std::string word; text >> word;) fog->UnlockItems.push_back(*BoardItemCount::Parse(word, resources));
        place->Blockers.push_back(fog);
    }
    void Lay(int width, const std::string& cells) {
        std::istringstream text(cells);
        std::vector<bool> locked;
        place->Map.clear();
        for (std::string word; text >> word;) {
            locked.push_back(word[0] == '?');
            // The flag converts to 0 or 1 and thus cuts off the question mark. A dash is an empty
            // cell in the map, too; the large item beside it covers it once that is put.
            place->Map.push_back(word == "." || word == "-" ? "" : word.substr(locked.back()));
        }
        // The number of words must be a multiple of the width: 12 words with a width of 4 make 3
        // rows.
        place->Size = {width, static_cast<int>(place->Map.size()) / width};
        board.emplace(place);
        for (int i = 0; i < board->CellsCount(); i++) {
            BoardItemModel item = BoardItemModel::FromMap(resources, *place, i);
            // The text alone decides what is locked, whatever FromMap has set.
            item.Locked = locked[i];
            if (item.IsActive()) REQUIRE(board->Put(i, item));
        }
        // Fog covers the items only once they are laid, and UpdateBlockers then looks for those
        // that it needs.
        board->CoverAll({});
        board->UpdateBlockers();
        // Has to come last, as the moves work on the board that was just replaced.
        moves.emplace(*board, resources, purse);
    }
    std::string Cells() const {
        std::string text;
        for (const Cell& cell : *board) {
            const BoardItemModel& item = cell.Item;
            text += (text.empty() ? "" : " ") + std::string(item.Locked ? "?" : "") + (item.TaskMark ? "!" : "");
            // A dot is a free cell, a dash one that belongs to a large item elsewhere. A reserved
            // ligh3 that holds one gold1 reads !ligh3+gold1=1.
            text += cell.HasItem() ? item.Key : cell.Owner < 0 ? "." : "-";
            for (const BoardItemCount& inside : item.StoredItems()) text += "+" + inside.ToString();
        }
        return text;
    }
};
using What = MineEvent::What;

}  // namespace

// Refused drops can report Moved as well, for instance onto rock or a locked item, so only the
// text of the cells tells them apart from real moves. Cell 2 in the barrier cases is its covered
// half, which accepts the right item just like cell 1.
TEST_CASE_FIXTURE(Mine, "results of dropping an item in the mine") {
    const struct {
        const char* cells;
        int from, to;
        const char* after;
        What first;
    } cases[] = {
        {"tool1 .", 0, 1, ". tool1", What::Moved},
        {"tool1 tool1 .", 0, 1, ". tool2 .", What::Merged},
        {"tool1 tool2 ligh1", 0, 1, "tool2 tool1 ligh1", What::MadeRoom},
        {"tool1 ?tool1", 0, 1, "tool1 ?tool1", What::Moved},
        {"tool1 BL1", 0, 1, "tool1 BL1", What::Moved},
        {"tool1 E", 0, 1, "tool1 bE1", What::Moved},
        {"E .", 0, 1, ". bE1", What::Moved},
        {"tool1 gold1", 0, 1, "gold1 tool1", What::MadeRoom},  // can't be dragged, but pushed aside
        {"ligh5 ligh5", 0, 1, "ligh5 ligh5", What::MaxLevel},
        {"tool5 tool5 .", 0, 1, ". tool6 .", What::Merged},
        {"ligh1 D -", 0, 2, "ligh1 plan1 -", What::Moved},
        {"ligh2 D -", 0, 2, "gold3 gold1 gold2", What::BarrierOpened},
        {"ligh2 D - ?tool1", 0, 2, "gold3 gold1 gold2 tool1", What::BarrierOpened},
        {"ligh2 ligh2 . BL1", 0, 1, "gold1 ligh3 gold1 BL1", What::Merged},
        {"ligh2 ligh2", 0, 1, "gold1 ligh3+gold1=1", What::Merged},
    };
    resources.ChainItems.Add("gold1", std::make_shared<ChainItemSettings>(true));
    for (const auto& [cells, from, to, after, first] : cases) {
        CAPTURE(cells);
        // Puts all words into one row: the width is the number of blanks plus one.
        Lay(static_cast<int>(std::ranges::count(std::string_view(cells), ' ')) + 1, cells);
        const MineEvents events = moves->Drop(from, to, start);
        CHECK(Cells() == after);
        REQUIRE(!events.empty());
        CHECK(events[0].what == first);
    }
}

// The first dig costs 5 and owes five tools. Three fit into cells 4 to 6, and each of the next two
// merges frees one cell for a tool that is already paid for.
TEST_CASE_FIXTURE(Mine, "an emitter gives its digs one after the other, and its points with the last") {
    purse.sparks = 15;
    Lay(4, "E BL1 BL1 BL1 . . . BL1");
    moves->Activate(0, start);
    CHECK(Cells() == "bE1 BL1 BL1 BL1 tool1 tool1 tool1 BL1");  // two tools are left, and already paid for
    CHECK(purse.sparks == 10);
    // Without a free cell the dig is refused, even if it is paid for.
    CHECK(moves->Activate(0, start)[0].what == What::NoPlace);
    moves->Drop(4, 5, start);
    moves->Activate(0, start);
    CHECK(Cells() == "bE1 BL1 BL1 BL1 tool1 tool2 tool1 BL1");
    moves->Drop(4, 6, start);
    moves->Activate(0, start);
    CHECK(Cells() == "bE1 BL1 BL1 BL1 tool1 tool2 tool2 BL1");
    CHECK(purse.sparks == 10);

    // Frees cell 6. The dig without items leaves it free, so the light of the last dig fits in
    // there.
    moves->Drop(6, 5, start);
    CHECK(moves->Activate(0, start)[0].what == What::Changed);  // a dig without items is paid for, too
    CHECK(purse.sparks == 1);
    CHECK(purse.keys == 0);
    const MineEvents last = moves->Activate(0, start);
    CHECK(Cells() == ". BL1 BL1 BL1 tool1 tool3 ligh1 BL1");
    CHECK(last.back().what == What::EmitterGone);
    CHECK(purse.keys == 7);
}

// A lack of energy is reported as an event, whereas a closed mine answers digs and drops with no
// events at all.
TEST_CASE_FIXTURE(Mine, "digging takes event energy and an open mine") {
    purse.sparks = 4;
    Lay(3, "E . tool1");
    CHECK(moves->Activate(0, start)[0].what == What::NoMoney);
    purse.sparks = 50;
    purse.isOpen = false;
    CHECK(moves->Activate(0, start).empty());
    CHECK(moves->Drop(2, 1, start).empty());
    CHECK(Cells() == "bE1 . tool1");
    CHECK(purse.sparks == 50);

    purse.isOpen = true;
    resources.ChainItems.Add("bE1", std::make_shared<ChainItemSettings>(true));  // can't be moved
    Lay(3, "E . .");
    CHECK_FALSE(moves->CanDrag(0));
    moves->Activate(0, start);
    // Two of the five tools fit, and the emitter gives them although it can't be moved itself.
    CHECK(Cells() == "bE1 tool1 tool1");
}

TEST_CASE_FIXTURE(Mine, "a resting emitter wakes, and a forged item is finished, after a while or for diamonds") {
    Lay(5, "R . tool4 tool4 tool5");
    CHECK(moves->Activate(0, start).back().what == What::EmitterRests);
    moves->Drop(2, 3, start);  // takes two minutes
    // The forged item becomes a tool5 like the dropped one, but the two don't merge before it is
    // finished.
    CHECK(moves->Drop(4, 3, start)[0].what == What::IsBuilding);
    CHECK(moves->Activate(0, start + 1).empty());
    // The price is the share of the time that is left, rounded up. With 450 of 600 seconds left,
    // 20 diamonds become 15, and the last second still costs 1.
    CHECK(moves->GetUnlockPrice(0, start + 150) == 15);
    CHECK(moves->GetUnlockPrice(0, start + 599) == 1);
    CHECK(moves->GetUnlockPrice(0, start + 600) == 0);
    CHECK(moves->GetUnlockPrice(3, start + 119) == 1);
    CHECK(moves->AdvanceTimers(start + 119).empty());
    // The timers pass over a paused cell even when its time is up; -1 ends the pause.
    moves->Pause(3);
    CHECK(moves->AdvanceTimers(start + 120).empty());
    moves->Pause(-1);
    CHECK(moves->AdvanceTimers(start + 120)[0].what == What::Built);
    CHECK(moves->Unlock(0, 15)[0].what == What::Woke);
    CHECK(purse.diamonds == 5);
    // The emitter is already awake, so nothing is taken a second time.
    CHECK(moves->Unlock(0, 15).empty());
    CHECK(purse.diamonds == 5);

    // The device's clock was a year ahead.
    moves->Drop(1, 2, start);
    moves->Activate(0, start + 31'536'000);
    // The rest seems to have begun in the future. After this call it ends 600 seconds from now,
    // instead of a year later.
    moves->AdvanceTimers(start);
    CHECK(moves->AdvanceTimers(start + 600)[0].what == What::Woke);
}

// Merging to ligh3 gives two gold1. One goes to the vacated cell 0 and the other stays inside,
// though cell 3 behind the rock is free.
TEST_CASE_FIXTURE(Mine, "rewards without room are kept inside the item until there is some") {
    Lay(4, "ligh2 ligh2 BL1 .");
    moves->Drop(0, 1, start);
    REQUIRE(Cells() == "gold1 ligh3+gold1=1 BL1 .");
    // Time alone doesn't bring out what is stored; that takes an activation.
    CHECK(moves->AdvanceTimers(start).empty());
    (*board)[1].Item.StartBuild(start);
    // An item hands out what it stores even while it is being built.
    CHECK(moves->Activate(1, start).back().what == What::Changed);  // mark and bar now show an empty item
    (*board)[1].Item.BuildCompleted();
    CHECK(Cells() == "gold1 ligh3 BL1 gold1");
    moves->Drop(0, 3, start);
    CHECK(Cells() == ". ligh3 BL1 gold2");
    moves->Activate(3, start);
    CHECK(purse.gold == 3);
    // The gold2 has been collected, so the cell is empty and a second activation does nothing.
    CHECK(moves->Activate(3, start).empty());
    CHECK(moves->Activate(1, start).empty());
}

// The new ligh3 is just what the fog requires, so it is marked at once. Clearing the fog consumes
// it, and the gold1 inside takes over its cell.
TEST_CASE_FIXTURE(Mine, "rewards kept inside an item remain when the item is used up") {
    AddFog("a", {0, 0}, {3, 1}, "ligh3=1");
    Lay(3, "?tool1 ?tool1 ?tool1 ligh2 ligh2 BL1 BL1 BL1 BL1");
    moves->Drop(3, 4, start);
    REQUIRE(Cells() == "?tool1 ?tool1 ?tool1 gold1 !ligh3+gold1=1 BL1 BL1 BL1 BL1");
    moves->RemoveBlocker(0);
    CHECK(Cells() == "tool1 tool1 tool1 gold1 gold1 BL1 BL1 BL1 BL1");

    const BoardItem tool{"tool1", "tool", 1};
    Lay(3, "tool2 tool2 BL1");
    (*board)[0].Item.StoreItem(tool, 2);
    // What the dragged item holds passes to the merged one, and isn't laid into the freed cell 0.
    moves->Drop(0, 1, start);
    CHECK(Cells() == ". tool3+tool1=2 BL1");

    Lay(4, "ligh2 D - BL1");
    (*board)[0].Item.StoreItem(tool, 2'000'000'000);  // by a script
    moves->Drop(0, 1, start);
    CHECK(Cells() == "gold3 gold1+tool1=2000000000 gold2 BL1");
    // Collecting gold1 leaves its cell to one of the stored tools, and the remaining ones move
    // into that tool, so the count drops by one.
    moves->Activate(1, start);
    CHECK(Cells() == "gold3 tool1+tool1=1999999999 gold2 BL1");
    CHECK(purse.gold == 1);
}

TEST_CASE_FIXTURE(Mine, "fog beside free ground reserves the items that it takes to clear it") {
    AddFog("a", {0, 0}, {4, 1}, "tool1=2 ligh1=1");
    AddFog("b", {0, 1}, {1, 1}, "tool1=1");
    Lay(4, "?tool2 BL1 ?tool3 ?gold1 ?tool4 tool1 tool1 . BL1 BL1 BL1 .");
    REQUIRE(board->Blockers().size() == 2);
    CHECK(Cells() == "?tool2 BL1 ?tool3 ?gold1 ?tool4 !tool1 !tool1 . BL1 BL1 BL1 .");
    // Fog a asks for two tool1 and one ligh1. Both tools go to it, and none is left for fog b.
    CHECK(board->Blockers()[0].Found == std::vector{2, 0});
    CHECK(board->Blockers()[1].Found == std::vector{0});  // each item only counts for one fog
    CHECK(moves->Drop(5, 6, start)[0].what == What::ForTask);
    CHECK(moves->RemoveBlocker(0).empty());

    REQUIRE(board->Put(7, BoardItemModel(resources, {"ligh1", "ligh", 1})));
    // Neither Put nor the timers report that the last required item is there; the drop below does.
    CHECK(moves->AdvanceTimers(start).empty());
    CHECK(moves->Drop(7, 11, start).back().what == What::FogReady);
    // Index 0 is fog a here; afterwards the same index means fog b.
    const MineEvents lifted = moves->RemoveBlocker(0);
    CHECK(purse.keys == 3);
    CHECK(board->Blockers().size() == 1);
    CHECK(std::ranges::count(lifted, What::Given, &MineEvent::what) == 3);
    CHECK(Cells() == "?tool2 BL1 tool3 gold1 ?tool4 . . . BL1 BL1 BL1 .");  // rock keeps tool2 locked in
    // Fog b still lacks its tool, because both were handed in for fog a.
    CHECK_FALSE(board->Blockers()[0].CanBeRemoved);
}

// engi1 takes up 3 by 2 cells: 0 to 2 and 4 to 6. It can be unlocked from the free cells below,
// while cells 3 and 7 are enclosed by it, the rock and the edge.
TEST_CASE_FIXTURE(Mine, "large items can't be moved, and lock in what lies behind them") {
    Lay(4, "?engi1 - - ?tool1 - - - ?tool2 tool3 . . BL1");
    CHECK(board->FindUnlockedCells() == std::vector{0});
    board->operator[](0).Item.Locked = false;
    CHECK(board->FindUnlockedCells().empty());
    CHECK_FALSE(moves->CanDrag(0));
    // The item's own cell, one that it covers and one with another item all refuse a new item.
    for (const int taken : {0, 1, 3}) CHECK_FALSE(board->Put(taken, BoardItemModel(resources, {"tool1", "tool", 1})));
    // Cell 5 is covered by the large item, so tool3 stays where it was.
    CHECK(moves->Drop(8, 5, start)[0].what == What::Moved);
    CHECK(Cells() == "engi1 - - ?tool1 - - - ?tool2 tool3 . . BL1");
}

TEST_CASE_FIXTURE(Mine, "rock locks in what lies behind it, unless the content defines it as a fence") {
    constexpr const char* cells = "?tool1 BL1 ?tool1";
    Lay(3, cells);
    CHECK(board->FindUnlockedCells().empty());
    // Once BL1 has settings of its own, unlocking passes through it to both neighbours, though it
    // still can't be dragged.
    resources.ChainItems.Add("BL1", std::make_shared<ChainItemSettings>());
    Lay(3, cells);
    CHECK(board->FindUnlockedCells() == std::vector{2, 0});
    CHECK_FALSE(moves->CanDrag(1));
}

// There is no hint for tool3, as the fog reserves one of the two, for ligh5 at its last level, for
// the emitters, or for tool2, whose twin is locked. Of the three ligh2, the first goes to the
// barrier and the others make a pair.
TEST_CASE_FIXTURE(Mine, "hints show barriers before pairs, and no items that are needed elsewhere") {
    AddFog("a", {0, 0}, {1, 1}, "tool3=1");
    Lay(10, "BL1 tool3 tool3 ligh2 ligh2 ligh2 D - ligh5 ligh5 BL1 E E tool2 ?tool2 . . . . .");
    const std::vector<HintPair> pairs = FindPairsForHint(*board);
    REQUIRE(pairs.size() == 2);
    CHECK(pairs[0].Contains(3));
    CHECK(pairs[0].Contains(6));
    CHECK(pairs[1].Cell1 == 4);
    CHECK(pairs[1].Cell2 == 5);
    moves->Drop(4, 15, start);
    // A hint goes stale when one of its items moves, so a kept pair has to be tested with IsValid.
    CHECK_FALSE(pairs[1].IsValid(*board));
}

// The locked emitter in cell 1 and the recurring one in cell 2 aren't found, which leaves 0, 4 and
// 9. The last number skips that many hits, and a request for four finds none instead of three.
TEST_CASE_FIXTURE(Mine, "searches for the tutorial find as many cells as requested, or none") {
    Lay(6, "E ?E R . E ligh1 ligh1 tool1 . E BL1 .");
    CHECK(board->FindEmitters(false, 2) == std::vector{0, 4});
    CHECK(board->FindEmitters(false, 1, "", 2) == std::vector{9});
    CHECK(board->FindEmitters(false, 4).empty());
    (*board)[8].HasAnimation = true;
    // An animated cell counts as taken, unless the last argument includes it.
    CHECK(board->FindEmptyCells(2) == std::vector{3, 11});
    CHECK(board->FindEmptyCells(3).empty());
    CHECK(board->FindEmptyCells(3, true) == std::vector{3, 8, 11});
    CHECK(board->FindBuildingItems(1).empty());
    (*board)[7].Item.StartBuild(start);
    CHECK(board->FindBuildingItems(1) == std::vector{7});
}

// The origin follows the chain: tool3 comes from bE1, because that gives tool1. The barrier isn't
// named for gold2, although it yields one.
TEST_CASE_FIXTURE(Mine, "the place lists what an item gives and what it comes from") {
    Lay(3, "E D -");
    const auto keys = [](const std::vector<BoardItem>& items) {
        std::string text;
        for (const BoardItem& item : items) text += item.Key + " ";
        return text;
    };
    const auto cameFrom = [&](const char* key) {
        return keys(GetCreatedByItems(resources, *place, *BoardItem::TryCreate(key, resources)));
    };
    CHECK(keys(GetGenerateItems(*place, {"bE1", "bE", 1})) == "ligh1 tool1 ");
    CHECK(cameFrom("tool3") == "bE1 ");
    CHECK(cameFrom("gold2") == "ligh3 ");
    CHECK(cameFrom("jewe1") == "");
}

TEST_CASE_FIXTURE(Mine, "the stored format of an item is fixed") {
    Lay(5, "?E tool4 tool4 R .");
    const auto loaded = [&](int cell, const std::string& key, const std::string& data) {
        const BoardItemModel item = BoardItemModel::Load(resources, *place, cell, key, data);
        return item.Key + " " + item.GetData();
    };
    // An item that its key describes completely stores no data.
    CHECK((*board)[1].Item.GetData().empty());
    CHECK((*board)[0].Item.GetData() == R"({"l":1,"pk":"E"})");
    moves->Drop(1, 2, start);
    CHECK((*board)[2].Item.GetData() == R"({"bldt":1700000000})");
    moves->Activate(3, start);
    CHECK((*board)[3].Item.GetData() == R"({"pk":"R","edi":1,"elt":1700000000})");
    // The order of the fields doesn't matter, and the unknown one is dropped.
    CHECK(loaded(3, "bE1", R"({"elt":1700000000,"pk":"R","edi":1,"new":3})") == "bE1 " + (*board)[3].Item.GetData());

    const std::string full = R"({"tm":1,"sic":["gold1=2","tool3=1"]})";
    CHECK(loaded(1, "ligh2", full) == "ligh2 " + full);
    // All five entries are bad, each in its own way: no key, no count, a zero count, an unreadable
    // one and an unknown item. The item itself still loads.
    CHECK(loaded(1, "ligh2", R"({"sic":["=2","gold1","gold1=0","gold1=x","zzz1=1"]})") == "ligh2 ");
    CHECK(loaded(1, "ligh2", "[") == "ligh2 ");
    CHECK(loaded(1, "zzz1", "") == " ");
    // The place or an item's name has changed: emitters with points start over.
    CHECK(loaded(0, "bE1", R"({"pk":"gone","edi":1})") == R"(bE1 {"pk":"E"})");
    // The item's key is unknown, but the property E still exists and supplies it.
    CHECK(loaded(0, "zzz1", R"({"pk":"E","edi":1})") == R"(bE1 {"pk":"E"})");
    // With its property gone, the barrier can't be restored, and the cell becomes empty.
    CHECK(loaded(1, "plan1", R"({"l":1,"pk":"gone"})") == " ");
}

TEST_CASE_FIXTURE(Mine, "an item behind a wall shows above it, rounded where the wall ends") {
    Lay(5, "BL1 tool1 tool1 tool1 tool1 . BL1 . . .");
    // Each digit is the mask of one cell of the upper row. Cell 0 holds rock and has 0 even under
    // a wall. w1l over cells 0 to 3 gives 3 at its last cell, w1r from cell 1 gives 2 at its
    // first, and w1 on a single cell gives 4.
    const std::pair<LocationWall, const char*> walls[] = {
        {{"w1l", {0, 0}, {4, 1}}, "01130"}, {{"w1r", {1, 0}, {3, 1}}, "02110"}, {{"w1r", {2, 0}, {2, 1}}, "00110"},
        {{"wc1", {3, 0}, {1, 1}}, "00030"}, {{"w1", {1, 0}, {1, 1}}, "04000"},  {{"rock", {0, 0}, {3, 2}}, "01100"},
    };
    for (const auto& [wall, masks] : walls) {
        CAPTURE(wall.Key);
        // Replaces the wall of the previous case, so that each is judged alone.
        place->Walls = {wall};
        std::string found;
        for (int cell = 0; cell < 5; cell++) found += std::to_string(WallMaskOf(*place, cell));
        CHECK(found == masks);
    }
}

}  // namespace Game::MergeMiner
