#include "game/mining/rules/location.h"

#include "engine/logging/logger.h"
#include "game/merge_board/rules/cell_grid.h"
#include "game/mining/rules/script_functions.h"
#include "platform/base/math.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::MergeMiner {
namespace {

const DeduzUrazod::VortaLog log = DeduzUrazod::LogManager::GetLogger("LocationsReader");
using Text = const std::string&;

template <class T>
void AddNew(std::map<std::string, std::shared_ptr<T>>& map, const std::string& key, const std::shared_ptr<T>& thing) {
    if (!map.emplace(key, thing).second) throw std::invalid_argument(fmt::format("'{}' already exists", key));
}

void AddKnown(std::vector<std::string>& keys, const std::string& key, const ResourceManager& resources) {
    if (BoardItem::TryCreate(key, resources))
        keys.push_back(key);
    else
        log.ErrorFormat("Unknown item {}", key);
}

void DefineCycleFunctions(DeduzUrazod::LuaScriptHelper& script, const ResourceManager& resources) {
    Define(script, "_create_emitter_cycles", [] { return std::make_shared<EmitterCycles>(); });
    Define(script, "_create_emitter_cycle", [](int number) { return std::make_shared<EmitterCycle>(number); });
    Define(script, "_emitter_cycle_add_unlock_cost", [](EmitterCycle* cycle, Text key, int value) {
        if (value < 1) return log.ErrorFormat("AddUnlockCost. Incorrect value {}={}", key, value);
        if (CurrencyByName(key) != CurrencyType::EventEnergy) {
            return log.ErrorFormat("AddUnlockCost. {} is not supported", key);
        }
        if (!cycle->UnlockCost) cycle->UnlockCost = {CurrencyType::EventEnergy, value};
    });
    Define(script, "_emitter_cycle_add_unlock_item", [&resources](EmitterCycle* cycle, Text key, int count) {
        if (auto item = BoardItemCount::TryCreate(key, count, resources))
            cycle->UnlockItems.push_back(std::move(*item));
        else
            log.ErrorFormat("EmitterCycleAddUnlockItem. Unable create item {}={}", key, count);
    });
}

void DefinePropertyFunctions(DeduzUrazod::LuaScriptHelper& script, const ResourceManager& resources) {
    Define(script, "_create_location_property", [&resources](LocationInfo* location, Text mapKey, Text itemKey) {
        std::shared_ptr<LocationProperty> property;
        if (mapKey.empty() || !BoardItem::TryCreate(itemKey, resources)) {
            log.ErrorFormat("CreateLocationProperty. Unable create property {} {}", mapKey, itemKey);
        } else {
            property = std::make_shared<LocationProperty>(mapKey, itemKey);
            AddNew(location->Properties, mapKey, property);
        }
        return property;
    });
    using Cycles = const std::shared_ptr<EmitterCycles>&;
    Define(script, "_set_emitter_property", [](LocationProperty* property, int pointsAtEnd, Cycles cycles) {
        property->Emitter = std::make_shared<EmitterProperty>(pointsAtEnd, cycles);
    });
    Define(script, "_set_endless_emitter_property",
           [](LocationProperty* property, Cycles cycles, int seconds, int price) {
        property->EndlessEmitter = std::make_shared<EndlessEmitterProperty>(cycles, seconds, price);
    });
    Define(script, "_create_barrier_property", [&resources](Text itemKey) {
        const auto item = BoardItem::TryCreate(itemKey, resources);
        if (!item) log.ErrorFormat("CreateBarrierProperty. Incorrect key {}", itemKey);
        return item ? std::make_shared<BarrierProperty>(*item) : nullptr;
    });
    using Barrier = std::optional<std::shared_ptr<BarrierProperty>>;  // none if it couldn't be created
    Define(script, "_add_item_at_end_to_barrier", [&resources](const Barrier& barrier, Text itemKey) {
        if (barrier) AddKnown((*barrier)->ItemsAtEnd, itemKey, resources);
    });
    Define(script, "_set_barrier_property",
           [](LocationProperty* property, const Barrier& barrier) { property->Barrier = barrier.value_or(nullptr); });
}

void DefineLocationFunctions(DeduzUrazod::LuaScriptHelper& script, int index, const ResourceManager& resources) {
    Define(script, "_create_location_info", [](int number, int width, int height, int skin) {
        return std::make_shared<LocationInfo>(number, Point(width, height), skin);
    });
    Define(script, "_add_location_blocker",
           [](LocationInfo* location, int id, Text key, int x, int y, int width, int height, int pointsAtEnd) {
        auto fog = std::make_shared<LocationBlocker>(id, key, Point(x, y), Point(width, height), pointsAtEnd);
        location->Blockers.push_back(fog);
        return fog;
    });
    Define(script, "_add_blocker_unlock_item", [&resources, index](LocationBlocker* fog, Text key, int count) {
        if (auto item = BoardItemCount::TryCreate(key, count, resources))
            fog->UnlockItems.push_back(std::move(*item));
        else  // an error, since the blocker now requires less
            log.ErrorFormat("Fog {} of place {} requires an invalid item or count: {}={}", fog->Key, index, key, count);
    });
    Define(script, "_add_location_wall", [](LocationInfo* location, Text key, int x, int y, int width, int height) {
        location->Walls.push_back({key, {x, y}, {width, height}});
    });
    Define(script, "_add_location_merge_action", [&resources](LocationInfo* location, Text producedKey) {
        auto action = std::make_shared<LocationMergeAction>();
        if (BoardItem::TryCreate(producedKey, resources))
            AddNew(location->MergeActions, producedKey, action);
        else
            log.ErrorFormat("Merge action for unknown item {}", producedKey);
        return action;
    });
    Define(script, "_add_item_to_location_merge_action",
           [&resources](LocationMergeAction* action, Text itemKey) { AddKnown(action->Items, itemKey, resources); });
}

}  // namespace

int EmitterCycle::UnlockItemsCount() const {
    int count = 0;
    for (const BoardItemCount& item : UnlockItems) count += item.Count;
    return count;
}

std::shared_ptr<const LocationInfo> LocationInfo::Read(int index, const ResourceManager& resources) {
    DeduzUrazod::LuaScriptHelper script(fmt::format("{}merge_miner_locs.lua", ScriptsFolder));
    if (!script.LuaObject) return nullptr;
    DefineCycleFunctions(script, resources);
    DefinePropertyFunctions(script, resources);
    DefineLocationFunctions(script, index, resources);
    std::shared_ptr<LocationInfo> location;
    if (!script.CallFunction("extern_GetLocation", DeduzUrazod::Into(location), index) || !location) return nullptr;
    if (!script.CallFunction("extern_GetLocationMap", index, location->Map)) return nullptr;
    const int cells = location->Size.x * location->Size.y;
    if (cells > 0 && std::ssize(location->Map) == cells) return location;
    log.ErrorFormat("ApplyMap. Incorrect cells count of place {}: {} for {} cells", index, location->Map.size(), cells);
    return nullptr;
}

void LocationInfo::Describe() {
    Class<EmitterCycle> cycle("Game.MergeGames.MergeMiner.EmitterCycle");
    cycle.property("Number", &EmitterCycle::Number);
    cycle.property("HasCostCurrency", +[](const EmitterCycle& cycle) { return cycle.UnlockCost.has_value(); });
    cycle.property("UnlockCost", +[](const EmitterCycle& cycle) {
        return cycle.UnlockCost ? std::optional(Shared<CurrencyValue>({*cycle.UnlockCost})) : std::nullopt;
    });
    cycle.property("HasUnlockItems", +[](const EmitterCycle& cycle) { return !cycle.UnlockItems.empty(); });
    cycle.property("UnlockItemsCount", &EmitterCycle::UnlockItemsCount);
    cycle.property("UnlockItems", +[](EmitterCycle& cycle) { return Shared(cycle.UnlockItems); });
    Class<EmitterCycles> cycles("Game.MergeGames.MergeMiner.EmitterCycles");
    cycles.method("Add", +[](EmitterCycles& list, const std::shared_ptr<EmitterCycle>& next) { list.push_back(next); });
    cycles.property("Count", +[](EmitterCycles& list) { return static_cast<int>(list.size()); });
    Class<LocationProperty> property("Game.MergeGames.MergeMiner.LocationProperty");
    property.property("MapKey", &LocationProperty::MapKey);
    Class<BarrierProperty> barrier("Game.MergeGames.MergeMiner.BarrierProperty");
    Class<LocationMergeAction> action("Game.MergeGames.MergeMiner.LocationMergeAction");
    Class<LocationBlocker> blocker("Game.MergeGames.MergeMiner.LocationBlocker");
    blocker.property("Id", &LocationBlocker::Id);
    blocker.property("Key", &LocationBlocker::Key);
    blocker.property("Rect", +[](const LocationBlocker& fog) {
        return Rect{static_cast<float>(fog.Corner.x), static_cast<float>(fog.Corner.y), static_cast<float>(fog.Size.x),
                    static_cast<float>(fog.Size.y)};
    });
    blocker.property("PointsAtEnd", &LocationBlocker::PointsAtEnd);
    blocker.property("UnlockItems", +[](LocationBlocker& fog) { return Shared(fog.UnlockItems); });
    blocker.method("GetBlockedIndexes", +[](const LocationBlocker& fog, int mapWidth) {
        return MergeGames::CellGrid({mapWidth, fog.Corner.y + fog.Size.y}).CellsIn(fog.Corner, fog.Size);
    });
    blocker.method("GetTopLeftCellIndex", +[](const LocationBlocker& fog, int mapWidth) {
        return MergeGames::CellGrid({mapWidth, 0}).PositionToIndex(fog.Corner);
    });
    Class<LocationInfo> location("Game.MergeGames.MergeMiner.LocationInfo");
    location.property("Index", &LocationInfo::Index);
    location.property("Width", +[](const LocationInfo& place) { return place.Size.x; });
    location.property("Height", +[](const LocationInfo& place) { return place.Size.y; });
    location.property("Blockers", +[](const LocationInfo& place) {  // scripts don't have const
        std::vector<std::shared_ptr<LocationBlocker>> blockers;
        for (const auto& fog : place.Blockers) blockers.push_back(std::const_pointer_cast<LocationBlocker>(fog));
        return blockers;
    });
}

}  // namespace Game::MergeMiner
