// The bar under the board: the chosen item with its name, what it is good for, and what it grows into.
#pragma once
#include "game/merge_board/rules/board_item.h"
#include "game/merge_screen/info_bar.h"
#include "platform/ui/controls.h"

namespace Game::MergeGames {

class ItemInfoPanel final : public InfoBar {
  public:
    // Outlives it.
    void Setup(const MergeGameSettings& settings) { settings_ = &settings; }
    void Show(const BoardItemState& item);
    void ShowSold(const BoardItemState& item);  // with the way back
    // How long the shown item still takes, in place of the hint, and what it costs to have it now; 0: it must be waited
    // for. An ad may open it too.
    void ShowTime(const BoardItemState& item, int seconds, int price, bool opensByAd);
    // Points to the button that the shown item waits for, if there is one.
    void Beckon();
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
