// One of the mine's six locations, as defined in merge_miner_locs.lua: its map, the items on it and their behaviour,
// and the fog over it. Immutable once read.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/mining/rules/chains.h"

namespace Game::MergeMiner {

// One batch of items from an emitter.
struct EmitterCycle {
    int Number = 0;
    std::vector<CurrencyValue> UnlockCost;    // event energy; the player pays the first entry, or nothing if empty
    std::vector<BoardItemCount> UnlockItems;  // in the order in which they come out

    int UnlockItemsCount() const;
};
// Held by pointer, since a script may fill the list after passing it on.
struct EmitterCycles : std::vector<std::shared_ptr<EmitterCycle>> {};

// An emitter that disappears once it is empty, and then gives the player points.
struct EmitterProperty {
    int PointsAtEnd = 0;
    std::shared_ptr<const EmitterCycles> Cycles;
};

// An emitter that rests once it is empty, then starts over.
struct EndlessEmitterProperty {
    std::shared_ptr<const EmitterCycles> Cycles;
    int UnlockTime = 0;   // seconds
    int UnlockPrice = 0;  // in diamonds, to end the rest at once
};

// A barrier opens for one item and leaves others behind.
struct BarrierProperty {
    BoardItem UnlockItem;
    std::vector<std::string> ItemsAtEnd;
};

// An item on the map with behaviour beyond that of its chain.
struct LocationProperty {
    std::string MapKey, ItemKey;
    std::shared_ptr<EmitterProperty> Emitter;
    std::shared_ptr<EndlessEmitterProperty> EndlessEmitter;
    std::shared_ptr<BarrierProperty> Barrier;
};

// Fog over a rectangle of cells. The player removes it in exchange for the items that it requires.
struct LocationBlocker {
    int Id = 0;       // of its area, for scripts and analytics; several blockers may have the same
    std::string Key;  // unique; under which its removal is stored
    Point Corner, Size;
    int PointsAtEnd = 0;
    std::vector<BoardItemCount> UnlockItems;
};

struct LocationWall {
    std::string Key;  // its kind, as defined in merge_miner_board.lua
    Point Corner, Size;
};

// Extra items that appear when a merge produces a certain item.
struct LocationMergeAction {
    std::vector<std::string> Items;
};

struct LocationInfo {
    int Index = 0;  // as set by the script
    Point Size;
    int SkinIndex = 0;  // selects its pictures
    std::vector<std::shared_ptr<const LocationBlocker>> Blockers;
    std::vector<LocationWall> Walls;
    std::map<std::string, std::shared_ptr<LocationProperty>> Properties;       // by their word in Map
    std::map<std::string, std::shared_ptr<LocationMergeAction>> MergeActions;  // by the key of the merged item
    std::vector<std::string> Map;  // one word per cell: empty, an item key, or a key of Properties

    static void Describe();
};

}  // namespace Game::MergeMiner
