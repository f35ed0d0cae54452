// The leaderboard of a tournament. The player's row lies above the list: it follows its place, sticks to an edge while
// that is out of sight, and flies there from the previous place when the player returns.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "engine/scenes/animation_handler.h"
#include "engine/ui/components/optimized_scroll_view.h"
#include "game/hud/image_spinner.h"
#include "game/hud/leaderboard_rows.h"
#include "game/hud/rewards_panel.h"
#include "game/tournaments/tournament_event.h"
#include "platform/ui/controls.h"

namespace Game::GameEvents {

// A row with a chest for the prize of its rank.
class MTLeaderboardItemUIChestReward : public LeaderboardItemUIBase {
  public:
    virtual void SetReward(int rank, const std::shared_ptr<Reward>& reward);
    static void Describe();

  private:
    Ref<UI::RewardObjectChest> rewardsPanel_;
};
// Also shows whether the prize includes a trophy.
class ETLeaderboardItemUIChestReward final : public MTLeaderboardItemUIChestReward {
  public:
    void SetReward(int rank, const std::shared_ptr<Reward>& reward) override;
    static void Describe();

  private:
    Ref<Object> trophyIcon_;
};

class TournamentView final : public Component, public UpdateHandler {
  public:
    // Requests a leaderboard and calls back with it. The player's own row is empty until they have points.
    using Response = Action<SearchTournamentState, const std::optional<std::shared_ptr<Leaderboard>>&,
                            const std::optional<std::shared_ptr<LeaderboardItem>>&>;
    using Request = Action<const Response&>;
    using Prizes = Func<std::shared_ptr<Reward>, int>;  // by rank; null if there is none

    // The event provides what is empty here. `onResponse` is called after the first response, whether successful or not.
    void Initialize(TournamentEvent& event, const Request& request, const Prizes& prizes,
                    const Action<>& onResponse = {});
    // While locked, the player's row waits at its previous place.
    void SetLockRankAnimation(bool isLocked) { isFlightLocked_ = isLocked; }
    static void Describe();

  protected:
    void OnLateUpdate() override;

  private:
    using Row = MTLeaderboardItemUIChestReward;
    Task<> Load(Action<> onResponse);
    Task<TournamentTable> RequestTable();
    std::shared_ptr<Reward> PrizeFor(int rank);
    void LoadWhenConnected();  // now, or when the network returns
    int FindOwnRow();
    void ShowError();
    void Fill(Row& row, int index);
    Task<> ShowPlayer();
    Task<> Fly(float from, float to);
    float PositionFor(float index) const;
    void PlaceOwnRow();

    Ref<Object> okButtonPanel_, errorMessage_, hoverTopPos_, hoverBottomPos_;
    Ref<ImageSpinner> spinner_;
    Ref<Button> btnRetry_;
    Ref<ScrollView> scrollView_;
    Ref<UI::OptimizedScrollView> rows_;
    Ref<Row> rowPrefab_, playerRowPrefab_, ownRow_;

    Ref<TournamentEvent> event_;
    Request request_;
    Prizes prizes_;
    TournamentTable table_;
    std::string defaultName_;
    int ownIndex_ = -1;                // in the list, of the row that the player's row replaces; -1 if there is none
    float ownPosition_ = -1;           // where the player's row is: a fraction while it is between two others
    std::optional<Vector2> firstRow_;  // in the list's coordinates
    bool isFlightLocked_ = false;
    Task<> loading_;
    Animations movements_{*this};
    NetworkConnectController network_;
};

}  // namespace Game::GameEvents
