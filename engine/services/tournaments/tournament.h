// What the tournaments' service tells: tournaments, their prizes, their tables. Dates are Unix milliseconds.
#pragma once
#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/base/time.h"

class Json;

namespace DeduzUrazod {

constexpr int64_t ToUnixMilliseconds(DateTime time) { return (time - DateTime::FromUnix(0)).ticks / 10'000; }
constexpr DateTime FromUnixMilliseconds(int64_t time) {
    constexpr int64_t greatest = 253'402'300'799'999;  // the end of the year 9999
    return DateTime::FromUnix(0) + TimeSpan{std::clamp<int64_t>(time, 0, greatest) * 10'000};
}

// What each request tells of the player, by name. The tournament's type is always among them.
using PlayerAttributes = std::map<std::string, std::string>;
inline const std::string TournamentTypeAttribute = "event_type";
Json AsJson(const PlayerAttributes& attributes);

struct PrizeBundle {
    std::string imageUrl;  // the prize itself, as a link
    int rankFrom = 0, rankTo = 0;
    static void Describe();
};

struct Tournament {
    Tournament() = default;
    Tournament(std::string type, const Json& detail);

    std::string Id, Type;  // the type is the name of the live event that plays it
    int64_t DateStart = 0, DateEnd = 0;
    std::string ScoreType;  // CUMULATIVE or INDIVIDUAL
    std::string WinType;    // HIGHEST or LOWEST
    std::string Stat;       // what its table ranks by, where that isn't the plain score
    std::vector<PrizeBundle> Prizes;
    static void Describe();
};

struct LeaderboardItem {
    LeaderboardItem() = default;
    explicit LeaderboardItem(const Json& detail);

    std::string PlayerId, PlayerName;  // the name is a stranger's: show it as plain text
    int Rank = 0;
    int64_t Score = 0;
};

// The upper part of a table, best first.
struct Leaderboard {
    Leaderboard() = default;
    explicit Leaderboard(const Json& detail);

    std::vector<LeaderboardItem> Items;
    std::optional<LeaderboardItem> CurrentPlayer;  // nothing when the player isn't among them
};

}  // namespace DeduzUrazod
