/*
 * Plays whole places of the mine on the board rules alone, without a screen, to show that their
 * content can be completed. For each place, the required energy and prizes are summed up from the
 * content, then games run in a loop of finding moves, making one and advancing the clock. Purse
 * acts as the storage and counts what the moves earn and pay, which is compared with those sums at
 * the end. Further tests load damaged content and check that everything except rock can be
 * reached.
 */
#include <doctest/doctest.h>

#include "engine/scripting/lua_script_helper.h"
#include "game/mining/rules/mine_level.h"
#include "tests/game/board_only.h"
#include "tests/game/mining/mine.h"
#include "tests/logged.h"
#include "tests/number_from.h"

using namespace Game;

namespace Game::MergeMiner {
namespace {

// Returns the number of games per place. Ten take a second, or ten seconds in debug builds and with the address
// sanitizer.
int Games() {
#if defined(__OPTIMIZE__) && !__has_feature(address_sanitizer)
    constexpr int defaultCount = 30;
#else
    constexpr int defaultCount = 5;
#endif
    return NumberFrom("PONDRA_MINE_GAMES", defaultCount);
}

// Event energy can't be borrowed: without any, the player has to wait.
struct Purse : IMineStorage {
    // keys and paid only grow, so that they can be compared with the content after the game;
    // sparks is the balance.
    int keys = 0, sparks = 0, paid = 0;
    void Store(const Board&, const MineChange& change) override {
        keys += change.keys;
        if (change.earned.Currency == CurrencyType::EventEnergy) sparks += change.earned.Value;
    }
    bool Pay(CurrencyValue price, const char*, const std::function<void()>& paidAction) override {
        // On a refusal, paidAction isn't called and nothing is deducted.
        if (sparks < price.Value) return false;
        sparks -= price.Value;
        paid += price.Value;
        paidAction();
        return true;
    }
};

// Returns the event energy for all digs of the place that don't recur.
int CostOf(const LocationInfo& location) {
    int sparks = 0;
    for (const std::string& word : location.Map) {
        const auto found = location.Properties.find(word);
        // Map words without a property, and properties without an Emitter, cost nothing here.
        // Recurring emitters have their own field, EndlessEmitter, and so are left out.
        if (found == location.Properties.end() || !found->second->Emitter) continue;
        for (const auto& cycle : *found->second->Emitter->Cycles)
            sparks += cycle->UnlockCost.empty() ? 0 : cycle->UnlockCost[0].Value;
    }
    return sparks;
}

// Lets the event's script add up the prize costs of the place, which counts from 0.
int CostOfPrizes(int place) {
    LuaScriptHelper script("game_events/event_merge_miner/event_merge_miner.lua");
    const auto sum = script.LuaObject->Run(
        fmt::format("local sum = 0 for _, prize in ipairs(extern_GetPassItemsTable({})) do sum = sum + prize.Cost end "
                    "return sum",
                    place),
        "sum");
    return sum.at(0).To<int>();
}

// Digs as long as possible, then merges, and clears fog last of all.
MineEvents DigFirst(const std::vector<MineMove>& all, MineMoves& moves, int64_t now) {
    using Kind = MineMove::Kind;
    using What = MineEvent::What;
    // The order of this list is the strategy: a merge is tried only once no dig has worked.
    for (const Kind kind : {Kind::Give, Kind::Merge, Kind::Open, Kind::Collect, Kind::Lift}) {
        for (const MineMove& move : all) {
            const MineEvents events = move.kind == kind ? Do(move, moves, now) : MineEvents();
            // A dig refused for lack of energy or room doesn't count as a move, so the search goes
            // on. If nothing works, the empty result makes the game wait for energy.
            if (!events.empty() && events[0].what != What::NoMoney && events[0].what != What::NoPlace) return events;
        }
    }
    return {};
}

// One place is missing, and another has a barrier that an unknown item opens.
struct DamagedPlaces final : NativeLuaScriptsFileSystem {
    using NativeLuaScriptsFileSystem::NativeLuaScriptsFileSystem;
    std::optional<std::string> ReadFileToString(std::string_view path) const override {
        if (path.contains("crystal_lake")) return {};
        std::optional<std::string> text = NativeLuaScriptsFileSystem::ReadFileToString(path);
        // Only the first four characters of the match are replaced, the quoted l5; the rest just
        // picks the right spot. If the script no longer held this text, replace would throw.
        if (path.contains("lamp_mine")) text->replace(text->find(R"("l5", "d2)"), 4, R"("l9")");
        return text;
    }
};

}  // namespace

TEST_CASE_FIXTURE(MergeGames::GameScripts, "an unreadable place of the mine doesn't affect the others") {
    Container::Dispose();
    Container::Register<ILuaFileSystem>(std::make_shared<DamagedPlaces>(PONDRA_SOURCE "/content/scripts"));
    const ResourceManager resources;
    const auto first = MineLevel(0).Location;
    REQUIRE(first);
    // Only the property with the unknown item loses its barrier; Y in the same place keeps its
    // own.
    CHECK_FALSE(first->Properties.at("X")->Barrier);
    CHECK(first->Properties.at("Y")->Barrier);
    CHECK_FALSE(MineLevel(1).Location);
    CHECK(MineLevel(2).Location);
}

TEST_CASE_FIXTURE(MergeGames::GameScripts, "scripts that pass a key instead of an item get an error") {
    const auto resources = std::make_shared<ResourceManager>();
    const Errors errors;
    LuaScriptHelper script;
    CHECK(script.DoScript("assert(this:GetResName 'jewe3' == nil)", "test", resources));
    CHECK(errors.lines.size() == 1);
}

TEST_CASE_FIXTURE(MergeGames::GameScripts, "the player can reach everything in the mine that isn't rock") {
    const ResourceManager resources;
    for (int place = 0; place < 6; place++) {
        CAPTURE(place);
        Board board(MineLevel(place).Location);
        board.FillFromMap(resources);
        // Taking an item can free its neighbours, so passes repeat until one removes nothing.
        for (bool changes = true; changes;) {
            changes = false;
            for (const int cell : board.FindUnlockedCells()) board[cell].Item.Locked = false;
            for (const Cell& cell : board) {
                const BoardItemModel& item = cell.Item;
                // Barriers and emitters count as removable even if static, because play opens or
                // exhausts them.
                const bool canBeRemoved = item.IsBarrier() || item.IsEmitter() || !item.IsStatic();
                if (!cell.HasItem() || item.Locked || !canBeRemoved) continue;
                board.Take(cell.Index);
                changes = true;
            }
        }
        for (const Cell& cell : board) {
            CAPTURE(cell.Index);
            CHECK((!cell.HasItem() || cell.Item.IsWall() || !cell.Item.Locked));
        }
    }
}

TEST_CASE_FIXTURE(MergeGames::GameScripts,
                  "each place of the mine can be played to its last fog, whatever moves the player makes") {
    const ResourceManager resources;
    REQUIRE(resources.EventEnergyMax == 100);
    for (int place = 0; place < 6; place++) {
        const auto location = MineLevel(place).Location;
        REQUIRE(location);
        const int prizes = CostOfPrizes(place), digs = CostOf(*location);
        int restedDigs = 0;
        for (int game = 0; game < Games(); game++) {
            CAPTURE(place);
            CAPTURE(game);
            // The captured game number is the seed, so a failing random game can be repeated.
            Random random(game);
            Board board(location);
            board.FillFromMap(resources);
            REQUIRE(board.CoverAll({}).empty());
            board.UpdateBlockers();
            Purse purse;
            purse.sparks = resources.EventEnergyMax;
            MineMoves moves(board, resources, purse);
            int64_t now = 1'700'000'000;
            int steps = 0;
            // Recurring emitters aren't found by FindEmitters(false, 1), so the game can end while
            // they remain.
            while (!board.Blockers().empty() || !board.FindEmitters(false, 1).empty()) {
                // Turns a dead end into a failure instead of an endless loop.
                REQUIRE(++steps < 60'000);
                const std::vector<MineMove> all = FindMoves(board, moves);
                MineEvents events;
                if (game == 0)
                    events = DigFirst(all, moves, now);
                else if (!all.empty())
                    events = Do(all[random.Range(0, static_cast<int>(all.size()))], moves, now);
                if (events.empty() || events[0].what == MineEvent::What::NoMoney) {
                    // Waiting gives ten units of energy for the time that ten take to fill.
                    now += resources.EventEnergyFillTime * 10;
                    purse.sparks += 10;
                }
                moves.AdvanceTimers(now);
            }
            REQUIRE(purse.keys == prizes);
            // May exceed the fixed digs, as recurring ones cost energy too; the excess is averaged
            // below.
            REQUIRE(purse.paid >= digs);
            restedDigs += purse.paid - digs;
        }
        MESSAGE("place ", place + 1, ": ", digs, " event energy, and ", restedDigs / Games(), " for recurring digs");
    }
}

}  // namespace Game::MergeMiner
