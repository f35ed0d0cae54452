// The client of the tournament service. The first request registers the player, and sessions are renewed before they
// expire; requests wait for both.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/services/requests/service_client.h"
#include "engine/services/tournaments/tournament.h"
#include "platform/types/persisted_json.h"

namespace DeduzUrazod {

// The word for the request is chosen by comparison: Live gives "live", anything else "upcoming".
enum class TournamentStatus { Upcoming = 0, Live = 1 };
// The numbers of this enum and the two below index word tables in the source file, so a new value
// needs a word at the same place.
enum class TournamentPeriod { Day = 0, Week = 1, Month = 2, All = 3 };
enum class TournamentParticipantType { Individual = 0, Team = 1 };
enum class MatchStatus {
    ClaimedPrizes = 0,
    UnclaimedPrizes = 1,
    FulfilledPrizes = 2,
    PrizesWon = 3,
    NoPrizesWon = 4,
    Live = 5,
    AwaitingProcess = 6,
    All = 7,
};

// Each request is answered by one ServiceResponse. Failures, including a missing network or a
// refused sign-in, come back in its result.
class IGameOnManager {
  public:
    virtual ~IGameOnManager() = default;
    virtual bool IsRegistered() const = 0;
    virtual bool IsAuthenticated() const = 0;
    virtual Task<ServiceResponse> UpdatePlayer(std::string playerName) = 0;  // sends nothing if the name is the same

    virtual Task<ServiceResponse> GetTournaments(TournamentStatus filteredBy, TournamentPeriod period,
                                                 TournamentParticipantType type, std::optional<int> limit,
                                                 const PlayerAttributes& attributes) = 0;
    virtual Task<ServiceResponse> EnterTournament(const std::string& id, const PlayerAttributes& attributes) = 0;

    virtual Task<ServiceResponse> GetMatchList(MatchStatus filter, std::optional<int> limit,
                                               const PlayerAttributes& attributes) = 0;
    virtual Task<ServiceResponse> GetMatchDetails(const std::string& id, const PlayerAttributes& attributes) = 0;
    virtual Task<ServiceResponse> EnterMatch(const std::string& id, const PlayerAttributes& attributes) = 0;
    // Leaderboards may rank by named values instead of the score, or by both.
    using Stats = std::vector<std::pair<std::string, int64_t>>;
    // Pass nullopt as the score if only `stats` count, because 0 is sent as a score.
    virtual Task<ServiceResponse> SubmitScore(const std::string& matchId, std::optional<int64_t> score,
                                              const Stats& stats) = 0;
    // Without a limit, 100 rows are asked for.
    virtual Task<ServiceResponse> GetLeaderboard(const std::string& matchId, std::optional<int> limit,
                                                 std::optional<int> currentPlayerNeighbors) = 0;

    virtual Task<ServiceResponse> GetPrizeDetails(const std::string& id) = 0;
    virtual Task<ServiceResponse> ClaimPrizes(const std::vector<std::string>& ids) = 0;
};

// The overrides of IGameOnManager build requests, and the private part keeps the session they
// need. ServiceClient does the sending; Identity, NewSession and OnError adapt it to this
// service's headers, sessions and error codes.
class TournamentService final : public ServiceClient, public IGameOnManager {
  public:
    // `playerName` is used for a player who isn't registered yet.
    explicit TournamentService(const std::string& playerName);
    std::string ToString() const override { return "GameOnApi"; }  // in the log

    // The token is saved right after registration and outlives sessions, so this stays true when a
    // session ends.
    bool IsRegistered() const override { return !player_->playerToken.empty(); }
    // Looks at the stored session, not at session_, and turns false some hours before the expiry.
    bool IsAuthenticated() const override;
    Task<ServiceResponse> UpdatePlayer(std::string playerName) override;

    Task<ServiceResponse> GetTournaments(TournamentStatus filteredBy, TournamentPeriod period,
                                         TournamentParticipantType type, std::optional<int> limit,
                                         const PlayerAttributes& attributes) override;
    Task<ServiceResponse> EnterTournament(const std::string& id, const PlayerAttributes& attributes) override;
    Task<ServiceResponse> GetMatchList(MatchStatus filter, std::optional<int> limit,
                                       const PlayerAttributes& attributes) override;
    Task<ServiceResponse> GetMatchDetails(const std::string& id, const PlayerAttributes& attributes) override;
    Task<ServiceResponse> EnterMatch(const std::string& id, const PlayerAttributes& attributes) override;
    Task<ServiceResponse> SubmitScore(const std::string& matchId, std::optional<int64_t> score,
                                      const Stats& stats) override;
    Task<ServiceResponse> GetLeaderboard(const std::string& matchId, std::optional<int> limit,
                                         std::optional<int> currentPlayerNeighbors) override;
    Task<ServiceResponse> GetPrizeDetails(const std::string& id) override;
    Task<ServiceResponse> ClaimPrizes(const std::vector<std::string>& ids) override;
    static void Describe();

  private:
    // The stored data of the player. The token, the session id and its key are secret.
    struct GameOnProperties {
        // An empty playerToken means not registered, an empty sessionId means no session.
        // sessionApiKey stays when the id is cleared, as later sessions are compared with it.
        std::string playerName, playerToken, externalPlayerId, sessionId, sessionApiKey;
        int64_t sessionExpirationDate = 0;  // Unix milliseconds
    };
    // Kept apart from the stored data, so that it can be emptied for a sign-in without losing the
    // saved session.
    struct Session {  // sent with each request
        std::string id, apiKey;
    };

    http::Headers Identity() const override;
    // Gets a new session for the same player and returns whether session_ holds it now.
    Task<bool> NewSession() override;
    void OnError(const ServiceRequest& request, ServiceResponse& response) override;

    Task<ServiceResponse> SendRequest(ServiceRequest request);  // with a valid session
    // Returns at once if refused, offline or already signed in; otherwise starts a sign-in or
    // joins the running one.
    Task<RequestResult> Connect();
    Task<RequestResult> SignIn();
    Task<ServiceResponse> Authenticate();
    // Saves the session in player_ only; the caller must copy it to session_ before it is used for
    // requests.
    bool TakeSession(ServiceResponse& response);
    bool IsSameGame(const std::string& apiKey);  // false: no more sessions in this run

    const std::string gameApiKey_;
    // Changes are written by Save(), so call it after a group of assignments that must survive a
    // restart.
    PersistedJson<GameOnProperties> player_;
    Session session_;
    // Set by IsSameGame and not reset; Connect and NewSession check it before anything else.
    bool isRefused_ = false;
    // A member, so that requests made during a sign-in can await the same task.
    Task<RequestResult> signingIn_;
};

}  // namespace DeduzUrazod
