/*
 * Passes requests on to the panel that last called Setup. The getters and setters here ask
 * HasPanel first, so a request before the first Setup or after Dispose logs an error and has no
 * effect.
 */
#include "game/hud/top_panel.h"

#include "engine/logging/logger.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game::UI {
namespace {
const VortaLog log = LogManager::GetLogger("TopPanel");
}

bool TopPanel::HasPanel() const {
    if (!panel_) log.Error("Class is not initialized (see Setup method)");
    return static_cast<bool>(panel_);
}

// Asks for the real state, not for the last SetVisible: it is false if a parent is inactive, and
// stays true after SetVisible(false) while a tracked window keeps the panel shown.
bool TopPanel::Visible() const { return HasPanel() && panel_->Host().IsActiveInHierarchy(); }

void TopPanel::SetVisible(bool isVisible) {
    if (HasPanel()) panel_->SetHidden(!isVisible);
}

bool TopPanel::TopMost() const { return HasPanel() && panel_->IsTopMost(); }

void TopPanel::SetTopMost(bool isTopMost) {
    if (HasPanel()) panel_->SetTopMost(isTopMost);
}

void TopPanel::Describe() {
    Class<ITopPanel> service("Game.UI.ITopPanel");
    service.property("UI", &ITopPanel::UI);
    service.method("Setup", +[](ITopPanel& panels, UiTopPanel& panel, const Ref<Canvas>&) { panels.Setup(panel); });
    Class<TopPanel> c("Game.UI.TopPanel");
    c.bases<ITopPanel>();
    c.constructor<>();
    c.property("Visible", &TopPanel::Visible, &TopPanel::SetVisible);
    c.property("TopMost", &TopPanel::TopMost, &TopPanel::SetTopMost);
    c.method("Dispose", &TopPanel::Dispose);
}

}  // namespace Game::UI
