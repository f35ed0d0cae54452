// The drawing order of a scene. Objects are drawn in tree order. An object with a sorting layer or order of its own
// leaves the tree order and is drawn as a whole, above everything with smaller values.
#pragma once
#include <string>
#include <string_view>

#include "platform/objects/component.h"

namespace DeduzUrazod {

enum class Layer { Unknown = -1, Default = 0, Main = 1, Top = 2, UI = 3, OverUI = 4 };

// Returns the number of the layer for canvases: 0 for `UI`, where windows are, and Canvas::UnsortedLayer for `Main`.
constexpr int CanvasLayerOf(Layer layer) { return static_cast<int>(layer) - static_cast<int>(Layer::UI); }

// Accepts "SceneMain", "SceneTop", "UI", "OverUI" and "Default".
Layer LayerOf(std::string_view name);

class SortingOrderProvider final : public Component {
  public:
    // The highest order that was ever used in a scene, by which an item can be brought above all others. Logs an error
    // and returns 0 for a scene without items.
    static int GetTopOrder(const std::string& sceneName);
    static void InitTopOrder(const std::string& sceneName, int order);

    Layer SortingLayer() const { return layer_; }
    void SetSortingLayer(Layer layer);
    int OrderInLayer() const { return order_; }
    void SetOrderInLayer(int order);
    Layer DefaultSortingLayer() const { return LayerOf(sortingLayer_); }  // the template's
    void SetDefaultSortingLayer() { SetSortingLayer(DefaultSortingLayer()); }
    void SetDefaultOrderInLayer() { SetOrderInLayer(defaultOrder_); }
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Apply();

    std::string sortingLayer_;  // "SceneMain", "SceneTop", "UI", "OverUI"
    int order_ = 0;
    Layer layer_ = Layer::Main;
    int defaultOrder_ = 0;
    bool isCanvasOwn_ = false;  // the canvas was added by this component
};

}  // namespace DeduzUrazod
