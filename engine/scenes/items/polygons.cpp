/*
 * Decides which polygon of a scene a finger touches, and passes clicks and drags on with that
 * polygon's id. The cache turns each polygon's local outline into world units and keeps the list
 * in drawing order; the controller narrows it to active, allowed polygons near the point, cuts
 * away what is covered by later ones, and chooses among the rest. The cutting relies on the
 * drawing order, so UpdatePolygon() and UpdateSorting() must follow changes to an object's place
 * or sorting. Ids come from the objects, and -1 stands for no polygon.
 */
#include "engine/scenes/items/polygons.h"

#include <tuple>

#include "engine/core/app_global.h"
#include "engine/scenes/items/clipping.h"
#include "engine/scenes/items/scene_item.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

using namespace Clipping;

Path FingerAt(Vector2 center) {
    Path finger;
    for (const Vector2 point : AppGlobal::TouchPoly().points)
        finger.emplace_back(static_cast<int>(center.x + point.x), static_cast<int>(center.y + point.y));
    return finger;
}

struct Candidate {
    const PolygonData* data;
    Paths whole, visible;
    double touched = 0;  // area of the whole that the finger covers
    bool isWanted = false, isExact = false;
};

// Returns the accepted candidate with the largest touched area; the first one among equals.
template <class F>
const Candidate* Greatest(const std::vector<Candidate>& all, F&& accepts) {
    const Candidate* best = nullptr;
    for (const Candidate& one : all) {
        if (accepts(one) && (!best || one.touched > best->touched)) best = &one;
    }
    return best;
}

// Removes candidates that have no visible part under the finger.
void KeepTouched(std::vector<Candidate>& all, Vector2 center) {
    const Paths finger{FingerAt(center)};
    const auto x = static_cast<int>(center.x), y = static_cast<int>(center.y);
    // A one-unit square at the truncated centre: (10.7, 5.2) gives the square from (10, 5) to (11,
    // 6). An item is exact if its visible part overlaps this square.
    const Paths middle{{{x, y}, {x, y + 1}, {x + 1, y + 1}, {x + 1, y}}};
    Paths above;
    // Goes from the topmost candidate down, so `above` holds just the shapes drawn over the
    // current one. This needs the candidates in drawing order.
    for (auto one = all.rbegin(); one != all.rend(); ++one) {
        one->visible = Intersection(Difference(one->whole, above), finger);
        // Measured on the whole shape, so parts hidden by other items count here although they
        // don't count for `visible`.
        one->touched = AreaOf(Intersection(one->whole, finger));
        one->isExact = !Intersection(one->visible, middle).empty();
        // Added after the item's own test, or it would hide itself. The whole shape goes in, not
        // just the visible part.
        above.insert(above.end(), one->whole.begin(), one->whole.end());
    }
    std::erase_if(all, [](const Candidate& one) { return one.visible.empty(); });
}

// Decides in this order: a wanted item under the centre, a wanted item that the finger covers
// almost completely, a wanted item that it covers enough, the item under the centre, and last the
// unwanted item covered most. Returns null if none of these exists.
const Candidate* Choose(const std::vector<Candidate>& all) {
    constexpr double nearlyWhole = 0.99, minimumShare = 0.05;
    const Candidate *exact = nullptr, *wantedExact = nullptr;
    for (const Candidate& one : all) {
        // Several items can be exact when their borders cross the centre square. Here the lowest
        // drawn one is kept, while the wanted one kept below is the topmost.
        if (one.isExact && !exact) exact = &one;
        if (one.isExact && one.isWanted) wantedExact = &one;
    }
    if (wantedExact) return wantedExact;
    // The finger must cover more than 99% of the item: with an area of 200, 198 isn't enough but
    // 199 is. Testing for a positive area avoids a division by zero.
    const Candidate* covered = Greatest(all, [](const Candidate& one) {
        const double area = one.data->polygon ? one.data->polygon->Area() : 0;
        return one.isWanted && area > 0 && one.touched / area > nearlyWhole;
    });
    if (covered) return covered;
    const Candidate* wanted = Greatest(all, [](const Candidate& one) { return one.isWanted; });
    // If an unwanted item lies under the centre, the wanted one must fill more than 5% of the
    // finger to beat it: over 50 for a finger area of 1000. Otherwise a slight touch is enough.
    if (wanted && wanted->touched > 0 && (!exact || wanted->touched / AppGlobal::TouchPoly().area > minimumShare))
        return wanted;
    return exact ? exact : Greatest(all, [](const Candidate& one) { return !one.isWanted; });
}

}  // namespace

// --- The cache

bool PolygonData::IsActive() const {
    if (!polygon) return false;
    const auto* item = polygon->Host().Get<SceneItemAbstract>();
    // An object with a scene item goes by that item's disabled state; the state in the hierarchy
    // counts only for objects without one.
    return item ? !item->Disabled() : polygon->Host().IsActiveInHierarchy();
}

// The pointer refers to the list itself: a rebuild invalidates it, and after a sort it can show
// another polygon.
const PolygonData* PolygonsCache::Find(int id) const {
    const auto found = std::ranges::find(all_, id, &PolygonData::id);
    return found == all_.end() ? nullptr : &*found;
}

void PolygonsCache::OrderedInit() {
    all_.clear();
    for (Polygon* polygon : Host().GetAllInChildren<Polygon>()) {
        if (polygon->Paths().empty()) continue;
        const int index = static_cast<int>(all_.size());
        // The empty paths and rect are filled in by UpdatePolygon(), which finds the entry by id
        // and therefore needs it in the list first.
        all_.push_back({polygon->Host().Id(), polygon->Host().Name(), polygon, {}, {}, index});
        UpdatePolygon(all_.back().id, 0);
    }
    UpdateSorting();
}

// Sorts as the canvases are drawn: an object with a sorting layer or order of its own leaves the tree order.
void PolygonsCache::UpdateSorting() {
    // The nearest enabled, sorted canvas at or above the polygon decides; those further up are
    // ignored. Layer is compared first, then order, canvas id and tree index. Two polygons of one
    // canvas with indexes 3 and 5 thus keep that order, even though the sort itself isn't stable.
    const auto drawingOrder = [](const PolygonData& data) {
        for (const Object* above = data.polygon ? &data.polygon->Host() : nullptr; above; above = above->Parent()) {
            const auto* canvas = above->Get<Canvas>();
            if (canvas && canvas->IsEnabled() && canvas->IsSorted())
                return std::tuple(canvas->SortingLayer(), canvas->SortingOrder(), canvas->Id(), data.index);
        }
        return std::tuple(Canvas::UnsortedLayer, 0, 0, data.index);
    };
    std::ranges::sort(all_, {}, drawingOrder);
}

// `degrees` is the whole angle, not a step: the outline is built anew from the polygon's own
// points, so repeated calls add up neither turns nor rounding.
void PolygonsCache::UpdatePolygon(int id, float degrees) {
    const auto found = std::ranges::find(all_, id, &PolygonData::id);
    if (found == all_.end() || !found->polygon)
        return LogError(this, "PolygonsCache: there is no polygon with id {}!", id);
    const Vector2 position = found->polygon->Host().WorldPosition();
    // Coordinates are truncated to whole units, so even the precision of this constant can affect the result.
    constexpr float radian = 0.017453292f;
    const float angle = degrees * radian;
    const double c = std::cos(static_cast<double>(angle)), s = std::sin(static_cast<double>(angle));
    const auto placed = [&](Vector2 point) -> Vector2 {
        if (degrees == 0) return {std::trunc(position.x + point.x), std::trunc(position.y + point.y)};
        // The cosine of a quarter turn isn't exactly zero here, so a coordinate that is 100 on
        // paper can be truncated to 99.
        return {static_cast<float>(std::trunc(c * point.x - s * point.y + position.x)),
                static_cast<float>(std::trunc(s * point.x + c * point.y + position.y))};
    };
    BoundingBox box;
    found->paths = found->polygon->Paths();
    for (PolygonPoints& points : found->paths) {
        for (Vector2& point : points) {
            point = placed(point);
            box.Add(point);
        }
    }
    found->rect = box.ToRect();
}

// --- The controller

int PolygonsController::CalcTouchedItem(Vector2 point) const {
    if (!Cache()) return -1;
    const float radius = AppGlobal::TouchPoly().radius;
    const auto* location = Host().Get<IHoLocation>();
    std::vector<Candidate> all;
    for (const PolygonData& data : Cache()->All()) {
        const Rect& r = data.rect;
        // A cheap test first: the bounding box is widened by the finger's radius on each side.
        // With a radius of 20, a box from 100 to 150 passes for x above 80 and below 170.
        const bool isNear = point.x > r.x - radius && point.x < r.XMax() + radius && point.y > r.y - radius &&
                            point.y < r.YMax() + radius;
        // Items left out here don't cover others either: a disabled item on top lets the touch
        // through to those beneath.
        if (!isNear || !data.IsActive() || !IsAllowed(data.id)) continue;
        all.push_back({.data = &data, .whole = ToPaths(data.paths)});
        all.back().isWanted = location && location->IsObjectToFind(data.id);
    }
    KeepTouched(all, point);
    const Candidate* chosen = Choose(all);
    return chosen ? chosen->data->id : -1;
}

bool PolygonsController::IsIntersect(int topItemId, int sceneItemId) const {
    const PolygonData* top = Cache() ? Cache()->Find(topItemId) : nullptr;
    return top && IsAllowed(topItemId) && IsIntersect(top->paths, sceneItemId);
}

bool PolygonsController::IsIntersect(const std::vector<PolygonPoints>& top, int sceneItemId) const {
    const PolygonData* item = Cache() ? Cache()->Find(sceneItemId) : nullptr;
    // Compares whole shapes, so an item hidden beneath others still counts, unlike in
    // CalcTouchedItem().
    return item && IsAllowed(sceneItemId) && !Intersection(ToPaths(item->paths), ToPaths(top)).empty();
}

bool PolygonsController::IsUnderFinger(int id) const {
    constexpr auto lifted = InputSystem::InputManagerEvent::DragEnd;
    const auto input = InputSystem::InputManager::Instance();
    if (!input) return false;
    const bool isLifted = input->CurrentEvent().ContainsEvent(lifted);
    return IsIntersectWithTouch(isLifted ? input->CurrentEvent().GetPosition(lifted) : input->PointerPosition(), id);
}

bool PolygonsController::IsIntersectWithTouch(Vector2 point, int itemId) const {
    const PolygonData* item = Cache() ? Cache()->Find(itemId) : nullptr;
    return item && IsAllowed(itemId) && !Intersection(ToPaths(item->paths), {FingerAt(point)}).empty();
}

bool PolygonsController::IsAllowed(int id) const { return eventsEnabled_ || std::ranges::count(allowed_, id) > 0; }

void PolygonsController::SetEventsEnabled(bool enabled) {
    eventsEnabled_ = enabled;
    // Enabling forgets the names and the callback, so they must be set again after the next
    // disabling.
    if (!enabled) return;
    allowed_.clear();
    onAllowed_ = {};
}

// Call SetEventsEnabled(false) first; otherwise this logs an error and changes nothing. A later
// call replaces the earlier names and callback.
bool PolygonsController::SetAllowedPolygonNames(const Action<>& onEvent, const std::vector<std::string>& names) {
    if (eventsEnabled_) {
        LogError(this, "PolygonsController: SetAllowedPolygonNames method should be use when EventsEnabled is false.");
        return false;
    }
    onAllowed_ = onEvent;
    allowed_.clear();
    if (!Cache()) return false;
    for (const PolygonData& data : Cache()->All()) {
        const bool isNamed =
            std::ranges::any_of(names, [&](const std::string& name) { return EqualIgnoringCase(name, data.name); });
        if (isNamed) allowed_.push_back(data.id);
    }
    return !allowed_.empty();
}

void PolygonsController::RaiseItemEvent(const Event<int>& event, Vector2 point) {
    const int id = CalcTouchedItem(point);
    if (!eventsEnabled_) {
        // A miss is reported as -1 only while events are enabled; with a list of names it raises
        // nothing.
        if (id == -1) return;
        onAllowed_();
    }
    event.Raise(id);
}

void PolygonsController::OnEnabled() {
    InputSystem::GestureEvents& events = InputSystem::InputManager::Events().scene;
    // OnDisabled() removes these by position, so click, dragBegin and dragEnd must stay in this
    // order.
    listening_ = {
        events.click.Add(*this, [this](Vector2 point) { RaiseItemEvent(onClickEvent, point); }),
        events.dragBegin.Add(*this, [this](const auto& drag) { RaiseItemEvent(onDragBeginEvent, drag.worldPosition); }),
        events.dragEnd.Add(*this, [this](Vector2 point) { RaiseItemEvent(onDragEndEvent, point); })};
}

void PolygonsController::OnDisabled() {
    InputSystem::GestureEvents& events = InputSystem::InputManager::Events().scene;
    events.click.Remove(listening_[0]);
    events.dragBegin.Remove(listening_[1]);
    events.dragEnd.Remove(listening_[2]);
}

// Adds the component if it's missing, so even reading a sorting property through a script can add
// one.
static SortingOrderProvider& SortingOf(const Polygon& polygon) {
    auto* sorting = polygon.Host().Get<SortingOrderProvider>();
    return sorting ? *sorting : polygon.Host().Add<SortingOrderProvider>();
}

void Polygon::Describe() {
    Class<Polygon> c("DeduzUrazod.Polygon");
    c.bases<Component>();
    c.parts("polyPaths", &Polygon::paths_, "Area", &Polygon::area_);
    c.property("SortingLayer", +[](const Polygon& polygon) { return SortingOf(polygon).SortingLayer(); },
               +[](Polygon& polygon, Layer layer) { SortingOf(polygon).SetSortingLayer(layer); });
    c.property("OrderInLayer", +[](const Polygon& polygon) { return SortingOf(polygon).OrderInLayer(); },
               +[](Polygon& polygon, int order) { SortingOf(polygon).SetOrderInLayer(order); });
    c.method("SetDefaultOrderInLayer", +[](Polygon& polygon) { SortingOf(polygon).SetDefaultOrderInLayer(); });
    c.staticMethod("CalcArea", +[](const std::vector<PolygonPoints>& paths) { return AreaOf(ToPaths(paths)); });
}

void PolygonData::Describe() {
    Class<PolygonData> c("DeduzUrazod.IPolygonData");
    c.property("Id", &PolygonData::id);
    c.property("Name", &PolygonData::name);
    c.property("Polygon", &PolygonData::polygon);
    c.property("Paths", &PolygonData::paths);
    c.property("Rect", &PolygonData::rect);
    c.property("Area", +[](const PolygonData& data) { return data.polygon ? data.polygon->Area() : 0; });
    c.property("Active", &PolygonData::IsActive, +[](PolygonData& data, bool isActive) {
        if (!data.polygon) return;
        if (!data.polygon->Host().Get<SceneItemAbstract>()) return data.polygon->Host().SetActive(isActive);
        // Objects with a scene item refuse the change, since IsActive() follows the item there.
        LogError(data.polygon.Get(),
                 "IPolygonData: Attempt to modify 'Active' property of the '{}' polygon with specified owner",
                 data.name);
    });
}

void PolygonsController::Describe() {
    PolygonData::Describe();
    Class<PolygonsCache> cache("DeduzUrazod.PolygonsCache");
    cache.bases<Component>();
    // For scripts, the cache is its own collection. They receive copies, which don't follow the polygon.
    cache.property("Collection", +[](PolygonsCache& all) { return Ref<PolygonsCache>(&all); });
    cache.property("SortedList", +[](const PolygonsCache& all) {
        std::vector<std::shared_ptr<PolygonData>> copies;
        for (const PolygonData& data : all.All()) copies.push_back(std::make_shared<PolygonData>(data));
        return copies;
    });
    cache.method("ContainsKey", +[](PolygonsCache& all, int id) { return all.Find(id) != nullptr; });
    cache.method("TryGetValue", +[](PolygonsCache& all, int id, std::shared_ptr<PolygonData>& found) {
        const PolygonData* data = all.Find(id);
        found = data ? std::make_shared<PolygonData>(*data) : nullptr;
        return data != nullptr;
    });
    cache.method("[]", +[](const PolygonsCache& all, int id) {
        const PolygonData* data = all.Find(id);
        return data ? std::make_shared<PolygonData>(*data) : nullptr;
    });
    cache.method("UpdatePolygon", &PolygonsCache::UpdatePolygon);
    cache.method("UpdateSorting", &PolygonsCache::UpdateSorting);

    Class<PolygonsController> c("DeduzUrazod.PolygonsController");
    c.bases<Component>();
    c.property("onClickEvent", &PolygonsController::onClickEvent);
    c.property("onDragBeginEvent", &PolygonsController::onDragBeginEvent);
    c.property("onDragEndEvent", &PolygonsController::onDragEndEvent);
    c.property("EventsEnabled", &PolygonsController::EventsEnabled, &PolygonsController::SetEventsEnabled);
    c.method("SetAllowedPolygonNames", &PolygonsController::SetAllowedPolygonNames);
    c.method("CalcTouchedItem", &PolygonsController::CalcTouchedItem);
    using Paths = const std::vector<PolygonPoints>&;
    c.method<bool(int, int)>("IsIntersect", &PolygonsController::IsIntersect);
    c.method<bool(Paths, int)>("IsIntersect", &PolygonsController::IsIntersect);
    c.method("IsIntersectExt", +[](PolygonsController& p, int top, int item) { return p.IsIntersectExt(top, item); });
    c.method("IsIntersectExt", +[](PolygonsController& p, Paths top, int item) { return p.IsIntersectExt(top, item); });
    c.method("IsIntersectWithTouch", &PolygonsController::IsIntersectWithTouch);
}

}  // namespace DeduzUrazod
