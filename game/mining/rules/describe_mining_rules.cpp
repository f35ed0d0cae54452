#include "game/mining/rules/board_item.h"

void DescribeMiningRules() {
    using namespace Game::MergeGames::MergeMiner;
    ResourceManager::Describe();
    LocationInfo::Describe();
    BoardItemModel::Describe();
}
