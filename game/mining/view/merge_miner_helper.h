// What scripts get as Event.Helper: the services of the mine's current location.
#pragma once

namespace Game::MergeMiner {

struct MergeMinerHelper {
    static void Describe();
};

}  // namespace Game::MergeMiner
