// What the mine's event and its screen share of one place.
#pragma once
#include "game/mining/rules/location.h"

namespace Game::MergeGames::MergeMiner {

struct MineLevel {
    explicit MineLevel(int locationIndex);  // from 0 on. Reads both scripts

    int LocationIndex;
    std::shared_ptr<const ResourceManager> Resources;
    std::shared_ptr<const LocationInfo> Location;  // null when there is no such place

    // Nothing lies on the stored board any more: the next who opens it finds the place as it was in the beginning. Part of
    // the caller's unit of work.
    static void ForgetBoard();
};

}  // namespace Game::MergeGames::MergeMiner
