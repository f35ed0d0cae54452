// What an emitter of the mine gives, and where an item comes from. Depends on the location, not on the player's
// progress.
#pragma once
#include <vector>

#include "game/mining/rules/location.h"

namespace Game::MergeMiner {

// Returns all items that the emitter can give, sorted by chain and level.
std::vector<BoardItem> GetGenerateItems(const LocationInfo& location, const BoardItem& emitter);
// Returns the emitters on the map that give the item or a lower level of it, then the items whose merge yields one as
// an extra. Each group is sorted by chain and level.
std::vector<BoardItem> GetCreatedByItems(const ResourceManager& resources, const LocationInfo& location,
                                         const BoardItem& item);

}  // namespace Game::MergeMiner
