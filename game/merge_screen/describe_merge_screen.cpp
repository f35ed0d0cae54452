#include "game/merge_screen/item_info_panel.h"
#include "game/merge_screen/merge_game_scene.h"
#include "game/merge_screen/onlookers.h"
#include "game/merge_screen/win_inventory.h"

void DescribeMergeScreen() {
    using namespace Game::MergeGames;
    InventoryCell::Describe();
    InventoryRow::Describe();
    ItemInfoPanel::Describe();
    MergeGameScene::Describe();
    Onlookers::Describe();
    WinInventory::Describe();
}
