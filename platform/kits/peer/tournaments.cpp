// Tournaments. content/data/tournaments.json defines them: they begin on certain days of each week. All who enter one
// share a leaderboard with nineteen bots, whose points grow by the hour.
#include <cstdlib>
#include <sstream>

#include "platform/base/numbers.h"
#include "platform/content/content.h"
#include "platform/digests/digests.h"
#include "platform/kits/peer/peer.h"
#include "platform/outside/environment.h"
#include "platform/outside/kit.h"

namespace pond::peer {
namespace {

constexpr int64_t hour = 60 * 60, day = 24 * hour, sessionLifetime = day;  // seconds
enum class Error { NotFound = 1, SessionExpired = 2, CantEnter = 222 };

http::Response RefuseWith(int status, Error code, const std::string& message) {
    http::Response response = Reply(Json::Object{{"errorCode", static_cast<int>(code)}, {"message", message}});
    response.status = status;
    return response;
}

struct Shipped {
    Json kinds;
    std::vector<std::string> names;

    // Runs once, at the first use of TheShipped. If the content can't be opened, kinds stays null
    // and names empty: then no tournament is found and no bots are added.
    Shipped() {
        const auto content = Make<Content>();
        if (!content->Open(KitsContentFolder())) return;
        kinds = Json::Parse(content->Asset("Assets/GameData/tournaments.json").value_or("[]"));
        for (const char* list : {"female", "male"}) {
            std::istringstream lines(content->Asset(fmt::format("Assets/GameData/names/{}.txt", list)).value_or(""));
            for (std::string name; std::getline(lines, name);) names.push_back(name);
        }
    }
};
const Shipped& TheShipped() {
    static const Shipped shipped;
    return shipped;
}

// --- Tournaments. Each has one match with a leaderboard, of the same id.

struct Contest {
    // Points into TheShipped, which lives until the program ends, so copies of a Contest stay
    // valid.
    const Json* kind = nullptr;
    std::string type;
    int64_t start = 0, end = 0;

    // The type and the start day are all that Find needs to build the same Contest again, so
    // tournaments themselves are never stored. A start of 1,728,000,000 seconds is day 20000,
    // which makes "cup-20000" for the type "cup".
    std::string Id() const { return fmt::format("{}-{}", type, start / day); }
    // The end itself no longer counts: a tournament of 24 hours is over exactly when the next day
    // begins.
    bool IsLive() const { return start <= UnixNow() && UnixNow() < end; }
};

// Returns the tournament of this type that begins on a given day, counted from 1970.
std::optional<Contest> FindByDay(std::string_view type, int64_t number) {
    const Json::List* kinds = TheShipped().kinds.AsList();
    // Day 0 was a Thursday: (0 + 3) % 7 + 1 is 4. Day 4, the first Monday, gives 1.
    const int64_t weekday = (number + 3) % 7 + 1;  // 1 is Monday
    for (size_t i = 0; kinds && i < kinds->size(); ++i) {
        const Json& kind = (*kinds)[i];
        const auto types = kind["types"].To<std::vector<std::string>>();
        const auto days = kind["days"].To<std::vector<int64_t>>();
        // The first kind that has both the type and the weekday wins, so the order in the content
        // matters if two overlap.
        if (std::ranges::find(types, type) == types.end() || std::ranges::find(days, weekday) == days.end()) continue;
        return Contest{&kind, std::string(type), number * day, number * day + kind["hours"].To<int64_t>() * hour};
    }
    return {};
}

std::optional<Contest> Find(std::string_view id) {
    // Splits at the last dash, so a type may contain dashes itself: "big-cup-20000" is the type
    // "big-cup" on day 20000. Past and future tournaments are found too; callers that need an open
    // one must check IsLive.
    const size_t dash = std::min(id.rfind('-'), id.size());
    std::string_view day = id.substr(std::min(dash + 1, id.size()));
    return FindByDay(id.substr(0, dash), TakeNumber<int64_t>(day).value_or(0));
}

// Returns the id in a path such as "ID/enter", or "" if the path doesn't have this end.
std::string IdIn(const Call& call, std::string_view route, std::string_view end) {
    const std::string rest = call.Rest(route);
    // The route is cut off by its length alone, as the table of routes has already matched it.
    // Unescaping comes last, so that an escaped slash in an id can't be taken for part of the end.
    // For "/tournaments/cup-20000/enter" the result is "cup-20000".
    return rest.ends_with(end) ? http::Unescaped(rest.substr(0, rest.size() - end.size())) : std::string();
}

// --- Players

http::Response Register(const Call&) {
    const std::string token = digests::Hex(digests::RandomBytes(24)), id = digests::Hex(digests::RandomBytes(8));
    Json players = Read("contest_players");
    // The token is given out in the response and stored only as a hash, which is the key of the
    // entry. The id is a separate value, because leaderboards show it to other players.
    players.Set(HashOf(token), Json::Object{{"id", id}});
    Write("contest_players", players);
    return Reply(Json::Object{{"playerToken", token}, {"externalPlayerId", id}});
}

http::Response StartSession(const Call& call) {
    const std::string key = HashOf(call.body.TextOf("playerToken"));
    Json players = Read("contest_players");
    Json player = players[key];
    if (player.IsNull()) return RefuseWith(403, Error::NotFound, "unknown player token");
    const std::string session = digests::Hex(digests::RandomBytes(24));
    player.Set("name", call.body.TextOf("playerName"));
    // An entry has room for one session, so a new one ends the one before.
    player.Set("session", HashOf(session));
    player.Set("until", UnixNow() + sessionLifetime);
    players.Set(key, player);
    Write("contest_players", players);
    // Times are stored in seconds, but the response has milliseconds.
    return Reply(Json::Object{{"sessionId", session},
                              {"sessionApiKey", call.Header("X-Api-Key")},
                              {"sessionExpirationDate", (UnixNow() + sessionLifetime) * 1000}});
}

// Returns the player who sent the request, or null if the session has expired.
Json Player(const Call& call) {
    // Entries are keyed by the token's hash, not the session's, so they are searched one by one. A
    // missing header is hashed like any other value and can't match a player who has registered
    // but has no session yet.
    const std::string session = HashOf(call.Header("Session-Id"));
    const Json players = Read("contest_players");
    if (!players.AsObject()) return {};
    for (const auto& [key, player] : *players.AsObject()) {
        if (player.TextOf("session") == session && player["until"].To<int64_t>(0) > UnixNow()) return player;
    }
    return {};
}

http::Response Rename(const Call& call) {
    const Json sender = Player(call);
    if (sender.IsNull()) return RefuseWith(401, Error::SessionExpired, "the session has expired");
    Json players = Read("contest_players");
    // Goes through a copy, because Set changes the object that would otherwise be iterated. The
    // dereference relies on Player having just found the sender in this document. Rows in
    // contest_tables keep the old name until the next AddPoints.
    for (const auto& [key, entry] : Json::Object(*players.AsObject())) {
        if (entry.TextOf("id") != sender.TextOf("id")) continue;
        Json player = entry;
        player.Set("name", call.body.TextOf("playerName"));
        players.Set(key, player);
    }
    Write("contest_players", players);
    return Reply(Json::Object{});
}

// --- Leaderboards

struct Row {
    std::string id, name;
    int64_t score = 0;
    int rank = 0;

    Json ToJson(const std::string& reader) const {
        return Json::Object{{"externalPlayerId", id},
                            {"isCurrentPlayer", id == reader},
                            {"playerName", name},
                            {"rank", rank},
                            {"score", score}};
    }
};

// Adds the bots. Each plays about every eighth hour, at a pace of their own.
void AddOthers(const Contest& contest, std::vector<Row>& rows) {
    constexpr int others = 19, weakest = 20, steps = 5;
    const auto& names = TheShipped().names;
    // Nothing about the bots is stored: the seed comes from the tournament and the bot's number,
    // so each request replays the same draws from the start, and further hours only add to the
    // score. The order of the draws is part of this; if it changes, names and scores change in
    // running tournaments too.
    for (int i = 0; i < others && !names.empty(); ++i) {
        const std::string id = HashOf(fmt::format("{} {}", contest.Id(), i)).substr(0, 16);
        Random chance(std::stoull(id, nullptr, 16));
        Row row{.id = id, .name = names[chance.Range(0, static_cast<int>(names.size()))]};
        // Shifts of 0 to 4 give a pace of 20, 40, 80, 160 or 320 points.
        const int pace = weakest << chance.Range(0, steps);
        // Counts full hours only: two and a half hours after the start, the loop has run twice.
        // After the end nothing is added.
        for (int64_t time = contest.start; time + hour <= std::min(UnixNow(), contest.end); time += hour) {
            const int points = chance.Range(pace / 2, pace * 3 / 2);
            if (chance.Range(0, 8) == 0) row.score += points;
        }
        rows.push_back(std::move(row));
    }
}

std::vector<Row> Table(const Contest& contest) {
    std::vector<Row> rows;
    const Json tables = Read("contest_tables");
    // Holds those who have sent points; entering alone adds no row.
    if (const Json::Object* players = tables[contest.Id()].AsObject()) {
        for (const auto& [id, player] : *players) {
            if (const int64_t* score = player["score"].AsInteger()) rows.push_back({id, player.TextOf("name"), *score});
        }
    }
    AddOthers(contest, rows);
    // Players are added before the bots and the sort is stable, so a player stands ahead of a bot
    // with equal points. Equal scores still get different ranks.
    std::ranges::stable_sort(rows, std::greater(), &Row::score);
    for (size_t i = 0; i < rows.size(); ++i) rows[i].rank = static_cast<int>(i) + 1;
    return rows;
}

// --- Requests

http::Response List(const Call& call) {
    if (Player(call).IsNull()) return RefuseWith(401, Error::SessionExpired, "the session has expired");
    const std::string attributes = call.Value("playerAttributes");
    const std::string type = (attributes.empty() ? Json() : Json::Parse(attributes)).TextOf("event_type");
    const bool wantsLive = call.Value("filterBy") == "live";
    Json::List found;
    // Tries the start days from a week ago to a week ahead: on day 20000, 19993 to 20007.
    for (int64_t number = UnixNow() / day - 7; number <= UnixNow() / day + 7; ++number) {
        const auto contest = FindByDay(type, number);
        // With the filter "live", running tournaments are listed; with anything else, those that
        // haven't begun. Finished ones are in neither list.
        if (!contest || (wantsLive ? !contest->IsLive() : contest->start <= UnixNow())) continue;
        found.push_back(Json::Object{{"tournamentId", contest->Id()},
                                     {"dateStart", contest->start * 1000},
                                     {"dateEnd", contest->end * 1000},
                                     {"canEnter", wantsLive},
                                     {"scoreType", "CUMULATIVE"},
                                     {"winType", "HIGHEST"},
                                     {"prizeBundles", (*contest->kind)["prizeBundles"]}});
    }
    if (found.empty()) return {.status = 204};
    return Reply(Json::Object{{"tournaments", std::move(found)}});
}

// A request that is repeated because its response got lost returns the same match.
http::Response Enter(const Call& call) {
    const Json player = Player(call);
    if (player.IsNull()) return RefuseWith(401, Error::SessionExpired, "the session has expired");
    const auto contest = Find(IdIn(call, "/tournaments/", "/enter"));
    if (!contest) return RefuseWith(404, Error::NotFound, "there is no such tournament");
    if (!contest->IsLive()) return RefuseWith(400, Error::CantEnter, "the tournament isn't open");
    // Both ids are derived from the tournament and nothing is stored, so a repetition needs no
    // special case. The player's row appears with the first points.
    return Reply(Json::Object{{"matchId", contest->Id()},
                              {"tournamentId", contest->Id()},
                              {"metadata", digests::Base64((*contest->kind)["gifts"].ToText())}});
}

http::Response GetMatch(const Call& call) {
    const Json player = Player(call);
    if (player.IsNull()) return RefuseWith(401, Error::SessionExpired, "the session has expired");
    const std::string id = IdIn(call, "/matches/", "/leaderboard");
    // One route serves two requests. If the path doesn't end in "/leaderboard", id stays empty,
    // and the whole rest of the path is the match's id. IsLive isn't required, so final results
    // can still be read.
    const auto contest = Find(id.empty() ? IdIn(call, "/matches/", "") : id);
    if (!contest) return RefuseWith(404, Error::NotFound, "there is no such match");
    if (id.empty()) return Reply(Json::Object{{"canEnter", contest->IsLive()}, {"matchId", contest->Id()}});

    // A missing parameter counts as 0; without "limit", top stays empty.
    const auto number = [&](const char* name) { return std::atoi(call.Value(name).c_str()); };
    const std::string reader = player.TextOf("id");
    const std::vector<Row> rows = Table(*contest);
    const auto own = std::ranges::find(rows, reader, &Row::id);
    Json::List top, neighbors;
    for (const Row& row : rows) {
        if (row.rank <= number("limit")) top.push_back(row.ToJson(reader));
        // With 2 neighbors and rank 10, ranks 8 to 12 are listed, the player's own included. A
        // player without points has no row: neighbors stays empty and currentPlayer is null.
        if (own != rows.end() && std::abs(row.rank - own->rank) <= number("currentPlayerNeighbors"))
            neighbors.push_back(row.ToJson(reader));
    }
    return Reply(Json::Object{{"leaderboard", std::move(top)},
                              {"neighbors", std::move(neighbors)},
                              {"currentPlayer", own != rows.end() ? own->ToJson(reader) : Json()}});
}

http::Response EnterMatch(const Call& call) {
    if (Player(call).IsNull()) return RefuseWith(401, Error::SessionExpired, "the session has expired");
    const auto contest = Find(IdIn(call, "/matches/", "/enter"));
    if (!contest) return RefuseWith(404, Error::NotFound, "there is no such match");
    if (!contest->IsLive()) return RefuseWith(400, Error::CantEnter, "the match is over");
    return Reply(Json::Object{{"matchId", contest->Id()}, {"tournamentId", contest->Id()}});
}

http::Response AddPoints(const Call& call) {
    const Json player = Player(call);
    if (player.IsNull()) return RefuseWith(401, Error::SessionExpired, "the session has expired");
    const auto contest = Find(IdIn(call, "/matches/", "/score"));
    const int64_t* points = call.body["score"].AsInteger();
    if (!contest || !points) return RefuseWith(404, Error::NotFound, "there is no such match, or the score is missing");
    if (!contest->IsLive()) return RefuseWith(400, Error::CantEnter, "the match is over");
    Json tables = Read("contest_tables");
    Json table = tables[contest->Id()];
    const std::string id = player.TextOf("id");
    // Points add up: 30 and then 20 give 50. The name is stored with the score, so that Table
    // needs no other document to show it.
    const int64_t score = table[id]["score"].To<int64_t>(0) + *points;
    table.Set(id, Json::Object{{"name", player.TextOf("name")}, {"score", score}});
    // table is a copy, so it must be put back before tables is written.
    tables.Set(contest->Id(), table);
    Write("contest_tables", tables);
    return Reply(Json::Object{{"score", score}});
}

}  // namespace

const Server& Tournaments() {
    static const Server server{.version = "/v1",
                               .routes = {{"POST /players/register", &Register},
                                          {"POST /players/auth", &StartSession},
                                          {"PATCH /players", &Rename},
                                          {"GET /tournaments", &List},
                                          {"POST /tournaments/", &Enter},
                                          {"GET /matches/", &GetMatch},
                                          {"POST /matches/", &EnterMatch},
                                          {"PUT /matches/", &AddPoints}}};
    return server;
}

}  // namespace pond::peer
