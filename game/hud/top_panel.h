// The service that gives scripts and screens the bar at the top of the visible screen.
#pragma once
#include "engine/core/container.h"
#include "game/hud/ui_top_panel.h"

namespace Game::UI {

class ITopPanel {
  public:
    virtual ~ITopPanel() = default;
    virtual Ref<UiTopPanel> UI() const = 0;     // null until a screen with a bar has appeared
    virtual void Setup(UiTopPanel& panel) = 0;  // called by each bar when it appears
};

class TopPanel final : public ITopPanel, public IDisposable {
  public:
    Ref<UiTopPanel> UI() const override { return panel_; }
    void Setup(UiTopPanel& panel) override { panel_ = &panel; }
    void Dispose() override { panel_ = nullptr; }

    // Without a bar, these log an error, return false and change nothing.
    bool Visible() const;
    void SetVisible(bool isVisible);
    bool TopMost() const;  // whether it is above the windows
    void SetTopMost(bool isTopMost);
    static void Describe();

  private:
    bool HasPanel() const;

    Ref<UiTopPanel> panel_;
};

}  // namespace Game::UI
