/*
 * Turns the tournament service's JSON into plain structs, and player attributes into JSON. The
 * constructors give each value they read a fallback, so absent ones end up as empty strings, zeros
 * or empty lists. Leaderboard builds its rows through LeaderboardItem, and Tournament reads its
 * prizes as PrizeBundle, whose Describe sets the JSON names.
 */
#include "engine/services/tournaments/tournament.h"

#include "platform/types/describe.h"
#include "platform/types/json.h"
#include "platform/types/shared_list.h"

namespace DeduzUrazod {

Json AsJson(const PlayerAttributes& attributes) {
    Json::Object object;
    for (const auto& [name, value] : attributes) object.push_back({name, value});
    return object;
}

void PrizeBundle::Describe() {
    Class<PrizeBundle> c("DeduzUrazod.GameOn.Models.PrizeBundle");
    c.field("imageUrl", &PrizeBundle::imageUrl).json("imageUrl");
    c.field("rankFrom", &PrizeBundle::rankFrom).json("rankFrom");
    c.field("rankTo", &PrizeBundle::rankTo).json("rankTo");
}

// The type comes from the caller, as it isn't read from the detail.
Tournament::Tournament(std::string type, const Json& detail)
    : Id(detail["tournamentId"].To<std::string>({})),
      Type(std::move(type)),
      DateStart(detail["dateStart"].To<int64_t>(0)),
      DateEnd(detail["dateEnd"].To<int64_t>(0)),
      ScoreType(detail["scoreType"].To<std::string>({})),
      WinType(detail["winType"].To<std::string>({})),
      Stat(detail["leaderboardStat"].To<std::string>({})),
      Prizes(detail["prizeBundles"].To<std::vector<PrizeBundle>>({})) {}

void Tournament::Describe() {
    Class<Tournament> c("DeduzUrazod.GameOn.Tournaments.Tournament");
    c.property("Id", &Tournament::Id);
    c.property("Type", &Tournament::Type);
    c.property("DateStart", &Tournament::DateStart);
    c.property("DateEnd", &Tournament::DateEnd);
    c.property("ScoreType", &Tournament::ScoreType);
    c.property("WinType", &Tournament::WinType);
    c.property("Stat", &Tournament::Stat);
    c.property("Prizes", +[](const Tournament& tournament) { return OrNothing(Shared(tournament.Prizes)); });
}

LeaderboardItem::LeaderboardItem(const Json& detail)
    : PlayerId(detail["externalPlayerId"].To<std::string>({})),
      PlayerName(detail["playerName"].To<std::string>({})),
      Rank(detail["rank"].To<int>(0)),
      Score(detail["score"].To<int64_t>(0)) {}

Leaderboard::Leaderboard(const Json& detail) {
    const Json::List* rows = detail["leaderboard"].AsList();
    // Without a list the board stays empty and CurrentPlayer stays nullopt.
    if (!rows) return;
    for (const Json& row : *rows) {
        Items.emplace_back(row);
        // CurrentPlayer is a copy, because a reference into Items would break when the vector
        // grows. If several rows are marked, the last one wins.
        if (row["isCurrentPlayer"].To<bool>(false)) CurrentPlayer = Items.back();
    }
}

}  // namespace DeduzUrazod
