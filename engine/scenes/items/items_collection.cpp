/*
 * Finds the highest sorting order among the shown items of the main layer and passes it on as the
 * initial top order for the root object's name.
 */
#include "engine/scenes/items/items_collection.h"

#include "platform/types/describe.h"

namespace DeduzUrazod {

void SceneItemsCollection::OnCreated() {
    ClickableObjectsCollectionTemplate::OnCreated();
    // Comes after the base class's setup, to use the order collected by then, or 0 if there is
    // none.
    SortingOrderProvider::InitTopOrder(Host().Root().Name(), topOrder_.value_or(0));
}

bool SceneItemsCollection::CustomProcessing(SceneItemAbstract& item) {
    if (!item.IsShown()) return false;
    const auto* sorting = item.Host().Get<SortingOrderProvider>();
    const int order = sorting ? sorting->OrderInLayer() : 0;
    // Items without a provider count with order 0. The first order is taken as it is, so items at
    // -5 and -3 give -3, not 0.
    if (!sorting || sorting->DefaultSortingLayer() == Layer::Main)
        topOrder_ = std::max(topOrder_.value_or(order), order);
    return true;
}

void SceneItemsCollection::Describe() {
    Class<SceneItemsCollection> c("DeduzUrazod.Scene.SceneItems.SceneItemsCollection");
    c.bases<Component>();
    c.property("onClickEvent", &SceneItemsCollection::onClickEvent);
    c.property("onDragBeginEvent", &SceneItemsCollection::onDragBeginEvent);
    c.property("onDragEndEvent", &SceneItemsCollection::onDragEndEvent);
    DescribeMembers(c);
}

}  // namespace DeduzUrazod
