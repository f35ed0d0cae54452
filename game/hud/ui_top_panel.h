// The panel at the top of a screen: the player's level, counters (counters.h) and the settings button. Each screen has
// its own; rewards fly to the visible one, which ITopPanel returns (top_panel.h).
//
// The panel lies below the windows, but above those that sell something, so that the player sees what they can spend.
// Only one of the tracked windows is open at a time: opening another one closes it. Meanwhile, what scripts have set
// doesn't count: the player always sees the panel, in the order that belongs to the window.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/hud/currency_counter.h"

namespace DeduzUrazod {
class WindowAbstract;
}

namespace Game::UI {

class UiTopPanel final : public Component {
  public:
    // While something flies to it, the panel is visible above all windows, but can't be pressed.
    void SetInFlight(bool isInFlight);
    bool IsTopMost() const;  // above the windows
    void SetTopMost(bool isTopMost);
    void SetHidden(bool isHidden);
    void SetTickets(int tickets);
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override;

  private:
    void OnWindowOpened(Ref<WindowAbstract> window);
    void Follow();
    CurrencyCounter* Counter(CurrencyType currency) const;  // null if this panel has none
    void SetVisible(CurrencyType currency, bool isVisible) const;
    Component* EventButton(std::string_view name, std::string_view className) const;

    std::vector<std::string> trackedWindows_, windowsBelow_;
    std::vector<std::string> wholeWindows_;  // windows whose upper edge lies where the panel is
    Ref<Object> flightGround_;               // covers that edge while something is flying
    Ref<Object> ticketsPanel_;               // null on screens without tickets
    Ref<Text> ticketsText_;
    bool isInFlight_ = false, isTopMost_ = false, isHidden_ = false;
};

}  // namespace Game::UI
