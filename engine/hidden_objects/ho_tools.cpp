// Tools: cells of the panel show them, and the player drags them from there to where they are used.
#include "engine/hidden_objects/ho_location.h"
#include "engine/hidden_objects/inventory.h"
#include "engine/scenes/items/item_found.h"
#include "engine/scenes/items/items_collection.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

constexpr float shareOfCell = 0.8f;  // filled by a tool
constexpr const char* contentOfTools = "inventory";

}  // namespace

// The tool that the player is dragging. It comes from the panel and returns there.
class HoLocation::CarriedTool final : public IGameCursor, public IInventoryView {
  public:
    explicit CarriedTool(HoLocation& location) : location_(location) {}

    Carried ItemOnCursor() const override { return item_; }
    bool HasCursorItemFromInventory() const override { return item_ != nullptr; }
    // Exactly one type applies at a time: Inventory when the pointer is over the panel, otherwise
    // Scene, also when there is no input manager.
    bool HasCursorOver(CursorOverType type) const override {
        const auto input = InputSystem::InputManager::Instance();
        const Object& panel = location_.searchPanel_->Host();
        const bool isOverPanel =
            input && panel.Rectangle().Contains(panel.ToLocal(TheScreen().ToWorld(input->ScreenPosition())));
        return type == (isOverPanel ? CursorOverType::Inventory : CursorOverType::Scene);
    }
    void SetItem(Carried item) override { item_ = std::move(item); }
    void RemoveItem() override { item_ = nullptr; }
    // Tools are picked up by dragging alone; a click on a cell leads to OnClickTool().
    bool HasItemSelectedByClick() const override { return false; }
    // Both flags are ignored, since the way back is the same flight in either case.
    void ReturnToInventoryItemOnCursor(bool, bool) override { location_.ReturnToPanel(); }

  private:
    HoLocation& location_;
    Carried item_;
};

IGameCursor* HoLocation::GameCursor() const { return carriedTool_.get(); }
IInventoryView* HoLocation::InventoryView() const { return carriedTool_.get(); }

// --- The panel

void HoLocation::InitTools() {
    carriedTool_ = std::make_shared<CarriedTool>(*this);
    // The inventory outlasts this scene's setup and may already hold tools. The loop below makes
    // cells for those, and the events keep the cells up to date afterwards.
    if (!Inventory::Instance()) Inventory::Initialize();
    if (!searchPanel_->HasContent(contentOfTools)) return;
    for (const Inventory::Item& tool : Inventory::Instance()->Items()) AddTool(tool->Name());
    Inventory::Events()->OnAddItem.Add(*this, &HoLocation::AddTool);
    Inventory::Events()->OnRemoveItem.Add(*this, &HoLocation::RemoveTool);
}

void HoLocation::AddTool(const std::string& name) {
    const auto cell = searchPanel_->GetContent(contentOfTools)->AddItem<PanelInventoryItem>("tool");
    if (!cell) return;
    cell->SetInventoryItem(Inventory::Instance()->Get(name));
    // The handlers copy the name, because the parameter refers to a string of the caller, and look
    // the tool up again when they run.
    cell->Host().Get<Button>()->OnClick.Add(*this, [this, name] { OnClickTool(name); });
    cell->OnBeginDragEvent.Add(*this, [this, name](Vector2 finger) { BeginCarrying(name, finger); });
    cell->OnDragEvent.Add(*this, &HoLocation::CarryTo);
    cell->OnEndDragEvent.Add(*this, [this](Vector2) { ReleaseTool(); });
    cells_[name] = cell;
}

// The cell is found by name, so the place isn't needed. A tool without a cell has no entry, and
// nothing is removed.
void HoLocation::RemoveTool(const std::string& name, int /*place*/) {
    const auto cell = cells_.extract(name);
    if (cell && cell.mapped()) searchPanel_->GetContent(contentOfTools)->RemoveItem(cell.mapped()->ItemId());
}

// Shows the tool's description, and points at its target.
void HoLocation::OnClickTool(const std::string& name) {
    const Inventory::Item tool = Inventory::Instance()->Get(name);
    if (tool && !tool->Description().empty()) ShowSign(tool->Description());
    std::string target;
    if (!Script().CallCachedFunction("extern_GetPlaceForTool", Into(target), name)) return;
    const Ref<SceneItemAbstract> place = Items()->Get(target);
    // A second effect on the same item would replace the first one's entry in hinted_, so an item
    // that already has one is left alone. This way of pointing doesn't lower hintsLeft_.
    if (place && !IsHinted(place->ItemId())) GoToHints({place});
}

void HoLocation::TakeTool(SceneItemAbstract& tool) {
    tool.SetDisabled(true);
    CancelHintAnimation(tool);
    ShowShadow(tool, false);
    Burst(found_, tool.CenterPosition());
    BringItemToFront(tool);
    PlayItemFoundSound();
    // Add() has to come before the lookup below: its event runs AddTool(), which enters the new
    // cell in cells_, and at() throws if there is none.
    Inventory::Instance()->Add(std::make_shared<InventoryItem>(tool));
    const Ref<PanelInventoryItem> cell = cells_.at(tool.Name());
    // The cell stays empty until the tool arrives, so that it isn't seen twice.
    cell->EnablePreview(false);
    const Action<bool> arrived(*this, [cell, taken = Ref<SceneItemAbstract>(&tool)](bool) {
        taken->SetShown(false);
        if (cell) cell->EnablePreview(true);
    });
    FlyToPanel(tool, cell->Host(), shareOfCell, SearchTask::FlightSeconds(), arrived);
}

// The tool starts from the panel, or from where the player has released it.
void HoLocation::UseTool(const std::string& name, SceneItemAbstract& target, Action<> done) {
    const Inventory::Item tool = Inventory::Instance()->Get(name);
    const Ref<SceneItemAbstract> used = tool ? tool->SceneItem() : nullptr;
    // A tool that isn't in the inventory, or has no item in a scene, ends the call without `done`.
    if (!used) return;
    // A tool on the cursor already lies where the player released it and is only taken off. Any
    // other is first put at its cell, and this must happen before Remove(), whose event makes
    // RemoveTool() take the cell away.
    if (ItemOnCursor() == tool)
        DropItemFromCursor(CursorItemDropTypes::Drop);
    else if (const Ref<PanelInventoryItem> cell = cells_.at(name))
        used->SetCenterPosition(FromScreen(cell->Host().WorldPosition()));
    Inventory::Instance()->Remove(name, false);
    CancelHintAnimation(target);
    used->SetShown(true);
    BringItemToFront(*used);
    // The target's place is copied, so the flight doesn't depend on the target any longer.
    const auto there = [to = target.CenterPosition()] { return to; };
    AnimationHelper::FlyAnim(Movements(), *used, there, 1, SearchTask::FlightSeconds(),
                             Action<bool>(*this, [this, used, done](bool forced) {
        used->SetShown(false);
        // A forced end hides the tool but leaves out the burst and `done`.
        if (forced) return;
        Burst(found_, used->CenterPosition());
        done();
    }));
}

// --- Dragging

void HoLocation::BeginCarrying(const std::string& name, Vector2 finger) {
    const Inventory::Item tool = Inventory::Instance()->Get(name);
    const Ref<PanelInventoryItem> cell = cells_.at(name);
    // Only one tool can be carried at a time. A cell without its preview belongs to a tool that is
    // still on its way there, which can't be picked up yet.
    if (ItemOnCursor() || !InFocus() || !tool || !tool->SceneItem() || !cell->IsPreviewed()) return;
    constexpr float larger = 1.2f;
    // ScreenUnit() makes the tool appear at 1.2 times its own size on the screen, whatever the
    // camera shows.
    tool->SceneItem()->SetScale(Vector2(larger, larger) * ScreenUnit());
    SetItemOnCursor(tool, false);
    cell->EnablePreview(false);
    CarryTo(finger);
}

// Keeps the tool above the finger, where the player can see it.
void HoLocation::CarryTo(Vector2 finger) {
    constexpr Vector2 above{0, 46};
    // The offset is added before the conversion, so the distance to the finger is the same on the
    // screen at any zoom.
    if (ItemOnCursor()) ItemOnCursor()->SceneItem()->SetCenterPosition(FromScreen(finger + above));
}

void HoLocation::ReleaseTool() {
    if (!ItemOnCursor()) return;
    // Out of focus, nothing is tried and the tool goes back. Otherwise a result of false leaves it
    // on the cursor. The call may lead to UseTool(), which takes the tool off, so the cursor is
    // checked again before the return.
    const bool isDone = !InFocus() || OnClickWithItemOnCursor();
    if (isDone && ItemOnCursor()) ReturnToPanel();
}

void HoLocation::ReturnToPanel() {
    const std::string name = ItemOnCursor()->Name();
    const Ref<PanelInventoryItem> cell = cells_.at(name);
    // The tool stays on the cursor during the flight, which makes BeginCarrying() refuse another
    // one until it has arrived. Something else may have dropped it by then, hence the test.
    const Action<bool> arrived(*this, [this, cell](bool) {
        if (ItemOnCursor()) DropItemFromCursor(CursorItemDropTypes::DropToOriginAsInactive);
        if (cell) cell->EnablePreview(true);
    });
    FlyToPanel(*ItemOnCursor()->SceneItem(), cell->Host(), shareOfCell, SearchTask::FlightSeconds() / 2, arrived);
}

// The centre of the tool decides, which CarryTo() keeps above the finger, and not the finger
// itself.
bool HoLocation::IsItemOnCursorOver(const SceneItemAbstract& place) const {
    const auto* polygons = Host().Get<PolygonsController>();
    return ItemOnCursor() &&
           polygons->IsIntersectWithTouch(ItemOnCursor()->SceneItem()->CenterPosition(), place.ItemId());
}

}  // namespace DeduzUrazod
