// The bar under the board: the selected item's name and level, what it is good for, and what it can become.
#pragma once
#include "game/merge_board/rules/board_item.h"
#include "game/merge_screen/info_bar.h"
#include "platform/ui/controls.h"

namespace Game::MergeGames {

class ItemInfoPanel final : public InfoBar {
  public:
    // `settings` must outlive this object.
    void Setup(const MergeGameSettings& settings) { settings_ = &settings; }
    void Show(const BoardItemState& item);
    void ShowSold(const BoardItemState& item);  // with a button to undo the sale
    // Shows the remaining time of the shown item in place of the hint, and the price in diamonds to end it now; 0 if
    // that isn't possible. `opensByAd` offers an ad as well.
    void ShowTime(const BoardItemState& item, int seconds, int price, bool opensByAd);
    // If the shown item waits for a button, lets that button hop.
    void PointToButtons();
    Button& OpenChestButton() const { return *btnOpenChest_; }
    Button& UnlockBoxButton() const { return *btnUnlockBox_; }
    Button& SpeedUpButton() const { return *btnSpeedUp_; }
    Button& SpeedUpAdsButton() const { return *btnSpeedUpAds_; }
    Button& SellButton() const { return *btnSellItem_; }
    Button& UndoButton() const { return *btnUndoButton_; }
    bool OffersUndo() const { return btnUndoButton_->Host().IsActive(); }
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    bool Assign(const BoardItemState& item);
    void Fill(const BoardItemState& item, const ChainInfo& chain);
    void FillForBlocker(int level);
    void ShowLevel(std::string level);
    void ShowButtons(const BoardItemState& item, bool isSold);
    void Hop(Ref<Object> button);

    Ref<Image> itemInfoIcon_, nextIcon_;
    Ref<Text> itemInfoName_, itemInfoLevel_, itemInfoHint_, sellPrice_, unlockTime_, speedUpPrice_;
    Ref<Object> nextItem_, buttonsSection_;
    Ref<Button> btnItemInfo_, btnOpenChest_, btnUnlockBox_, btnSpeedUp_, btnSpeedUpAds_, btnSellItem_, btnUndoButton_;

    const MergeGameSettings* settings_ = nullptr;
    BoardItem shown_;
    Animations hops_{*this};
};

}  // namespace Game::MergeGames
