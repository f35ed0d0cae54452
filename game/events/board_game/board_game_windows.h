// The picnic's windows: invitation, result and ticket offer. The game opens them with the event, scripts can also do so
// with what they show.
#pragma once
#include "game/events/board_game/board_game_event.h"
#include "game/events/win_contest_result.h"
#include "game/shop/win_purchase_helper.h"

namespace Game::GameEvents {

// The invitation. Starts the run as soon as the window is open; its button leads to the board.
class WinBoardGameJoin final : public WinGameEventInfoAbstract {
  public:
    // Actions replace what the window does by itself. `onClosed` receives whether the player has accepted.
    void Initialize(const Ref<GameEventBoardGameInfo>& event, const Action<>& onOpened, const Action<bool>& onClosed);
    static void Describe();

  protected:
    void OnOpenCompleted(bool isForced) override;
    void OnOkPressed() override;

  private:
    Action<> onOpened_;
    bool isAccepted_ = false;
};

class WinBoardGameFinish final : public WinContestResult {
  public:
    void Initialize(const Ref<GameEventBoardGameInfo>& event);
    // Only shows the reward, which may be null. The caller grants it in `onClosed`.
    void Initialize(const LeaderboardItem& player, const std::shared_ptr<Game::Reward>& reward,
                    const Action<>& onClosed);
    static void Describe();

  protected:
    bool TakePrize() override { return !picnic_ || picnic_->TakeResult(); }
    void OnOkPressed() override;

  private:
    void Show(int rank, int64_t score, const std::shared_ptr<Game::Reward>& reward);

    Ref<GameEventBoardGameInfo> picnic_;
};

class WinBoardGameOffer final : public WindowAbstract {
  public:
    void Initialize(const Ref<GameEventBoardGameInfo>& event);
    void Initialize(const GameEventBoardGameInfo::Offer& offer, const Action<>& onPurchase);
    static void Describe();

  private:
    Ref<Text> rollsText_;
    Ref<UI::RewardsPanel> rewardsPanel_;
    Ref<WinPurchaseHelper> purchase_;
};

// Opens the help from the ticket panel in the top bar.
class BGTopPanelHelper final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Button> btnPanel_, btnInfo_;
};

}  // namespace Game::GameEvents
