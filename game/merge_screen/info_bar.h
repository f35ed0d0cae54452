// The bar under a board that tells of the chosen item, and goes without one. It stands still; what is on it grows and
// shrinks.
#pragma once
#include "platform/base/animations.h"
#include "platform/base/event.h"
#include "platform/ui/canvas.h"

namespace Game::MergeGames {

class InfoBar : public Component {
  public:
    void Hide() { SetVisible(false); }
    Event<> OnFilled;     // with another item, or none
    Event<bool> OnMoved;  // it has come or gone; true: at once, because something else was asked of it
    static void Describe();

  protected:
    void SetVisible(bool isVisible);  // once it is filled

  private:
    Task<> Appear();
    Task<> Disappear();

    Ref<Group> group_;
    bool visible_ = false;
    Animations animations_{*this};
};

}  // namespace Game::MergeGames
