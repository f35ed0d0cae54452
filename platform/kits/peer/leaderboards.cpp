// Leaderboards. Each player is identified by a number, which stays the same when the name changes.
#include <cstdlib>

#include "platform/kits/peer/peer.h"

namespace pond::peer {
namespace {

// A player's number is their position in this list plus one, so entries may be appended but never
// removed or reordered. A missing document, or one that isn't a list, counts as no players.
Json::List Players() {
    const Json players = Read("players");
    return players.AsList() ? *players.AsList() : Json::List();
}

// Returns the index of the sender, or nullopt if the number in the request isn't theirs.
std::optional<size_t> IndexOf(const Call& call, const Json::List& players) {
    const std::string inAddress = call.Value("reg_id");
    // The number in the address comes first, then the one in the body. A missing or unreadable
    // number becomes 0 and a negative one becomes huge; the range check refuses both before the
    // list is accessed.
    const size_t number = inAddress.empty() ? static_cast<size_t>(call.body["reg_id"].To<int64_t>(0))
                                            : std::strtoul(inAddress.c_str(), nullptr, 10);
    // An empty Sender matches nobody, since Register stores no empty id.
    const bool isOwn = number >= 1 && number <= players.size() && players[number - 1].TextOf("id") == Sender(call);
    return isOwn ? std::optional(number - 1) : std::nullopt;
}

// Can be repeated: a known player gets the same number again, and nothing is written.
http::Response Register(const Call& call) {
    const std::string id = call.body.TextOf("player_id");
    if (id.empty() || id != Sender(call)) return Refuse(401, "the token has expired");
    Json::List players = Players();
    auto found = std::ranges::find_if(players, [&](const Json& player) { return player.TextOf("id") == id; });
    if (found == players.end()) {
        players.push_back(
            Json::Object{{"id", id}, {"name", ""}, {"country", "PT"}, {"city", "Lisbon"}, {"cheater", 0}});
        Write("players", players);
        // push_back may have moved the elements, so the old iterator can't be used any more. For
        // the third player, the response below is 2 - 0 + 1 = 3.
        found = players.end() - 1;
    }
    return Reply(Json::Object{{"reg_id", found - players.begin() + 1}});
}

// Reads the list afresh, lets the callback edit the sender's entry in memory, then stores the
// whole list. IndexOf must come first: it confirms that the entry belongs to the sender.
http::Response Change(const Call& call, const std::function<void(Json&)>& change) {
    Json::List players = Players();
    const auto index = IndexOf(call, players);
    if (!index) return Refuse(401, "the token has expired");
    change(players[*index]);
    Write("players", players);
    return {.status = 204};
}

http::Response Rename(const Call& call) {
    return Change(call, [&](Json& player) { player.Set("name", call.body["player_name"]); });
}
http::Response SetAttributes(const Call& call) {
    return Change(call, [&](Json& player) { player.Set("attributes", call.body["attributes"]); });
}
http::Response SetCheater(const Call& call) {
    return Change(call, [&](Json& player) { player.Set("cheater", call.body["flag"].To<int64_t>(0)); });
}
http::Response TakeScore(const Call& call) {
    return Change(call, [&](Json& player) {
        // This is a copy, which has to be set on the player again. The new score replaces the one
        // on this board even if it is lower; other boards keep theirs.
        Json scores = player["scores"];
        scores.Set(call.body.TextOf("leaderboard"), call.body["score"].To<double>(0));
        player.Set("scores", scores);
    });
}

http::Response GetPlayer(const Call& call) {
    const Json::List players = Players();
    const auto index = IndexOf(call, players);
    return index ? Reply(players[*index]) : Refuse(401, "the token has expired");
}

// Returns the best players, and the sender's row wherever it is.
http::Response List(const Call& call) {
    const Json::List players = Players();
    const auto own = IndexOf(call, players);
    const std::string board = call.Value("leaderboard");
    if (!own) return Refuse(401, "the token has expired");
    // Holds indices into players, so that a row can be compared with the sender's index. Players
    // without a score on this board get no row, not even the sender.
    std::vector<size_t> order;
    for (size_t i = 0; i < players.size(); ++i) {
        if (!players[i]["scores"][board].IsNull()) order.push_back(i);
    }
    const auto score = [&](size_t i) { return players[i]["scores"][board].To<double>(0); };
    // Stable, so equal scores stay in the order of registration.
    std::ranges::stable_sort(order, std::greater(), score);
    const size_t count = std::strtoul(call.Value("top_players_count").c_str(), nullptr, 10);
    Json::List items;
    for (size_t n = 0; n < order.size(); ++n) {
        const Json& player = players[order[n]];
        // With a count of 3 and the sender in seventh place, the rows have n = 1, 2, 3 and 7.
        // Without a count, only the sender's row is left.
        if (n >= count && order[n] != *own) continue;
        items.push_back(Json::Object{{"n", n + 1},
                                     {"id", player["id"]},
                                     {"name", player["name"]},
                                     {"score", score(order[n])},
                                     {"player_flag", order[n] == *own},
                                     {"attributes", player.TextOf("attributes")}});
    }
    return Reply(Json::Object{{"items", items}});
}

}  // namespace

std::map<std::string, Answer> LeaderboardRoutes() {
    return {{"POST /leaderboard/player", &Register},
            {"PUT /leaderboard/player", &Rename},
            {"GET /leaderboard/player", &GetPlayer},
            {"PUT /leaderboard/player/attributes", &SetAttributes},
            {"PUT /leaderboard/player/cheat", &SetCheater},
            {"POST /leaderboard/score", &TakeScore},
            {"GET /leaderboard", &List}};
}

}  // namespace pond::peer
