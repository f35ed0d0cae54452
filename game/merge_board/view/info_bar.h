// The bar under a board that describes the selected item. It is hidden if none is selected.
#pragma once
#include "platform/base/animations.h"
#include "platform/base/event.h"
#include "platform/ui/canvas.h"

namespace Game::MergeGames {

class InfoBar : public Component {
  public:
    void Hide() { SetVisible(false); }
    Event<> OnFilled;     // the bar shows another item, or none
    Event<bool> OnMoved;  // it has finished appearing or disappearing; true if that was cut short
    static void Describe();

  protected:
    void SetVisible(bool isVisible);  // to be called once the contents are set

  private:
    Task<> Appear();
    Task<> Disappear();

    Ref<Group> group_;  // the part that grows and shrinks: the whole bar or only its contents
    bool visible_ = false;
    Animations animations_{*this};
};

}  // namespace Game::MergeGames
