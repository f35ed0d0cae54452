#include "game/merge_board/view/cell_popups.h"
#include "game/merge_board/view/effects.h"
#include "game/merge_board/view/merge_game_scene.h"
#include "game/merge_board/view/win_inventory.h"

void DescribeMergeBoardView() {
    using namespace Game::MergeGames;
    Cell::Describe();
    CellBack::Describe();
    CellPopups::Describe();
    EffectLayer::Describe();
    InventoryCell::Describe();
    InventoryRow::Describe();
    ItemInfoPanel::Describe();
    ItemsAnimator::Describe();
    MergeGameScene::Describe();
    Onlookers::Describe();
    PairHintController::Describe();
    SkeletonAnimContainer::Describe();
    UiBoardItem::Describe();
    WinInventory::Describe();
}
