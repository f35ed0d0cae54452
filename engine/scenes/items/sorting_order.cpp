/*
 * Applies a sorting layer and order to an object through a canvas and tracks the highest order
 * used under each scene name. The setters store a value and let Apply pass it to the canvas, then
 * to the scene's polygon cache. The top orders are shared by all providers, and SetOrderInLayer
 * raises only those that exist, so InitTopOrder has to run for a scene first.
 */
#include "engine/scenes/items/sorting_order.h"

#include "engine/scenes/items/polygons.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {

// Main is 1 and UI is 3, so the canvas layer of Main is -2. Renumbering the enumeration without
// the canvas constant stops the build here.
static_assert(CanvasLayerOf(Layer::Main) == Canvas::UnsortedLayer);

static std::map<std::string, int>& TopOrders() {
    // Never deleted, so the map stays usable while other static objects are destroyed at exit.
    static auto& byScene = *new std::map<std::string, int>;
    return byScene;
}

Layer LayerOf(std::string_view name) {
    // An empty name means Main, which keeps an object without a configured layer in tree order.
    if (name.empty() || name == "SceneMain") return Layer::Main;
    if (name == "SceneTop") return Layer::Top;
    if (name == "UI") return Layer::UI;
    if (name == "OverUI") return Layer::OverUI;
    return name == "Default" ? Layer::Default : Layer::Unknown;
}

void SortingOrderProvider::InitTopOrder(const std::string& sceneName, int order) { TopOrders()[sceneName] = order; }

int SortingOrderProvider::GetTopOrder(const std::string& sceneName) {
    // Looks up without inserting, since a new entry would make SetOrderInLayer start tracking a
    // scene that was never initialised.
    const auto found = TopOrders().find(sceneName);
    if (found != TopOrders().end()) return found->second;
    LogError("SortingOrderProvider: top order for scene '{}' is not defined!", sceneName);
    return 0;
}

void SortingOrderProvider::OnCreated() {
    layer_ = DefaultSortingLayer();
    // Kept before scripts can change the order, for SetDefaultOrderInLayer.
    defaultOrder_ = order_;
    // An object with the default values gets no canvas.
    if (layer_ != Layer::Main || order_ != 0) Apply();
}

void SortingOrderProvider::SetSortingLayer(Layer layer) {
    if (layer == Layer::Unknown) return LogError(this, "SortingOrderProvider: couldn't set Sorting layer to Unknown!");
    if (std::exchange(layer_, layer) != layer) Apply();
}

void SortingOrderProvider::SetOrderInLayer(int order) {
    if (std::exchange(order_, order) == order) return;
    Apply();
    constexpr int maximum = std::numeric_limits<int16_t>::max();
    const auto top = TopOrders().find(Host().Root().Name());
    // The top order only grows here: from 5, an order of 8 raises it to 8, and a later 3 leaves it
    // there.
    if (top == TopOrders().end() || top->second >= order) return;
    // An order above 32767 doesn't become the top order.
    if (order > maximum) return LogError(this, "Maximum OrderInLayer has reached!");
    top->second = order;
}

// In the main layer with order 0, the object is drawn in tree order again.
void SortingOrderProvider::Apply() {
    auto* canvas = Host().Get<Canvas>();
    if (!canvas) {
        canvas = &Host().Add<Canvas>();
        isCanvasOwn_ = true;
    }
    canvas->SetSorting(CanvasLayerOf(layer_), order_);
    // Only a canvas added here is switched off for Main with order 0; one that the object already
    // had stays as it is, since it may serve other purposes.
    if (isCanvasOwn_) canvas->SetEnabled(layer_ != Layer::Main || order_ != 0);
    // Comes last, after the canvas has its new values.
    if (auto* polygons = Host().Root().Get<PolygonsCache>()) polygons->UpdateSorting();
}

void SortingOrderProvider::Describe() {
    Enumeration<Layer> layer("DeduzUrazod.Layer");
    layer.value("Unknown", Layer::Unknown);
    layer.value("Default", Layer::Default);
    layer.value("Main", Layer::Main);
    layer.value("Top", Layer::Top);
    layer.value("UI", Layer::UI);
    layer.value("OverUI", Layer::OverUI);

    Class<SortingOrderProvider> c("DeduzUrazod.SortingOrderProvider");
    c.bases<Component>();
    c.property("SortingLayer", &SortingOrderProvider::SortingLayer, &SortingOrderProvider::SetSortingLayer);
    c.property("OrderInLayer", &SortingOrderProvider::OrderInLayer, &SortingOrderProvider::SetOrderInLayer);
    c.property("TopOrder",
               +[](const SortingOrderProvider& provider) { return GetTopOrder(provider.Host().Root().Name()); });
    c.staticMethod("GetTopOrder", &SortingOrderProvider::GetTopOrder);
    c.staticMethod("InitTopOrder", &SortingOrderProvider::InitTopOrder);
    c.method("SetDefaultSortingLayer", &SortingOrderProvider::SetDefaultSortingLayer);
    c.method("SetDefaultOrderInLayer", &SortingOrderProvider::SetDefaultOrderInLayer);
    // The template's layer is a name, which OnCreated turns into layer_; its order goes straight
    // into order_.
    c.parts("_sortingLayer", &SortingOrderProvider::sortingLayer_, "_sortingOrder", &SortingOrderProvider::order_);
}

}  // namespace DeduzUrazod
