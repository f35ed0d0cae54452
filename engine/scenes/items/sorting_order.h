// The drawing order of a scene. Objects lie over each other in the order of the tree; one with a layer or an order of
// its own leaves it and is drawn as a whole, over all with a smaller one.
#pragma once
#include "platform/objects/component.h"

namespace DeduzUrazod {

enum class Layer { Unknown = -1, Default = 0, Main = 1, Top = 2, UI = 3, OverUI = 4 };

// "SceneMain", "SceneTop", "UI", "OverUI", "Default".
Layer LayerOf(std::string_view name);

class SortingOrderProvider final : public Component {
  public:
    Layer SortingLayer() const { return layer_; }
    void SetSortingLayer(Layer layer);
    int OrderInLayer() const { return order_; }
    void SetOrderInLayer(int order);
    void SetDefaultSortingLayer() { SetSortingLayer(defaultLayer_); }  // as it was in the template
    void SetDefaultOrderInLayer() { SetOrderInLayer(defaultOrder_); }
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void Apply();

    std::string sortingLayer_;  // "SceneMain", "SceneTop", "UI", "OverUI"
    int order_ = 0;
    Layer layer_ = Layer::Main, defaultLayer_ = Layer::Main;
    int defaultOrder_ = 0;
    bool isCanvasOwn_ = false;  // it was made for this
};

}  // namespace DeduzUrazod
