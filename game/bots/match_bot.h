// When a bot plays, and how fast: one to four short sessions a day, always at the same times. What it makes in them
// (items, merges, tickets) becomes points by the rules of the match.
#pragma once
#include <string>
#include <vector>

#include "platform/base/time.h"

namespace pond {
class Json;
}

namespace Game {

// The unit that a kind of match counts, and the JSON names for storing its bots.
struct BotPace {
    const char* paceName;       // JSON name of the seconds per unit
    const char* remainderName;  // JSON name of the units that were made, but not counted yet
    float fastest, slowest;     // seconds per unit
    bool isWhole;               // there are no fractions of a unit
};

class MatchBot {
  public:
    MatchBot(const BotPace& pace, DateTime joinTime);
    MatchBot(const BotPace& pace, const Json& stored);
    Json ToJson() const;

    bool Joined() const { return joined_; }  // is in the table: from the first time that something it made has counted
    TimeSpan UpdatePlayTime(DateTime until) const;
    double UnitsMade(DateTime until) const;  // units since the last RegisterUse(), and the remainder
    // Call when all units until then have been counted, except for the remainder.
    void RegisterUse(DateTime until, double remainder);
    std::string ToString() const;

  private:
    void CreateDayInterval();
    TimeSpan PlayedBy(DateTime time) const;

    const BotPace* pace_;
    bool joined_ = false;
    int sessions_ = 0, sessionMinutes_ = 0;  // per day; length of each
    std::vector<int> starts_;                // minutes after midnight, UTC
    DateTime countedTo_;
    float secondsForOne_ = 0;
    double remainder_ = 0;
};

// Returns a random number in this range, most often near its middle.
float RandomRange(float from, float to);

}  // namespace Game
