#include "game/mining/rules/board_item.h"
#include "game/mining/rules/mine_level.h"
#include "platform/types/describe.h"

void DescribeMiningRules() {
    using namespace Game::MergeMiner;
    ResourceManager::Describe();
    LocationInfo::Describe();
    BoardItemModel::Describe();
    Class<MineLevel> level("Game.MergeGames.MergeMiner.MineLevel");
    level.constructor<int>();
    level.property("LocationIndex", &MineLevel::LocationIndex);
}
