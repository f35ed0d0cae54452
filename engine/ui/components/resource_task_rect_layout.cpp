/*
 * Decides which elements of a scrolling list need their resources, by comparing their rectangles
 * with the viewport and a margin around it. The update in each late frame ends early until the
 * container has moved far enough; then visible elements go to the processor for loading and, with
 * LoadUnload, the others for unloading. Initialize must come first, because it supplies the
 * processor. It ends with Restart, which empties the list, so elements are added after either
 * call.
 */
#include "engine/ui/components/resource_task_rect_layout.h"

#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

void ResourceTaskRectLayout::Initialize(RectLayoutScroll scroll, RectLayoutStrategy strategy,
                                        std::shared_ptr<ResourceTaskProcessor> processor,
                                        float distanceToRecalcVisibility, float distanceMarginForLoad) {
    scroll_ = scroll;
    strategy_ = strategy;
    processor_ = std::move(processor);
    distance_ = distanceToRecalcVisibility;
    margin_ = distanceMarginForLoad;
    Restart(true);
}

void ResourceTaskRectLayout::Restart(bool usePreload) {
    elements_.clear();
    preloads_ = usePreload;
    Enabled = true;
    // The infinite last position makes the next distance infinite too, so the next update gets
    // past the threshold even if the list hasn't moved.
    RecalcVisibility();
}

void ResourceTaskRectLayout::UpdateVisibility() {
    if (!Enabled) return;
    const bool isHorizontal = scroll_ == RectLayoutScroll::Horizontal;
    const Vector2 at = container_->LocalPosition();
    const float position = isHorizontal ? at.x : at.y;
    // The last position changes only when visibility is computed, so small moves add up: with a
    // distance of 300, moving from 0 to 299 does nothing, and reaching 300 computes again.
    if (std::abs(position - lastPosition_) < distance_) return;
    lastPosition_ = position;
    const Rect view = visibleRect_->Rectangle();
    const Vector2 margin = isHorizontal ? Vector2(margin_, 0) : Vector2(0, margin_);
    // The margin is added on both sides, along the scroll axis only: a view from 0 to 1000 with a
    // margin of 300 becomes -300 to 1300.
    const Rect area{view.x - margin.x, view.y - margin.y, view.width + 2 * margin.x, view.height + 2 * margin.y};
    std::vector<IResourceTaskRectElement*> visible;
    for (const Ref<IResourceTaskRectElement>& element : elements_) {
        // Leaves out destroyed elements and those without tasks. The loop at the end relies on
        // this when it reads the first task.
        if (!element || element->ResourceTasks().empty()) continue;
        const Rect its = element->RectTransform().RectangleIn(*visibleRect_);
        // Elements that merely touch the edge of the area don't count as visible.
        if (area.XMax() > its.x && area.x < its.XMax() && area.YMax() > its.y && area.y < its.YMax())
            visible.push_back(element.Get());
        else if (strategy_ == RectLayoutStrategy::LoadUnload)
            processor_->UnLoad(element->ResourceTasks());
    }
    // Happens only in the first computation after a Restart that asked for it, and before the
    // loop, so that elements whose first task is done by then aren't told to wait.
    if (std::exchange(preloads_, false)) PreLoad(visible);
    for (IResourceTaskRectElement* element : visible) {
        processor_->Load(element->ResourceTasks());
        if (element->ResourceTasks()[0]->State() != ResourceTaskState::LoadingDone) element->WaitLoading();
    }
}

void ResourceTaskRectLayout::PreLoad(const std::vector<IResourceTaskRectElement*>& elements) {
    ResourceTaskList flagged;
    for (const IResourceTaskRectElement* element : elements)
        std::ranges::copy_if(element->ResourceTasks(), std::back_inserter(flagged), &IResourceTask::PreloadFlag);
    processor_->PreLoad(flagged, true);
}

void ResourceTaskRectLayout::Describe() {
    Class<ResourceTaskRectLayout> c("DeduzUrazod.UI.ResourceTaskRectLayout");
    c.bases<Component>();
    c.parts<&ResourceTaskRectLayout::container_, &ResourceTaskRectLayout::visibleRect_>();
}

}  // namespace DeduzUrazod::UI
