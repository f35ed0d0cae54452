// The items in the panel of a search: list entries with picture and name of an object, tools, and found objects.
#pragma once
#include "engine/hidden_objects/abstract_ho_location.h"
#include "engine/hidden_objects/inventory_item.h"
#include "engine/hidden_objects/task_panel.h"
#include "platform/ui/image.h"
#include "platform/ui/pointers.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {

class SearchTask final : public PanelItemAbstract, public ITask {
  public:
    // How long a found object flies to its entry, which is marked afterwards.
    static float FlightSeconds();

    void Show(const std::string& sprite, const std::string& name, int left);  // `left`: 0 for a single object
    Object& Place() const { return icon_->Host(); }
    void SetMarked(Action<> done) override { Mark(std::move(done)).RunDetached(); }
    void ResetToDefault() override;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    Task<> Mark(Action<> done);

    Ref<Image> place_, icon_;
    Ref<Text> caption_, left_;
    Ref<Object> tick_, count_;
    Animations movements_{*this};
    Color shadow_;  // colour of the object until it is found
    std::string emptySprite_;
    int generation_ = 0;  // incremented for each object that the entry shows
};

// A cell that shows an item of the inventory, which can be tapped, or dragged from there into the scene. The events
// pass the finger's position in canvas coordinates.
class PanelInventoryItem final : public PanelItemAbstract, public PointerClickHandler, public DragHandler {
  public:
    Event<Vector2> OnClickEvent, OnBeginDragEvent, OnDragEvent, OnEndDragEvent;

    void SetInventoryItem(const std::shared_ptr<InventoryItem>& item);      // null hides the cell
    void EnablePreview(bool isShown) { icon_->Host().SetActive(isShown); }  // hidden while the item is being dragged
    bool IsPreviewed() const { return icon_->Host().IsActive(); }
    void OnPointerClick(PointerEvent& event) override { OnClickEvent.Raise(event.WorldPosition()); }
    void OnDragBegin(PointerEvent& event) override { OnBeginDragEvent.Raise(event.WorldPosition()); }
    void OnDrag(PointerEvent& event) override { OnDragEvent.Raise(event.WorldPosition()); }
    void OnDragEnd(PointerEvent& event) override { OnEndDragEvent.Raise(event.WorldPosition()); }
    static void Describe();

  private:
    Ref<Image> icon_;
};

// A picture that pops up.
class PanelImage final : public PanelItemAbstract {
  public:
    void Show(const std::string& sprite);
    static void Describe();

  private:
    Ref<Image> icon_;
    Animations movements_{*this};
};

}  // namespace DeduzUrazod
