/*
 * Binds the functions with which merge_miner_locs.lua builds locations, and keeps the finished
 * ones. The constructor loads the script and then defines the functions in three groups: emitter
 * cycles, properties with their barriers, and locations with fog, walls and merge actions.
 * GetLocation() calls the script, which creates a LocationInfo through these functions and hands
 * it back; a second script call supplies its map. Script and C++ share the objects by pointer, so
 * a part may be attached first and filled afterwards. Items are checked against the
 * ResourceManager as they are added.
 */
#include "game/mining/rules/locations_reader.h"

#include "engine/logging/logger.h"
#include "game/mining/rules/script_functions.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::MergeMiner {
namespace {

const VortaLog log = LogManager::GetLogger("LocationsReader");
using Text = const std::string&;

// Relies on emplace() leaving an existing entry alone: a second thing under the same key throws,
// and the first one stays in the map.
template <class T>
void AddNew(std::map<std::string, std::shared_ptr<T>>& map, const std::string& key, const std::shared_ptr<T>& thing) {
    if (!map.emplace(key, thing).second) throw std::invalid_argument(fmt::format("'{}' already exists", key));
}

// TryCreate() serves as a check here and its result is dropped, since the list holds keys. Order
// and repetitions are kept: a key that is added twice yields two items.
void AddKnown(std::vector<std::string>& keys, const std::string& key, const ResourceManager& resources) {
    if (BoardItem::TryCreate(key, resources))
        keys.push_back(key);
    else
        log.Error("Unknown item {}", key);
}

// The functions keep a reference to `resources`. LocationsReader declares resources_ before
// script_, so the script, and the functions with it, is destroyed first.
void DefineCycleFunctions(LuaScriptHelper& script, const ResourceManager& resources) {
    Define(script, "_create_emitter_cycles", [] { return std::make_shared<EmitterCycles>(); });
    Define(script, "_create_emitter_cycle", [](int number) { return std::make_shared<EmitterCycle>(number); });
    Define(script, "_emitter_cycle_add_unlock_cost", [](EmitterCycle* cycle, Text key, int value) {
        // A cycle is made free by adding no cost, not by a cost of 0, which is refused here.
        if (value < 1) return log.Error("AddUnlockCost. Incorrect value {}={}", key, value);
        if (CurrencyByName(key) != CurrencyType::EventEnergy) {
            return log.Error("AddUnlockCost. {} is not supported", key);
        }
        cycle->UnlockCost.push_back({CurrencyType::EventEnergy, value});
    });
    Define(script, "_emitter_cycle_add_unlock_item", [&resources](EmitterCycle* cycle, Text key, int count) {
        if (auto item = BoardItemCount::TryCreate(key, count, resources))
            cycle->UnlockItems.push_back(std::move(*item));
        else
            log.Error("EmitterCycleAddUnlockItem. Unable create item {}={}", key, count);
    });
}

void DefinePropertyFunctions(LuaScriptHelper& script, const ResourceManager& resources) {
    // Returns null if the property can't be created. An empty map word is refused because it
    // stands for a cell without an item; a word that the location already has makes AddNew()
    // throw.
    Define(script, "_create_location_property", [&resources](LocationInfo* location, Text mapKey, Text itemKey) {
        std::shared_ptr<LocationProperty> property;
        if (mapKey.empty() || !BoardItem::TryCreate(itemKey, resources)) {
            log.Error("CreateLocationProperty. Unable create property {} {}", mapKey, itemKey);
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
        // The values fill the struct by position. UnlockTime and UnlockPrice are both int, so
        // swapping these fields in the struct would still compile but exchange time and price.
        property->EndlessEmitter = std::make_shared<EndlessEmitterProperty>(cycles, seconds, price);
    });
    Define(script, "_create_barrier_property", [&resources](Text itemKey) {
        const auto item = BoardItem::TryCreate(itemKey, resources);
        if (!item) log.Error("CreateBarrierProperty. Incorrect key {}", itemKey);
        return item ? std::make_shared<BarrierProperty>(*item) : nullptr;
    });
    using Barrier = std::optional<std::shared_ptr<BarrierProperty>>;  // none if it couldn't be created
    Define(script, "_add_item_at_end_to_barrier", [&resources](const Barrier& barrier, Text itemKey) {
        // Does nothing without a barrier, so a script can carry on after _create_barrier_property
        // has refused an item.
        if (barrier) AddKnown((*barrier)->ItemsAtEnd, itemKey, resources);
    });
    // A missing barrier is stored as null, which leaves the property without one.
    Define(script, "_set_barrier_property",
           [](LocationProperty* property, const Barrier& barrier) { property->Barrier = barrier.value_or(nullptr); });
}

void DefineLocationFunctions(LuaScriptHelper& script, const ResourceManager& resources) {
    Define(script, "_create_location_info", [](int number, int width, int height, int skin) {
        // Filled by position as well: Index, Size, SkinIndex. Map stays empty until GetLocation()
        // sets it.
        return std::make_shared<LocationInfo>(number, Point(width, height), skin);
    });
    Define(script, "_add_location_blocker",
           [](LocationInfo* location, int id, Text key, int x, int y, int width, int height, int pointsAtEnd) {
        auto fog = std::make_shared<LocationBlocker>(id, key, Point(x, y), Point(width, height), pointsAtEnd);
        // The list and the script hold the same object, so items that _add_blocker_unlock_item
        // adds later show up in the location too.
        location->Blockers.push_back(fog);
        return fog;
    });
    Define(script, "_add_blocker_unlock_item", [&resources](LocationBlocker* fog, Text key, int count) {
        if (auto item = BoardItemCount::TryCreate(key, count, resources)) fog->UnlockItems.push_back(std::move(*item));
    });
    Define(script, "_add_location_wall", [](LocationInfo* location, Text key, int x, int y, int width, int height) {
        location->Walls.push_back({key, {x, y}, {width, height}});
    });
    // For an unknown item the action is still returned but belongs to no location, so the script
    // can go on adding items to it without effect.
    Define(script, "_add_location_merge_action", [&resources](LocationInfo* location, Text producedKey) {
        auto action = std::make_shared<LocationMergeAction>();
        if (BoardItem::TryCreate(producedKey, resources))
            AddNew(location->MergeActions, producedKey, action);
        else
            log.Error("Merge action for unknown item {}", producedKey);
        return action;
    });
    Define(script, "_add_item_to_location_merge_action",
           [&resources](LocationMergeAction* action, Text itemKey) { AddKnown(action->Items, itemKey, resources); });
}

}  // namespace

LocationsReader::LocationsReader(std::shared_ptr<const ResourceManager> resources) : resources_(std::move(resources)) {
    // Without the script no functions are defined, and the reader stays empty.
    if (!script_.LoadScript(fmt::format("{}merge_miner_locs.lua", ScriptsFolder), NonOwning(*this))) return;
    DefineCycleFunctions(script_, *resources_);
    DefinePropertyFunctions(script_, *resources_);
    DefineLocationFunctions(script_, *resources_);
}

// Later calls with the same index return the same object, without running the script.
std::shared_ptr<LocationInfo> LocationsReader::GetLocation(int index) {
    if (const auto found = locations_.find(index); found != locations_.end()) return found->second;
    std::shared_ptr<LocationInfo> location;
    if (!script_.CallFunction("extern_GetLocation", Into(location), index) || !location) return nullptr;
    // Without the cache, this neither takes a map kept in maps_ nor leaves one there.
    location->Map = GetLocationMap(index, false);
    return locations_[index] = location;
}

// `useCache` governs both reading and writing of maps_: without it, the script is asked each time
// and a kept map stays as it is.
std::vector<std::string> LocationsReader::GetLocationMap(int index, bool useCache) {
    if (const auto found = maps_.find(index); useCache && found != maps_.end()) return found->second;
    std::vector<std::string> map;
    if (!script_.CallFunction("extern_GetLocationMap", index, map)) return {};
    // An empty map isn't kept, so the next call asks the script again.
    if (useCache && !map.empty()) maps_[index] = map;
    return map;
}

void LocationsReader::Describe() {
    Class<LocationsReader> c("Game.MergeGames.MergeMiner.LocationsReader");
    // The plus sign turns the lambda into a plain function pointer. The result goes into the
    // reference parameter, and the returned bool tells whether there is one.
    c.method("TryGetLocation", +[](LocationsReader& reader, int index, std::shared_ptr<LocationInfo>& location) {
        location = reader.GetLocation(index);
        return location != nullptr;
    });
    c.method("TryGetLocationMap",
             +[](LocationsReader& reader, int index, std::optional<std::vector<std::string>>& map, bool useCache) {
        map = OrNothing(reader.GetLocationMap(index, useCache));
        return map.has_value();
    });
    c.method("RemoveAllMapsCache", &LocationsReader::RemoveAllMapsCache);
}

}  // namespace Game::MergeMiner
