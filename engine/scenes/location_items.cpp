/*
 * Connects the scene to its items collection: receives touches, applies stored flags and changes
 * the drawing order. A touch passes a focus check, then goes to OnClick, OnDragBegin or OnDragEnd,
 * and from there to the script or to the item on the cursor. LoadItemsState changes only items
 * that have a stored value, so OnResetState sets defaults before calling it.
 */
#include "engine/database/data_access.h"
#include "engine/scenes/chapters.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/location_scene.h"

namespace DeduzUrazod {

SceneItemsCollection* LocationScene::Items() const { return Host().Get<SceneItemsCollection>(); }

void LocationScene::InitializeItems() {
    // Comes before the test for a collection, so a scene without items still handles its cursor.
    InitializeCursor();
    SceneItemsCollection* items = Items();
    if (!items) return;
    // Focus is tested at each event, not at subscription, and the call through the member pointer
    // still reaches an override in a derived scene.
    const auto whileInFocus = [this](void (LocationScene::*handler)(Ref<SceneItemAbstract>)) {
        return [this, handler](Ref<SceneItemAbstract> item) {
            if (InFocus()) (this->*handler)(item);
        };
    };
    items->onClickEvent.Add(*this, whileInFocus(&LocationScene::OnClick));
    items->onDragBeginEvent.Add(*this, whileInFocus(&LocationScene::OnDragBegin));
    items->onDragEndEvent.Add(*this, whileInFocus(&LocationScene::OnDragEnd));
    LoadItemsState();
}

// --- Touches

void LocationScene::OnClick(Ref<SceneItemAbstract> item) {
    // A true answer also suppresses the click effect. The cursor is read after this call, so an
    // item the script has just taken or dropped counts.
    if (bool isDone = false; script_.CallFunction("extern_OnClick", Into(isDone), item) && isDone) return;
    if (ItemOnCursor())
        OnClickWithItemOnCursor();
    else if (item)
        OnClickItem(item);
    PlayClickEffect();
}

void LocationScene::OnClickItem(Ref<SceneItemAbstract> item) { script_.CallFunction("extern_OnClickItem", item); }
void LocationScene::OnDragBegin(Ref<SceneItemAbstract> item) { script_.CallFunction("extern_OnDragBegin", item); }
void LocationScene::OnDragEnd(Ref<SceneItemAbstract> item) {
    // The script may drop the item itself; the next call then finds an empty cursor and does
    // nothing.
    script_.CallFunction("extern_OnDragEnd", item);
    OnActionWithItemOnCursorWithUI();
}

// --- Stored state

void LocationScene::LoadItemsState() {
    // Row i pairs names[i] with flags[i]. Only the exact text "True" gives true, so "true" or "1"
    // gives false; names without an item are skipped. Items() isn't tested for null here, so
    // callers must do that, as InitializeItems and OnResetState do.
    const auto load = [this](const char* kind, void (SceneItemAbstract::*set)(bool)) {
        const ColumnTable values = DataAccess::SceneValuesGetByExt(CurChapterName(), SceneName(), kind);
        const auto& names = values.at("name");
        const auto& flags = values.at("value");
        for (size_t i = 0; i < names.size(); ++i) {
            const Ref<SceneItemAbstract> item = Items()->TryGet(names[i].To<std::string>());
            if (item) (item.Get()->*set)(flags[i].To<std::string>() == "True");
        }
    };
    load("item_vis", &SceneItemAbstract::SetShown);
    load("item_dis", &SceneItemAbstract::SetDisabled);
}

void LocationScene::OnResetState() {
    if (!Items()) return;
    for (const Ref<SceneItemAbstract>& item : Items()->Objects()) {
        // Items without a stored value end up shown and enabled; LoadItemsState then overrides the
        // others, so it must come last.
        item->ResetToDefault();
        item->SetShown(true);
        item->SetDisabled(false);
    }
    LoadItemsState();
}

// --- Sorting order

void LocationScene::SetItemTopOrder(SceneItemAbstract& item) {
    const int top = SortingOrderProvider::GetTopOrder(SceneName());
    // With a top order of 7, an item at 3 moves to 8, while an item at 7 stays, so repeated calls
    // for the front item don't push the number up.
    if (item.Sorting().OrderInLayer() != top) item.Sorting().SetOrderInLayer(top + 1);
}
void LocationScene::BringItemToFront(SceneItemAbstract& item, const std::string& layerName) {
    SortingOrderProvider& sorting = item.Sorting();
    // An item that is in front already keeps its layer.
    if (sorting.SortingLayer() == sorting.DefaultSortingLayer()) sorting.SetSortingLayer(LayerOf(layerName));
}
// Needed between two moves to different front layers: an item brought to "UI" ignores a later
// "OverUI" until it is back on its default layer.
void LocationScene::BringItemToDefault(SceneItemAbstract& item) { item.Sorting().SetDefaultSortingLayer(); }

}  // namespace DeduzUrazod
