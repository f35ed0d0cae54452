/*
 * Plays the six places of the mine with random moves until no blockers and no emitters are left,
 * and checks the keys earned. Each game has its own seed, so a failure can be repeated from the
 * place and game number. Time is simulated: it advances by an hour only when no move is possible.
 */
#include <doctest/doctest.h>

#include "tests/game/mine.h"
#include "tests/game/real_game.h"

namespace Game::MergeGames::MergeMiner {
namespace {

// More than a quick test has.
int Games() {
    const char* wanted = std::getenv("PONDRA_MINE_GAMES");
    return wanted ? std::atoi(wanted) : 100;
}

// Adds up what moves earn in place of real storage. Payments always succeed, so sparks may fall
// below zero.
struct Purse : IMineStorage {
    int keys = 0, sparks = 0;
    void Store(const Board&, const MineChange& change) override {
        keys += change.keys;
        if (change.earned.Currency == Game::CurrencyType::EventEnergy) sparks += change.earned.Value;
    }
    bool Pay(Game::CurrencyValue price, const char*, const std::function<void()>& paidAction) override {
        sparks -= price.Value;
        paidAction();
        return true;
    }
};

}  // namespace

TEST_CASE_FIXTURE(GameScripts, "whatever is done by the rules, each place of the mine can be played to its last fog") {
    const ResourceManager resources;
    for (int place = 0; place < 6; place++) {
        const auto location = LocationInfo::Read(place, resources);
        REQUIRE(location);
        for (int game = 0; game < Games(); game++) {
            CAPTURE(place);
            CAPTURE(game);
            TheOutside().random.Seed(game);
            Board board(location);
            board.FillFromMap(resources);
            REQUIRE(board.CoverAll({}).empty());
            board.UpdateBlockers();
            Purse purse;
            MineMoves moves(board, resources, purse);
            int64_t now = 1'700'000'000;
            int steps = 0;
            while (!board.Blockers().empty() || !board.FindEmitters(false, 1).empty()) {
                // Stops a game that would never end.
                REQUIRE(++steps < 60'000);
                const std::vector<MineMove> all = FindMoves(board, moves);
                if (all.empty()) {
                    // With no move left, some emitter must be resting, or waiting couldn't help.
                    REQUIRE(!board.FindEmitters(true, 1).empty());  // it wakes some time
                    now += 3600;
                } else {
                    Do(all[TheOutside().random.Range(0, static_cast<int>(all.size()))], moves, now);
                }
                moves.PassTime(now);
            }
            // However the game went, its keys add up to 200.
            REQUIRE(purse.keys == 200);
        }
    }
}

}  // namespace Game::MergeGames::MergeMiner
