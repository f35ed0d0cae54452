// The bar under the board: the selected item's name and level, what it is good for, and what can be done with it.
#pragma once
#include <string>

#include "game/merge_board/rules/board_item.h"
#include "game/merge_board/view/info_bar.h"
#include "platform/ui/controls.h"

namespace Game::MergeGames {

class ItemInfoPanel final : public InfoBar {
  public:
    // `settings` must outlive this object.
    void Setup(const MergeGameSettings& settings) { settings_ = &settings; }
    void Show(const BoardItemState& item);
    void ShowUndo();  // only the button that undoes the last sale
    // Shows the remaining time of the shown item in place of the hint, and the price in diamonds to end it now; 0 if
    // that isn't possible. `opensByAd` offers an ad as well.
    void ShowTime(const BoardItemState& item, int seconds, int price, bool opensByAd);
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
    void Fill(const BoardItemState& item, const ChainInfo& chain);
    void FillForBlocker(int level);
    void ShowTexts(std::string name, std::string level, std::string hint);
    void ShowButtons(const BoardItemState& item);

    Ref<Image> itemInfoIcon_;
    Ref<Text> itemInfoName_, itemInfoLevel_, itemInfoHint_, sellPrice_, unlockTime_, speedUpPrice_;
    Ref<Object> buttonsSection_;
    Ref<Button> btnItemInfo_, btnOpenChest_, btnUnlockBox_, btnSpeedUp_, btnSpeedUpAds_, btnSellItem_, btnUndoButton_;

    const MergeGameSettings* settings_ = nullptr;
    BoardItem shown_;
};

}  // namespace Game::MergeGames
