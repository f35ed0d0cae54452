// Matches against made-up players of the three events that have them, each with its rule for points.
#pragma once
#include <unordered_map>

#include "game/bots/match_local.h"

namespace Game {

namespace MergeGames {
class EndlessTask;
}

// They grow items of random chains: the higher and the harder to grow, the more points.
class MTMatchLocal final : public MatchLocalAbstract {
  public:
    MTMatchLocal() : MTMatchLocal("") {}  // to be filled from JSON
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
    std::vector<int> weights_;  // the easier, the more often
};

// They grant the endless wishes, one after the other.
class EGTMatchLocal final : public MatchLocalAbstract {
  public:
    EGTMatchLocal() : EGTMatchLocal("") {}
    explicit EGTMatchLocal(std::string gameEventName);
    static void Describe();

  protected:
    bool LateInit() override;
    std::optional<Gain> Count(const Player& player, double merges) override;

  private:
    struct Wish {
        double merges;
        int points;
    };
    std::vector<Wish> wishes_;
    std::unordered_map<const Player*, size_t> next_;  // of each
};

// What the picnic's board is like for those who only count.
struct FieldInfoStruct {
    int rollPrice = 0, totalCells = 0;
    std::vector<std::pair<int, int>> pointsCells;  // points, and how many fields give them
};

// They roll the dice, and land on each kind of field as often as there are such fields.
class BGMatchLocal final : public MatchLocalAbstract {
  public:
    BGMatchLocal() : BGMatchLocal("event_boardgame") {}
    explicit BGMatchLocal(std::string gameEventName);
    using MatchLocalAbstract::Initialize;
    void Initialize(DateTime startTime);
    void SetFieldInfo(FieldInfoStruct field) { field_ = std::move(field); }  // also after it was read from JSON
    void Finish() override;
    static void Describe();

  protected:
    std::optional<Gain> Count(const Player& player, double tickets) override;

  private:
    FieldInfoStruct field_;
};

}  // namespace Game
