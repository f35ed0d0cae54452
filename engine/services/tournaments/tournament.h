// Data from the tournament service: tournaments, prizes and leaderboards. Dates are Unix milliseconds.
#pragma once
#include <algorithm>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/base/time.h"

namespace pond {
class Json;
}

namespace DeduzUrazod {

constexpr int64_t ToUnixMilliseconds(DateTime time) { return (time - DateTime::FromUnix(0)).ticks / 10'000; }
constexpr DateTime FromUnixMilliseconds(int64_t time) {
    constexpr int64_t greatest = 253'402'300'799'999;  // end of the year 9999
    return DateTime::FromUnix(0) + TimeSpan{std::clamp<int64_t>(time, 0, greatest) * 10'000};
}

// Attributes of the player that are sent with each request, by name. They always include the tournament's type.
using PlayerAttributes = std::map<std::string, std::string>;
inline const std::string TournamentTypeAttribute = "event_type";
Json AsJson(const PlayerAttributes& attributes);

struct PrizeBundle {
    std::string imageUrl;  // the prize itself, encoded as a link
    int rankFrom = 0, rankTo = 0;
    static void Describe();
};

struct Tournament {
    Tournament() = default;
    Tournament(std::string type, const Json& detail);

    std::string Id, Type;  // the type is the name of the live event that uses the tournament
    int64_t DateStart = 0, DateEnd = 0;
    std::string ScoreType;  // CUMULATIVE or INDIVIDUAL
    std::string WinType;    // HIGHEST or LOWEST
    std::string Stat;       // value that the leaderboard ranks by, if it isn't the score
    std::vector<PrizeBundle> Prizes;
    static void Describe();
};

struct LeaderboardItem {
    LeaderboardItem() = default;
    explicit LeaderboardItem(const Json& detail);

    std::string PlayerId, PlayerName;  // the name comes from another player: show it as plain text
    int Rank = 0;
    int64_t Score = 0;
};

// The upper part of a leaderboard, best player first.
struct Leaderboard {
    Leaderboard() = default;
    explicit Leaderboard(const Json& detail);

    std::vector<LeaderboardItem> Items;
    std::optional<LeaderboardItem> CurrentPlayer;  // nullopt if the player isn't in the list
};

}  // namespace DeduzUrazod
