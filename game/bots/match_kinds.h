// The matches against bots, each with its rule for points. Three events have them.
#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/bots/match_local.h"

namespace Game {

namespace MergeGames {
class EndlessTask;
}

// Bots merge items of random chains: higher levels and more difficult chains give more points.
class MTMatchLocal final : public MatchLocalAbstract {
  public:
    MTMatchLocal() : MTMatchLocal("") {}  // for reading from JSON
    explicit MTMatchLocal(std::string gameEventName);
    static void Describe();

  protected:
    bool LateInit() override;
    std::optional<Gain> Count(const Player& player, double items) override;

  private:
    struct Chain {
        int difficulty, levels;
    };
    std::vector<Chain> chains_;
    std::vector<int> weights_;  // easier chains are chosen more often
};

// Bots fill the endless orders one after the other.
class EGTMatchLocal final : public MatchLocalAbstract {
  public:
    EGTMatchLocal() : EGTMatchLocal("") {}
    explicit EGTMatchLocal(std::string gameEventName);
    static void Describe();

  protected:
    bool LateInit() override;
    std::optional<Gain> Count(const Player& player, double merges) override;

  private:
    struct Order {
        double merges;
        int points;
    };
    std::vector<Order> orders_;
    std::unordered_map<const Player*, size_t> next_;  // index of each bot's next order
};

// The fields of the picnic's board, as far as they matter for bots.
struct FieldInfoStruct {
    int rollPrice = 0, totalCells = 0;
    std::vector<std::pair<int, int>> pointsCells;  // points, and the number of fields that give them
};

// Bots roll the dice, and land on each kind of field in proportion to the number of such fields.
class BGMatchLocal final : public MatchLocalAbstract {
  public:
    BGMatchLocal() : BGMatchLocal("event_boardgame") {}
    explicit BGMatchLocal(std::string gameEventName);
    using MatchLocalAbstract::Initialize;
    void Initialize(DateTime startTime);
    void SetFieldInfo(FieldInfoStruct field) { field_ = std::move(field); }  // before UpdateLocalScores()
    void Finish() override;
    static void Describe();

  protected:
    std::optional<Gain> Count(const Player& player, double tickets) override;

  private:
    FieldInfoStruct field_;
};

}  // namespace Game
