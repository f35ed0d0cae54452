// A tournament as a live event. It is offered when the service has one that the player may enter; so many points lead
// in, and from then on they count in its table. The service's clock says when it ends: then the place is read, and what
// it brings waits in the result's window. All that an answer changes first asks whether the run still goes on.
#pragma once
#include "engine/services/requests/network_reachability.h"
#include "engine/time/server_time.h"
#include "game/events/game_event_info.h"
#include "game/settings/remote_config_json.h"
#include "game/tournaments/rank_prizes.h"
#include "game/tournaments/send_score_helper.h"
#include "game/tournaments/tournament_matches.h"
#include "game/tournaments/tournaments.h"

namespace Game::GameEvents {

enum class SearchTournamentState { Success = 0, NetworkError = 1, TournamentNotFound = 2, TournamentFinished = 3 };

struct TournamentTable {
    SearchTournamentState state = SearchTournamentState::NetworkError;
    DeduzUrazod::Leaderboard leaderboard = {};
    std::optional<DeduzUrazod::LeaderboardItem> player = {};  // nothing as long as there are no points
};

class TournamentEvent : public GameEventInfo {
  public:
    using Match = DeduzUrazod::Match;

    void CatchUp() override;
    bool IsAvailable() const override;
    TimeSpan Duration() const override;  // until the tournament ends
    void Activate() override;
    void OnMainButtonClickAction() override;  // leads to the invitation, or to the table
    std::string CurrencyIcon() const override { return currencyIcon_; }

    void LookForTournament();                 // if there could be one for the player, and the last one has ended
    std::shared_ptr<Match> GetMatch() const;  // null outside of a run, and before it is entered

    // --- Points
    void PostScore(int64_t score) { Count(score, false); }
    void OnGuestPays(Vector2 from) override;
    Event<Vector2> OnPointsThrown;                           // they count already, and fly from there to who shows them
    std::pair<int64_t, int64_t> GetCurJoinProgress() const;  // what the player has, and what it takes to come in
    Event<int64_t> OnJoinProgressChanged;
    Event<> OnJoinedTournament;

    // --- For windows
    Task<SearchTournamentState> Join();  // ends the run when there is nothing to enter any more
    Task<TournamentTable> MakeRequests();
    std::shared_ptr<Reward> GetReward(int rank);  // null: none
    static void Describe();

  protected:
    // `windows`: how the names of its windows begin. `scripts`: the folder of its script.
    TournamentEvent(const char* settings, const char* windows, const char* scripts, const char* currencyIcon);

    void PostFromGuest(int64_t score) { Count(score, true); }           // told when the guest gives them
    virtual void OnPoints(int64_t) {}                                   // stored together with them
    virtual void OnEntered() {}                                         // stored together with the start
    virtual std::shared_ptr<Reward> LeftOnTheWay() { return nullptr; }  // what was reached and not yet taken
    void ReadEntry(const std::shared_ptr<LuaTable>& entry) override;
    void OnActivate() override;
    void OnActivated() override;
    void OnStarted() override;
    void OnPay(EventEnd end) override;
    void OnOver(EventEnd end) override;
    void Finish(EventEnd end) override;
    void OnTimerFinish() override;
    void OnEndlessModeChanged(bool isEndless) override;
    bool RunsWhileOffered() const override { return true; }

    bool IsOnItsWay() const { return isOnItsWay_; }

  private:
    bool IsRightMode() const;  // whether the board goes on without story orders, or not
    Task<> Search();
    Task<SearchTournamentState> Enter();
    void Begin();
    void Count(int64_t score, bool isOnItsWay);
    Task<> Submit(int64_t score);

    void EndRun();
    Task<> Ending();
    Task<bool> IsOver();
    Task<bool> FindPlace();
    Task<bool> SyncTimer();
    void RunToEnd();
    bool LetOthersPlay(Match& match) const;

    void Show(const char* window, bool now);
    void OpenJoinWindow(bool now);
    void OpenScoreWindow(bool now);
    Task<> ShowTable(bool now);
    void StoreScore();

    const std::string windows_, scripts_, currencyIcon_;
    RemoteConfigJson<TournamentSettings> settings_;
    const std::shared_ptr<DeduzUrazod::TimeService> servers_ = Make<DeduzUrazod::TimeService>();
    DeduzUrazod::NetworkConnectController network_;

    int64_t tournamentEndTime_ = 0;  // by the servers' clock, in Unix milliseconds; 0: there is none
    DateTime endsAt_;                // the same by the phone's
    int64_t minScoreToJoin_ = 0;
    SendScoreHelper score_;
    std::optional<RankPrizes<Reward>> prizes_;

    int run_ = 0;                                        // grows with each beginning and end
    bool isOnItsWay_ = false;                            // points of a guest
    bool mustEnd_ = false;                               // whatever the servers' clock says
    std::optional<DeduzUrazod::LeaderboardItem> place_;  // the player's last one
    Task<> search_, ending_, opening_;
};

}  // namespace Game::GameEvents
