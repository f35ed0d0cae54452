/*
 * Sends requests to the tournament service and keeps the player signed in for them. The request
 * methods pass what they build to SendRequest, which first awaits Connect; that registers a player
 * who has no token and authenticates if the stored session is missing or nearly over. The data in
 * player_ survives restarts, while session_ holds what Identity puts in the headers and is empty
 * during a sign-in. Once IsSameGame has met a different key, isRefused_ stops further sessions and
 * requests.
 */
#include "engine/services/tournaments/tournament_service.h"

#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "platform/kits/store.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

const VortaLog log = LogManager::GetLogger("GameOnManager");

// These tables are indexed by enum values, so each must keep the order of its enum:
// TournamentPeriod::Month is 2 and gives "month".
constexpr const char* periods[] = {"day", "week", "month", "all"};
constexpr const char* participants[] = {"INDIVIDUAL", "TEAM"};
constexpr const char* matchStates[] = {"claimed-prizes",   "unclaimed-prizes",
                                       "fulfilled-prizes", "prizes-won",
                                       "no-prizes-won",    "live",
                                       "awaiting-process", "all"};

Json Optional(std::optional<int64_t> number) { return number ? Json(*number) : Json(); }
// GET requests carry the attributes as one JSON text, while the POST requests use the object from
// AsJson.
Json AsText(const PlayerAttributes& attributes) { return attributes.empty() ? Json() : AsJson(attributes).ToText(); }

std::string ApiKey() {
    return TheEnvironment().Key(TheEnvironment().device.development ? "tournaments_development" : "tournaments");
}

}  // namespace

TournamentService::TournamentService(const std::string& playerName)
    : ServiceClient("tournaments", "/v1"), gameApiKey_(ApiKey()), player_(InGlobalValue("game_on")) {
    // A stored name wins; the argument only fills an empty one.
    if (player_->playerName.empty()) player_->playerName = playerName;
    // Lets a session from an earlier run be used at once: if it is still good, Connect succeeds
    // without a request.
    session_ = {player_->sessionId, player_->sessionApiKey};
    // Called for its side effect: a stored session key that differs from the game's key sets
    // isRefused_, and requests then end in ApiError.
    IsSameGame(gameApiKey_);
}

// --- Registration and sessions

bool TournamentService::IsAuthenticated() const {
    // A session counts as over once less than 8 hours (28,800,000 ms) remain. If it expires at
    // 20:00, it is still good at 12:00 but not at 12:01.
    constexpr int64_t rest = 8 * 60 * 60 * 1000;
    return !player_->sessionId.empty() &&
           player_->sessionExpirationDate - ToUnixMilliseconds(TheEnvironment().UtcNow()) >= rest;
}

http::Headers TournamentService::Identity() const {
    http::Headers headers;
    // While session_ is empty, the game's own key is sent; registration and authentication rely on
    // this.
    const std::string& key = session_.apiKey.empty() ? gameApiKey_ : session_.apiKey;
    if (!key.empty()) headers.emplace_back("X-Api-Key", key);
    if (!session_.id.empty()) headers.emplace_back("Session-Id", session_.id);
    return headers;
}

Task<RequestResult> TournamentService::Connect() {
    if (isRefused_) co_return RequestResult::ApiError;
    if (!TheEnvironment().HasNetwork()) co_return RequestResult::NetworkError;
    if (IsRegistered() && IsAuthenticated()) co_return RequestResult::Success;
    // Callers that arrive during a sign-in await the running task, so the player isn't registered
    // twice. A finished one is replaced, so after a failure the next request tries again.
    if (signingIn_.IsDone()) signingIn_ = SignIn();
    co_return co_await signingIn_;
}

Task<RequestResult> TournamentService::SignIn() {
    // Cleared first, so that the requests below go out with the game's key instead of an old
    // session's.
    session_ = {};
    if (!IsRegistered()) {
        ServiceResponse response = co_await Send({.method = "POST", .path = "/players/register", .renews = false});
        const auto properties = response.Read<GameOnProperties>();
        if (!response.IsSuccess()) co_return response.result;
        player_->playerToken = properties.playerToken;
        player_->externalPlayerId = properties.externalPlayerId;
        // Saved before authentication: if that fails, the next attempt finds the token and doesn't
        // register a second player.
        player_.Save();
        log.Info("Player registered. ExternalPlayerId {}", player_->externalPlayerId);
    }
    if (!IsAuthenticated()) {
        ServiceResponse response = co_await Authenticate();
        if (!response.IsSuccess()) co_return response.result;
        if (!TakeSession(response)) co_return RequestResult::ApiError;
    }
    session_ = {player_->sessionId, player_->sessionApiKey};
    log.Info("Session keys set");
    co_return RequestResult::Success;
}

Task<ServiceResponse> TournamentService::Authenticate() {
    // `renews` is off, as NewSession calls this itself and a renewal inside it would go round in
    // circles.
    return Send({.method = "POST",
                 .path = "/players/auth",
                 .members = {{"appBuildType", TheEnvironment().device.development ? "development" : "release"},
                             {"deviceOSType", store::System},
                             {"playerName", player_->playerName},
                             {"playerToken", player_->playerToken}},
                 .renews = false});
}

bool TournamentService::TakeSession(ServiceResponse& response) {
    const auto properties = response.Read<GameOnProperties>();
    // The key is checked before anything is overwritten, since IsSameGame compares it with the
    // stored one. A refused session leaves the stored data as it was.
    if (!response.IsSuccess() || !IsSameGame(properties.sessionApiKey)) return false;
    player_->sessionApiKey = properties.sessionApiKey;
    player_->sessionId = properties.sessionId;
    player_->sessionExpirationDate = properties.sessionExpirationDate;
    player_.Save();
    log.Info("Session saved");
    return true;
}

bool TournamentService::IsSameGame(const std::string& apiKey) {
    // With no stored key any key passes; once a session is saved, later ones must have the same
    // key.
    if (player_->sessionApiKey.empty() || player_->sessionApiKey == apiKey) return true;
    isRefused_ = true;
    log.Warning("ValidateSessionApiKey Skip session generation. Incorrect session api key.");
    return false;
}

Task<bool> TournamentService::NewSession() {
    if (isRefused_) co_return false;
    log.Info("Session expired");
    session_ = {};
    // Only the id is cleared, which makes IsAuthenticated false even if the app stops here. The
    // key stays for IsSameGame and the token for Authenticate.
    player_->sessionId.clear();
    player_.Save();
    ServiceResponse response = co_await Authenticate();
    if (!response.IsSuccess()) {
        log.Error("Can't re-auth player.");
        co_return false;
    }
    if (!TakeSession(response)) co_return false;
    session_ = {player_->sessionId, player_->sessionApiKey};
    co_return true;
}

// --- Requests

void TournamentService::OnError(const ServiceRequest& request, ServiceResponse& response) {
    constexpr int cantEnter = 222, sessionIsOver = 2;
    response.errorCode = response.body["errorCode"].Maybe<int>().value_or(0);
    // These two aren't logged, but the caller still finds the code in the response. Code 2 with a
    // status other than 401 is logged.
    if (response.errorCode == cantEnter || (response.errorCode == sessionIsOver && response.status == 401)) return;
    LogRefusal(request, fmt::format("[{}] {}", response.errorCode, response.body.TextOf("message")));
}

Task<ServiceResponse> TournamentService::SendRequest(ServiceRequest request) {
    const RequestResult result = co_await Connect();
    // Nothing is sent without a session; the caller gets the reason in `result`. Sign-in requests
    // use Send directly, as through here they would wait for themselves.
    if (result != RequestResult::Success) co_return ServiceResponse{.result = result};
    co_return co_await Send(std::move(request));
}

// The name is taken by value, because a reference might not outlive the coroutine's suspension.
Task<ServiceResponse> TournamentService::UpdatePlayer(std::string playerName) {
    if (playerName.empty()) co_return ServiceResponse{};
    if (playerName == player_->playerName) co_return ServiceResponse{.result = RequestResult::Success};
    ServiceResponse answer =
        co_await SendRequest({.method = "PATCH", .path = "/players", .members = {{"playerName", playerName}}});
    // The stored name changes only on success, so after a failure the same name is sent again when
    // it is next passed.
    if (answer.IsSuccess()) {
        player_->playerName = playerName;
        player_.Save();
    }
    co_return answer;
}

Task<ServiceResponse> TournamentService::GetTournaments(TournamentStatus filteredBy, TournamentPeriod period,
                                                        TournamentParticipantType type, std::optional<int> limit,
                                                        const PlayerAttributes& attributes) {
    // Not a coroutine: the request is built from the references before the function returns, so
    // they needn't live until the answer comes.
    return SendRequest({.method = "GET",
                        .path = "/tournaments",
                        .members = {{"filterBy", filteredBy == TournamentStatus::Live ? "live" : "upcoming"},
                                    {"limit", Optional(limit)},
                                    {"period", periods[static_cast<int>(period)]},
                                    {"playerAttributes", AsText(attributes)},
                                    {"participantType", participants[static_cast<int>(type)]}}});
}

Task<ServiceResponse> TournamentService::EnterTournament(const std::string& id, const PlayerAttributes& attributes) {
    return SendRequest({.method = "POST",
                        .path = "/tournaments/" + http::Escaped(id) + "/enter",
                        .members = {{"playerAttributes", AsJson(attributes)}}});
}

Task<ServiceResponse> TournamentService::GetMatchList(MatchStatus filter, std::optional<int> limit,
                                                      const PlayerAttributes& attributes) {
    return SendRequest({.method = "GET",
                        .path = "/matches",
                        .members = {{"filterBy", matchStates[static_cast<int>(filter)]},
                                    {"limit", Optional(limit)},
                                    {"playerAttributes", AsText(attributes)}}});
}

Task<ServiceResponse> TournamentService::GetMatchDetails(const std::string& id, const PlayerAttributes& attributes) {
    return SendRequest({.method = "GET",
                        .path = "/matches/" + http::Escaped(id),
                        .members = {{"playerAttributes", AsText(attributes)}}});
}

Task<ServiceResponse> TournamentService::EnterMatch(const std::string& id, const PlayerAttributes& attributes) {
    return SendRequest({.method = "POST",
                        .path = "/matches/" + http::Escaped(id) + "/enter",
                        .members = {{"playerAttributes", AsJson(attributes)}}});
}

Task<ServiceResponse> TournamentService::SubmitScore(const std::string& matchId, std::optional<int64_t> score,
                                                     const Stats& stats) {
    Json::List list;
    // A pair {"wins", 3} becomes {"name": "wins", "value": 3}.
    for (const auto& [name, value] : stats) list.push_back(Json::Object{{"name", name}, {"value", value}});
    // A score of 0 is a real result, hence `sendsZeros`. An absent score or an empty list is
    // passed as an empty Json instead.
    return SendRequest({.method = "PUT",
                        .path = "/matches/" + http::Escaped(matchId) + "/score",
                        .members = {{"score", Optional(score)}, {"stats", list.empty() ? Json() : std::move(list)}},
                        .sendsZeros = true});
}

Task<ServiceResponse> TournamentService::GetLeaderboard(const std::string& matchId, std::optional<int> limit,
                                                        std::optional<int> currentPlayerNeighbors) {
    return SendRequest(
        {.method = "GET",
         .path = "/matches/" + http::Escaped(matchId) + "/leaderboard",
         .members = {{"limit", limit.value_or(100)}, {"currentPlayerNeighbors", Optional(currentPlayerNeighbors)}}});
}

Task<ServiceResponse> TournamentService::GetPrizeDetails(const std::string& id) {
    return SendRequest({.method = "GET", .path = "/prizes/" + http::Escaped(id)});
}

Task<ServiceResponse> TournamentService::ClaimPrizes(const std::vector<std::string>& ids) {
    Json::List list(ids.begin(), ids.end());
    return SendRequest({.method = "POST", .path = "/prizes/claim", .members = {{"awardedPrizeIds", std::move(list)}}});
}

void TournamentService::Describe() {
    Class<IGameOnManager> interface("DeduzUrazod.GameOn.IGameOnManager");
    interface.property("IsRegistered", &IGameOnManager::IsRegistered);
    interface.property("IsAuthenticated", &IGameOnManager::IsAuthenticated);

    Class<GameOnProperties> stored("DeduzUrazod.GameOn.GameOnProperties");
    stored.jsonAll();
    // These names serve twice: Read fills the struct from the service's answers by them, and
    // player_ is stored under them. With another name for playerToken, a registered player would
    // look new.
    stored.field("playerName", &GameOnProperties::playerName).hidden().json("playerName");
    stored.field("playerToken", &GameOnProperties::playerToken).hidden().json("playerToken");
    stored.field("externalPlayerId", &GameOnProperties::externalPlayerId).hidden().json("externalPlayerId");
    stored.field("sessionId", &GameOnProperties::sessionId).hidden().json("sessionId");
    stored.field("sessionApiKey", &GameOnProperties::sessionApiKey).hidden().json("sessionApiKey");
    stored.field("sessionExpirationDate", &GameOnProperties::sessionExpirationDate)
        .hidden()
        .json("sessionExpirationDate");

    Class<TournamentService> c("DeduzUrazod.GameOn.GameOnManager");
    c.bases<IGameOnManager>();
    c.constructor<const std::string&>();
}

}  // namespace DeduzUrazod
