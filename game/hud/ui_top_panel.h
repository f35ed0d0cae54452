// The panel at the top of a screen: the player's level and counters (counters.h), the way to the settings. Each screen
// has its own; what flies to a counter finds the one that is shown.
//
// The bar lies below the windows, but comes above those that sell something, so that the player sees what there is to
// spend. Of the windows that it tracks at most one is open: who opens the next one closes the first.
#pragma once
#include "game/hud/currency_counter.h"

namespace DeduzUrazod {
class WindowAbstract;
}

namespace Game::UI {

class UiTopPanel final : public Component {
  public:
    // While something flies to it, it is to be seen over any window, but not to be pressed.
    void SetInFlight(bool isInFlight);
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void OnWindowOpened(Ref<DeduzUrazod::WindowAbstract> window);
    void Follow();

    std::vector<std::string> trackedWindows_, windowsBelow_;
    std::vector<std::string> wholeWindows_;  // their own upper edge lies where the bar is
    Ref<Object> flightGround_;               // hides it while something flies
    bool isInFlight_ = false;
};

}  // namespace Game::UI
