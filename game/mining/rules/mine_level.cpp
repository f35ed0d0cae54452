/*
 * Loads one location and accepts it if its map has exactly one word per cell. The members are
 * initialized in the order of their declaration, which matters because each uses the one before.
 */
#include "game/mining/rules/mine_level.h"

#include "engine/logging/logger.h"

namespace Game::MergeMiner {
namespace {

const VortaLog log = LogManager::GetLogger("MergeMinerBoard");

}  // namespace

MineLevel::MineLevel(int locationIndex)
    : LocationIndex(locationIndex),
      Resources(std::make_shared<ResourceManager>()),
      Locations(std::make_shared<LocationsReader>(Resources)),
      Location(Locations->GetLocation(locationIndex)) {
    if (!Location) return;
    const int cells = Location->Size.x * Location->Size.y;
    // A size of 7 by 9 needs 63 words. A size of 0 is refused although an empty map would match
    // it.
    if (cells > 0 && std::ssize(Location->Map) == cells) return;
    log.Error("ApplyMap. Incorrect cells count of place {}: {} for {} cells", locationIndex, Location->Map.size(),
              cells);
    Location = nullptr;
}

}  // namespace Game::MergeMiner
