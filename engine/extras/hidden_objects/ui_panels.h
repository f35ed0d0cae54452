// Panels of the interface that cover a part of the scene. The player isn't asked to find objects below them.
#pragma once
#include <functional>
#include <vector>

#include "engine/scenes/items/polygons.h"

namespace DeduzUrazod {

struct IUIPanel {
    virtual ~IUIPanel() = default;
    virtual std::vector<PolygonPoints> GetPolygon() const = 0;  // its outlines, in canvas coordinates
};

class IUIPanelsHandler {
  public:
    virtual ~IUIPanelsHandler() = default;
    virtual void OnPanelShow(const IUIPanel& panel) = 0;
    virtual void OnPanelHide(const IUIPanel& panel) = 0;
    // Returns the outlines of all shown panels, converted to the scene by `transform` or else by the active camera.
    virtual std::vector<PolygonPoints> GetCurrentUIPolygon(
        const std::function<Vector2(Vector2)>& transform = {}) const = 0;
};

class UIPanelsHandler final : public IUIPanelsHandler {
  public:
    void OnPanelShow(const IUIPanel& panel) override;
    void OnPanelHide(const IUIPanel& panel) override { std::erase(panels_, &panel); }
    std::vector<PolygonPoints> GetCurrentUIPolygon(const std::function<Vector2(Vector2)>& transform) const override;
    static void Describe();

  private:
    std::vector<const IUIPanel*> panels_;
};

}  // namespace DeduzUrazod
