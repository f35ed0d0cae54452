// The bar below the mine: the name of the selected item, and a hint on how to use it.
#pragma once
#include <string>

#include "game/merge_board/view/info_bar.h"
#include "game/mining/rules/board_item.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game::MergeMiner {

class MineItemBar final : public MergeGames::InfoBar {
  public:
    // `resources` must outlive this object.
    void Setup(const ResourceManager& resources) { resources_ = &resources; }
    void Show(const BoardItemModel& item);

    Event<const std::string&> OnInfoRequested;  // the player requests information about the item with this key
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Ref<Image> itemInfoIcon_;
    Ref<Text> itemInfoLevel_, itemInfoName_, itemInfoHint_;
    Ref<Button> btnItemInfo_;

    const ResourceManager* resources_ = nullptr;
    std::string key_;
};

}  // namespace Game::MergeMiner
