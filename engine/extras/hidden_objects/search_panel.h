// The items in the panel of a search: the names or pictures of the objects to find, and cells with carried items.
#pragma once
#include <memory>

#include "engine/effects/tavro_sprite.h"
#include "engine/extras/hidden_objects/abstract_ho_location.h"
#include "engine/extras/hidden_objects/inventory_item.h"
#include "engine/extras/hidden_objects/task_panel.h"
#include "platform/ui/pointers.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {

// The name of an object. It fades when the object was found.
class TaskTextBase final : public PanelItemAbstract, public ITask {
  public:
    void SetMarked(Action<> done) override;
    bool IsMarked() const override { return isMarked_; }
    void ResetToDefault() override;
    static void Describe();

  protected:
    void OnCreated() override { color_ = text_->GetColor(); }

  private:
    Ref<Text> text_;
    Color color_;
    bool isMarked_ = false;
    Animations movements_{*this};
};

// The picture of an object. It shrinks when the object was found.
class TaskImageBase final : public PanelItemAbstract, public ITask {
  public:
    void SetMarked(Action<> done) override;
    bool IsMarked() const override { return isMarked_; }
    void ResetToDefault() override;
    static void Describe();

  protected:
    void OnCreated() override {
        color_ = image_->GetColor();
        scale_ = Host().Scale();
    }

  private:
    Ref<TavroAbstractSprite> image_;
    Color color_;
    Vector2 scale_;
    bool isMarked_ = false;
    Animations movements_{*this};
};

// A cell that shows an item of the inventory, which can be tapped, or dragged from there into the scene. The events
// pass the finger's position in canvas coordinates.
class PanelInventoryItem final : public PanelItemAbstract, public PointerClickHandler, public DragHandler {
  public:
    Event<Vector2> OnClickEvent, OnBeginDragEvent, OnDragEvent, OnEndDragEvent;

    void SetInventoryItem(const std::shared_ptr<InventoryItem>& item);  // null hides the cell
    void EnablePreview(bool isShown) { icon_->SetEnabled(isShown); }    // hidden while the item is being dragged
    void OnPointerClick(PointerEvent& event) override { OnClickEvent.Raise(event.WorldPosition()); }
    void OnDragBegin(PointerEvent& event) override { OnBeginDragEvent.Raise(event.WorldPosition()); }
    void OnDrag(PointerEvent& event) override { OnDragEvent.Raise(event.WorldPosition()); }
    void OnDragEnd(PointerEvent& event) override { OnEndDragEvent.Raise(event.WorldPosition()); }
    void ResetToDefault() { icon_->SetColor(color_); }
    static void Describe();

  protected:
    void OnCreated() override {
        if (icon_) color_ = icon_->GetColor();
    }

  private:
    Ref<Image> icon_;
    Color color_;
};

}  // namespace DeduzUrazod
