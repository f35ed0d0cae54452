#include "game/mining/rules/board_item.h"
#include "game/mining/rules/mine_level.h"
#include "platform/types/describe.h"

using namespace Game;

void DescribeMiningRules() {
    using namespace MergeMiner;
    ResourceManager::Describe();
    LocationInfo::Describe();
    BoardItemModel::Describe();
    Class<MineLevel> level("Game.MergeGames.MergeMiner.MineLevel");
    level.constructor<int>();
    level.property("LocationIndex", &MineLevel::LocationIndex);
    level.property("Resm", +[](const MineLevel& level) {  // scripts don't have const
        return std::const_pointer_cast<ResourceManager>(level.Resources);
    });
    // Scripts call Helper.LocationsReader:TryGetLocation(index), as if the reader were another object.
    level.property("LocationsReader", +[](MineLevel& level) { return &level; });
    level.method("TryGetLocation", +[](const MineLevel& level, int index, std::shared_ptr<LocationInfo>& location) {
        const bool isThis = index == level.LocationIndex;
        location = std::const_pointer_cast<LocationInfo>(isThis ? level.Location
                                                                : LocationInfo::Read(index, *level.Resources));
        return location != nullptr;
    });
}
