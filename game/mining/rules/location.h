// One of the mine's six places, as merge_miner_locs.lua tells it: its map, what lies there and what it does, the fog over
// it. Only read afterwards.
#pragma once
#include "game/mining/rules/chains.h"

namespace Game::MergeGames::MergeMiner {

// One batch of items out of an emitter.
struct EmitterCycle {
    int Number = 0;
    std::optional<CurrencyValue> UnlockCost;  // none: it costs nothing
    std::vector<BoardItemCount> UnlockItems;  // they come out in this order

    int UnlockItemsCount() const;
};
struct EmitterCycles : std::vector<std::shared_ptr<EmitterCycle>> {};

// Gives until it is empty. Then it is gone, and the player has its keys.
struct EmitterProperty {
    int PointsAtEnd = 0;
    EmitterCycles Cycles;
};

// Rests when it is empty, and begins again.
struct EndlessEmitterProperty {
    EmitterCycles Cycles;
    int UnlockTime = 0;   // seconds
    int UnlockPrice = 0;  // in diamonds, to wake it at once
};

// A door opens for one item, and leaves others behind.
struct BarrierProperty {
    BoardItem UnlockItem;
    std::vector<std::string> ItemsAtEnd;
};

// A thing on the map that does more than its chain tells.
struct LocationProperty {
    std::string MapKey, ItemKey;
    std::shared_ptr<EmitterProperty> Emitter;
    std::shared_ptr<EndlessEmitterProperty> EndlessEmitter;
    std::shared_ptr<BarrierProperty> Barrier;
};

// Fog over a rectangle of cells. It goes for the items that it asks for.
struct LocationBlocker {
    int Id = 0;
    std::string Key;  // how its going is stored
    Point Corner, Size;
    int PointsAtEnd = 0;
    std::vector<BoardItemCount> UnlockItems;
};

struct LocationWall {
    std::string Key;  // which piece
    Point Corner, Size;
};

// What jumps out when a merge makes a certain item.
struct LocationMergeAction {
    std::vector<std::string> Items;
};

struct LocationInfo {
    int Index = 0;  // as the script gave it
    Point Size;
    int SkinIndex = 0;  // its pictures
    std::vector<std::shared_ptr<const LocationBlocker>> Blockers;
    std::vector<LocationWall> Walls;
    std::map<std::string, std::shared_ptr<LocationProperty>> Properties;       // by their word on the map
    std::map<std::string, std::shared_ptr<LocationMergeAction>> MergeActions;  // by the key of what was made
    std::vector<std::string> Map;  // a word for each cell: nothing, an item's key, or a property's

    // Null when there is no such place, with an error line where the script fails or the map has a wrong size.
    static std::shared_ptr<const LocationInfo> Read(int index, const ResourceManager& resources);

    static void Describe();
};

}  // namespace Game::MergeGames::MergeMiner
