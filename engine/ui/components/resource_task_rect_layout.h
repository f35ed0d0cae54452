// On a scroll view: loads the pictures of the elements that are near the viewport, and unloads those of all others.
//
//     scroll{ "list", ResourceTaskRectLayout{ container = "content", visibleRect = "." } }
//
//     layout_->Initialize(RectLayoutScroll::Vertical, RectLayoutStrategy::LoadUnload, pictures_, 300, 300);
//     for (Row* row : rows_) layout_->Add(row);
#pragma once
#include <limits>
#include <memory>
#include <vector>

#include "engine/resources/resource_task.h"
#include "platform/objects/object.h"

namespace DeduzUrazod::UI {

// Implemented by the elements of the list. The first task stands for the whole element.
struct IResourceTaskRectElement {
    virtual ~IResourceTaskRectElement() = default;
    virtual const Object& RectTransform() const = 0;
    virtual const ResourceTaskList& ResourceTasks() const = 0;
    virtual void WaitLoading() {}  // the element is visible, but its first picture isn't loaded yet
};

enum class RectLayoutScroll { Vertical, Horizontal };
enum class RectLayoutStrategy { LoadUnload, Load };

class ResourceTaskRectLayout final : public Component, public UpdateHandler {
  public:
    // Both distances are in units along the scroll axis: how far the list must move before visibility is computed again,
    // and how far beyond the viewport elements still count as visible.
    void Initialize(RectLayoutScroll scroll, RectLayoutStrategy strategy,
                    std::shared_ptr<ResourceTaskProcessor> processor, float distanceToRecalcVisibility,
                    float distanceMarginForLoad);
    // Removes all elements. With `usePreload`, flagged tasks of those that are visible first are loaded at once.
    void Restart(bool usePreload);
    void RecalcVisibility() { lastPosition_ = std::numeric_limits<float>::infinity(); }  // in this frame
    void Add(Ref<IResourceTaskRectElement> element) { elements_.push_back(element); }
    // Called in each frame; does nothing until the list has moved. Call it when the list is complete, so that its first
    // frame shows the flagged pictures.
    void UpdateVisibility();

    bool Enabled = false;
    static void Describe();

  protected:
    void OnLateUpdate() override { UpdateVisibility(); }

  private:
    void PreLoad(const std::vector<IResourceTaskRectElement*>& elements);

    Ref<Object> container_, visibleRect_;
    std::vector<Ref<IResourceTaskRectElement>> elements_;
    std::shared_ptr<ResourceTaskProcessor> processor_;
    RectLayoutScroll scroll_ = RectLayoutScroll::Vertical;
    RectLayoutStrategy strategy_ = RectLayoutStrategy::LoadUnload;
    float distance_ = 0, margin_ = 0;
    float lastPosition_ = std::numeric_limits<float>::infinity();
    bool preloads_ = false;
};

}  // namespace DeduzUrazod::UI
