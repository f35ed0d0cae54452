// Scrolls the mine's board until given cells are visible. Stops as soon as the player scrolls.
#pragma once
#include "platform/base/animations.h"
#include "platform/ui/scroll_view.h"

namespace Game::MergeMiner {

class BoardScroll {
  public:
    explicit BoardScroll(Component& owner) : owner_(owner), animations_(owner) {}
    // `covered`: height of the view's upper part that lies below other elements.
    void Setup(ScrollView& view, float covered) {
        view_ = &view;
        covered_ = covered;
    }
    ScrollView& View() const { return *view_; }

    float TopIn(const Object& other) const;  // upper edge of the visible area, in the coordinates of `other`
    void JumpTo(const Object& object) { view_->SetPosition({0, PositionOf(object)}); }
    // Puts the object into the middle of the view. `onFinish` receives whether the scroll was cut short.
    void ScrollTo(const Object& object, Action<bool> onFinish = {});
    bool IsScrolling() const { return animations_.IsAny(); }  // by itself
    void Stop() { animations_.CancelAll(); }

  private:
    float PositionOf(const Object& object) const;  // from 0 at the bottom to 1

    Component& owner_;
    Ref<ScrollView> view_;
    float covered_ = 0;
    Animations animations_;
};

}  // namespace Game::MergeMiner
