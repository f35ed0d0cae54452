#include "game/tournaments/tournament_run.h"

#include "game/bots/match_local.h"
#include "game/tournaments/tournament_event.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"

namespace Game::GameEvents {
namespace {

DateTime Now() { return TheEnvironment().UtcNow(); }
ITournamentManager& Tournaments() { return *Container::Get<ITournamentManager>(); }

}  // namespace

// The match stores the points before they are sent, and keeps them until there is a network.
Task<> TournamentRun::Submit(int64_t score) {
    const auto match = event_.GetMatch();
    if (!match) co_return;
    const auto sent = co_await Tournaments().SubmitScore(match, score);
    if (sent.ApiErrorCode == ApiErrorCode::EnterTournamentError) End();
}

// --- Leaderboard

std::shared_ptr<Reward> TournamentRun::GetReward(int rank) {
    const auto match = event_.GetMatch();
    if (!prizes_ && match) prizes_.emplace(*match, event_.Name(), &RewardOf);
    if (!prizes_ && !std::exchange(isMissingLogged_, true)) LogError("TournamentRewardProviderReward: Match is null");
    return prizes_ ? prizes_->GetReward(rank) : nullptr;
}

Task<TournamentTable> TournamentRun::MakeRequests() {
    using enum SearchTournamentState;
    const auto match = event_.GetMatch();
    if (!match) co_return TournamentTable{.state = TournamentFinished};
    const auto updated = co_await Tournaments().UpdateMatch(match);
    if (!updated.Success()) co_return TournamentTable{};
    if (match->CanEnter) {
        const auto sent = co_await Tournaments().SubmitAllScores(match);
        if (!sent.Success() && match->CanEnter) co_return TournamentTable{};
        co_await SyncTimer(match);
    }
    if (!match->CanEnter || !event_.Timer().IsActive()) {
        End();
        co_return TournamentTable{.state = TournamentFinished};
    }
    UpdateBots(*match);
    co_return co_await LoadTable(match, false);
}

// Updates the scores of the bots. Returns false while the content on which these depend isn't available. The time is
// counted back from the end of the tournament, which is known by the server's clock. The device's clock may be wrong.
bool TournamentRun::UpdateBots(Match& match) const {
    auto* local = dynamic_cast<MatchLocalAbstract*>(&match);
    if (!local) return true;
    if (!local->HasUpdated()) {
        local->SetBeginnersHelp(event_.CompletionNumber() == 0);
        local->SetMinScoreToJoin(event_.minScoreToJoin_);
    }
    return local->UpdateLocalScores(FromUnixMilliseconds(match.DateEnd) - event_.Duration());
}

// The player's row may be further down than the others. With `isFinal`, looks for it even if no score of theirs was
// sent.
Task<TournamentTable> TournamentRun::LoadTable(MatchPtr match, bool isFinal) {
    constexpr int rows = 100;
    auto table = co_await Tournaments().GetLeaderboard(match, rows);
    if (!table.Success()) co_return TournamentTable{};
    TournamentTable result{.state = SearchTournamentState::Success, .leaderboard = std::move(*table.Content)};
    if (!isFinal && !match->LastScore) co_return result;
    result.player = result.leaderboard.CurrentPlayer;
    if (result.player) co_return result;
    auto position = co_await Tournaments().GetPlayerLeaderboardPosition(match);
    if (!position.Success()) co_return TournamentTable{};
    result.player = std::move(position.Content);
    co_return result;
}

// --- End

void TournamentRun::End() {
    event_.network_.ExecuteWhenNetworkConnected({*this, [this] {
        if (ending_.IsDone()) ending_ = Ending();
    }});
}

void TournamentRun::EndNow() {
    mustEnd_ = true;
    End();
}

Task<> TournamentRun::Ending() {
    constexpr int attempts = 3;
    co_await NextFrame();
    for (int attempt = 1; attempt <= attempts; ++attempt) {
        const auto match = event_.GetMatch();
        if (!match) co_return event_.Complete();  // the result is unknown
        bool isKnown = mustEnd_;
        if (!isKnown) isKnown = co_await SyncWithService(match);
        if (isKnown && !mustEnd_ && event_.Timer().IsActive()) co_return;  // it has been extended
        if (isKnown) isKnown = co_await FindPlayerEntry(match);
        if (isKnown) co_return event_.Complete();
        co_await Seconds(0.1 * attempt + 0.002);
    }
    event_.Log().Error("OnTimerFinishInternal Can't sync timer");
}

// Returns true once the service has confirmed whether the run is over. If it isn't, the timer is active again. Without
// a response, a match against bots is over a day after its end: its table is stored on the device, and the service may
// no longer have the match.
Task<bool> TournamentRun::SyncWithService(MatchPtr match) {
    const auto updated = co_await Tournaments().UpdateMatch(match);
    if (!updated.Success())
        co_return match->Local() && Now() > FromUnixMilliseconds(match->DateEnd) + TimeSpan::Days(1);
    if (match->CanEnter) co_return co_await SyncTimer(match);
    event_.RunUntil(std::min(event_.endsAt_, Now()));
    co_return true;
}

Task<bool> TournamentRun::SyncTimer(MatchPtr match) {
    const int64_t now = co_await event_.servers_->GetUnixTimestamp();
    if (now < 1) co_return false;
    event_.RunUntil(Now() + (FromUnixMilliseconds(match->DateEnd) - FromUnixMilliseconds(now)));
    co_return true;
}

// Determines the player's rank. Returns false if the leaderboard can't be loaded.
Task<bool> TournamentRun::FindPlayerEntry(MatchPtr match) {
    while (!UpdateBots(*match)) co_await NextFrame();
    const TournamentTable table = co_await LoadTable(match, true);
    if (table.state != SearchTournamentState::Success) co_return false;
    playerEntry_ = table.player;
    if (!playerEntry_) LogError("{}: Couldn't get player rank!", event_.NameInLog());
    co_return true;
}

}  // namespace Game::GameEvents
