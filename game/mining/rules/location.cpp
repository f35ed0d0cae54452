/*
 * Offers a location of the mine to scripts: its size, fog, walls, properties, emitters and merge
 * actions. LocationInfo::Describe() first has the helpers register the parts, then registers the
 * location itself. Where a field doesn't suit scripts, a small function converts it on each read,
 * for example a corner and a size into a Rect, or a map into a list. Many of these conversions
 * return new containers, so changing such a list in a script doesn't change the location.
 */
#include "game/mining/rules/location.h"

#include <optional>

#include "game/merge_board/rules/cell_grid.h"
#include "platform/base/math.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::MergeMiner {
namespace {

// The last two numbers are width and height, not the opposite corner: corner (2, 3) and size (4,
// 1) give {2, 3, 4, 1}. The casts are needed because braces don't allow int to narrow to float.
Rect RectOf(Point corner, Point size) {
    return {static_cast<float>(corner.x), static_cast<float>(corner.y), static_cast<float>(size.x),
            static_cast<float>(size.y)};
}

// Copies the list but not the cycles in it. A script may add to or remove from its copy without
// effect on the emitter, while a change to a cycle is seen by both. `cycles` must not be null.
std::vector<std::shared_ptr<EmitterCycle>> CopyOf(const std::shared_ptr<const EmitterCycles>& cycles) {
    return *cycles;
}

void DescribeEmitters() {
    Class<EmitterCycle> cycle("Game.MergeGames.MergeMiner.EmitterCycle");
    cycle.property("Number", &EmitterCycle::Number);
    // Lets a script ask for a price without fetching the list of costs.
    cycle.property("HasCostCurrency", +[](const EmitterCycle& cycle) { return !cycle.UnlockCost.empty(); });
    cycle.property("UnlockCost", +[](const EmitterCycle& cycle) { return OrNothing(Shared(cycle.UnlockCost)); });
    cycle.property("HasUnlockItems", +[](const EmitterCycle& cycle) { return !cycle.UnlockItems.empty(); });
    cycle.property("UnlockItemsCount", &EmitterCycle::UnlockItemsCount);
    cycle.property("UnlockItems", +[](EmitterCycle& cycle) { return Shared(cycle.UnlockItems); });
    Class<EmitterCycles> cycles("Game.MergeGames.MergeMiner.EmitterCycles");
    // Stores the script's own object and not a copy, so what the script changes in the cycle
    // afterwards still counts.
    cycles.method("Add", +[](EmitterCycles& list, const std::shared_ptr<EmitterCycle>& next) { list.push_back(next); });
    cycles.property("Count", +[](EmitterCycles& list) { return static_cast<int>(list.size()); });
    Class<EmitterProperty> emitter("Game.MergeGames.MergeMiner.EmitterProperty");
    emitter.property("PointsAtEnd", &EmitterProperty::PointsAtEnd);
    emitter.property("Cycles", +[](const EmitterProperty& emitter) { return CopyOf(emitter.Cycles); });
    Class<EndlessEmitterProperty> endless("Game.MergeGames.MergeMiner.EndlessEmitterProperty");
    endless.property("Cycles", +[](const EndlessEmitterProperty& emitter) { return CopyOf(emitter.Cycles); });
    endless.property("UnlockTime", &EndlessEmitterProperty::UnlockTime);
    endless.property("UnlockPrice", &EndlessEmitterProperty::UnlockPrice);
}

void DescribeProperties() {
    Class<BarrierProperty> barrier("Game.MergeGames.MergeMiner.BarrierProperty");
    // Each read makes a new BoardItem, so a script that changes it leaves the barrier as it was.
    barrier.property("UnlockItem",
                     +[](const BarrierProperty& barrier) { return std::make_shared<BoardItem>(barrier.UnlockItem); });
    barrier.property("ItemsAtEnd", +[](const BarrierProperty& barrier) { return OrNothing(barrier.ItemsAtEnd); });
    Class<LocationProperty> property("Game.MergeGames.MergeMiner.LocationProperty");
    property.property("MapKey", &LocationProperty::MapKey);
    property.property("ItemKey", &LocationProperty::ItemKey);
    property.property("Emitter", &LocationProperty::Emitter);
    property.property("EndlessEmitter", &LocationProperty::EndlessEmitter);
    property.property("Barrier", &LocationProperty::Barrier);
}

void DescribeFogAndWalls() {
    Class<LocationBlocker> blocker("Game.MergeGames.MergeMiner.LocationBlocker");
    blocker.property("Id", &LocationBlocker::Id);
    blocker.property("Key", &LocationBlocker::Key);
    blocker.property("Rect", +[](const LocationBlocker& fog) { return RectOf(fog.Corner, fog.Size); });
    blocker.property("PointsAtEnd", &LocationBlocker::PointsAtEnd);
    blocker.property("UnlockItems", +[](LocationBlocker& fog) { return Shared(fog.UnlockItems); });
    blocker.method("GetBlockedIndexes", +[](const LocationBlocker& fog, int mapWidth) {
        // Scripts pass only the width of the map. As height, the lower edge of the fog is enough:
        // corner (2, 3) and size (4, 2) on a map 9 wide need a grid of 9 by 5, whose last rows, 3
        // and 4, are those of the fog.
        return MergeGames::CellGrid({mapWidth, fog.Corner.y + fog.Size.y}).CellsIn(fog.Corner, fog.Size);
    });
    blocker.method("GetTopLeftCellIndex", +[](const LocationBlocker& fog, int mapWidth) {
        // Relies on PositionToIndex() needing just the width, as the height is given as 0.
        return MergeGames::CellGrid({mapWidth, 0}).PositionToIndex(fog.Corner);
    });
    Class<LocationWall> wall("Game.MergeGames.MergeMiner.LocationWall");
    wall.property("Key", &LocationWall::Key);
    wall.property("Rect", +[](const LocationWall& wall) { return RectOf(wall.Corner, wall.Size); });
}

}  // namespace

int EmitterCycle::UnlockItemsCount() const {
    int count = 0;
    // Adds up pieces and not entries: two entries with counts of 2 and 3 give 5. Without entries
    // the result is 0.
    for (const BoardItemCount& item : UnlockItems) count += item.Count;
    return count;
}

void LocationInfo::Describe() {
    DescribeEmitters();
    DescribeProperties();
    DescribeFogAndWalls();
    Class<LocationMergeAction> action("Game.MergeGames.MergeMiner.LocationMergeAction");
    // Keys stay in the order in which they are added, and a repeated key is kept twice.
    action.method("Add", +[](LocationMergeAction& action, const std::string& key) { action.Items.push_back(key); });
    action.property("Count", +[](LocationMergeAction& action) { return static_cast<int>(action.Items.size()); });

    Class<LocationInfo> c("Game.MergeGames.MergeMiner.LocationInfo");
    c.property("Index", &LocationInfo::Index);
    c.property("Width", +[](const LocationInfo& place) { return place.Size.x; });
    c.property("Height", +[](const LocationInfo& place) { return place.Size.y; });
    c.property("Blockers", +[](const LocationInfo& place) {
        std::vector<std::shared_ptr<LocationBlocker>> blockers;
        for (const auto& fog : place.Blockers) blockers.push_back(ForScripts(fog));
        return blockers;
    });
    c.property("SkinIndex", &LocationInfo::SkinIndex);
    c.property("Walls", +[](const LocationInfo& place) { return Shared(place.Walls); });
    c.property("Properties", +[](const LocationInfo& place) {
        std::vector<std::shared_ptr<LocationProperty>> properties;
        // The list drops the keys of the map; a script can read them from each property's MapKey.
        for (const auto& [mapKey, property] : place.Properties) properties.push_back(property);
        return properties;
    });
    c.method("TryGetProperty",
             +[](const LocationInfo& place, const std::string& mapKey, std::shared_ptr<LocationProperty>& property) {
        const auto found = place.Properties.find(mapKey);
        // Set on a miss too, so that the script isn't left with the property of an earlier call.
        // An entry that holds null counts as a miss.
        property = found == place.Properties.end() ? nullptr : found->second;
        return property != nullptr;
    });
    c.property("MergeActions", +[](const LocationInfo& place) {
        std::map<std::string, std::vector<std::string>> actions;
        // Reduces each action to a copy of its item keys, so scripts see plain lists of strings
        // under the key of the item produced.
        for (const auto& [producedKey, action] : place.MergeActions) actions[producedKey] = action->Items;
        // A location without merge actions gives nothing, not an empty map, so a script can test
        // the property itself.
        return actions.empty() ? std::nullopt : std::optional(actions);
    });
}

}  // namespace Game::MergeMiner
