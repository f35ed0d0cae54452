#include "engine/scenes/items/items_collection.h"

#include <fmt/format.h>

#include "engine/scenes/items/polygons.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

void SceneItemsCollection::OnCreated() {
    std::optional<int> top;  // the highest order in the main layer
    for (SceneItemAbstract* item : Host().GetAllInChildren<SceneItemAbstract>()) {
        if (!item->IsShown()) continue;
        const auto* sorting = item->Host().Get<SortingOrderProvider>();
        const int order = sorting ? sorting->OrderInLayer() : 0;
        if (!sorting || sorting->DefaultSortingLayer() == Layer::Main) top = std::max(top.value_or(order), order);
        if (!byName_.emplace(item->Name(), item).second)
            LogError(fmt::format("SceneItemsCollection: Duplicate item name '{}'", item->Name()), this);
    }
    SortingOrderProvider::InitTopOrder(Host().Root().Name(), top.value_or(0));
    auto* polygons = Host().Get<PolygonsController>();
    if (!polygons) return;
    polygons->onClickEvent.Add(*this, [this](int id) { onClickEvent.Raise(Find(id)); });
    polygons->onDragBeginEvent.Add(*this, [this](int id) { onDragBeginEvent.Raise(Find(id)); });
    polygons->onDragEndEvent.Add(*this, [this](int id) { onDragEndEvent.Raise(Find(id)); });
}

SceneItemsCollection::Item SceneItemsCollection::Find(int id) const {
    for (const auto& [name, item] : byName_) {
        if (item && item->ItemId() == id) return item;
    }
    return {};
}

SceneItemsCollection::Item SceneItemsCollection::GetById(int id) const {
    const Item item = Find(id);
    if (!item) LogError(fmt::format("SceneItemsCollection: There is no object with id {}!", id), this);
    return item;
}

SceneItemsCollection::Item SceneItemsCollection::TryGet(const std::string& name) const {
    const auto found = byName_.find(name);
    return found == byName_.end() ? Item() : found->second;
}

SceneItemsCollection::Item SceneItemsCollection::TryGet(const Value& which) const {
    if (which.Is<std::string>()) return TryGet(which.To<std::string>());
    int id = 0;
    if (which.TryTo(id)) return Find(id);
    auto* item = which.To<ISceneItem*>();
    return item ? &item->Item() : nullptr;
}

SceneItemsCollection::Item SceneItemsCollection::Get(const std::string& name) const {
    const Item item = TryGet(name);
    if (!item) LogError(fmt::format("SceneItemsCollection: There is no object with name {}!", name), this);
    return item;
}

std::vector<SceneItemsCollection::Item> SceneItemsCollection::Objects() const {
    std::vector<Item> all;
    for (const auto& [name, item] : byName_) {
        if (item) all.push_back(item);
    }
    return all;
}

void SceneItemsCollection::Describe() {
    Class<SceneItemsCollection> c("DeduzUrazod.Scene.SceneItems.SceneItemsCollection");
    c.bases<Component>();
    c.property("onClickEvent", &SceneItemsCollection::onClickEvent);
    c.property("onDragBeginEvent", &SceneItemsCollection::onDragBeginEvent);
    c.property("onDragEndEvent", &SceneItemsCollection::onDragEndEvent);
    c.method("Get", &SceneItemsCollection::Get);
    c.method("Get", &SceneItemsCollection::GetById);
    c.method("TryGet", +[](SceneItemsCollection& items, const Value& which, Item& found) {
        found = items.TryGet(which);
        return !!found;
    });
    c.method("Contains", +[](SceneItemsCollection& items, const Value& which) { return !!items.TryGet(which); });
    c.property("Objects", &SceneItemsCollection::Objects);
    c.property("Count", +[](SceneItemsCollection& items) { return static_cast<int>(items.Objects().size()); });
    c.property("PolygonsController",
               +[](SceneItemsCollection& items) { return items.Host().Get<PolygonsController>(); });
}

}  // namespace DeduzUrazod
