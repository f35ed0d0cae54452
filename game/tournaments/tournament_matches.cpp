/*
 * Builds the match object for a tournament type, either new or from stored JSON. CreateMatch
 * parses the data and picks the class by type, for merge tournaments also by the stored "local"
 * flag, and Filled then copies the data into the new object. Matches of the remote classes also
 * take their score limit from the remote settings.
 */
#include "game/tournaments/tournament_matches.h"

#include "engine/core/container.h"
#include "game/bots/match_kinds.h"
#include "game/settings/remote_config.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

class RemoteMatch : public Match {
  public:
    // The limit is read once, so later changes of the settings don't affect an existing match.
    explicit RemoteMatch(const std::string& settings)
        : limit_(Container::Get<IGameRemoteConfig>()->GetModel(settings, TournamentSettings()).SendScoreMinLimit) {}
    std::optional<int> SendScoreMinLimit() const override { return limit_; }

  private:
    int limit_;
};

// Errors about a match begin with the name of its class.
class EndgameTournamentMatch final : public RemoteMatch {
  public:
    EndgameTournamentMatch() : RemoteMatch("eg_tournament") {}
};
class MergeTournamentMatch final : public RemoteMatch {
  public:
    MergeTournamentMatch() : RemoteMatch("event_merge_tournament") {}
};

template <class T>
std::shared_ptr<Match> Filled(std::shared_ptr<T> match, const Json& data) {
    // Null data means a new match, which keeps its constructor's values. T decides as which type
    // the match is filled: remote ones as plain Match, those against bots as their own class.
    if (!data.IsNull()) FillFromJson(*match, data);
    return match;
}

}  // namespace

std::shared_ptr<Match> CreateMatch(const std::string& type, const std::string& data) {
    try {
        const Json stored = data.empty() ? Json() : Json::Parse(data);
        if (type == "event_endgame_tournament")
            return Filled<Match>(std::make_shared<EndgameTournamentMatch>(), stored);
        if (type == "event_endgame_tournament_b") return Filled(std::make_shared<EGTMatchLocal>(type), stored);
        if (type == "event_merge_tournament") {
            // A new merge tournament match starts against bots. A stored one without "local" set
            // to true becomes a remote match.
            if (stored.IsNull() || stored["local"] == Json(true))
                return Filled(std::make_shared<MTMatchLocal>(type), stored);
            return Filled<Match>(std::make_shared<MergeTournamentMatch>(), stored);
        }
        LogError("Handler for matchId '{}' is not implemented!", type);
    } catch (const std::exception& error) {
        // Reached by malformed JSON as well as by data that doesn't fit the match; both end in
        // null.
        const bool isMerge = type == "event_merge_tournament";
        const std::string subject = isMerge ? "MTMatchJsonConverter" : "The match of '" + type + "' can't be read";
        LogError("{}: {}", subject, error.what());
    }
    return nullptr;
}

void TournamentSettings::Describe() {
    Class<TournamentSettings> c("Game.GameEvents.TournamentSettings");
    c.field("Active", &TournamentSettings::Active).json("active");
    c.field("StartLevel", &TournamentSettings::StartLevel).json("start_level");
    c.field("SendScoreMinLimit", &TournamentSettings::SendScoreMinLimit).json("score_limit");
}

}  // namespace Game
