
/*
 * Puts a scene item on the cursor and takes it off again, keeping what is needed to undo the
 * change. TakeOnCursor saves the item's position and visibility in carried_ and hands the item to
 * the IGameCursor; the SetItemOnCursor overloads then add a drop handler or the affected children
 * to the same record. DropItemFromCursor restores the item from carried_ and empties it, so in
 * between the record and the cursor must refer to the same item. Clicks and finished drags let the
 * Lua script decide whether the item was used. The last part describes the cursor and inventory
 * types to scripts.
 */
#include "engine/scenes/items/game_cursor.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

using InputSystem::InputManager, InputSystem::InputManagerEvent;

// Null both when the scene has no cursor and when the cursor is empty, so a non-null result also
// proves that GameCursor() isn't null. DropItemFromCursor and the click methods rely on that.
LocationScene::Carried LocationScene::ItemOnCursor() const {
    const IGameCursor* cursor = GameCursor();
    return cursor ? cursor->ItemOnCursor() : nullptr;
}

void LocationScene::InitializeCursor() {
    if (IGameCursor* cursor = GameCursor()) {
        // Assigned rather than added, so it replaces an earlier handler of this cursor. Items set
        // this way hide their children.
        cursor->OnSetItemOnCursor = Action<Carried>(*this, [this](const Carried& item) {
            if (InFocus()) SetItemOnCursor(item, true);
        });
    }
    InputManager::Events().ui.click.Add(*this, [this](Vector2 position) {
        if (InFocus()) OnUiClick(position);
    });
}

// --- Taking an item

bool LocationScene::TakeOnCursor(const Carried& item) {
    IGameCursor* cursor = GameCursor();
    if (!cursor) return false;
    const Ref<SceneItemAbstract> shown = item ? item->SceneItem() : nullptr;
    const Carried before = cursor->ItemOnCursor();
    // The scene items are compared, not the inventory items around them: two IInventoryItem
    // objects with one scene item count as the same.
    if (!shown || (before && before->SceneItem() == shown)) {
        LogWarning(this, "Method 'SetItemOnCursor' in scene '{}' called with {} item!", SceneName(),
                   shown ? "the same" : "null");
        return false;
    }
    // Must run before carried_ is overwritten and before SetItem, because
    // RestoreItemFromCursorDefaults takes the position from carried_ and the item from the cursor.
    if (before) {
        RestoreItemFromCursorDefaults();
        before->SceneItem()->SetShown(carried_.wasActive);
    }
    const Ref<InputManager> input = InputManager::Instance();
    // Recorded before the item is shown and raised, otherwise wasActive would always be true. The
    // new record has no children and no drop handler; the SetItemOnCursor overloads fill those in
    // afterwards.
    carried_ = {.position = shown->Position(),
                .wasActive = shown->IsShown(),
                .isByDrag = input && input->CurrentEvent().ContainsEvent(InputManagerEvent::DragBegin)};
    shown->Sorting().SetSortingLayer(Layer::OverUI);
    shown->SetShown(true);
    cursor->SetItem(item);
    return true;
}

void LocationScene::SetItemOnCursor(const Carried& item, const Action<Ref<Object>>& set,
                                    const Action<Ref<Object>>& drop) {
    if (!TakeOnCursor(item)) return;
    if (!set || !drop) return LogError(this, "SetItemOnCursor: 'setHandler' and 'dropHandler' must be defined! ");
    // Stored before `set` runs, so an item dropped from inside `set` still gets its `drop` call.
    carried_.drop = drop;
    set(Ref<Object>(&item->SceneItem()->Host()));
}

// Child items are hidden along with it, or drawn on top together with it.
void LocationScene::SetItemOnCursor(const Carried& item, bool hideChildren) {
    if (!TakeOnCursor(item)) return;
    carried_.areChildrenHidden = hideChildren;
    for (const Object* child : item->SceneItem()->Host().Children()) {
        auto* below = child->Get<SceneItemAbstract>();
        // Only visible children are recorded. With a visible child A and a hidden child B, just A
        // enters carried_.children, so the drop can't reveal B.
        if (!below || !below->IsShown()) continue;
        carried_.children.emplace_back(below);
        if (hideChildren)
            below->SetShown(false);
        else
            below->Sorting().SetSortingLayer(Layer::OverUI);
    }
}

// --- Dropping an item

void LocationScene::RestoreItemFromCursorDefaults() {
    // Needs an item on the cursor and a carried_ that still belongs to it. Visibility is left to
    // the callers, since it depends on how the item leaves the cursor.
    const Ref<SceneItemAbstract> shown = ItemOnCursor()->SceneItem();
    shown->SetPosition(carried_.position);
    shown->Sorting().SetSortingLayer(Layer::Main);
}

void LocationScene::DropItemFromCursor(CursorItemDropTypes how) {
    const Carried item = ItemOnCursor();
    if (!item) {
        LogWarning(this, "Method 'DropItemFromCursor' in scene '{}' called while nothing on cursor!!", SceneName());
        return;
    }
    const Ref<SceneItemAbstract> shown = item->SceneItem();
    // Drop leaves the item where it is now; the other ways move it back to carried_.position.
    if (how == CursorItemDropTypes::Drop) {
        if (InventoryView() && InventoryView()->HasItemSelectedByClick()) shown->SetShown(true);
        shown->Sorting().SetSortingLayer(Layer::Main);
    } else {
        RestoreItemFromCursorDefaults();
    }
    // An item that was hidden when taken is hidden again by DropToOrigin but stays visible with
    // DropToOriginAsActive, which needs no line here because TakeOnCursor has already shown the
    // item.
    if (how == CursorItemDropTypes::DropToOrigin) shown->SetShown(carried_.wasActive);
    if (how == CursorItemDropTypes::DropToOriginAsInactive) shown->SetShown(false);
    // Emptied before the drop handler runs: inside the handler IsItemGotByDrag() is already false,
    // while ItemOnCursor() still returns the item.
    const CarriedBefore before = std::exchange(carried_, {});
    if (before.drop) (*before.drop)(Ref<Object>(&shown->Host()));
    for (const Ref<SceneItemAbstract>& child : before.children) {
        // The references were set when they were stored, but a child may have gone since.
        if (!child) continue;
        if (before.areChildrenHidden)
            child->SetShown(true);
        else
            child->Sorting().SetSortingLayer(Layer::Main);
    }
    // Comes last, because RestoreItemFromCursorDefaults reads the item through the cursor.
    GameCursor()->RemoveItem();
}

// --- Using an item

bool LocationScene::OnClickWithItemOnCursor() {
    bool isUsed = false;
    // The answer counts only if the function ran. Otherwise an item from the inventory is returned
    // there, and one from the scene stays on the cursor. ItemOnCursor() is read after the call,
    // since the script may have dropped the item.
    if (script_.CallFunction("extern_OnClickWithItemOnCursor", Into(isUsed)) && isUsed) return true;
    if (ItemOnCursor() && GameCursor()->HasCursorItemFromInventory() && InventoryView())
        InventoryView()->ReturnToInventoryItemOnCursor(false, false);
    return false;
}

bool LocationScene::OnClickWithItemOnCursorInInventory() {
    bool isUsed = false;
    return script_.CallFunction("extern_OnClickWithItemOnCursorInInventory", Into(isUsed)) && isUsed;
}

void LocationScene::OnActionWithItemOnCursorWithUI() {
    IInventoryView* view = InventoryView();
    // Runs after UI clicks and drag ends alike, so it has to ignore an empty cursor and an item
    // that was selected by click.
    if (!view || view->HasItemSelectedByClick() || !ItemOnCursor()) return;
    // The order matters: the script is asked only while the cursor is over the inventory, and the
    // item is returned only if the script reports it as used.
    if (GameCursor()->HasCursorOver(CursorOverType::Inventory) && OnClickWithItemOnCursorInInventory())
        view->ReturnToInventoryItemOnCursor(false, true);
}

// Dragging an item out of the scene doesn't pan the scene.
void LocationScene::OnSceneDrag(Vector2 pixels) {
    // An item taken by a click leaves panning on. The item is tested besides the flag because the
    // flag is reset by DropItemFromCursor and could outlive an item that left the cursor another
    // way.
    if (!carried_.isByDrag || !ItemOnCursor()) CamFittedScene::OnSceneDrag(pixels);
}

// --- Scripts

static void DescribeInventoryItem() {
    // The properties from Id down are forwarded to the scene item, so they need a non-null
    // SceneItem(). Setting Position or Active on a carried item doesn't change carried_: a drop to
    // the origin still uses the values saved when it was taken.
    Class<IInventoryItem> item("DeduzUrazod.IInventoryItem");
    item.property("Name", &IInventoryItem::Name);
    item.property("IsQuestItem", &IInventoryItem::IsQuestItem);
    item.property("SceneItem", &IInventoryItem::SceneItem);
    item.method("NameEquals",
                +[](const IInventoryItem& i, std::string_view name) { return EqualIgnoringCase(i.Name(), name); });
    // These are the scene item's.
    item.property("Id", +[](const IInventoryItem& i) { return i.SceneItem()->ItemId(); });
    item.property("GameObject", +[](const IInventoryItem& i) -> Object& { return i.SceneItem()->Host(); });
    item.property("HotSpot", +[](const IInventoryItem& i) { return i.SceneItem()->HotSpot(); });
    item.property("Position", +[](const IInventoryItem& i) { return i.SceneItem()->Position(); },
                  +[](const IInventoryItem& i, Vector2 position) { i.SceneItem()->SetPosition(position); });
    item.property("Active", +[](const IInventoryItem& i) { return i.SceneItem()->IsShown(); },
                  +[](const IInventoryItem& i, bool isShown) { i.SceneItem()->SetShown(isShown); });
    item.property("SortingLayer", +[](const IInventoryItem& i) { return i.SceneItem()->Sorting().SortingLayer(); },
                  +[](const IInventoryItem& i, Layer layer) { i.SceneItem()->Sorting().SetSortingLayer(layer); });
}

// The quoted names are the ones scripts use, so changing one breaks the scripts that mention it,
// while renaming the C++ side doesn't.
void DescribeGameCursor() {
    Enumeration<CursorItemDropTypes> drop("DeduzUrazod.CursorItemDropTypes");
    drop.value("Drop", CursorItemDropTypes::Drop);
    drop.value("DropToOrigin", CursorItemDropTypes::DropToOrigin);
    drop.value("DropToOriginAsActive", CursorItemDropTypes::DropToOriginAsActive);
    drop.value("DropToOriginAsInactive", CursorItemDropTypes::DropToOriginAsInactive);

    Enumeration<CursorOverType> over("DeduzUrazod.CursorOverType");
    over.value("Scene", CursorOverType::Scene);
    over.value("UI", CursorOverType::UI);
    over.value("Inventory", CursorOverType::Inventory);

    Class<IGameCursor> cursor("DeduzUrazod.IGameCursor");
    cursor.property("ItemOnCursor", &IGameCursor::ItemOnCursor);
    cursor.property("HasCursorItemFromInventory", &IGameCursor::HasCursorItemFromInventory);
    cursor.method("HasCursorOver", &IGameCursor::HasCursorOver);
    cursor.method("SetItem", &IGameCursor::SetItem);
    cursor.method("RemoveItem", &IGameCursor::RemoveItem);
    Class<IInventoryView> view("DeduzUrazod.IInventoryView");
    view.property("HasItemSelectedByClick", &IInventoryView::HasItemSelectedByClick);
    view.method("ReturnToInventoryItemOnCursor", &IInventoryView::ReturnToInventoryItemOnCursor);
    DescribeInventoryItem();
}

}  // namespace DeduzUrazod
