/*
 * Works out from a location's data what an emitter can give, and which emitters and merges lead to
 * an item. AddItemsOf() gathers the items of all cycles in a set, which sorts them and drops
 * duplicates. One query runs it for the properties of a single emitter, the other for each word of
 * the map that has a property.
 */
#include "game/mining/rules/item_origin.h"

#include <tuple>

namespace Game::MergeMiner {
namespace {

// The set also uses this order to tell items apart: two with the same type and level count as one,
// whatever their other fields hold.
bool ComesBefore(const BoardItem& a, const BoardItem& b) {
    return std::tie(a.Type, a.Level) < std::tie(b.Type, b.Level);
}
using Items = std::set<BoardItem, decltype(&ComesBefore)>;

// Adds what an emitter on the map gives in all its cycles.
void AddItemsOf(const LocationProperty& property, Items& items) {
    const auto add = [&](const EmitterCycles& cycles) {
        for (const auto& cycle : cycles) items.insert(cycle->UnlockItems.begin(), cycle->UnlockItems.end());
    };
    if (property.Emitter) add(*property.Emitter->Cycles);
    if (property.EndlessEmitter) add(*property.EndlessEmitter->Cycles);
}

}  // namespace

std::vector<BoardItem> GetGenerateItems(const LocationInfo& location, const BoardItem& emitter) {
    Items items(ComesBefore);
    for (const auto& [word, property] : location.Properties) {
        // Several properties may share one item key; their items end up in the same set.
        if (property->ItemKey == emitter.Key) AddItemsOf(*property, items);
    }
    return {items.begin(), items.end()};
}

std::vector<BoardItem> GetCreatedByItems(const ResourceManager& resources, const LocationInfo& location,
                                         const BoardItem& item) {
    const auto leadsToItem = [&](const BoardItem& other) {
        // Lower levels count because they can be merged upwards: for an item of level 4, one of
        // level 2 leads to it and one of level 5 doesn't.
        return other.Type == item.Type && other.Level <= item.Level;
    };
    Items emitters(ComesBefore), mergedItems(ComesBefore);
    for (const std::string& word : location.Map) {
        const auto property = location.Properties.find(word);
        // Words of the map without a property have no emitter to look at.
        if (property == location.Properties.end()) continue;
        Items given(ComesBefore);
        AddItemsOf(*property->second, given);
        if (std::ranges::any_of(given, leadsToItem))
            emitters.insert(*BoardItem::TryCreate(property->second->ItemKey, resources));
    }
    for (const auto& [made, action] : location.MergeActions) {
        for (const std::string& key : action->Items) {
            const auto extra = BoardItem::TryCreate(key, resources);
            // One fitting extra is enough. Further ones insert the same item again, which the set
            // ignores.
            if (extra && leadsToItem(*extra)) mergedItems.insert(*BoardItem::TryCreate(made, resources));
        }
    }
    std::vector<BoardItem> all(emitters.begin(), emitters.end());
    all.insert(all.end(), mergedItems.begin(), mergedItems.end());
    return all;
}

}  // namespace Game::MergeMiner
