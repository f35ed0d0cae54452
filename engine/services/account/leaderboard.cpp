/*
 * Stores the player's pending scores and attributes in a JSON document and delivers them to the
 * backend from one background loop. Scheduling changes the document, saves it and then calls
 * TrySend, which starts the loop unless it is already running. The loop's steps and the direct
 * calls share SendRequest, which obtains the registration id first and renews it once if the
 * server rejects it. State can change during a co_await, so the steps work on copies and compare
 * them with the document afterwards. Describe offers the service to scripts, with callbacks in
 * place of tasks.
 */
#include "engine/services/account/leaderboard.h"

#include "engine/core/coroutine_starter.h"
#include "engine/database/data_access.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

// The registration id is also stored in the database, in case the preferences are lost.
static constexpr const char* regIdKey = "leaderboard_reg_id";

LeaderboardService::LeaderboardService(std::shared_ptr<IAuthService> account, std::string playerId,
                                       Preferences& preferences)
    : account_(std::move(account)),
      playerId_(std::move(playerId)),
      data_(InPreference(preferences, "leaderboard_data_json")) {
    // An id in the preferences wins; the database copy is read only when they hold 0. The
    // recovered id reaches the preferences with the next Save.
    if (data_->RegId == 0) data_->RegId = DataAccess::GlobalValueGetAs<int64_t>(regIdKey);
    // Resumes what an earlier run left unsent. It comes after the id is recovered, as sending
    // without one would register the player again.
    TrySend();
}

// --- Sending and retrying

void LeaderboardService::SchedulePostScore(const std::string& leaderboardId, double score) {
    // The map exists only while scores wait, because HasScores tests the optional and not its
    // size. A later score replaces the waiting one even if it is lower: 80 followed by 50 leaves
    // 50.
    if (!data_->PostScoreRequests) data_->PostScoreRequests.emplace();
    (*data_->PostScoreRequests)[leaderboardId] = score;
    // Saved before sending, so the score survives if the app ends during the request.
    data_.Save();
    TrySend();
}

void LeaderboardService::SchedulePostAttributes(const std::string& attributes) {
    // Compares with the attributes scheduled last, whether or not they have been sent. If they are
    // still waiting, their flag is already set.
    if (attributes == data_->Attributes) return;
    data_->Attributes = attributes;
    data_->AttributesSentFlag = 1;
    data_.Save();
    TrySend();
}

// Only one loop runs at a time, so the same score isn't sent twice in parallel. While scores are
// being sent, the loop finds a newly added one by itself, since it checks its condition before
// each step.
void LeaderboardService::TrySend() {
    if (sending_.IsDone() && (HasScores() || HasAttributes())) sending_ = SendAll();
}

Task<> LeaderboardService::SendAll() {
    // Attributes wait until this stage ends, either because no score is left or because it used up
    // its failures. Each stage counts its own failures.
    co_await SendWithRetries(&LeaderboardService::HasScores, &LeaderboardService::PostScore);
    co_await SendWithRetries(&LeaderboardService::HasAttributes, &LeaderboardService::PostAttributes);
}

// Repeats `step` until everything is sent. Waits longer after each failure, and finally leaves it to the next start.
Task<> LeaderboardService::SendWithRetries(Condition isWanted, Step step) {
    // Successes reset neither the failure count nor the pause, so this limits the failures of the
    // whole stage and not those of a single item.
    constexpr int maxFailures = 30;
    // The pauses double from 8 to 16, 32 and so on. The 19th is 2,097,152 seconds; the 20th would
    // be 4,194,304 and is cut to maxPause.
    constexpr double firstPause = 8, maxPause = 2'147'483;  // seconds
    double pause = firstPause;
    for (int failures = 0; failures < maxFailures && (this->*isWanted)();) {
        // Being offline counts as a failure and costs a pause too, but no request is made.
        const bool isOnline = TheEnvironment().HasNetwork();
        bool isSent = false;
        if (isOnline) isSent = co_await (this->*step)();
        // Goes on without a pause, so several waiting scores are sent one right after another.
        if (isSent) continue;
        co_await RealSeconds(pause);
        pause = std::min(pause * 2, maxPause);
        ++failures;
    }
}

Task<bool> LeaderboardService::PostScore() {
    // Copied, since a new score can change the map while the request is under way. The map must
    // not be empty here; HasScores ensures that, because RemoveSentScore drops an empty map.
    const std::string leaderboard = data_->PostScoreRequests->begin()->first;
    const double score = data_->PostScoreRequests->begin()->second;
    const ServiceResponse answer =
        co_await SendRequest({.method = "POST",
                              .path = "/leaderboard/score",
                              .members = {{"leaderboard", leaderboard}, {"score", score}, {"country", ""}}});
    // The score stays in the document, and SendWithRetries tries again after its pause.
    if (!answer.IsSuccess()) co_return false;
    RemoveSentScore(leaderboard, score);
    LogInfo("LeaderboardService: Score {} to \"{}\" sent.", score, leaderboard);
    co_return true;
}

// Removes a score that was sent, unless a newer one is waiting.
void LeaderboardService::RemoveSentScore(const std::string& leaderboard, double score) {
    auto& waiting = data_->PostScoreRequests;
    // If 50 was sent and 70 was scheduled meanwhile, the map holds 70 and keeps it for the next
    // step. Exact comparison works because the score is a copy of the stored value.
    if (waiting && waiting->contains(leaderboard) && waiting->at(leaderboard) == score) waiting->erase(leaderboard);
    // With an empty map left in place, HasScores would stay true and PostScore would read the
    // first element of nothing.
    if (waiting && waiting->empty()) waiting.reset();
    data_.Save();
}

Task<bool> LeaderboardService::PostAttributes() {
    const std::string attributes = data_->Attributes;
    if (!co_await UpdatePlayerAttributes(attributes)) co_return false;
    // If the attributes changed during the request, the flag stays set and the loop sends the new
    // ones next.
    if (attributes == data_->Attributes) data_->AttributesSentFlag = 0;
    data_.Save();
    LogInfo("LeaderboardService: Attributes \"{}\" saved.", attributes);
    co_return true;
}

Task<bool> LeaderboardService::WaitScoreSubmittion() {
    // Returns false at once when offline, even if no score is waiting, rather than sitting through
    // the loop's pauses.
    if (!TheEnvironment().HasNetwork()) co_return false;
    // Waits for the whole loop, including its pauses and the attributes that follow the scores.
    co_await sending_;
    co_return !HasScores();
}

// --- Requests

Task<bool> LeaderboardService::TryRegister() {
    // Requests made at the same time share one registration, so the player isn't registered twice.
    // After it has finished, a new call to Register returns at once if the id is known, or else
    // tries again.
    if (registration_.IsDone()) registration_ = Register();
    return registration_;
}

Task<bool> LeaderboardService::Register() {
    if (data_->RegId > 0) co_return true;
    // Uses the account directly: SendRequest would call TryRegister and wait for this very
    // registration.
    const ServiceResponse response = co_await account_->PerformRequest(
        {.method = "POST", .path = "/leaderboard/player", .members = {{"player_id", playerId_}}});
    if (const auto id = response.body["reg_id"].Maybe<int64_t>(); response.IsSuccess() && id) {
        data_->RegId = *id;
        data_.Save();
        DataAccess::GlobalValueSet(regIdKey, *id);
    }
    // Tests the stored id and not the response, so an answer with an id of 0 or less counts as a
    // failure.
    co_return data_->RegId > 0;
}

Task<ServiceResponse> LeaderboardService::SendRequest(ServiceRequest request) {
    if (!co_await TryRegister()) co_return ServiceResponse();
    const int64_t number = data_->RegId;
    // The id must stay the first member, because the second attempt below replaces it through
    // front().
    request.members.insert(request.members.begin(), {"reg_id", number});
    // Passes a copy, since the request may be needed again after a 401.
    ServiceResponse response = co_await account_->PerformRequest(request);
    if (response.status != 401) co_return response;
    // The id belongs to another account: that of the device which the saved progress came from, or that of this player
    // before the key was lost.
    if (data_->RegId == number) data_->RegId = 0;
    // If 41 was rejected but another request has already stored 57, the id isn't reset and this
    // returns at once with 57. If the new registration fails, the caller gets the original 401.
    if (!co_await TryRegister()) co_return response;
    request.members.front().value = data_->RegId;
    // There is no third attempt; a second 401 goes to the caller.
    co_return co_await account_->PerformRequest(std::move(request));
}

Task<std::optional<LeaderboardRecords>> LeaderboardService::GetLeaderboard(std::string leaderboardId,
                                                                           int topPlayersCount, bool filterByCountry) {
    ServiceRequest request{.method = "GET",
                           .path = "/leaderboard",
                           .members = {{"leaderboard", leaderboardId}, {"top_players_count", topPlayersCount}}};
    if (filterByCountry) request.members.push_back({"country", ""});
    ServiceResponse response = co_await SendRequest(std::move(request));
    Json items = response.body["items"];  // a copy, since it is a part of what it replaces
    // The rows are under "items", while Read expects the list itself as the body.
    response.body = std::move(items);
    auto records = response.Read<LeaderboardRecords>();
    co_return response.IsSuccess() ? std::optional(std::move(records)) : std::nullopt;
}

Task<std::optional<LeaderboardPlayer>> LeaderboardService::GetPlayerInfo() {
    ServiceResponse response = co_await SendRequest({.method = "GET", .path = "/leaderboard/player"});
    auto player = response.Read<LeaderboardPlayer>();
    co_return response.IsSuccess() ? std::optional(std::move(player)) : std::nullopt;
}

Task<bool> LeaderboardService::UpdatePlayer(std::string playerName) {
    // PlayerName is the last name that the server accepted. It is set only after a success, so a
    // name that failed is sent again on the next call.
    if (playerName == data_->PlayerName) co_return true;
    const ServiceResponse answer =
        co_await SendRequest({.method = "PUT",
                              .path = "/leaderboard/player",
                              .members = {{"player_id", playerId_}, {"player_name", playerName}}});
    if (!answer.IsSuccess()) co_return false;
    data_->PlayerName = playerName;
    data_.Save();
    co_return true;
}

// PostAttributes uses this for the stored attributes. A direct call changes neither them nor their
// flag, so attributes that are waiting will still be sent afterwards.
Task<bool> LeaderboardService::UpdatePlayerAttributes(std::string attributes) {
    const ServiceResponse response = co_await SendRequest(
        {.method = "PUT", .path = "/leaderboard/player/attributes", .members = {{"attributes", attributes}}});
    co_return response.IsSuccess();
}

Task<bool> LeaderboardService::UpdatePlayerCheatFlag(bool flag) {
    const ServiceResponse response = co_await SendRequest(
        {.method = "PUT", .path = "/leaderboard/player/cheat", .members = {{"flag", flag ? 1 : 0}}});
    co_return response.IsSuccess();
}

// --- Scripts, which receive results through a callback

static Task<> CallWithRecords(LeaderboardService& service, std::string leaderboard, int count, bool filterByCountry,
                              Action<std::optional<LeaderboardRecords>> onComplete) {
    auto records = co_await service.GetLeaderboard(std::move(leaderboard), count, filterByCountry);
    // Runs after a failure too, with nullopt, so the script isn't left waiting.
    onComplete(std::move(records));
}
static Task<> CallWithPlayer(LeaderboardService& service, Action<std::shared_ptr<LeaderboardPlayer>> onComplete) {
    const auto player = co_await service.GetPlayerInfo();
    // Scripts receive a null pointer if the request failed.
    onComplete(player ? std::make_shared<LeaderboardPlayer>(*player) : nullptr);
}

void LeaderboardService::Describe() {
    Class<LeaderboardRecord> record("DeduzUrazod.LeaderboardRecord");
    record.constructor<>();
    record.field("Position", &LeaderboardRecord::Position).json("n");
    record.field("PlayerId", &LeaderboardRecord::PlayerId).json("id");
    record.field("Name", &LeaderboardRecord::Name).json("name");
    record.field("Score", &LeaderboardRecord::Score).json("score");
    record.field("IsPlayer", &LeaderboardRecord::IsPlayer).json("player_flag");
    record.field("Attributes", &LeaderboardRecord::Attributes).json("attributes");

    Class<LeaderboardPlayer> player("DeduzUrazod.LeaderboardPlayer");
    player.constructor<>();
    player.field("Id", &LeaderboardPlayer::Id).json("id");
    player.field("Name", &LeaderboardPlayer::Name).json("name");
    player.field("Country", &LeaderboardPlayer::Country).json("country");
    player.field("City", &LeaderboardPlayer::City).json("city");
    player.field("Cheater", &LeaderboardPlayer::Cheater).json("cheater");

    // These JSON names are the keys of the document in the preferences. Renaming one would lose
    // what earlier runs saved under it, such as unsent scores.
    Class<LeaderboardData> data("DeduzUrazod.LeaderboardData");
    data.field("RegId", &LeaderboardData::RegId).json("reg_id");
    data.field("PlayerName", &LeaderboardData::PlayerName).json("player_name");
    data.field("Attributes", &LeaderboardData::Attributes).json("attributes");
    data.field("AttributesSentFlag", &LeaderboardData::AttributesSentFlag).json("attr_sent_flag");
    data.field("PostScoreRequests", &LeaderboardData::PostScoreRequests).json("requests");

    Class<ILeaderboardService> c("DeduzUrazod.ILeaderboardService");
    c.method("SchedulePostScore", &ILeaderboardService::SchedulePostScore);
    c.method("SchedulePostAttributes", &ILeaderboardService::SchedulePostAttributes).optional();
    c.method("UpdatePlayer",
             +[](ILeaderboardService& service, const std::string& playerName, const Action<bool>& onComplete) {
        // Owner and ILeaderboardService are unrelated bases, so only dynamic_cast can get from one
        // to the other. It throws std::bad_cast for an implementation that isn't an Owner.
        CallWithResult(dynamic_cast<Owner&>(service), service.UpdatePlayer(playerName), onComplete).RunDetached();
    });
    c.method("UpdatePlayerAttributes",
             +[](ILeaderboardService& service, const std::string& attributes, const Action<bool>& onComplete) {
        CallWithResult(dynamic_cast<Owner&>(service), service.UpdatePlayerAttributes(attributes), onComplete)
            .RunDetached();
    });
    c.method("GetLeaderboard", +[](ILeaderboardService& service, const std::string& leaderboard, int count,
                                   bool filterByCountry, const Action<std::optional<LeaderboardRecords>>& onComplete) {
        CallWithRecords(dynamic_cast<LeaderboardService&>(service), leaderboard, count, filterByCountry, onComplete)
            .RunDetached();
    });
    c.method("GetPlayerInfo",
             +[](ILeaderboardService& service, const Action<std::shared_ptr<LeaderboardPlayer>>& onComplete) {
        CallWithPlayer(dynamic_cast<LeaderboardService&>(service), onComplete).RunDetached();
    });
    c.method("WaitScoreSubmittion", +[](ILeaderboardService& service, const Action<bool>& onComplete) {
        CallWithResult(dynamic_cast<Owner&>(service), service.WaitScoreSubmittion(), onComplete).RunDetached();
    });
}

}  // namespace DeduzUrazod
