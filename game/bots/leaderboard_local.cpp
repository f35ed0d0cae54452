/*
 * Keeps the players of one match in memory, ranks them and writes changed rows back to the
 * database. One vector owns the players, while the ranking and the current player point into it,
 * so it must not grow or be reordered after construction. Setters mark a player as changed; Save()
 * writes the marked ones and clears the marks. Setting a bot's score doesn't move it in the
 * ranking, so Update() has to follow.
 */
#include "game/bots/leaderboard_local.h"

#include <fmt/format.h>

#include <cmath>

#include "game/bots/local_match_db_access.h"
#include "game/settings/player_id.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace Game {

// A new player starts as changed, so that the first Save() writes the row.
LeaderboardLocalPlayer::LeaderboardLocalPlayer(int64_t dbId, std::string name, std::optional<MatchBot> bot)
    : DbId(dbId), Bot(std::move(bot)), IsChanged(true) {
    PlayerName = std::move(name);
    PlayerId = RandomId(TheEnvironment().random);
}

LeaderboardLocalPlayer::LeaderboardLocalPlayer(int64_t dbId, const std::string& data, const BotPace& pace)
    : DbId(dbId) {
    const Json json = Json::Parse(data);
    PlayerName = json["name"].To(std::string());
    PlayerId = json["pid"].To(std::string());
    Score = json["score"].To(int64_t{0});
    Rank = json["rank"].To(0);
    Factor = json["factor"].To(1.0);
    if (PlayerId.empty()) PlayerId = RandomId(TheEnvironment().random);
    // The real player is left without a bot, which is what IsPlayer() tests.
    if (json["pflag"].To(false)) return;
    // A row that is neither the player's nor a bot's gets a new bot.
    Bot = json["bot"].IsNull() ? MatchBot(pace, TheEnvironment().UtcNow()) : MatchBot(pace, json["bot"]);
}

int64_t LeaderboardLocalPlayer::ScoreWith(int64_t points) const {
    int64_t sum = 0;
    // The sum can only overflow in the direction of `points`, so its sign picks the limit:
    // INT64_MAX plus 1 stays INT64_MAX.
    if (!__builtin_add_overflow(Score, points, &sum)) return sum;
    return points < 0 ? INT64_MIN : INT64_MAX;
}

void LeaderboardLocalPlayer::SetFactor(double factor) {
    // NaN, infinity and negative numbers leave the old factor in place. Zero is valid.
    if (!std::isfinite(factor) || factor < 0) return LogError("LeaderboardLocalPlayer: Invalid factor: {}!", factor);
    Set(Factor, factor);
}

std::string LeaderboardLocalPlayer::ToJson() const {
    Json json;
    if (IsPlayer()) json.Set("pflag", true);
    json.Set("name", PlayerName);
    json.Set("score", Score);
    json.Set("rank", Rank);
    json.Set("pid", PlayerId);
    // The real player's bot is written as null. The flag above keeps the reader from taking such a
    // row for a damaged one and giving it a new bot.
    json.Set("bot", Bot ? Bot->ToJson() : Json());
    json.Set("factor", Factor);
    return json.ToText();
}

std::string LeaderboardLocalPlayer::ToString() const {
    return fmt::format("{}: score: {}, bot: {}", PlayerName, Score, Bot ? Bot->ToString() : "");
}

// `player_` can point into `players_` because members are initialized in the order of their
// declaration. The search must find a real player, since its result is dereferenced unchecked.
LeaderboardLocal::LeaderboardLocal(std::vector<Player> players)
    : players_(std::move(players)), player_(&*std::ranges::find_if(players_, &Player::IsPlayer)) {
    Update();
}

void LeaderboardLocal::Update() {
    for (Player& player : players_) {
        // Players are added to the ranking once and stay in it. The real player is there from the
        // start, a bot from its first counted gain.
        const bool isIn = std::ranges::find(ranked_, &player) != ranked_.end();
        if (!isIn && (player.IsPlayer() || player.Bot->Joined())) ranked_.push_back(&player);
    }
    // With equal scores, the one who was ranked better before stays ahead, so a bot that draws
    // level doesn't overtake.
    std::ranges::stable_sort(ranked_, [](const Player* a, const Player* b) {
        return a->Score != b->Score ? a->Score > b->Score : a->Rank < b->Rank;
    });
    for (size_t i = 0; i < ranked_.size(); i++) ranked_[i]->UpdateRank(static_cast<int>(i) + 1);
}

void LeaderboardLocal::SetPlayerScore(int64_t score) {
    player_->SetScore(score);
    // Relies on ranks matching positions, as Update() leaves them. With 50, 40, 40 ahead, a player
    // at rank 4 who reaches 45 swaps twice and ends at rank 2; with 40 there is no swap. A lower
    // score doesn't move the player down until the next Update().
    for (int index = player_->Rank - 1; index > 0 && ranked_[index - 1]->Score < score; index--) {
        std::swap(ranked_[index - 1], ranked_[index]);
        ranked_[index]->UpdateRank(index + 1);
        player_->UpdateRank(index);
    }
}

void LeaderboardLocal::Save() {
    std::vector<LocalMatchDbAccess::EntryData> changed;
    // Reading and clearing the mark in one step keeps unchanged rows out of the next Save().
    for (Player& player : players_)
        if (std::exchange(player.IsChanged, false)) changed.push_back({player.DbId, player.ToJson()});
    LocalMatchDbAccess::UpdatePlayers(changed);
}

Leaderboard LeaderboardLocal::Shown() const {
    Leaderboard shown;
    // Bots that haven't joined aren't in the ranking, and so they stay hidden here.
    for (const Player* player : ranked_) shown.Items.push_back(*player);
    shown.CurrentPlayer = *player_;
    return shown;
}

// --- For scripts, which get the players themselves. What they change is stored at once.

static void Store(LeaderboardLocalPlayer& player) {
    if (std::exchange(player.IsChanged, false)) LocalMatchDbAccess::UpdatePlayers({{player.DbId, player.ToJson()}});
}

// The pointer refers to one player but shares ownership of the whole table, so a script that keeps
// a player keeps the table alive. The table itself must be held by a shared_ptr, or
// shared_from_this() throws.
std::shared_ptr<LeaderboardLocalPlayer> LeaderboardLocal::Share(Player& player) {
    return {shared_from_this(), &player};
}

void LeaderboardLocal::Describe() {
    Class<Player> player("Game.LeaderboardLocalPlayer");
    player.bases<LeaderboardItem>();
    player.property("IsPlayer", &Player::IsPlayer);
    player.property("Joined", +[](const Player& self) { return self.Bot && self.Bot->Joined(); });
    player.property("Factor", &Player::Factor);
    player.property("DbId", &Player::DbId);
    // Stores the new score but leaves the ranking as it is until the next Update().
    player.method("SetScore", +[](Player& self, int64_t score) {
        self.SetScore(score);
        Store(self);
    });
    player.method("SetFactor", +[](Player& self, double factor) {
        self.SetFactor(factor);
        Store(self);
    });
    player.method("ToString", &Player::ToString);

    Class<LeaderboardLocal> c("Game.LeaderboardLocal");
    c.property("Items", +[](LeaderboardLocal& table) {
        std::vector<std::shared_ptr<Player>> players;
        for (Player* one : table.ranked_) players.push_back(table.Share(*one));
        return players;
    });
    c.property("LocalPlayers", +[](LeaderboardLocal& table) {
        std::vector<std::shared_ptr<Player>> players;
        for (Player& one : table.players_) players.push_back(table.Share(one));
        return players;
    });
    c.property("CurrentPlayer", +[](LeaderboardLocal& table) { return table.Share(*table.player_); });
    c.method("SetPlayerScore", +[](LeaderboardLocal& table, int64_t score) {
        table.SetPlayerScore(score);
        table.Save();
    });
    c.method("Update", +[](LeaderboardLocal& table) {
        table.Update();
        table.Save();
    });
}

}  // namespace Game
