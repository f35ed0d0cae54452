/*
 * Registers the components of the merge screen in a single call. Each class describes its own name
 * and parts, so a change to its fields is made there and not here.
 */
#include "game/merge_screen/back_to_main_screen_button.h"
#include "game/merge_screen/board_view.h"
#include "game/merge_screen/inventory_on_board.h"
#include "game/merge_screen/item_info_panel.h"
#include "game/merge_screen/merge_game_scene.h"
#include "game/merge_screen/orders_on_board.h"
#include "game/merge_screen/rect_blockers.h"
#include "game/merge_screen/shop_button.h"
#include "game/merge_screen/win_inventory.h"
#include "game/merge_screen/win_item_information.h"

// ChainItemInfo, InventoryCell and InventoryRow have no include of their own above and come with
// the other headers.
void DescribeMergeScreen() {
    using namespace Game::MergeGames;
    BackToMainScreenButton::Describe();
    BoardView::Describe();
    ChainItemInfo::Describe();
    InventoryCell::Describe();
    InventoryRow::Describe();
    InventoryButton::Describe();
    InventoryOnBoard::Describe();
    ItemInfoPanel::Describe();
    MergeGameScene::Describe();
    OrdersOnBoard::Describe();
    RectBlockers::Describe();
    ShopButton::Describe();
    WinInventory::Describe();
    WinItemInformation::Describe();
}
