/*
 * Registers the types of the mining rules for scripts by running the Describe() function of each
 * class below.
 */
#include "game/mining/rules/board_item.h"
#include "game/mining/rules/board_repository.h"
#include "game/mining/rules/locations_reader.h"

void DescribeMiningRules() {
    using namespace Game::MergeMiner;
    ResourceManager::Describe();
    LocationInfo::Describe();
    LocationsReader::Describe();
    BoardItemModel::Describe();
    BoardRepository::Describe();
}
