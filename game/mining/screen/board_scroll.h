// Brings cells of the mine into sight. A finger that scrolls goes first.
#pragma once
#include "platform/base/animations.h"
#include "platform/ui/scroll_view.h"

namespace Game::MergeGames::MergeMiner {

class BoardScroll {
  public:
    explicit BoardScroll(Component& owner) : owner_(owner), animations_(owner) {}
    // `covered`: so much of the view lies below other things, at its top.
    void Setup(ScrollView& view, float covered) { view_ = &view, covered_ = covered; }
    ScrollView& View() const { return *view_; }

    bool IsInSight(const Object& place) const;  // as a whole
    float TopIn(const Object& other) const;     // the upper edge of what is in sight, in that one's space
    void JumpTo(const Object& place) { view_->SetPosition({0, PositionOf(place, place)}); }
    void ScrollTo(const Object& place) { ScrollTo(place, place, {}); }
    // To the middle between both. Told whether it was cut short.
    void ScrollTo(const Object& place, const Object& other, Action<bool> onFinish);

  private:
    float PositionOf(const Object& place, const Object& other) const;  // 0 is the bottom

    Component& owner_;
    Ref<ScrollView> view_;
    float covered_ = 0;
    Animations animations_;
};

}  // namespace Game::MergeGames::MergeMiner
