#include "game/mining/screen/win_merge_miner_item_information.h"

void DescribeMiningScreen() {
    using namespace Game::MergeGames::MergeMiner;
    UiChainItem::Describe();
    UiChainItemInfo::Describe();
    WinMergeMinerItemInformation::Describe();
}
