/*
 * Takes a tournament through a run: it is searched for, offered, joined, played and paid.
 * LookForTournament() starts Search(), which sets the end time and has the base class check
 * whether the event can be offered. Until the player joins, PostScore() collects points in
 * `score_`; Begin() hands them over to `run_`, which takes the later ones directly. At the end
 * GrantRewards() shows or pays what was won and finishes the match, and Finish() clears the times
 * and makes a new run. Requests can outlast a state or a run, so code after a `co_await` checks
 * again what it relies on.
 */
#include "game/tournaments/tournament_event.h"

#include "engine/database/after_commit.h"
#include "engine/database/data_requester.h"
#include "engine/scripting/lua_script_helper.h"
#include "engine/texts/locale_manager.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/player_game.h"
#include "game/hud/player_name.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/rewards/currency_helper.h"
#include "game/tournaments/tournament_result.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {
namespace {

SqliteConnection& Connection() { return DataRequesterLocal::Connection(); }
DateTime Now() { return TheEnvironment().UtcNow(); }
ITournamentManager& Tournaments() { return *Container::Get<ITournamentManager>(); }

}  // namespace

TournamentEvent::TournamentEvent(const char* settings, const char* windows, const char* scripts,
                                 const char* currencyIcon)
    : windows_(windows), scripts_(scripts), currencyIcon_(currencyIcon), settings_(settings) {}

std::string TournamentEvent::NameInLog() const {
    // Turns "GameEventMergeTournamentInfo" into "GameEventMergeTournament". The class name has to
    // contain "Info", since erase() throws if find() returns npos.
    std::string name = ClassName(typeid(*this));
    return name.erase(name.find("Info"), 4);
}

void TournamentEvent::CollectParts(std::vector<Owner*>& parts) {
    parts.push_back(run_.get());
    GameEventInfo::CollectParts(parts);
}

void TournamentEvent::ReadSettings() {
    const LuaScriptHelper script(fmt::format("game_events/{}/_event.lua", scripts_), this);
    if (!script.LuaObject) throw std::runtime_error("The script can't be read");
    minScoreToJoin_ = script.LuaObject->Get("TournamentStartPointsLimit").To<int64_t>();
    // The limit has to be set first: the stored JSON holds only the points and whether the player
    // was notified. If nothing is stored, the count starts at 0.
    score_ = SendScoreHelper(minScoreToJoin_);
    if (const auto stored = GetCustomContent("score"); stored && !stored->empty()) FillFromJson(score_, *stored);
}

void TournamentEvent::CatchUp() {
    // An offered or started event takes its end from its timer. With an empty `endsAt_`,
    // Duration() would be zero and the event would count as over.
    if (State() != EventState::Inactive) endsAt_ = Timer().FinishTime();
    // A changed setting or a new level may fulfil the last condition that LookForTournament() was
    // waiting for.
    settings_.OnValueChanged.Add(*this, &TournamentEvent::LookForTournament);
    Container::Get<IPlayerGame>()->XpPointsHandler().OnLevelChanged.Add(*this, [this](int) { LookForTournament(); });
    GameEventInfo::CatchUp();
    if (State() != EventState::Started) return;
    // A started run depends on its match. Without one there is no leaderboard left to play in, so
    // the run is ended.
    if (const auto match = GetMatch())
        Tournaments().SubmitAllScores(match).RunDetached();
    else
        run_->End();
}

// --- Availability

bool TournamentEvent::IsRightMode() const {
    // True if both flags are equal: an event for endless mode fits only that mode, and one for the
    // story only the story.
    return Container::Get<MergeGames::IMergeGameResourceManager>()->EndlessModeFlag() == AvailableInEndlessMode();
}

bool TournamentEvent::IsAvailable() const {
    return GameEventInfo::IsAvailable() && IsRightMode() && Duration().ticks > 0;
}

// Never negative: an end that passed five seconds ago gives zero, and so does an empty date.
TimeSpan TournamentEvent::Duration() const { return std::max(endsAt_ - Now(), TimeSpan()); }

void TournamentEvent::LookForTournament() {
    if (State() == EventState::Started && !Timer().IsActive()) return run_->End();  // no response when the run ended
    const auto mayLook = [this] {
        // An unfinished search counts as a reason not to look, so two of them can't run side by
        // side.
        return State() == EventState::Inactive && search_.IsDone() && settings_->Active != 0 && !IsDisabled() &&
               IsRightMode() && Container::Get<IPlayerGame>()->XpPointsHandler().Level() >= settings_->StartLevel;
    };
    if (!mayLook()) return;
    network_.ExecuteWhenNetworkConnected({*this, [this, mayLook] {
        // The connection may come much later. By then another call may have started a search, or
        // the mode or the settings may have changed, so all conditions are checked again.
        if (mayLook()) search_ = Search();
    }});
}

Task<> TournamentEvent::Search() {
    const auto found = co_await Tournaments().FindTournamentToParticipateIn(Name());
    // A tournament that has already paid its prize may still be open for the service. Offering it
    // again could pay the player twice.
    if (!found.Success() || !found.Content || found.Content->Id == paidTournament_) co_return;
    const int64_t end = found.Content->DateEnd;
    const int64_t now = co_await servers_->GetUnixTimestamp();
    // Both requests take time, and the event may have been activated meanwhile. Its end must not
    // be overwritten then.
    if (State() != EventState::Inactive) co_return;
    tournamentEndTime_ = end;
    // Carries the time left over to the device's clock. If the server says that two hours remain,
    // the end is two hours from the device's present time, even if that clock is ten minutes fast.
    // Without a server time, the end is used as it is.
    endsAt_ = now > 0 ? Now() + (FromUnixMilliseconds(end) - FromUnixMilliseconds(now)) : FromUnixMilliseconds(end);
    CheckEventAvailability();
}

std::shared_ptr<Match> TournamentEvent::GetMatch() const {
    // Hides a match that is left over from an earlier run. Code that has to clean up such a match
    // asks the manager directly.
    return State() == EventState::Inactive ? nullptr : Tournaments().GetMatch(Name());
}

void TournamentEvent::Activate() {
    if (State() == EventState::Inactive && Duration().ticks <= 0) return;  // ended while it was queued
    GameEventInfo::Activate();
}

// Finishes a match that an earlier run has left behind, since it would keep the player out of this one.
void TournamentEvent::OnActivate() {
    // Each run starts with no points and with the player not yet notified.
    score_ = SendScoreHelper(minScoreToJoin_);
    if (const auto match = Tournaments().GetMatch(Name())) Tournaments().FinishMatch(match);
}

void TournamentEvent::OnActivated() { Invite(false); }

// --- Points

void TournamentEvent::StoreScore() { SetCustomContent("score", ToJson(score_)); }

std::pair<int64_t, int64_t> TournamentEvent::GetCurJoinProgress() const {
    if (!score_.Score()) LogError("{}: Already joined!", NameInLog());
    // After joining there is no score here any more, so the minimum stands in for it: 50 of 50, a
    // full bar.
    return {score_.Score().value_or(minScoreToJoin_), minScoreToJoin_};
}

void TournamentEvent::PostScore(int64_t score) {
    if (State() == EventState::Inactive) return LogError("{}: Event not active!", NameInLog());
    if (score < 1) return;
    const auto match = GetMatch();
    // The match can be closed before the run has ended. Points that come in between are dropped.
    if (State() == EventState::Started && match && !match->CanEnter)
        return LogWarning("{}: Event not active", NameInLog());
    // The points and what OnPoints() changes are stored together or not at all.
    db::UnitOfWork work(Connection());
    if (State() == EventState::Started) {
        OnPoints(score);
        run_->Submit(score).RunDetached();
    } else {
        const bool isEnough = score_.AddScore(score);
        StoreScore();
        OnPoints(score);
        // Handlers and windows wait until the points are stored. The score is read again at that
        // time, since it is empty if the player has joined in between. Handlers get the total, not
        // the points just added.
        AfterCommit([this, isEnough] {
            if (score_.Score()) OnJoinProgressChanged.Raise(*score_.Score());
            if (isEnough) Invite(false);
        });
    }
    work.CommitOrRestart();
}

// --- Joining

Task<SearchTournamentState> TournamentEvent::Join() {
    // Finish() replaces `run_`, which empties this reference. That is how the code after the
    // request can tell that the run it was made for is over.
    const Ref<TournamentRun> run = run_;
    const SearchTournamentState state = co_await Enter();
    if (!run) {  // the match may have been entered too late
        const auto match = Tournaments().GetMatch(Name());
        // Outside of a run the match belongs to nobody and is finished. If the next run has begun
        // already, the match may be its own and is left alone.
        if (match && State() == EventState::Inactive) Tournaments().FinishMatch(match);
        co_return SearchTournamentState::TournamentFinished;
    }
    // After a network error the offer stays, so the player can try again. The other results mean
    // that there is nothing left to join.
    if (state == SearchTournamentState::Success)
        Begin();
    else if (state != SearchTournamentState::NetworkError)
        Stop();
    co_return state;
}

Task<SearchTournamentState> TournamentEvent::Enter() {
    using enum SearchTournamentState;
    // A match that was entered before is updated rather than entered a second time. `CanEnter` is
    // read only after the update, as it may have changed.
    if (const auto match = GetMatch()) {
        const auto updated = co_await Tournaments().UpdateMatch(match);
        if (!updated.Success()) co_return NetworkError;
        co_return match->CanEnter ? Success : TournamentFinished;
    }
    const auto found = co_await Tournaments().FindTournamentToParticipateIn(Name());
    // A failed request and an answer without content are told apart, because Join() keeps the
    // offer after the first and stops it after the second.
    if (!found.Success()) co_return NetworkError;
    if (!found.Content) co_return TournamentNotFound;
    const auto entered = co_await Tournaments().EnterToTournament(*found.Content);
    if (!entered.Success()) co_return NetworkError;
    co_return entered.Content ? Success : TournamentNotFound;
}

// The tournament that was entered may end at another time than the one that was found earlier.
void TournamentEvent::Begin() {
    // Two calls of Join() may both succeed. The second one finds the event started and must not
    // submit the points again.
    if (State() != EventState::Active) return;
    db::UnitOfWork work(Connection());
    const int64_t end = GetMatch()->DateEnd;
    // Shifts the end by the difference between the two tournaments: if the found one ends at 12:00
    // and the entered one at 12:30, `endsAt_` moves by 30 minutes. The gap between the clocks is
    // kept. The old server time is needed for this, so it is replaced afterwards.
    endsAt_ = endsAt_ + (FromUnixMilliseconds(end) - FromUnixMilliseconds(tournamentEndTime_));
    tournamentEndTime_ = end;
    // Read before ScoreSent() empties the score. All points count in the leaderboard: with 50
    // needed and 55 earned, 55 are submitted.
    const int64_t points = score_.Score().value_or(0);
    score_.ScoreSent();
    StoreScore();
    OnEntered();
    Start();
    run_->Submit(points).RunDetached();
    work.CommitOrRestart();
}

void TournamentEvent::OnStarted() {
    // An invitation that is still queued would ask the player to join again.
    Container::Get<IWindowsManager>()->RemoveWindowFromQueue(windows_ + "Join");
    OnJoinedTournament.Raise();
    OpenScoreWindow(false);
}

// --- End of a run

void TournamentEvent::RunUntil(DateTime end) {
    endsAt_ = end;
    Timer().Stop();
    // The timer takes whole seconds, so 0.4 seconds would become 0 and are raised to 1. If no time
    // is left, the timer stays off, and SyncTimer() takes that as the end.
    if (Duration().ticks > 0) Timer().Start(std::max(1, static_cast<int>(Duration().TotalSeconds())));
}

void TournamentEvent::OnTimerFinish() {
    // A joined tournament ends through its run, which reads the rank. An offer that wasn't taken
    // up has no result and is just stopped.
    if (State() == EventState::Started) return run_->End();
    if (State() == EventState::Active) Stop();
}

void TournamentEvent::Finish(EventEnd end) {
    tournamentEndTime_ = 0;
    endsAt_ = {};
    // The player may still be typing a name, and the leaderboard would open after the end.
    opening_.Stop();
    GameEventInfo::Finish(end);
    // Comes last, so that the old run and its player entry are still there while the base class
    // finishes.
    run_ = Make<TournamentRun>(*this);  // cancels the tasks of the old one
}

// The rank, its prize and the gifts that the player hasn't taken yet are shown in one window.
void TournamentEvent::GrantRewards(EventEnd) {
    const auto match = GetMatch();
    const auto& entry = run_->PlayerEntry();
    const auto onTheWay = UntakenGifts();
    if (match && entry) {
        Tournaments().UpdatePlayerRank(match, entry->Rank);
        const auto result = std::make_shared<TournamentResultModel>();
        result->Window = ClosingWindow();
        result->Rank = entry->Rank;
        result->Score = entry->Score;
        result->Prize = GetReward(entry->Rank);
        result->OnTheWay = onTheWay;
        Container::Get<IWindowsHelper>()->ShowWindow(result);
    } else if (onTheWay) {
        // Without a match or a rank there is no result to show, so the gifts are paid directly.
        Container::Get<ICurrencyHelper>()->Reward(*onTheWay);
    }
    if (!match) return;
    // Set even if the rank is unknown, so that Search() skips this tournament from now on.
    paidTournament_ = match->TournamentId;
    if (const auto* local = dynamic_cast<const IMatchLocal*>(match.get())) {
        const auto rows = local->GetLeaderboard().Items;
        // If the player is first, row 1 is the best of the others, else row 0. If the player is
        // alone in the table, index 1 is past its only row and -1 is sent.
        const size_t best = entry && entry->Rank == 1 ? 1 : 0;  // index of the best other player
        AnalyticsEvent event("tournament_end_tbs");
        event.AddAttribute("tournament_id", match->TournamentId).AddAttribute("table_id", match->Id);
        Send(event.AddMetric("entity_value", best < rows.size() ? static_cast<double>(rows[best].Score) : -1));
    }
    // The steps above still read the match, so it is finished last.
    Tournaments().FinishMatch(match);
}

// Pays this reward in place of the prize for the player's rank.
void TournamentEvent::FinishTournament(const std::shared_ptr<Reward>& reward) {
    if (State() != EventState::Started) return LogStateError("FinishTournament");
    // The reward and the end of the run are stored together, so the reward can't be paid for a run
    // that goes on.
    db::UnitOfWork work(Connection());
    if (reward) Container::Get<ICurrencyHelper>()->Reward(*reward);
    Complete();
    work.CommitOrRestart();
}

// Calls `onEnd` before `onResult`, and only if the time is known and has run out. Without a match,
// or if the run can't set the timer, `onResult` gets false and `onEnd` isn't called.
Task<> TournamentEvent::SyncTimer(Action<> onEnd, Action<bool> onResult) {
    const auto match = GetMatch();
    bool isKnown = match != nullptr;
    if (isKnown) isKnown = co_await run_->SyncTimer(match);
    if (isKnown && !Timer().IsActive()) onEnd();
    onResult(isKnown);
}

void TournamentEvent::OnRunEnded(EventEnd) {
    const auto windows = Container::Get<IWindowsManager>();
    windows->RemoveWindowFromQueue(windows_ + "Join");
    windows->RemoveWindowFromQueue(windows_ + "Score");
    TimerFinishEvent.Raise();  // closes windows that are open
}

void TournamentEvent::OnEndlessModeChanged(bool) {
    if (IsRightMode()) return LookForTournament();
    // An offer for the other mode is withdrawn, while a tournament that was joined has to end
    // through its run.
    if (State() == EventState::Active) return Stop();
    if (State() == EventState::Started) run_->EndNow();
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

// Players who may join are only invited once.
void TournamentEvent::Invite(bool now) {
    // Below the minimum, the invitation may be shown without being counted, so it comes again when
    // the minimum is reached. Once counted, it makes AddScore() return false, and PostScore()
    // stops inviting; the button still opens it.
    if (score_.Score() >= minScoreToJoin_ && !score_.LimitNotified()) {
        score_.LimitNotificationReceived();
        StoreScore();
    }
    Show("Join", now);
}

void TournamentEvent::OpenScoreWindow(bool now) {
    if (!GetMatch()) return LogError("{}: Match not found!", NameInLog());
    // A call while the player is being asked for a name is ignored, since the first call will show
    // the window.
    if (opening_.IsDone()) opening_ = ShowTable(now);
}

Task<> TournamentEvent::ShowTable(bool now) {
    const bool wasAsked = co_await AskForPlayerName(*this);
    // After that question the leaderboard opens at once, even if it was meant to be queued.
    Show("Score", now || wasAsked);
}

void TournamentEvent::OnMainButtonClickAction() {
    if (State() == EventState::Inactive) return LogError("{}: Invalid game event state 'Inactive'!", NameInLog());
    if (State() == EventState::Started)
        OpenScoreWindow(true);
    else
        Invite(true);
}

static void DescribeState() {
    Enumeration<SearchTournamentState> state("Game.GameEvents.SearchTournamentState");
    state.value("Success", SearchTournamentState::Success);
    state.value("NetworkError", SearchTournamentState::NetworkError);
    state.value("TournamentNotFound", SearchTournamentState::TournamentNotFound);
    state.value("TournamentFinished", SearchTournamentState::TournamentFinished);
}

void TournamentEvent::Describe() {
    DescribeState();
    Class<TournamentEvent> c("Game.GameEvents.TournamentEvent");
    c.bases<GameEventInfo>();
    c.jsonAll();
    // Both values are needed after a restart: Begin() compares the end with that of the entered
    // tournament, and Search() skips the ID that was paid.
    c.field("_tournamentEndTime", &TournamentEvent::tournamentEndTime_).json("_tournamentEndTime").hidden();
    c.field("_paidTournament", &TournamentEvent::paidTournament_).json("_paidTournament").hidden();
    // Older scripts use several objects for each tournament.
    const auto itself = +[](TournamentEvent& event) { return Ref<TournamentEvent>(&event); };
    c.property("GameEvent", itself);
    c.property("GameEventInfo", itself);
    c.property("GameEventTournament", itself);
    c.property("MinScoreToJoin", +[](TournamentEvent& event) { return event.minScoreToJoin_; });
    c.property("TournamentType", +[](const TournamentEvent& event) { return event.Name(); });
    c.property("CurrencyIconName", &TournamentEvent::CurrencyIcon);
    c.property("IsTimerActive", +[](const TournamentEvent& event) { return event.Timer().IsActive(); });
    // For scripts, the duration is that of the whole run, not the time that is left of it.
    c.property("Duration", +[](const TournamentEvent& event) {
        return event.Timer().IsActive() ? event.Timer().TotalTime() : event.Duration();
    });
    c.property("CurTime",
               +[](const TournamentEvent& event) { return event.Timer().IsActive() ? event.CurTime() : TimeSpan(); });
    c.method("SyncTimer", +[](TournamentEvent& event, Action<> onEnd, Action<bool> onResult) {
        event.SyncTimer(std::move(onEnd), std::move(onResult)).RunDetached();
    });
    // Handled as if the time had run out: a joined run ends with its result, and an offer is
    // stopped.
    c.method("StopEventTimer", +[](TournamentEvent& event) {
        event.Timer().Stop();
        event.OnTimerFinish();
    });
    c.method("OnTimeFinished", &TournamentEvent::OnTimerFinish);
    c.property("FinishSequence", +[](const TournamentEvent& event) { return event.run_->IsEnding(); });
    c.method("FinishTournament", &TournamentEvent::FinishTournament).optional();
    c.property("ScriptsPath", +[](const TournamentEvent& event) { return "game_events/" + event.scripts_; });
    c.method("GetMatch", &TournamentEvent::GetMatch);
    c.property("RewardProvider", itself);
    c.method("GetReward", &TournamentEvent::GetReward);
    c.method("PostScore", &TournamentEvent::PostScore);
    c.method("GetCurJoinProgress", +[](TournamentEvent& event, int64_t& limit) {
        const auto [points, needed] = event.GetCurJoinProgress();
        limit = needed;
        return points;
    });
    c.field("OnJoinProgressChanged", &TournamentEvent::OnJoinProgressChanged);
    c.field("OnJoinedTournament", &TournamentEvent::OnJoinedTournament);
    // Under this name scripts start a search, unlike the call in Search(), which goes to the base
    // class.
    c.method("CheckEventAvailability", &TournamentEvent::LookForTournament);
}

}  // namespace Game::GameEvents
