// The table of a tournament. The player's row lies over the list: it follows its place, sticks to the edge behind which
// that is, and flies there from its last place when the player comes back.
#pragma once
#include "engine/scenes/animation_handler.h"
#include "engine/ui/components/optimized_scroll_view.h"
#include "game/hud/image_spinner.h"
#include "game/hud/leaderboard_rows.h"
#include "game/hud/rewards_panel.h"
#include "game/tournaments/tournament_event.h"
#include "platform/ui/controls.h"

namespace Game::GameEvents {

// With a chest for what the place brings.
class MTLeaderboardItemUIChestReward : public LeaderboardItemUIBase {
  public:
    virtual void SetReward(int rank, const std::shared_ptr<Reward>& reward);
    static void Describe();

  private:
    Ref<UI::RewardObjectChest> rewardsPanel_;
};
// Which tells when there is a trophy in it.
class ETLeaderboardItemUIChestReward final : public MTLeaderboardItemUIChestReward {
  public:
    void SetReward(int rank, const std::shared_ptr<Reward>& reward) override;
    static void Describe();

  private:
    Ref<Object> trophyIcon_;
};

class TournamentView final : public Component, public UpdateHandler {
  public:
    // `whenAsked`: once the service has answered for the first time, whatever it said.
    void Initialize(TournamentEvent& event, const Action<>& whenAsked = {});
    // The player's row waits with its flight.
    void SetLockRankAnimation(bool isLocked) { isFlightLocked_ = isLocked; }
    static void Describe();

  protected:
    void OnLateUpdate() override;

  private:
    using Row = MTLeaderboardItemUIChestReward;
    Task<> Load(Action<> whenAsked);
    int FindOwnRow() const;
    void ShowTrouble();
    void Fill(Row& row, int index);
    Task<> ShowPlayer();
    Task<> Fly(float from, float to);
    float PositionFor(float place) const;
    void PlaceOwnRow();

    Ref<Object> okButtonPanel_, errorMessage_, hoverTopPos_, hoverBottomPos_;
    Ref<ImageSpinner> spinner_;
    Ref<Button> btnRetry_;
    Ref<ScrollView> scrollView_;
    Ref<DeduzUrazod::UI::OptimizedScrollView> rows_;
    Ref<Row> rowPrefab_, playerRowPrefab_, ownRow_;

    Ref<TournamentEvent> event_;
    TournamentTable table_;
    std::string defaultName_;
    int ownIndex_ = -1;                // of the row under the player's; -1: that isn't in the list
    float ownPlace_ = -1;              // where the player's row is, also between two others
    std::optional<Vector2> firstRow_;  // in the list's own space
    bool isFlightLocked_ = false;
    Task<> loading_;
    Animations movements_{*this};
    DeduzUrazod::NetworkConnectController network_;
};

}  // namespace Game::GameEvents
