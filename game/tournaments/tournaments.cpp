/*
 * Finds and enters tournaments, keeps one match for each type, sends points and reads
 * leaderboards. matches_ mirrors the database, and SaveMatch writes a match only while the map
 * holds it, so a request that ends late can't bring back a finished one. Points are stored in the
 * match first; Submit then lets one submission at a time into Send, which settles a lost response,
 * merges scores and turns to the service or a local match. Read makes a Result of a response, and
 * Pass hands it to a script's callback. A named timer makes the tournament events search again.
 */
#include "game/tournaments/tournaments.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_access.h"
#include "engine/logging/logger.h"
#include "engine/time/timers_scheduler.h"
#include "game/economy/player_game.h"
#include "game/hud/player_name.h"
#include "game/tournaments/tournament_event.h"
#include "game/tournaments/tournament_matches.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

const VortaLog log = LogManager::GetLogger("TournamentManager");
constexpr const char* timerName = "update_tournaments_timer";

// The key in the database: type "merge" gives "tournament_merge". Stored matches are found by it,
// so a change would lose them.
std::string KeyOf(const std::string& type) { return "tournament_" + type; }
std::string TypeOf(const Match& match) {
    const auto type = match.Attributes.find(TournamentTypeAttribute);
    return type != match.Attributes.end() ? type->second : std::string();
}
bool Exists(const std::shared_ptr<Match>& match, const char* method) {
    if (!match) log.Error("{}. Match object is null", method);
    return match != nullptr;
}

// Treats a response that can't be parsed as a failure of the service.
template <class T, class F>
Result<T> Read(const ServiceResponse& response, const F& content) {
    constexpr int cantEnter = 222;
    Result<T> result{.RequestResult = response.result};
    // Set before the return below, so that a failed result carries it. Send relies on it to notice
    // that a match no longer takes points.
    if (response.errorCode == cantEnter) result.ApiErrorCode = ApiErrorCode::EnterTournamentError;
    if (!response.IsSuccess()) return result;
    try {
        // The content may be empty without an error, for instance if FirstOf finds no tournament;
        // the request still counts as successful. If the parsing throws, nothing is assigned.
        result.Content = content(response.body);
    } catch (const std::exception& error) {
        log.Error(error);
        result.RequestResult = RequestResult::ApiError;
    }
    return result;
}

// --- For scripts, which can't await tasks

template <class T>
std::shared_ptr<T> ForScripts(const std::optional<T>& content) {
    return content ? std::make_shared<T>(*content) : nullptr;
}
// A match is already shared, so scripts get the same object, while the template above copies other
// content into a new one.
std::shared_ptr<Match> ForScripts(const std::optional<std::shared_ptr<Match>>& match) {
    return match.value_or(nullptr);
}
bool ForScripts(const std::optional<bool>& isDone) { return isDone.value_or(false); }

// Receives null or false if the request fails or nothing is found. The two other values tell which.
template <class T>
using Handler = Action<decltype(ForScripts(std::optional<T>())), RequestResult, ApiErrorCode>;

// The request and the callback are taken by value: the coroutine goes on after the call that
// started it has returned, and references to that caller's locals would dangle.
template <class T>
Task<> Pass(TournamentManager& manager, Task<Result<T>> request, Handler<T> onResult) {
    const Result<T> result = co_await request;
    onResult(ForScripts(result.Content), result.RequestResult, result.ApiErrorCode);
}
Task<> UpdateName(TournamentManager& manager, std::string name, Action<bool> onResult) {
    const ServiceResponse response = co_await Container::Get<IGameOnManager>()->UpdatePlayer(std::move(name));
    onResult(response.IsSuccess());
}
Task<> ShowNameWindow(TournamentManager& manager, Func<bool> isDestroyed, Func<bool> isWaiting, Action<bool> onResult) {
    const bool isShown = co_await AskForPlayerName(manager, std::move(isDestroyed), std::move(isWaiting));
    onResult(isShown);
}

std::optional<Tournament> FirstOf(const std::string& type, const Json& response, TournamentStatus status) {
    std::vector<Tournament> found;
    const Json& tournaments = response["tournaments"];
    // A response without a list counts as an empty one. A live tournament needs canEnter to be
    // exactly true, so a missing field excludes it; an upcoming one is taken regardless.
    for (const Json& detail : tournaments.AsList() ? *tournaments.AsList() : Json::List())
        if (status == TournamentStatus::Upcoming || detail["canEnter"] == Json(true)) found.emplace_back(type, detail);
    if (found.empty()) return {};
    // The earliest start wins and the Id breaks ties, so the order of the response doesn't matter.
    // Starts of 300, 100 and 100 with the Ids a, c and b give b.
    return *std::ranges::min_element(found, {}, [](const Tournament& t) { return std::tie(t.DateStart, t.Id); });
}

}  // namespace

TournamentManager::TournamentManager() {
    std::shared_ptr<IScheduledTimer> timer;
    // The scheduler may already hold the timer when the manager is created. The listener must then
    // be attached here, because ScheduleGameEventsUpdate attaches one only to a timer that it
    // creates.
    if (!Container::Get<ITimersScheduler>()->TryGetTimer(timerName, timer)) return;
    timer->Stop();
    timer->Start();
    timer->OnFinish().AddListener({*this, &TournamentManager::UpdateGameEvents});
}

// --- Matches

ITournamentManager::MatchPtr TournamentManager::GetMatch(const std::string& type) {
    // A null entry is a hit too: the type has no match, and the database isn't asked again.
    if (const auto found = matches_.find(type); found != matches_.end()) return found->second;
    const auto data = DataAccess::GlobalValueGetAs<std::string>(KeyOf(type));
    const MatchPtr match = matches_[type] = data.empty() ? nullptr : CreateMatch(type, data);
    // Scores aren't merged while one is unconfirmed, since LookForUnconfirmedScore must still be
    // able to remove that one by its own value. The map is filled before this line, because
    // SaveMatch skips a match that it doesn't hold.
    if (match && !match->UnconfirmedScore && match->MergeScores() == 1) SaveMatch(match);
    return match;
}

// Returns false for a match that was finished while a request was pending: it must not be stored again.
bool TournamentManager::IsCurrent(const MatchPtr& match) const {
    const auto found = matches_.find(TypeOf(*match));
    return found != matches_.end() && found->second == match;
}

void TournamentManager::SaveMatch(const MatchPtr& match) const {
    if (match->Attributes.empty()) return log.Error("SaveMatch. Match Attributes is null");
    if (TypeOf(*match).empty()) return log.Error("SaveMatch. Attribute 'event_type' not found");
    if (IsCurrent(match)) DataAccess::GlobalValueSet(KeyOf(TypeOf(*match)), ToJson(match));
}

void TournamentManager::UpdatePlayerRank(const MatchPtr& match, int rank) {
    if (Exists(match, "UpdatePlayerRank") && match->SetRank(rank)) SaveMatch(match);
}

void TournamentManager::FinishMatch(const MatchPtr& match) {
    // Finishing a match twice has no effect the second time: the map no longer holds it, so the
    // end isn't reported again.
    if (!Exists(match, "SaveMatch") || !IsCurrent(match)) return;
    const std::string type = TypeOf(*match);
    // The cleared entry and the end of a local match are stored together. The analytics event
    // waits for the commit, so an end that wasn't stored isn't reported.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    DataAccess::GlobalValueSet(KeyOf(type), "");
    // This is what pending requests notice: their later SaveMatch finds that the match is no
    // longer current.
    matches_[type] = nullptr;
    if (auto* local = dynamic_cast<IMatchLocal*>(match.get())) local->Finish();
    AnalyticsEvent event("tournament_end");
    event.AddAttribute("table_id", match->Id).AddAttribute("tournament_id", match->TournamentId);
    SendAfterCommit(event.AddAttribute("entity_name", type).AddMetric("rank", match->PlayerRank));
    work.CommitOrRestart();
}

void TournamentManager::AddAttributesHandlerToTournamentType(const std::string& type,
                                                             const AttributesHandler& handler) {
    // emplace keeps a handler that is already there, so that one must be removed before another
    // can take its place.
    if (!handlers_.emplace(type, handler).second)
        throw std::invalid_argument("The tournament '" + type + "' already has a handler");
}

PlayerAttributes TournamentManager::GetAttributes(const std::string& type) const {
    // The type goes in first, so it is present even without a handler. TypeOf later needs it to
    // find the key under which the match is stored.
    PlayerAttributes attributes{{TournamentTypeAttribute, type}};
    if (const auto handler = handlers_.find(type); handler != handlers_.end()) handler->second(attributes);
    return attributes;
}

// --- The service

Task<Result<Tournament>> TournamentManager::FindTournamentToParticipateIn(std::string type) {
    if (type.empty()) {
        log.Error("FindTournamentToParticipateIn. Tournament type is null or empty");
        co_return Result<Tournament>();
    }
    const ServiceResponse response = co_await service_->GetTournaments(
        TournamentStatus::Live, TournamentPeriod::All, TournamentParticipantType::Individual, {}, GetAttributes(type));
    co_return Read<Tournament>(response,
                               [type](const Json& body) { return FirstOf(type, body, TournamentStatus::Live); });
}

Task<Result<Tournament>> TournamentManager::FindUpcomingTournamentToParticipateIn(std::string type) {
    const ServiceResponse response =
        co_await service_->GetTournaments(TournamentStatus::Upcoming, TournamentPeriod::All,
                                          TournamentParticipantType::Individual, {}, GetAttributes(type));
    co_return Read<Tournament>(response,
                               [type](const Json& body) { return FirstOf(type, body, TournamentStatus::Upcoming); });
}

Task<Result<ITournamentManager::MatchPtr>> TournamentManager::EnterToTournament(Tournament tournament) {
    // Taken once, before the request, so that the match keeps the same attributes that the service
    // received, even if the handler would give others by then.
    const PlayerAttributes attributes = GetAttributes(tournament.Type);
    const ServiceResponse response = co_await service_->EnterTournament(tournament.Id, attributes);
    co_return Read<MatchPtr>(response, [this, tournament, attributes](const Json& body) {
        return BeginMatch(tournament, attributes, body);
    });
}

std::optional<ITournamentManager::MatchPtr> TournamentManager::BeginMatch(const Tournament& tournament,
                                                                          const PlayerAttributes& attributes,
                                                                          const Json& response) {
    const MatchPtr match = CreateMatch(tournament.Type);
    if (!match) return {};
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // The response is read before the map changes. If that throws, the previous match of the type
    // stays in place and Read reports an ApiError.
    match->Initialize(response["matchId"].To<std::string>(), response["metadata"].To<std::string>(""), tournament,
                      attributes);
    // Must come before SaveMatch, which stores nothing for a match that isn't in the map.
    matches_[tournament.Type] = match;
    SaveMatch(match);
    AnalyticsEvent event("tournament_join");
    event.AddAttribute("tournament_id", tournament.Id).AddAttribute("table_id", match->Id);
    SendAfterCommit(event.AddAttribute("entity_name", tournament.Type));
    work.CommitOrRestart();
    return match;
}

Task<Result<ITournamentManager::MatchPtr>> TournamentManager::UpdateMatch(MatchPtr match) {
    if (!Exists(match, "UpdateMatch")) co_return {};
    const ServiceResponse response = co_await service_->GetMatchDetails(match->Id, match->Attributes);
    co_return Read<MatchPtr>(response, [this, match](const Json& body) {
        // A missing canEnter counts as false. The object is updated even if the match was finished
        // during the request; SaveMatch then keeps it out of the database.
        match->CanEnter = body["canEnter"] == Json(true);
        SaveMatch(match);
        return match;
    });
}

Task<Result<Leaderboard>> TournamentManager::GetLeaderboard(MatchPtr match, int topItemsCount) {
    if (!Exists(match, "GetLeaderboard")) co_return {};
    // A local match answers at once, without a request, and topItemsCount has no effect on it.
    if (const auto* local = dynamic_cast<const IMatchLocal*>(match.get()))
        co_return Result<Leaderboard>{.RequestResult = RequestResult::Success, .Content = local->GetLeaderboard()};
    const ServiceResponse response = co_await service_->GetLeaderboard(match->Id, topItemsCount, {});
    co_return Read<Leaderboard>(response, [](const Json& body) { return Leaderboard(body); });
}

Task<Result<LeaderboardItem>> TournamentManager::GetPlayerLeaderboardPosition(MatchPtr match) {
    if (!Exists(match, "GetPlayerLeadberboardPosition")) co_return {};
    if (const auto* local = dynamic_cast<const IMatchLocal*>(match.get()))
        co_return Result<LeaderboardItem>{.RequestResult = RequestResult::Success,
                                          .Content = local->GetLeaderboard().CurrentPlayer};
    const ServiceResponse response = co_await service_->GetLeaderboard(match->Id, 3, 1);
    co_return Read<LeaderboardItem>(response, [](const Json& body) -> std::optional<LeaderboardItem> {
        // A player who isn't in the leaderboard yet gives a success with empty content.
        // LookForUnconfirmedScore takes that as a sum of 0.
        if (body["currentPlayer"].IsNull()) return {};
        return LeaderboardItem(body["currentPlayer"]);
    });
}

// --- Points

bool TournamentManager::AddScoreToSubmit(const MatchPtr& match, int64_t score) {
    if (!Exists(match, "AddScoreToSubmit") || !match->CanEnter) return false;
    // Stored before anything is sent, so the points survive a failed request or a closed game.
    match->AddScoreToSubmit(score);
    SaveMatch(match);
    return true;
}

bool TournamentManager::HasScoreForSubmit(const MatchPtr& match) const {
    return match && match->CanEnter && !match->ScoresToSubmit.empty();
}

Task<Result<bool>> TournamentManager::SubmitScore(MatchPtr match, int64_t score) {
    if (!AddScoreToSubmit(match, score)) co_return {};
    // If the list was empty before, the score goes alone. If 5 was waiting and 3 is added, the
    // list has two entries and Send merges them. While another submission runs, the list may still
    // contain the score being sent, so its size decides nothing; Submit looks again when the turn
    // comes.
    const bool isByItself = submissions_.IsLocked() || match->ScoresToSubmit.size() < 2;
    co_return co_await Submit(match, isByItself ? std::optional(score) : std::nullopt, false);
}

Task<Result<bool>> TournamentManager::SubmitAllScores(MatchPtr match) {
    if (!Exists(match, "SubmitAllScores") || !match->CanEnter) co_return {};
    if (match->ScoresToSubmit.empty()) co_return Result<bool>{.RequestResult = RequestResult::Success, .Content = true};
    co_return co_await Submit(match, {}, true);
}

// If the score was merged with others while it waited for its turn, it is no longer sent by itself.
Task<Result<bool>> TournamentManager::Submit(MatchPtr match, std::optional<int64_t> score, bool isAll) {
    // Held until Send has finished, across all its requests. UnconfirmedScore has room for one
    // score, and a second submission in between could overwrite it or merge the list that the
    // first one is working on.
    const TaskMutex::Lock lock = co_await submissions_.Acquire();
    if (score && std::ranges::count(match->ScoresToSubmit, *score) == 0) score.reset();
    co_return co_await Send(match, score, isAll);
}

Task<Result<bool>> TournamentManager::Send(MatchPtr match, std::optional<int64_t> score, bool isAll) {
    // Checked again, because a submission that was ahead in the queue may have been refused and
    // cleared it.
    if (!match->CanEnter) co_return {};
    // Must be settled before the merge: otherwise a score that the service may already have
    // counted would become part of a larger one and could count twice.
    if (match->UnconfirmedScore) {
        const RequestResult result = co_await LookForUnconfirmedScore(match);
        if (result != RequestResult::Success) co_return Result<bool>{.RequestResult = result};
    }
    const Result<bool> done{.RequestResult = RequestResult::Success, .Content = true};
    if (!score) {
        // A negative result ends the submission without content, and 0 means that there was
        // nothing to send, which is a success with false. Otherwise the front of the list is sent.
        // The list is saved first, because merging may have changed it.
        const int merged = match->MergeScores();
        SaveMatch(match);
        if (merged < 0) co_return {};
        if (merged == 0) co_return Result<bool>{.RequestResult = RequestResult::Success, .Content = false};
        score = match->ScoresToSubmit.front();
    }
    if (auto* local = dynamic_cast<IMatchLocal*>(match.get())) {
        // The local match and the stored one change in one transaction, so the points can't reach
        // one and be missing from the other.
        db::UnitOfWork work(DataRequesterLocal::Connection());
        local->SubmitScore(*score);
        SaveMatch(match);
        work.CommitOrRestart();
        co_return done;
    }
    // A score below the limit stays in the list, though the caller gets true. With a limit of 10,
    // a 4 isn't sent; when 8 follows, the list has two entries and they are merged.
    // SubmitAllScores sets isAll and so ignores the limit.
    if (!isAll && *score < match->SendScoreMinLimit().value_or(INT32_MIN)) co_return done;

    const ServiceResponse entered = co_await service_->EnterMatch(match->Id, match->Attributes);
    const auto id = Read<std::string>(entered, [](const Json& body) { return body["matchId"].To<std::string>(); });
    if (!id.Success()) {
        if (id.ApiErrorCode == ApiErrorCode::EnterTournamentError) {
            // Stored with the match, so later submissions stop before any request until
            // UpdateMatch reads canEnter again.
            match->CanEnter = false;
            SaveMatch(match);
        }
        co_return Result<bool>{.RequestResult = id.RequestResult, .ApiErrorCode = id.ApiErrorCode};
    }
    // Stored before the score is sent: if the response is lost or the game closes, the next Send
    // finds it and asks the leaderboard. That test compares sums, so it suits scores that the
    // service adds up.
    if (EqualIgnoringCase(match->ScoreType, "CUMULATIVE")) {
        match->UnconfirmedScore = score;
        SaveMatch(match);
    }
    const ServiceResponse response = match->Stat.empty()
                                         ? co_await service_->SubmitScore(*id.Content, score, {})
                                         : co_await service_->SubmitScore(*id.Content, {}, {{match->Stat, *score}});
    // For a failed response, Read returns the error before it gets to the lambda. UnconfirmedScore
    // stays set, since a failure doesn't prove that the score wasn't counted.
    if (!response.IsSuccess()) co_return Read<bool>(response, [](const Json&) { return true; });
    match->ScoreSent(*score);
    // With 20 counted and 5 unconfirmed, this gives 25 and clears the 5. Other types of score have
    // nothing unconfirmed and add 0.
    match->CountedScore += std::exchange(match->UnconfirmedScore, {}).value_or(0);
    SaveMatch(match);
    co_return done;
}

// Resolves a score whose response was lost, or didn't arrive before the game was closed. The player's sum in the
// leaderboard shows whether the service has counted the score. If the sum fits neither case, the score is sent again
// rather than lost.
Task<RequestResult> TournamentManager::LookForUnconfirmedScore(MatchPtr match) {
    const Result<LeaderboardItem> player = co_await GetPlayerLeaderboardPosition(match);
    // Without the leaderboard nothing can be decided: the score stays unconfirmed and Send stops.
    if (!player.Success()) co_return player.RequestResult;
    const int64_t score = std::exchange(match->UnconfirmedScore, {}).value_or(0);
    const int64_t sum = player.Content ? player.Content->Score : 0;
    // With 20 counted and 5 unconfirmed, a sum of 25 shows that the 5 arrived, and it is marked as
    // sent. A sum of 20 shows that it didn't, and 22 fits neither case; both times the 5 stays in
    // the list.
    if (sum == match->CountedScore + score) match->ScoreSent(score);
    // The service's own sum becomes the base of the next comparison, even if it was unexpected.
    match->CountedScore = sum;
    SaveMatch(match);
    co_return RequestResult::Success;
}

// --- Periodic search

void TournamentManager::ScheduleGameEventsUpdate(int seconds, bool now) {
    const auto timers = Container::Get<ITimersScheduler>();
    std::shared_ptr<IScheduledTimer> timer;
    if (timers->TryGetTimer(timerName, timer)) {
        // A timer with the same period is left alone, so repeated calls don't disturb its
        // countdown.
        if (timer->TotalSeconds() != seconds) timer->ChangeTime(seconds, true);
    } else if ((timer = timers->CreateTimer(timerName, seconds, true))) {
        timer->OnFinish().AddListener({*this, &TournamentManager::UpdateGameEvents});
    }
    if (now) UpdateGameEvents();
}

void TournamentManager::StopGameEventsUpdate() {
    std::shared_ptr<IScheduledTimer> timer;
    const auto timers = Container::Get<ITimersScheduler>();
    if (timers->TryGetTimer(timerName, timer)) timers->DeleteTimer(timerName);
}

void TournamentManager::ForceGameEventsUpdate() {
    std::shared_ptr<IScheduledTimer> timer;
    if (Container::Get<ITimersScheduler>()->TryGetTimer(timerName, timer)) {
        // Restarted, so that the next periodic search is counted from this one. Without a timer,
        // the search below still runs once.
        timer->Stop();
        timer->Start();
    }
    UpdateGameEvents();
}

void TournamentManager::UpdateGameEvents() {
    for (const auto& event : Container::Get<GameEvents::IGameEventsManager>()->RegisteredGameEvents())
        if (auto* tournament = dynamic_cast<GameEvents::TournamentEvent*>(event.get())) tournament->LookForTournament();
}

// The requests of ITournamentManager, with a callback in place of the returned task.
static void DescribeRequests(Class<TournamentManager>& c) {
    using Manager = TournamentManager;
    using MatchPtr = const std::shared_ptr<Match>&;
    c.method("FindTournamentToParticipateIn", +[](Manager& manager, std::string type, Handler<Tournament> onResult) {
        Pass(manager, manager.FindTournamentToParticipateIn(std::move(type)), std::move(onResult)).RunDetached();
    });
    c.method("FindUpcomingTournamentToParticipateIn",
             +[](Manager& manager, std::string type, Handler<Tournament> onResult) {
        Pass(manager, manager.FindUpcomingTournamentToParticipateIn(std::move(type)), std::move(onResult))
            .RunDetached();
    });
    c.method("EnterToTournament", +[](Manager& manager, const std::shared_ptr<Tournament>& tournament,
                                      Handler<std::shared_ptr<Match>> onResult) {
        // The pointer is dereferenced below, so null must be caught here. The callback is still
        // called, so the script isn't left waiting.
        if (!tournament) {
            log.Error("EnterToTournament. Tournament object is null");
            return onResult(nullptr, RequestResult::ApiError, ApiErrorCode::Unknown);
        }
        Pass(manager, manager.EnterToTournament(*tournament), std::move(onResult)).RunDetached();
    }).optional();
    // Null needs no check in this method or the ones below: the manager logs it and returns a
    // result without content, which reaches the callback as usual.
    c.method("UpdateMatch", +[](Manager& manager, MatchPtr match, Handler<std::shared_ptr<Match>> onResult) {
        Pass(manager, manager.UpdateMatch(match), std::move(onResult)).RunDetached();
    }).optional();
    c.method("GetLeaderboard", +[](Manager& manager, MatchPtr match, int topItemsCount, Handler<Leaderboard> onResult) {
        Pass(manager, manager.GetLeaderboard(match, topItemsCount), std::move(onResult)).RunDetached();
    }).optional();
    // Scripts find the method by this exact string, which differs from the C++ name.
    c.method("GetPlayerLeadberboardPosition", +[](Manager& manager, MatchPtr match, Handler<LeaderboardItem> onResult) {
        Pass(manager, manager.GetPlayerLeaderboardPosition(match), std::move(onResult)).RunDetached();
    }).optional();
    c.method("SubmitScore", +[](Manager& manager, MatchPtr match, int64_t score, Handler<bool> onResult) {
        Pass(manager, manager.SubmitScore(match, score), std::move(onResult)).RunDetached();
    }).optional();
    c.method("SubmitAllScores", +[](Manager& manager, MatchPtr match, Handler<bool> onResult) {
        Pass(manager, manager.SubmitAllScores(match), std::move(onResult)).RunDetached();
    }).optional();
}

void TournamentManager::Describe() {
    Class<ITournamentManager> manager("Game.ITournamentManager");
    manager.method("HasMatch", &ITournamentManager::HasMatch);
    manager.method("GetMatch", &ITournamentManager::GetMatch);
    // A script may pass no match or a null one; both give false.
    manager.method("HasScoreForSubmit",
                   +[](ITournamentManager& tournaments, const std::optional<ITournamentManager::MatchPtr>& match) {
        return match && tournaments.HasScoreForSubmit(*match);
    });
    manager.method("AddScoreToSubmit", &ITournamentManager::AddScoreToSubmit).optional();
    manager.method("UpdatePlayerRank", &ITournamentManager::UpdatePlayerRank).optional();
    manager.method("FinishMatch", &ITournamentManager::FinishMatch).optional();
    manager.method("AddAttributesHandlerToTournamentType", &ITournamentManager::AddAttributesHandlerToTournamentType);
    manager.method("RemoveAttributesHandlerToTournamentType",
                   &ITournamentManager::RemoveAttributesHandlerToTournamentType);
    manager.method("ScheduleGameEventsUpdate", &ITournamentManager::ScheduleGameEventsUpdate);
    manager.method("StopGameEventsUpdate", &ITournamentManager::StopGameEventsUpdate);
    manager.method("ForceGameEventsUpdate", &ITournamentManager::ForceGameEventsUpdate);
    Class<TournamentManager> implementation("Game.TournamentManager");
    implementation.bases<ITournamentManager>();
    implementation.constructor<>();
    // Read at each access, so the manager keeps no copy that could become outdated.
    implementation.property("PlayerName", +[](TournamentManager&) { return Container::Get<IPlayerGame>()->Name(); });
    implementation.method("UpdatePlayerName",
                          +[](TournamentManager& manager, const std::string& name, Action<bool> onResult) {
        UpdateName(manager, name, std::move(onResult)).RunDetached();
    });
    implementation.method("TryShowPlayerNameWindow", +[](TournamentManager& manager, Func<bool> isDestroyed,
                                                         Func<bool> isWaiting, Action<bool> onResult) {
        ShowNameWindow(manager, std::move(isDestroyed), std::move(isWaiting), std::move(onResult)).RunDetached();
    });
    DescribeRequests(implementation);
}

}  // namespace Game
