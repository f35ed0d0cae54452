// What lies in the panel of a search: places with the picture and the name of what is looked for, tools, finds.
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
    // So long a find is on its way here before it is struck out.
    static float FlightSeconds();

    void Show(const std::string& sprite, const std::string& name, int left);  // 0 for a single thing
    Object& Place() const { return icon_->Host(); }
    void SetMarked(Action<> done) override { Mark(std::move(done)).LetRun(); }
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
    Color shadow_;  // in which a thing is shown until it is found
    std::string emptySprite_;
    int asked_ = 0;  // for how many things it has stood
};

// A place that shows what the player carries, and from which it can be dragged into the scene. Events tell where the
// finger is on the screen.
class PanelInventoryItem final : public PanelItemAbstract, public DragHandler {
  public:
    Event<Vector2> OnBeginDragEvent, OnDragEvent, OnEndDragEvent;

    void SetInventoryItem(const std::shared_ptr<InventoryItem>& item);      // none: the place isn't shown
    void EnablePreview(bool isShown) { icon_->Host().SetActive(isShown); }  // not while it is in the player's hand
    bool IsPreviewed() const { return icon_->Host().IsActive(); }
    void OnDragBegin(PointerEvent& event) override { OnBeginDragEvent.Raise(event.WorldPosition()); }
    void OnDrag(PointerEvent& event) override { OnDragEvent.Raise(event.WorldPosition()); }
    void OnDragEnd(PointerEvent& event) override { OnEndDragEvent.Raise(event.WorldPosition()); }
    static void Describe();

  private:
    Ref<Image> icon_;
};

// A picture that jumps out.
class PanelImage final : public PanelItemAbstract {
  public:
    void Show(const std::string& sprite);
    static void Describe();

  private:
    Ref<Image> icon_;
    Animations movements_{*this};
};

}  // namespace DeduzUrazod
