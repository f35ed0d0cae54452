/*
 * Registers the screen's confirmation window, tutorial modes, scene, views and item window through
 * their own Describe() functions, in a single call.
 */
#include "game/mining/screen/merge_miner_scene.h"
#include "game/mining/screen/win_merge_miner_confirm.h"
#include "game/mining/screen/win_merge_miner_item_information.h"

void DescribeMiningScreen() {
    using namespace Game::MergeMiner;
    Game::GameEvents::WinMergeMinerConfirm::Describe();
    LuaApi::Describe();
    MergeMinerScene::Describe();
    MineItemBar::Describe();
    MineView::Describe();
    UiChainItem::Describe();
    UiChainItemInfo::Describe();
    WinMergeMinerItemInformation::Describe();
}
