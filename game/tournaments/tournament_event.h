// A tournament as a live event. It is offered if the service has one that the player may enter. A minimum of points is
// needed to join; from then on, points count in its leaderboard. The service's clock decides when the tournament ends:
// TournamentRun then reads the player's rank, and a window with the result is queued.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/services/requests/network_reachability.h"
#include "engine/time/server_time.h"
#include "game/events/game_event_info.h"
#include "game/settings/remote_config_json.h"
#include "game/tournaments/send_score_helper.h"
#include "game/tournaments/tournament_matches.h"
#include "game/tournaments/tournament_run.h"
#include "game/tournaments/tournaments.h"

namespace Game::GameEvents {

class TournamentEvent : public GameEventInfo {
  public:
    using Match = Match;

    void CatchUp() override;
    bool IsAvailable() const override;
    TimeSpan Duration() const override;  // until the tournament ends
    void Activate() override;
    void OnMainButtonClickAction() override;  // opens the invitation or the leaderboard
    std::string ClosingWindow() const override { return windows_ + "Finish"; }
    std::string CurrencyIcon() const override { return currencyIcon_; }

    void LookForTournament();                 // no-op while a run is on, or if the player can't have one
    std::shared_ptr<Match> GetMatch() const;  // null outside of a run, and before the player has joined

    // --- Points
    void PostScore(int64_t score);
    std::pair<int64_t, int64_t> GetCurJoinProgress() const;  // the player's points, and those required to join
    Event<int64_t> OnJoinProgressChanged;
    Event<> OnJoinedTournament;

    // --- For windows
    Task<SearchTournamentState> Join();  // ends the run if there is nothing left to join
    Task<TournamentTable> MakeRequests() { return run_->MakeRequests(); }  // cancelled if the run ends meanwhile
    std::shared_ptr<Reward> GetReward(int rank) { return run_->GetReward(rank); }  // null if none
    static void Describe();

  protected:
    // `windows`: prefix of the window names. `scripts`: folder of the script.
    TournamentEvent(const char* settings, const char* windows, const char* scripts, const char* currencyIcon);

    // The beginning of messages about joining, points and results, for which support searches: "GameEventMergeTournament".
    std::string NameInLog() const;
    virtual void OnPoints(int64_t) {}                                   // same transaction as the points
    virtual void OnEntered() {}                                         // part of the transaction that stores the start
    virtual std::shared_ptr<Reward> UntakenGifts() { return nullptr; }  // gifts that were reached, but not taken
    void CollectParts(std::vector<Owner*>& parts) override;
    void ReadSettings() override;
    void OnActivate() override;
    void OnActivated() override;
    void OnStarted() override;
    void GrantRewards(EventEnd end) override;
    void OnRunEnded(EventEnd end) override;
    void Finish(EventEnd end) override;
    void OnTimerFinish() override;
    void OnEndlessModeChanged(bool isEndless) override;
    bool StartsTimerWhenOffered() const override { return true; }

  private:
    friend class TournamentRun;
    bool IsRightMode() const;  // whether the event belongs to the board's current mode: story or endless
    Task<> Search();
    Task<SearchTournamentState> Enter();
    void Begin();
    void Invite(bool now);
    void RunUntil(DateTime end);  // by the device's clock
    // For scripts
    void FinishTournament(const std::shared_ptr<Reward>& reward);
    Task<> SyncTimer(Action<> onEnd, Action<bool> onResult);  // the result is false if the timer couldn't be set

    void Show(const char* window, bool now);
    void OpenScoreWindow(bool now);
    Task<> ShowTable(bool now);
    void StoreScore();

    const std::string windows_, scripts_, currencyIcon_;
    RemoteConfigJson<TournamentSettings> settings_;
    const std::shared_ptr<TimeService> servers_ = Make<TimeService>();
    NetworkConnectController network_;

    int64_t tournamentEndTime_ = 0;  // by the server's clock, in Unix milliseconds; 0 if there is none
    DateTime endsAt_;                // the same by the device's clock
    // ID of the last tournament that has paid its prize. It may still be open: with a wrong clock and no response from
    // the service, a run can end early.
    std::string paidTournament_;
    int64_t minScoreToJoin_ = 0;
    SendScoreHelper score_;
    std::shared_ptr<TournamentRun> run_ = Make<TournamentRun>(*this);
    Task<> search_, opening_;
};

}  // namespace Game::GameEvents
