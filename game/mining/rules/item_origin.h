// What comes out of a thing of the mine, and where a find comes from: by the place, not by what the player has.
#pragma once
#include "game/mining/rules/location.h"

namespace Game::MergeGames::MergeMiner {

// Both by chain and level.
std::vector<BoardItem> GetGenerateItems(const LocationInfo& location, const BoardItem& emitter);
// Heaps on the map that give it or something from which it grows, then finds beside which it jumps out.
std::vector<BoardItem> GetCreatedByItems(const ResourceManager& resources, const LocationInfo& location,
                                         const BoardItem& item);

}  // namespace Game::MergeGames::MergeMiner
