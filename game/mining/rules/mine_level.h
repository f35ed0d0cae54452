// What the mine's event and its screen share about the current location.
#pragma once
#include <memory>

#include "game/mining/rules/locations_reader.h"

namespace Game::MergeMiner {

struct MineLevel {
    explicit MineLevel(int locationIndex);  // `locationIndex` starts at 0. Reads both scripts

    int LocationIndex;
    std::shared_ptr<const ResourceManager> Resources;
    std::shared_ptr<LocationsReader> Locations;
    std::shared_ptr<const LocationInfo> Location;  // null if there is no such location, or if its map has a wrong size
};

}  // namespace Game::MergeMiner
