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
class TaskTextBase : public PanelItemAbstract, public ITask {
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
class TaskImageBase : public PanelItemAbstract, public ITask {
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

class PanelInventoryItem;

// What the owner of a cell does when the player touches it. The position is in canvas coordinates.
struct PanelInventoryItemEvents {
    using Handler = Action<Ref<PanelInventoryItem>, Vector2>;
    Handler OnClickEvent, OnBeginDragEvent, OnDragEvent, OnEndDragEvent;
};

// A cell that shows an item of the inventory, which can be tapped, or dragged from there into the scene.
class PanelInventoryItem : public PanelItemAbstract, public PointerClickHandler, public DragHandler {
  public:
    using Events = std::shared_ptr<PanelInventoryItemEvents>;

    // Without an item, the cell is hidden.
    virtual void SetInventoryItem(const std::shared_ptr<InventoryItem>& item, Events events = {});
    const std::shared_ptr<InventoryItem>& Item() const { return item_; }
    void EnablePreview(bool isShown) { icon_->SetEnabled(isShown); }  // hidden while the item is being dragged
    void OnPointerClick(PointerEvent& event) override { Notify(&PanelInventoryItemEvents::OnClickEvent, event); }
    void OnDragBegin(PointerEvent& event) override { Notify(&PanelInventoryItemEvents::OnBeginDragEvent, event); }
    void OnDrag(PointerEvent& event) override { Notify(&PanelInventoryItemEvents::OnDragEvent, event); }
    void OnDragEnd(PointerEvent& event) override { Notify(&PanelInventoryItemEvents::OnEndDragEvent, event); }
    void ResetToDefault() { icon_->SetColor(color_); }
    static void Describe();

  protected:
    void OnCreated() override {
        if (icon_) color_ = icon_->GetColor();
    }

  private:
    void Notify(PanelInventoryItemEvents::Handler PanelInventoryItemEvents::* handler, const PointerEvent& event);

    Ref<Image> icon_;
    Color color_;
    std::shared_ptr<InventoryItem> item_;
    Events events_;
};

}  // namespace DeduzUrazod
