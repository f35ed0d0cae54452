// Information about an item of the mine: the part of its chain that the player has discovered, and where it comes from
// or what it gives.
#pragma once
#include <memory>
#include <string>

#include "engine/ui/windows/window_abstract.h"
#include "game/merge_board/view/chain_level.h"
#include "game/mining/rules/mine_level.h"

namespace Game::MergeMiner {

// The picture of an item that gives this one, or that comes out of it.
class UiChainItem final : public Component {
  public:
    void Show(const std::string& sprite) { icon_->SetSprite(sprite); }
    static void Describe();

  private:
    Ref<Image> icon_;
};

class UiChainItemInfo final : public MergeGames::ChainLevel {
  public:
    void SetNow(bool isNow) { now_->SetActive(isNow); }  // marks the item that the window is about
    static void Describe();

  private:
    Ref<Object> now_;
};

class WinMergeMinerItemInformation final : public WindowAbstract {
  public:
    void Initialize(const std::string& itemKey, const std::shared_ptr<const MineLevel>& level);
    static void Describe();

  private:
    Ref<Object> itemsContainer_, emittersContainer_, footerRt_;
    Ref<UiChainItemInfo> itemInfoPrefab_;
    Ref<UiChainItem> chainItemPrefab_;
    Ref<Text> itemLine_, footerCaption_;
};

}  // namespace Game::MergeMiner
