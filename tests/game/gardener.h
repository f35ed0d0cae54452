// A simulated player who plays the real game by all its rules: orders, energy, levels, gold, gardens and boxes. Each
// action takes time, some merges are overlooked, and each visit is a start of the game on what the last one has stored.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

#include "tests/game/game_without_view.h"
#include "tests/logged.h"

namespace Game {

struct Habits {
    struct Stay {
        double hour, minutes;  // time of day, and maximum length
    };
    std::vector<Stay> visits;
    double slowness = 1;  // factor for the duration of each action
    double care = 0.6;    // how often a pair is merged before the next tap
    int refills = 0;      // of energy for diamonds, per day
};

// Times are in seconds of play.
struct Diary {
    struct Visit {
        int day;
        double minutes;
        int taps, merges, orders, level, storyDay, diamonds;
        int goldEarned, stages, seen;  // since the first day
        bool isStoryOver, areGardensOver;
    };
    std::vector<Visit> visits;
    std::vector<double> merges, openings, discoveries, orders, stages, suitcases,
        levels;                  // discoveries: items never seen before
    std::set<std::string> seen;  // items
    double energyEnds = 1e9;     // for the first time, before the refill
    double played = 0;
    int taps = 0;
    int wastedTaps = 0;   // brought no order closer
    int aimlessTaps = 0;  // while there was no order
    int stuck = 0;        // nothing could be done although there was energy
    int sold = 0, goldEarned = 0, refills = 0, fewestFreeCells = 99;

    // Returns the times of orders, stages and levels, sorted.
    std::vector<double> Successes() const;
};

class Gardener : public Owner {
  public:
    Gardener(uint64_t seed, Habits habits);

    void Play(int days);
    void Visit(double minutes);
    const Diary& GetDiary() const { return diary_; }
    const MergeGames::Board& GetBoard() const { return *game_.Session().GetBoard(); }
    const Errors& GetErrors() const { return errors_; }

  private:
    struct Kind {
        MergeGames::BoardItem item;
        std::vector<int> free, webbed;  // cells
    };
    void Listen();
    void Spend(double seconds);
    void Record(const MergeGames::BoardEvent& event);
    void UpdateView();
    bool Act();
    bool GetEnergy();
    bool IsStoryOver();

    bool FillOrder();
    bool Restore();
    bool TakeFromStack();
    bool Merge();
    bool UseBooster();
    bool OpenBox();
    bool UseBox(const MergeGames::BoardCell& cell);
    bool Tap();
    bool CashIn(std::optional<CurrencyType> currency);
    bool MakeRoom();
    bool TakeFromInventory();

    int Needed(const std::string& key) const;
    int Spare(const Kind& kind) const { return static_cast<int>(kind.free.size()) - Needed(kind.item.Key); }
    bool IsPlain(const MergeGames::BoardItem& item) const;
    bool LeadsToOrder(const MergeGames::BoardItem& item) const;
    int ClosedBeside(int cell) const;
    using Emitters = std::map<std::string, const MergeGames::BoardCell*>;
    Emitters FindEmitters() const;
    std::pair<double, const MergeGames::BoardCell*> Missing(const MergeGames::BaseTask& order,
                                                            const Emitters& emitters) const;
    int64_t Now() const { return TheEnvironment().UtcNow().UnixSeconds(); }

    Habits habits_;
    Diary diary_;
    Errors errors_;
    Random chance_;

    struct Clock {
        Clock();  // starts at midnight
    } clock_;
    GameWithoutView game_;

    // The player's current view of the game.
    std::map<std::string, Kind> kinds_;
    std::vector<std::shared_ptr<MergeGames::BaseTask>> orders_;
    std::map<std::string, int> needed_;
    std::vector<int> newLevels_;
    int free_ = 0, day_ = 1, refillsToday_ = 0;
    bool areOrdersOld_ = true;
};

}  // namespace Game
