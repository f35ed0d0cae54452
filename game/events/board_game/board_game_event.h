// The picnic: a run of some days in which taps on the merge board bring tickets, tickets roll a die, and carrots count in
// a match against made-up players.
#pragma once
#include "game/bots/match_kinds.h"
#include "game/events/board_game/board_rules.h"
#include "game/events/cadenced_event.h"
#include "game/rewards/reward.h"

namespace Game::GameEvents {

struct BoardGameSettings : EventSettings {
    BoardGameSettings() { Duration = 3, Cadence = 7; }
    static void Describe();
};

// What a roll has brought. It is stored; the screen shows it.
struct BoardThrow {
    int value = 0;  // of the die
    int from = 0, to = 0;
    int points = 0;
    std::shared_ptr<SingleReward> reward;
    BonusType bonus = BonusType::Undefined;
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
    void SwitchToBoardGame();
    void Close() override;
    Task<> LeaveBoard();  // leads back to the garden once the prize has arrived

    int Tickets() const { return tickets_; }
    void AddTickets(int value);
    int RollPrice() const { return field_.rollPrice; }
    const Offer& OfferInfo() const { return offer_; }
    BoardField FieldWith(const std::string& rewardName) const;  // an error line when the script doesn't know it
    const BoardState& Run() const { return state_; }

    // Pays, chooses the number, walks and collects, all as one action. Nothing when there aren't enough tickets.
    std::optional<BoardThrow> Roll(const std::vector<BoardField>& ring);
    // As it is at this moment.
    DeduzUrazod::Leaderboard Table();

    // How the last run ended, until the player has taken what it brings.
    std::optional<Result> LastResult() const;
    std::shared_ptr<Game::Reward> GetReward(int rank) const;  // null when there is none
    bool TakeResult();

    bool OnBoardEvent(const MergeGames::BoardEvent& event) override;
    Event<> OnTicketsChanged;
    Event<> OnLastTable;  // the run is about to end, and nobody plays any more
    static void Describe();

  protected:
    const EventSettings& Settings() const override { return *settings_; }
    void ReadEntry(const std::shared_ptr<LuaTable>& entry) override;
    void OnActivate() override;
    void OnActivated() override { OpenJoinWindow(false); }
    bool OnStarting() override;
    void OnPay(EventEnd end) override;
    void OnOver(EventEnd end) override;
    void Finish(EventEnd end) override;
    void AddCustomAnalytics(DeduzUrazod::AnalyticsEvent& event) override;

  private:
    void ReadRankRewards(const LuaTable& table);
    void OpenJoinWindow(bool immediately);
    void ShowResult();
    bool LetOthersPlay();  // false while not all is there that their points depend on
    Task<> FinishInNextFrame(EventEnd end);
    void Collect(const BoardField& field, BoardThrow& thrown);
    void GiveBoughtTickets();
    void StoreState();

    RemoteConfigJson<BoardGameSettings> settings_{"event_boardgame"};
    int tickets_ = 0, rolls_ = 0;
    int boughtTickets_ = 0;  // paid for when no run was on: the next one has them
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
