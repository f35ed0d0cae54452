/*
 * Turns the name in a step into an object, a pixel or a reason why a touch there would fail, and
 * collects the visible pictures for random touches. Searches walk down the object trees of the
 * loaded scenes from their roots. IsVisible decides what counts as visible, and ThePointers()
 * tells what a finger would hit. FindMiddle paints and lays out the canvases before it searches
 * for an object; the other functions take the scenes as they stand.
 */
#include "platform/app/find.h"

#include "platform/objects/scenes.h"
#include "platform/system_ui/system_ui.h"
#include "platform/ui/camera.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"
#include "platform/ui/layout.h"
#include "platform/ui/painter.h"
#include "platform/ui/pointers.h"

namespace pond::app {
namespace {

// Returns true if the object's path ends with `name`.
bool IsNamed(const Object* object, std::string_view name) {
    // Compares from the end, one object per round: for "WinSettings/btnClose", the object must be
    // called btnClose and its parent WinSettings. Parents further up don't matter. "Close" alone
    // doesn't match btnClose.
    for (; object; object = object->Parent()) {
        if (!name.ends_with(object->Name())) return false;
        name.remove_suffix(object->Name().size());
        if (name.empty()) return true;
        if (!name.ends_with('/')) return false;
        name.remove_suffix(1);
    }
    return false;
}

// Multiplies the groups on the way up: 0.5 inside 0.5 gives 0.25. A disabled group is skipped
// completely, so it can't cut off those above it either.
float AlphaOf(const Object& object) {
    float alpha = 1;
    for (const Object* above = &object; above; above = above->Parent()) {
        const Group* group = above->Get<Group>();
        if (!group || !group->IsEnabled()) continue;
        alpha *= group->Alpha();
        if (group->IgnoresParents()) break;
    }
    return alpha;
}

// Compares the box around the four corners with the canvas, whose origin is in the middle. With a
// canvas 800 wide, an object from x 390 to 450 counts, and one that begins at 400 doesn't.
bool IsPartlyOnScreen(const Object& object) {
    const Vector2 half = TheScreen().CanvasSize() / 2;
    const std::optional<Matrix2D> view = ToScreen(object);
    if (!view) return false;
    std::array<Vector2, 4> corners = object.WorldCorners();
    for (Vector2& corner : corners) corner = view->Apply(corner);
    const auto [left, right] = std::ranges::minmax(corners, {}, &Vector2::x);
    const auto [low, high] = std::ranges::minmax(corners, {}, &Vector2::y);
    return left.x < half.x && right.x > -half.x && low.y < half.y && high.y > -half.y;
}

// Returns a pixel. The object must be on the screen.
Vector2 MiddleOf(const Object& object) {
    const Vector2 middle = object.ToWorld(object.Rectangle().Center());
    return TheScreen().ToPixels(ToScreen(object).value_or(Matrix2D()).Apply(middle));
}

// Returns the object that a finger in the middle of this one hits. Null if none takes the pointer there.
Object* FindHit(const Object& object) {
    const std::vector<Object*> hits = ThePointers().HitsAt(MiddleOf(object));
    return hits.empty() ? nullptr : hits[0];
}

// Parts of one button don't cover each other.
bool IsCoveredBy(const Object& hit, const Object& object) {
    const Button* button = hit.GetInParents<Button>();
    const Object& target = button ? button->Host() : hit;
    // A hit inside the object, or on something that contains it, is no obstacle either.
    return !target.IsWithin(object) && !object.IsWithin(target);
}

bool IsReachable(const Object& object) {
    const Object* hit = FindHit(object);
    return hit && !IsCoveredBy(*hit, object) && IsOnScreen(MiddleOf(object));
}

// An inactive object ends the search below it, but an invisible one doesn't, since a child may
// still reach onto the screen. Parents are added before their children.
void Collect(Object& object, std::string_view name, std::vector<Object*>& found) {
    if (!object.IsActive()) return;
    if (IsNamed(&object, name) && IsVisible(object)) found.push_back(&object);
    for (Object* child : object.Children()) Collect(*child, name, found);
}

// Collects only pictures whose middle is on the screen, where a finger can touch it.
void CollectPictures(Object& object, std::map<std::string, std::vector<Vector2>>& positions) {
    if (!object.IsActive()) return;
    if (const Image* image = object.Get<Image>(); image && !image->Sprite().empty() && IsVisible(object)) {
        const Vector2 middle = MiddleOf(object);
        if (IsOnScreen(middle)) positions[image->Sprite()].push_back(middle);
    }
    for (Object* child : object.Children()) CollectPictures(*child, positions);
}

// Removes places that don't respond, so that they aren't checked again. The one returned stays in
// the list.
std::optional<Vector2> ChooseAnswering(std::vector<Vector2>& positions, Random& random) {
    while (!positions.empty()) {
        const auto it = positions.begin() + random.Range(0, static_cast<int>(positions.size()));
        if (ThePointers().ReactsAt(*it)) return *it;
        positions.erase(it);
    }
    return {};
}

}  // namespace

bool IsOnScreen(Vector2 pixel) {
    const Vector2 size = TheScreen().Pixels();
    return Rect{0, 0, size.x, size.y}.Contains(pixel);
}

bool IsVisible(const Object& object) {
    return object.IsActiveInHierarchy() && AlphaOf(object) > 0 && IsPartlyOnScreen(object);
}

Object* FindVisible(std::string_view name) {
    std::vector<Object*> found;
    for (const Scene* scene : TheScenes().Loaded()) {
        for (Object* root : scene->Roots()) Collect(*root, name, found);
    }
    if (found.empty()) return nullptr;
    // An object out of reach is still returned if there is no better one, so that FindObstacle can
    // tell what is in the way.
    const auto reachable = std::ranges::find_if(found, [](const Object* object) { return IsReachable(*object); });
    return reachable == found.end() ? found[0] : *reachable;
}

VisiblePictures::VisiblePictures() {
    for (const Scene* scene : TheScenes().Loaded()) {
        for (Object* root : scene->Roots()) CollectPictures(*root, positions_);
    }
}

std::optional<std::pair<Vector2, Vector2>> VisiblePictures::ChooseTwo(Random& random) {
    while (!positions_.empty()) {
        const auto kind = std::next(positions_.begin(), random.Range(0, static_cast<int>(positions_.size())));
        const auto one = ChooseAnswering(kind->second, random);
        // The second choice can at least find the first place again, which is still in the list,
        // so its result is dereferenced without a check.
        if (one) return std::pair(*one, *ChooseAnswering(kind->second, random));
        // Nothing of this kind responds, and its list is empty by now.
        positions_.erase(kind);
    }
    return {};
}

// Loads the visible pictures, which may move what is beside them: offscreen, nothing is drawn by itself.
static void Settle() {
    gfx::DrawList unseen;
    PaintCanvases(unseen);
    UpdateLayouts();
}

std::optional<Vector2> FindMiddle(std::string_view name) {
    if (auto button = system_ui::FindButton(name)) return button;
    Settle();
    if (const Object* object = FindVisible(name)) return MiddleOf(*object);
    return {};
}

std::string FindObstacle(std::string_view name) {
    // A dialog button gives null here, and so no obstacle.
    const Object* object = system_ui::FindButton(name) ? nullptr : FindVisible(name);
    if (object && !ThePointers().IsEnabled()) return "the game ignores touches now";
    const Object* hit = object ? FindHit(*object) : nullptr;
    if (!hit) return {};  // without a hit, the scene may still handle the touch itself
    if (IsCoveredBy(*hit, *object)) return fmt::format("it is covered by \"{}\"", hit->Name());
    const auto* control = hit->GetInParents<Control>();
    return control && !control->IsUsableNow() ? "it is disabled" : "";
}

}  // namespace pond::app
