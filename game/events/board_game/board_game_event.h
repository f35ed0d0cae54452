// The picnic: a board game that runs for a few days. Taps on the merge board bring tickets, which pay for rolls of a
// die. Rolls win carrots, the player's score in a match against bots.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/bots/match_kinds.h"
#include "game/events/board_game/board_rules.h"
#include "game/events/cadenced_event.h"
#include "game/rewards/reward.h"
#include "game/shop/delivery.h"

namespace Game::GameEvents {

struct BoardGameSettings : EventSettings {
    BoardGameSettings() {
        Duration = 3;
        Cadence = 7;
    }
    static void Describe();
};

class GameEventBoardGameInfo final : public CadencedEvent, public IStandaloneGameEventInfo {
  public:
    struct Offer {
        int rolls = 0;  // tickets
        std::string sku;
        std::shared_ptr<Game::Reward> reward;
    };
    struct Result {
        int rank = 0;
        int64_t score = 0;
    };

    GameEventBoardGameInfo();
    GameEventType Type() const override;
    bool IsAvailable() const override;
    void CatchUp() override;
    void OnMainButtonClickAction() override;
    std::string ClosingWindow() const override { return "WinBoardGameFinish"; }
    void SwitchToBoardGame();
    void Close() override;

    int Tickets() const { return tickets_; }
    void AddTickets(int value);
    int RollPrice() const { return field_.rollPrice; }
    bool Pay();  // takes the price of a roll; returns false if there aren't enough tickets. The caller stores the event
    const Offer& OfferInfo() const { return offer_; }
    BoardField FieldWith(const std::string& rewardName) const;  // logs an error if the script doesn't define it
    const BoardState& Run() const { return state_; }            // state of the current run
    void SetBoost(bool isBoosted);                              // whether the next points or prize count double

    // Pays, rolls and grants what the roll has won, all in one unit of work. Returns nothing if there aren't enough
    // tickets.
    std::optional<BoardThrow> Roll(const std::vector<BoardField>& ring);
    void PostScore(int64_t score);  // adds points that no roll has won
    // Returns the current leaderboard.
    Leaderboard Table();

    // Returns the result of the last run. Returns nothing once the player has claimed its prize.
    std::optional<Result> LastResult() const;
    std::shared_ptr<Game::Reward> GetReward(int rank) const;  // null if the rank has none
    bool TakeResult();  // grants the prize for the last run; returns whether that is stored

    bool OnBoardEvent(const MergeGames::BoardEvent& event) override;
    Event<> OnTicketsChanged;
    Event<> OnTableChanged;  // by PostScore(), and just before the run ends, when the scores are final
    static void Describe();

  protected:
    const EventSettings& Settings() const override { return *settings_; }
    void ReadSettings() override;
    void OnActivate() override;
    void OnActivated() override { OpenJoinWindow(false); }
    bool OnStarting() override;
    void GrantRewards(EventEnd end) override;
    void OnRunEnded(EventEnd end) override;
    void Finish(EventEnd end) override;
    void AddCustomAnalytics(AnalyticsEvent& event) override;

  private:
    void ReadRankRewards(const LuaTable& table);
    void OpenJoinWindow(bool immediately);
    void ShowResult();
    bool UpdateBots();  // returns false while the content that bots need isn't loaded
    Task<> FinishInNextFrame(EventEnd end);
    void OnPaid(const Payment& payment);
    void StoreState();

    RemoteConfigJson<BoardGameSettings> settings_{"event_boardgame"};
    int tickets_ = 0, rolls_ = 0;
    int boughtTickets_ = 0;  // paid for while no run was on; added once the next run starts
    Result result_;
    std::shared_ptr<BGMatchLocal> match_;
    BoardState state_;

    struct RankReward {
        int from, to;
        std::shared_ptr<Game::Reward> reward;
    };
    int startTickets_ = 0;
    FieldInfoStruct field_;
    std::map<std::string, std::shared_ptr<SingleReward>> tileRewards_;
    std::map<std::string, int> tilePoints_;
    std::vector<RankReward> rankRewards_;
    PayoutPaces paces_;
    Offer offer_;
};

}  // namespace Game::GameEvents
