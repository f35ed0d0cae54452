/*
 * Keeps the state of a player's match, counts its waiting scores and describes the match types by
 * name. Initialize copies the tournament's rules into the match, MergeScores folds the queue in
 * ScoresToSubmit into one value by those rules, and ScoreSent takes a value off the queue. Because
 * ScoreSent finds entries by value, it must get the score exactly as it waits there, after a merge
 * the merged one.
 */
#include "engine/services/tournaments/match.h"

#include <algorithm>
#include <numeric>

#include "engine/services/tournaments/result.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace DeduzUrazod {

// Waiting scores, the rank and the last score aren't reset here, so this expects a newly made
// match.
void Match::Initialize(const std::string& id, const std::string& metadata, const Tournament& tournament,
                       const PlayerAttributes& attributes) {
    Id = id;
    TournamentId = tournament.Id;
    Attributes = attributes;
    Metadata = metadata;
    DateEnd = tournament.DateEnd;
    ScoreType = tournament.ScoreType;
    WinType = tournament.WinType;
    Stat = tournament.Stat;
    CanEnter = true;
    Prizes = tournament.Prizes;
}

void Match::ScoreSent(int64_t score) {
    LastScore = score;
    // Only the first equal entry goes: ScoreSent(5) turns {5, 7, 5} into {7, 5}, as the second 5
    // is a result of its own. A score that isn't waiting changes nothing but LastScore.
    const auto sent = std::ranges::find(ScoresToSubmit, score);
    if (sent != ScoresToSubmit.end()) ScoresToSubmit.erase(sent);
}

// std::exchange stores the new rank and hands back the old one, so setting 3 on a new match gives
// true, and setting it again gives false.
bool Match::SetRank(int rank) { return std::exchange(PlayerRank, rank) != rank; }

int Match::MergeScores() {
    // With fewer than two scores the types aren't checked, so a single score of an unknown type
    // stays in the queue.
    if (ScoresToSubmit.size() < 2) return static_cast<int>(ScoresToSubmit.size());
    const auto refuse = [this](std::string_view what, const std::string& type) {
        LogError("{}: {} type '{}' not implemented", ClassName(typeid(*this)), what, type);
        ScoresToSubmit.clear();
        return -1;
    };
    int64_t merged = 0;
    // Cumulative scores add up whatever WinType says: {10, 20, 5} becomes {35}. Individual ones
    // keep the best, so the same list gives {20} for HIGHEST and {5} for LOWEST.
    if (EqualIgnoringCase(ScoreType, "CUMULATIVE")) {
        merged = static_cast<int64_t>(std::reduce(ScoresToSubmit.begin(), ScoresToSubmit.end(), uint64_t{0}));
    } else if (!EqualIgnoringCase(ScoreType, "INDIVIDUAL")) {
        return refuse("Score", ScoreType);
    } else if (EqualIgnoringCase(WinType, "HIGHEST")) {
        merged = std::ranges::max(ScoresToSubmit);
    } else if (EqualIgnoringCase(WinType, "LOWEST")) {
        merged = std::ranges::min(ScoresToSubmit);
    } else {
        return refuse("Win", WinType);
    }
    ScoresToSubmit = {merged};
    return 1;
}

void Match::Describe() {
    Class<LeaderboardItem> item("DeduzUrazod.GameOn.Tournaments.LeaderboardItem");
    item.property("PlayerId", &LeaderboardItem::PlayerId);
    item.property("PlayerName", &LeaderboardItem::PlayerName);
    item.property("Rank", &LeaderboardItem::Rank);
    item.property("Score", &LeaderboardItem::Score);
    Class<Leaderboard> leaderboard("DeduzUrazod.GameOn.Tournaments.Leaderboard");
    leaderboard.property("Items", +[](const Leaderboard& board) { return Shared(board.Items); });
    // A copy is handed out, so it stays valid after the board is gone. Null means that the board
    // has no current player.
    leaderboard.property("CurrentPlayer", +[](const Leaderboard& board) {
        return board.CurrentPlayer ? std::make_shared<LeaderboardItem>(*board.CurrentPlayer) : nullptr;
    });
    Class<Match> c("DeduzUrazod.GameOn.Tournaments.Match");
    c.property("Local", &Match::Local).json("local");
    c.property("SendScoreMinLimit", &Match::SendScoreMinLimit);
    c.field("Id", &Match::Id).json("id");
    c.field("TournamentId", &Match::TournamentId).json("tid");
    c.field("PlayerRank", &Match::PlayerRank).json("rank");
    c.field("DateEnd", &Match::DateEnd).json("dateEnd");
    c.field("ScoreType", &Match::ScoreType).json("scoreType");
    c.field("WinType", &Match::WinType).json("winType");
    c.field("Stat", &Match::Stat).json("stat");
    c.field("CanEnter", &Match::CanEnter).json("canEnter");
    c.field("Attributes", &Match::Attributes).json("attributes");
    c.field("ScoresToSubmit", &Match::ScoresToSubmit).json("scoresToSubmit");
    c.field("LastScore", &Match::LastScore).json("lastScore");
    // Matches already stored use this JSON name, which differs from the member's, so renaming the
    // member must leave it alone.
    c.field("UnheardScore", &Match::UnconfirmedScore).json("unheardScore");
    c.field("CountedScore", &Match::CountedScore).json("countedScore");
    c.field("metadata", &Match::Metadata).json("metadata").hidden();
    c.property("Metadata", +[](const Match& match) { return OrNothing(match.Metadata); });
    c.field("prizes", &Match::Prizes).json("prizes").hidden();
    c.property("Prizes", +[](const Match& match) { return OrNothing(Shared(match.Prizes)); });
    c.method("AddScoreToSubmit", &Match::AddScoreToSubmit);
    c.method("ScoreSent", &Match::ScoreSent);
    c.method("SetRank", &Match::SetRank);
    c.method("MergeScores", &Match::MergeScores);

    Enumeration<RequestResult> result("DeduzUrazod.GameOn.RequestResult");
    result.value("ApiError", RequestResult::ApiError);
    result.value("NetworkError", RequestResult::NetworkError);
    result.value("Success", RequestResult::Success);
    Enumeration<ApiErrorCode> error("DeduzUrazod.GameOn.ApiErrorCode");
    error.value("Unknown", ApiErrorCode::Unknown);
    error.value("EnterTournamentError", ApiErrorCode::EnterTournamentError);
}

}  // namespace DeduzUrazod
