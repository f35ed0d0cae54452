/*
 * Decides in which order canvases are painted and which objects lie under a pointer. Enabled
 * canvases enter one list, from which Views() makes sorted pairs of canvas and camera, lowest
 * first. FindHits() walks the pairs backwards and descends into the objects, while the HitTest()
 * methods of canvases and groups steer it through the PointerSearch. The screen refits the listed
 * canvases when its size or safe area changes.
 */
#include "platform/ui/canvas.h"

#include <tuple>

#include "platform/objects/redraw.h"
#include "platform/types/describe.h"
#include "platform/ui/camera.h"
#include "platform/ui/image.h"
#include "platform/ui/painter.h"

namespace pond {

// --- Canvas

namespace {

std::vector<Canvas*>& ActiveCanvases() {
    static std::vector<Canvas*>& canvases = *new std::vector<Canvas*>;
    return canvases;
}

}  // namespace

const std::vector<View>& Views(const Camera* only) {
    // One vector serves every call, so the next call overwrites the result of the last.
    static std::vector<View>& views = *new std::vector<View>;
    views.clear();
    for (const Canvas* canvas : ActiveCanvases()) {
        if (!canvas->IsSorted()) continue;
        if (only || !canvas->IsInScene()) {
            views.push_back({canvas, canvas->IsInScene() ? only : nullptr});
        } else {
            // A scene canvas gets one view per active camera, thus none without a camera.
            for (const Camera* camera : ActiveCameras()) views.push_back({canvas, camera});
        }
    }
    std::ranges::sort(views, {}, [](const View& view) {
        const auto& [canvas, camera] = view;
        // The ids come last so that equal sorting still gives the same order each time.
        return std::tuple(camera ? camera->Depth() : 0, canvas->ScreenNumber(), canvas->SortingLayer(),
                          canvas->SortingOrder(), canvas->Id(), camera ? camera->Id() : 0);
    });
    return views;
}

Canvas* Canvas::RootAbove(const Object& object) {
    Canvas* highest = nullptr;
    for (const Object* above = &object; above; above = above->Parent()) {
        // No early exit: the last canvas found is the outermost.
        if (auto* canvas = above->Get<Canvas>()) highest = canvas;
    }
    return highest;
}

int Canvas::ScreenNumber() const {
    // Negative layers stay within their screen's number. Layers from 0 up share the maximum, so at
    // equal depth they lie above those of every screen and compare by layer.
    return SortingLayer() < 0 ? RootAbove(Host())->shown_ : std::numeric_limits<int>::max();
}

// A canvas that is hidden and shown again keeps its place among the others of its screen.
void Canvas::OnEnabled() {
    static int lastShown = 0;
    const auto rootOf = [](const Canvas* canvas) { return &canvas->Host().Root(); };
    // Searched before this canvas is listed. A new, higher number is drawn only if no canvas under
    // the same root object is active.
    const auto other = std::ranges::find(ActiveCanvases(), rootOf(this), rootOf);
    shown_ = other == ActiveCanvases().end() ? ++lastShown : (*other)->shown_;
    FitToScreen();
    ActiveCanvases().push_back(this);
}

void Canvas::OnDisabled() { std::erase(ActiveCanvases(), this); }

void Canvas::SetSorting(int layer, int order) {
    layer_ = layer;
    order_ = order;
    sorted_ = true;
    Redraw();
}

void Canvas::PutInScene() {
    inScene_ = true;
    Redraw();
}

bool Canvas::IsInScene() const { return isRoot_ ? inScene_ : RootAbove(Host())->inScene_; }

// A canvas with a sorting of its own is painted and searched separately.
void Canvas::Prepare(Painter& painter) {
    // Views() gives a sorted canvas its own view; without this it would also show as part of the
    // canvas above it.
    if (IsSorted() && painter.Top() != this) painter.Fade(0);
}

void Canvas::HitTest(PointerSearch& search) const {
    if (!takesPointer_ || (IsSorted() && search.canvas != this)) search.isCut = true;
}

void Canvas::FitToScreen() {
    isRoot_ = RootAbove(Host()) == this;
    // A canvas in a scene keeps its own size and place.
    if (!isRoot_ || inScene_) return;
    Host().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    Host().SetSize(TheScreen().CanvasSize());
    Host().SetWorldPosition({0, 0});
}

// --- Screen

Screen& TheScreen() {
    static Screen& screen = *new Screen;
    return screen;
}

void Screen::SetPixels(Vector2 size) {
    if (size.x < 1 || size.y < 1 || size == pixels_) return;
    pixels_ = size;
    // Refit first, so that listeners of OnResized find the canvases already fitted.
    Refit();
    OnResized.Raise();
}

void Screen::SetSafeArea(Rect safe) {
    const auto share = [](float before, float after) {
        // The wider margin counts on both sides, which keeps the free part centred: margins of
        // 0.05 and 0 leave 0.9, while 0.3 would leave 0.4 and is raised to 0.5.
        return std::clamp(1 - 2 * std::max(before, after), 0.5f, 1.0f);
    };
    free_ = {share(safe.x, 1 - safe.XMax()), share(safe.y, 1 - safe.YMax())};
    Refit();
}

void Screen::Refit() {
    // A copy, so that the loop stays valid if fitting changes the list.
    const std::vector<Canvas*> canvases = ActiveCanvases();
    for (Canvas* canvas : canvases) canvas->FitToScreen();
    Redraw();
}

void Screen::SetCover(std::optional<Color> color) {
    if (std::exchange(cover_, color) != color) Redraw();
}

// --- Group

void Group::SetAlpha(float alpha) {
    if (std::exchange(alpha_, alpha) != alpha) Redraw();
}

void Group::SetUsable(bool usable) {
    if (std::exchange(usable_, usable) == usable) return;
    for (Visual* visual : Host().GetAllInChildren<Visual>()) visual->OnGroupChanged();
}

void Group::Prepare(Painter& painter) {
    // Must precede Fade(), or it would undo this group's own alpha.
    if (ignoresParents_) painter.SetAlpha(1);
    painter.Fade(alpha_);
}

void Group::HitTest(PointerSearch& search) const { search.isOpen = taps_ && (ignoresParents_ || search.isOpen); }

namespace {

bool EveryGroup(const Object& object, bool (Group::*says)() const) {
    for (const Object* above = &object; above; above = above->Parent()) {
        const auto* group = above->Get<Group>();
        if (!group || !group->IsEnabled()) continue;
        // The group's own answer counts before IgnoresParents() ends the climb, so a refusing
        // group refuses even if it ignores its parents.
        if (!(group->*says)()) return false;
        if (group->IgnoresParents()) return true;
    }
    return true;
}

}  // namespace

bool TakesPointer(const Object& object) { return EveryGroup(object, &Group::TakesPointer); }
bool IsUsable(const Object& object) { return EveryGroup(object, &Group::IsUsable); }

// --- Hit test

namespace {

// The search is passed by value: what an object changes reaches its children but not its siblings.
// Hits are added front to back, children before their parent.
void FindHitsBelow(const Object& object, const Matrix2D& outer, PointerSearch search, std::vector<Object*>& hits) {
    const Matrix2D matrix = outer * object.LocalMatrix();
    search.local = matrix.Inverse().Apply(search.world);
    search.isHit = false;
    ForEachVisual(object, [&](const Visual& visual) { visual.HitTest(search); });
    // A cut drops the object with its whole subtree; a closed group doesn't, as a group further
    // down may open the search again.
    if (search.isCut) return;
    const bool isSeen = !search.camera || search.camera->Sees(object);
    const bool isHit = search.isHit && search.isOpen && isSeen && matrix.Determinant() != 0 &&
                       SoftMask::AllowsTouch(search.softMasks, object, search.world);
    const auto& children = object.Children();
    // Later children lie on top, so they are searched first.
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if ((*child)->IsActive()) FindHitsBelow(**child, matrix, search, hits);
    }
    if (isHit) hits.push_back(const_cast<Object*>(&object));
}

}  // namespace

std::vector<Object*> FindHits(Vector2 world) {
    std::vector<Object*> hits;
    const std::vector<View>& views = Views();
    for (auto view = views.rbegin(); view != views.rend(); ++view) {
        const auto& [canvas, camera] = *view;
        if (camera && !camera->Area().Contains(world)) continue;
        const Object& root = canvas->Host();
        // Only the parent's matrix, because FindHitsBelow() multiplies by the root's local one
        // itself.
        const Matrix2D outer = root.Parent() ? root.Parent()->WorldMatrix() : Matrix2D();
        // Objects in a scene are tested in scene units, those on the screen in canvas units.
        const Vector2 point = camera ? camera->ToScene(world) : world;
        FindHitsBelow(root, outer, {.canvas = canvas, .camera = camera, .world = point}, hits);
    }
    return hits;
}

// --- For templates

void Canvas::Describe() {
    Class<Canvas> c("Game.Canvas");
    c.bases<Component>();
    c.method("SetSorting", &Canvas::SetSorting);
    c.parts<&Canvas::layer_, &Canvas::order_, &Canvas::sorted_, &Canvas::inScene_>();
}

void Group::Describe() {
    Class<Group> c("Game.Group");
    c.bases<Component>();
    c.property("Alpha", &Group::Alpha, &Group::SetAlpha);
    c.property("TakesPointer", &Group::TakesPointer, &Group::SetTakesPointer);
    c.property("Usable", &Group::IsUsable, &Group::SetUsable);
    c.parts<&Group::alpha_, &Group::taps_, &Group::usable_, &Group::ignoresParents_>();
}

}  // namespace pond
