// When a made-up player plays, and how fast: one to four short sessions a day, always at the same times. What is made
// in them (items, merges, tickets) becomes points by the rules of the match.
#pragma once
#include <vector>

#include "platform/base/time.h"

class Json;

namespace Game {

// What one kind of match counts, and under which names a bot of it is stored.
struct BotPace {
    const char* paceName;    // of the seconds that one takes
    const char* restName;    // of what was made and isn't counted yet
    float fastest, slowest;  // seconds
    bool isWhole;            // there are no halves of it
};

class MatchBot {
  public:
    MatchBot(const BotPace& pace, DateTime joinTime);
    MatchBot(const BotPace& pace, const Json& stored);
    Json ToJson() const;

    bool Joined() const { return joined_; }  // is in the table: once something was made that counted
    TimeSpan UpdatePlayTime(DateTime until) const;
    double Made(DateTime until) const;              // since the last time that it counted
    void RegisterUse(DateTime until, double rest);  // it counted, but for the rest
    std::string ToString() const;

  private:
    void CreateDayInterval();
    TimeSpan PlayedBy(DateTime time) const;

    const BotPace* pace_;
    bool joined_ = false;
    int sessions_ = 0, sessionMinutes_ = 0;  // a day; each
    std::vector<int> starts_;                // minutes after midnight, UTC
    DateTime countedTo_;
    float secondsForOne_ = 0;
    double rest_ = 0;
};

// From one to the other, most often near the middle.
float RandomRange(float from, float to);

}  // namespace Game
