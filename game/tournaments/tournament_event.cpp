#include "game/tournaments/tournament_event.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/texts/locale_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/bots/match_local.h"
#include "game/economy/player_game.h"
#include "game/hud/player_name.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/rewards/currency_helper.h"
#include "game/tournaments/tournament_result.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {
namespace {

using namespace DeduzUrazod;

SqliteConnection& Connection() { return DataRequesterLocal::Connection(); }
DateTime Now() { return TheEnvironment().UtcNow(); }
ITournamentManager& Tournaments() { return *Container::Get<ITournamentManager>(); }

}  // namespace

TournamentEvent::TournamentEvent(const char* settings, const char* windows, const char* scripts,
                                 const char* currencyIcon)
    : windows_(windows), scripts_(scripts), currencyIcon_(currencyIcon), settings_(settings) {}

void TournamentEvent::ReadEntry(const std::shared_ptr<LuaTable>&) {
    const LuaScriptHelper script(fmt::format("game_events/{}/_event.lua", scripts_), this);
    if (!script.LuaObject) throw std::runtime_error("The script can't be read");
    minScoreToJoin_ = script.LuaObject->Get("TournamentStartPointsLimit").To<int64_t>();
    score_ = SendScoreHelper(minScoreToJoin_);
    if (const auto stored = GetCustomContent("score"); stored && !stored->empty()) FillFromJson(score_, *stored);
}

void TournamentEvent::CatchUp() {
    if (State() != EventState::Inactive) endsAt_ = Timer().FinishTime();
    settings_.OnValueChanged.Add(*this, &TournamentEvent::LookForTournament);
    Container::Get<IPlayerGame>()->XpPointsHandler().OnLevelChanged.Add(*this, [this](int) { LookForTournament(); });
    GameEventInfo::CatchUp();
    const bool mayJoin = State() == EventState::Active && score_.Score() >= minScoreToJoin_;
    if (mayJoin && !score_.LimitNotified()) Show("Join", false);
    if (State() != EventState::Started) return;
    if (const auto match = GetMatch())
        Tournaments().SubmitAllScores(match).RunDetached();
    else
        EndRun();
}

// --- Availability

bool TournamentEvent::IsRightMode() const {
    return Container::Get<MergeGames::IMergeGameResourceManager>()->EndlessModeFlag() == AvailableInEndlessMode();
}

bool TournamentEvent::IsAvailable() const {
    return GameEventInfo::IsAvailable() && IsRightMode() && Duration().ticks > 0;
}

TimeSpan TournamentEvent::Duration() const { return std::max(endsAt_ - Now(), TimeSpan()); }

void TournamentEvent::LookForTournament() {
    if (State() == EventState::Started && !Timer().IsActive()) return EndRun();  // no response when the run ended
    const auto mayLook = [this] {
        return State() == EventState::Inactive && search_.IsDone() && settings_->Active != 0 &&
               GameEventInfo::IsAvailable() && IsRightMode() &&
               Container::Get<IPlayerGame>()->XpPointsHandler().Level() >= settings_->StartLevel;
    };
    if (!mayLook()) return;
    network_.ExecuteWhenNetworkConnected({*this, [this, mayLook] {
        if (mayLook()) search_ = Search();
    }});
}

Task<> TournamentEvent::Search() {
    const auto found = co_await Tournaments().FindTournamentToParticipateIn(Name());
    if (!found.Success() || !found.Content || found.Content->Id == paidTournament_) co_return;
    const int64_t end = found.Content->DateEnd;
    const int64_t now = co_await servers_->GetUnixTimestamp();
    if (State() != EventState::Inactive) co_return;
    tournamentEndTime_ = end;
    endsAt_ = now > 0 ? Now() + (FromUnixMilliseconds(end) - FromUnixMilliseconds(now)) : FromUnixMilliseconds(end);
    CheckEventAvailability();
}

std::shared_ptr<Match> TournamentEvent::GetMatch() const {
    return State() == EventState::Inactive ? nullptr : Tournaments().GetMatch(Name());
}

void TournamentEvent::Activate() {
    if (State() == EventState::Inactive && Duration().ticks <= 0) return;  // ended while it was queued
    GameEventInfo::Activate();
}

// Finishes a match that an earlier run has left behind, since it would keep the player out of this one.
void TournamentEvent::OnActivate() {
    run_++;
    score_ = SendScoreHelper(minScoreToJoin_);
    if (const auto match = Tournaments().GetMatch(Name())) Tournaments().FinishMatch(match);
}

void TournamentEvent::OnActivated() { Show("Join", false); }

// --- Points

void TournamentEvent::StoreScore() { SetCustomContent("score", ToJson(score_)); }

std::pair<int64_t, int64_t> TournamentEvent::GetCurJoinProgress() const {
    if (!score_.Score()) Log().Error("Already joined!");
    return {score_.Score().value_or(minScoreToJoin_), minScoreToJoin_};
}

void TournamentEvent::PostScore(int64_t score) {
    if (State() == EventState::Inactive) return Log().Error("Event not active!");
    if (score < 1) return;
    const auto match = GetMatch();
    if (State() == EventState::Started && match && !match->CanEnter) return Log().Warning("Event not active");
    db::UnitOfWork work(Connection());
    if (State() == EventState::Started) {
        OnPoints(score);
        Submit(score).RunDetached();
    } else {
        const bool isEnough = score_.AddScore(score);
        StoreScore();
        OnPoints(score);
        AfterCommit([this, isEnough] {
            if (score_.Score()) OnJoinProgressChanged.Raise(*score_.Score());
            if (isEnough) Show("Join", false);
        });
    }
    work.CommitOrRestart();
}

// The match stores the points before they are sent, and keeps them until there is a network.
Task<> TournamentEvent::Submit(int64_t score) {
    const auto match = GetMatch();
    const int run = run_;
    if (!match) co_return;
    const auto sent = co_await Tournaments().SubmitScore(match, score);
    if (run == run_ && sent.ApiErrorCode == ApiErrorCode::EnterTournamentError) EndRun();
}

// --- Joining

Task<SearchTournamentState> TournamentEvent::Join() {
    const int run = run_;
    const SearchTournamentState state = co_await Enter();
    if (run != run_) {
        const auto match = Tournaments().GetMatch(Name());
        if (match && State() == EventState::Inactive) Tournaments().FinishMatch(match);
        co_return SearchTournamentState::TournamentFinished;
    }
    if (state == SearchTournamentState::Success)
        Begin();
    else if (state != SearchTournamentState::NetworkError)
        Stop();
    co_return state;
}

Task<SearchTournamentState> TournamentEvent::Enter() {
    using enum SearchTournamentState;
    if (const auto match = GetMatch()) {
        const auto updated = co_await Tournaments().UpdateMatch(match);
        if (!updated.Success()) co_return NetworkError;
        co_return match->CanEnter ? Success : TournamentFinished;
    }
    const auto found = co_await Tournaments().FindTournamentToParticipateIn(Name());
    if (!found.Success()) co_return NetworkError;
    if (!found.Content) co_return TournamentNotFound;
    const auto entered = co_await Tournaments().EnterToTournament(*found.Content);
    if (!entered.Success()) co_return NetworkError;
    co_return entered.Content ? Success : TournamentNotFound;
}

// The tournament that was entered may end at another time than the one that was found earlier.
void TournamentEvent::Begin() {
    if (State() != EventState::Active) return;
    db::UnitOfWork work(Connection());
    const int64_t end = GetMatch()->DateEnd;
    endsAt_ = endsAt_ + (FromUnixMilliseconds(end) - FromUnixMilliseconds(tournamentEndTime_));
    tournamentEndTime_ = end;
    const int64_t points = score_.Score().value_or(0);
    score_.ScoreSent();
    StoreScore();
    OnEntered();
    Start();
    if (points > 0) Submit(points).RunDetached();
    work.CommitOrRestart();
}

void TournamentEvent::OnStarted() {
    Container::Get<IWindowsManager>()->RemoveWindowFromQueue(windows_ + "Join");
    OnJoinedTournament.Raise();
    OpenScoreWindow(false);
}

// --- Leaderboard

// Updates the scores of the bots. Returns false while the content on which these depend isn't available. The time is
// counted back from the end of the tournament, which is known by the server's clock. The device's clock may be wrong.
bool TournamentEvent::UpdateBots(Match& match) const {
    auto* local = dynamic_cast<MatchLocalAbstract*>(&match);
    if (!local) return true;
    local->SetBeginnersHelp(CompletionNumber() == 0);
    local->SetMinScoreToJoin(minScoreToJoin_);
    return local->UpdateLocalScores(FromUnixMilliseconds(match.DateEnd) - Duration());
}

std::shared_ptr<Reward> TournamentEvent::GetReward(int rank) {
    const auto match = GetMatch();
    if (!prizes_ && match) prizes_.emplace(*match, Name(), &RewardOf);
    return prizes_ ? prizes_->GetReward(rank) : nullptr;
}

Task<TournamentTable> TournamentEvent::MakeRequests() {
    using enum SearchTournamentState;
    const auto match = GetMatch();
    const int run = run_;
    if (!match) co_return TournamentTable{.state = TournamentFinished};
    const auto updated = co_await Tournaments().UpdateMatch(match);
    if (run != run_) co_return TournamentTable{.state = TournamentFinished};
    if (!updated.Success()) co_return TournamentTable{};
    if (match->CanEnter) {
        const auto sent = co_await Tournaments().SubmitAllScores(match);
        if (run == run_ && !sent.Success() && match->CanEnter) co_return TournamentTable{};
        co_await SyncTimer();
    }
    if (run != run_) co_return TournamentTable{.state = TournamentFinished};
    if (!match->CanEnter || !Timer().IsActive()) {
        EndRun();
        co_return TournamentTable{.state = TournamentFinished};
    }
    UpdateBots(*match);
    co_return co_await LoadTable(match, false);
}

// The player's row may be further down than the others. With `isFinal`, looks for it even if no score of theirs was
// sent.
Task<TournamentTable> TournamentEvent::LoadTable(std::shared_ptr<Match> match, bool isFinal) {
    constexpr int rows = 100;
    auto table = co_await Tournaments().GetLeaderboard(match, rows);
    if (!table.Success()) co_return TournamentTable{};
    TournamentTable result{.state = SearchTournamentState::Success, .leaderboard = std::move(*table.Content)};
    if (!isFinal && !match->LastScore) co_return result;
    result.player = result.leaderboard.CurrentPlayer;
    if (result.player) co_return result;
    auto place = co_await Tournaments().GetPlayerLeaderboardPosition(match);
    if (!place.Success()) co_return TournamentTable{};
    result.player = std::move(place.Content);
    co_return result;
}

// --- End of a run

void TournamentEvent::RunToEnd() {
    Timer().Stop();
    if (Duration().ticks > 0) Timer().Start(std::max(1, static_cast<int>(Duration().TotalSeconds())));
}

// Sets the timer by the server's clock. Returns false and leaves it unchanged if that can't be reached.
Task<bool> TournamentEvent::SyncTimer() {
    const int64_t now = co_await servers_->GetUnixTimestamp();
    if (now < 1) co_return false;
    endsAt_ = Now() + (FromUnixMilliseconds(tournamentEndTime_) - FromUnixMilliseconds(now));
    RunToEnd();
    co_return true;
}

void TournamentEvent::OnTimerFinish() {
    if (State() == EventState::Started) return EndRun();
    if (State() == EventState::Active) Stop();
}

// Called wherever it may first be noticed that the run is over. Further calls have no effect.
void TournamentEvent::EndRun() {
    network_.ExecuteWhenNetworkConnected({*this, [this] {
        if (State() == EventState::Started && ending_.IsDone()) ending_ = Ending();
    }});
}

Task<> TournamentEvent::Ending() {
    constexpr int attempts = 3;
    const int run = run_;
    co_await NextFrame();
    for (int attempt = 1; run == run_ && attempt <= attempts; ++attempt) {
        const auto match = GetMatch();
        if (!match) co_return Complete();  // the result is unknown
        bool isKnown = mustEnd_;
        if (!isKnown) isKnown = co_await SyncWithService();
        if (run != run_) co_return;
        if (isKnown && !mustEnd_ && Timer().IsActive()) co_return;  // it has been extended
        if (isKnown) isKnown = co_await FindPlace();
        if (run != run_) co_return;
        if (isKnown) co_return Complete();
        co_await Seconds(0.1 * attempt + 0.002);
    }
    if (run == run_) Log().Error("OnTimerFinishInternal Can't sync timer");
}

// Returns true once the service has confirmed whether the run is over. If it isn't, the timer is active again. Without
// a response, a match against bots is over a day after its end: its table is stored on the device, and the service may
// no longer have the match.
Task<bool> TournamentEvent::SyncWithService() {
    const auto match = GetMatch();
    const auto updated = co_await Tournaments().UpdateMatch(match);
    if (!updated.Success())
        co_return match->Local() && Now() > FromUnixMilliseconds(match->DateEnd) + TimeSpan::Days(1);
    if (!match->CanEnter) {
        Timer().Stop();
        endsAt_ = std::min(endsAt_, Now());
        co_return true;
    }
    co_return co_await SyncTimer();
}

// Determines the player's rank. Returns false if the leaderboard can't be loaded.
Task<bool> TournamentEvent::FindPlace() {
    const auto match = GetMatch();
    const int run = run_;
    while (run == run_ && !UpdateBots(*match)) co_await NextFrame();
    const TournamentTable table = co_await LoadTable(match, true);
    if (table.state != SearchTournamentState::Success) co_return false;
    place_ = table.player;
    if (!place_) Log().Error("Couldn't get player rank!");
    co_return true;
}

void TournamentEvent::Finish(EventEnd end) {
    run_++;
    tournamentEndTime_ = 0;
    endsAt_ = {};
    GameEventInfo::Finish(end);
    mustEnd_ = false;
    place_.reset();
    prizes_.reset();
}

// The rank, its prize and the gifts that the player hasn't taken yet are shown in one window.
void TournamentEvent::GrantRewards(EventEnd) {
    const auto match = GetMatch();
    const auto onTheWay = UntakenGifts();
    if (match && place_) {
        Tournaments().UpdatePlayerRank(match, place_->Rank);
        const auto result = std::make_shared<TournamentResultModel>();
        result->Window = ClosingWindow();
        result->Rank = place_->Rank;
        result->Score = place_->Score;
        result->Prize = GetReward(place_->Rank);
        result->OnTheWay = onTheWay;
        Container::Get<IWindowsHelper>()->ShowWindow(result);
    } else if (onTheWay) {
        Container::Get<ICurrencyHelper>()->Reward(*onTheWay);
    }
    if (!match) return;
    paidTournament_ = match->TournamentId;
    if (const auto* local = dynamic_cast<const IMatchLocal*>(match.get())) {
        const auto rows = local->GetLeaderboard().Items;
        const size_t best = place_ && place_->Rank == 1 ? 1 : 0;  // index of the best other player
        AnalyticsEvent event("tournament_end_tbs");
        event.AddAttribute("tournament_id", match->TournamentId).AddAttribute("table_id", match->Id);
        Send(event.AddMetric("entity_value", best < rows.size() ? static_cast<double>(rows[best].Score) : -1));
    }
    Tournaments().FinishMatch(match);
}

void TournamentEvent::OnRunEnded(EventEnd) {
    const auto windows = Container::Get<IWindowsManager>();
    windows->RemoveWindowFromQueue(windows_ + "Join");
    windows->RemoveWindowFromQueue(windows_ + "Score");
    TimerFinishEvent.Raise();  // closes windows that are open
}

void TournamentEvent::OnEndlessModeChanged(bool) {
    if (IsRightMode()) return LookForTournament();
    if (State() == EventState::Active) return Stop();
    if (State() != EventState::Started) return;
    mustEnd_ = true;
    EndRun();
}

// --- Windows

void TournamentEvent::Show(const char* window, bool now) {
    const auto windows = Container::Get<IWindowsManager>();
    const std::string name = windows_ + window;
    if (now)
        windows->OpenQueuedWindow(name, {this});
    else
        windows->PushWindowOnce(name, {this});
}

void TournamentEvent::OnInvited() {
    score_.LimitNotificationReceived();
    StoreScore();
}

void TournamentEvent::OpenScoreWindow(bool now) {
    if (!GetMatch()) return Log().Error("Match not found!");
    if (opening_.IsDone()) opening_ = ShowTable(now);
}

Task<> TournamentEvent::ShowTable(bool now) {
    const int run = run_;
    co_await AskForPlayerName(*this);
    if (run == run_) Show("Score", now);
}

void TournamentEvent::OnMainButtonClickAction() {
    if (State() == EventState::Inactive) return StateError("OnMainButtonClickAction");
    if (State() == EventState::Started)
        OpenScoreWindow(true);
    else
        Show("Join", true);
}

void TournamentEvent::Describe() {
    Class<TournamentEvent> c("Game.GameEvents.TournamentEvent");
    c.bases<GameEventInfo>();
    c.jsonAll();
    c.field("_tournamentEndTime", &TournamentEvent::tournamentEndTime_).json("_tournamentEndTime").hidden();
    c.field("_paidTournament", &TournamentEvent::paidTournament_).json("_paidTournament").hidden();
    c.property("GameEventTournament", +[](TournamentEvent& event) { return Ref<TournamentEvent>(&event); });
    c.property("MinScoreToJoin", +[](TournamentEvent& event) { return event.minScoreToJoin_; });
    c.property("TournamentType", +[](const TournamentEvent& event) { return event.Name(); });
    c.property("CurrencyIconName", &TournamentEvent::CurrencyIcon);
    c.property("IsTimerActive", +[](const TournamentEvent& event) { return event.Timer().IsActive(); });
    c.method("GetMatch", &TournamentEvent::GetMatch);
    c.property("RewardProvider", +[](TournamentEvent& event) { return Ref<TournamentEvent>(&event); });
    c.method("GetReward", &TournamentEvent::GetReward);
    c.method("PostScore", &TournamentEvent::PostScore);
    c.method("GetCurJoinProgress", +[](TournamentEvent& event, int64_t& limit) {
        const auto [points, needed] = event.GetCurJoinProgress();
        limit = needed;
        return points;
    });
    c.field("OnJoinProgressChanged", &TournamentEvent::OnJoinProgressChanged);
    c.field("OnJoinedTournament", &TournamentEvent::OnJoinedTournament);
    c.method("CheckEventAvailability", &TournamentEvent::LookForTournament);
}

}  // namespace Game::GameEvents
