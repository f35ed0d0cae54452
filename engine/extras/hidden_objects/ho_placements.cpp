// Chooses which hidden objects are shown in a search. Objects that the player couldn't see well are left out: beyond
// the edge of the screen, or covered by panels or other objects.

#include "engine/core/app_global.h"
#include "engine/core/container.h"
#include "engine/extras/hidden_objects/abstract_ho_location.h"
#include "engine/extras/hidden_objects/ui_panels.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/outside/environment.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

using Member = const HiddenObjectBase*;
using Members = AbstractHoLocation::Members;

bool Overlap(const Rect& a, const Rect& b) {
    return a.x < b.XMax() && b.x < a.XMax() && a.y < b.YMax() && b.y < a.YMax();
}

// Returns 2 for "snail_2".
std::optional<int> PlaceNumber(std::string_view name) {
    const size_t mark = name.rfind('_');
    return mark == name.npos ? std::nullopt : ParseNumber<int>(name.substr(mark + 1));
}

Clipping::Paths BelowPanels() {
    const auto panels = Container::Find<IUIPanelsHandler>();
    return panels ? Clipping::ToPaths(panels->GetCurrentUIPolygon()) : Clipping::Paths();
}

Rect RectAround(const Clipping::Paths& paths) {
    BoundingBox box;
    for (const Clipping::Path& path : paths)
        for (const auto& point : path) box.Add({static_cast<float>(point.X), static_cast<float>(point.Y)});
    return box.ToRect();
}

}  // namespace

const AbstractHoLocation::CutObjPolygon* AbstractHoLocation::ShapeOf(const HiddenObjectBase& one) const {
    const auto found = cutPolygons_.find(one.sceneItem->ItemId());
    return found == cutPolygons_.end() ? nullptr : &found->second;
}

// Parts of an object that have their own polygon cover it if they are drawn later, so they are cut out. The cache
// contains objects in drawing order.
void AbstractHoLocation::CalcCutPolygons() {
    cutPolygons_.clear();
    const auto* cache = Host().Get<PolygonsCache>();
    if (!cache) return;
    for (const auto& [name, one] : hiddenObjects_) {
        const Object& host = one->sceneItem->Host();
        const PolygonData* whole = cache->Find(host.Id());
        if (!whole) continue;
        Clipping::Paths above;
        for (const Polygon* part : host.GetAllInChildren<Polygon>(Search::ActiveOnly)) {
            const PolygonData* cover = cache->Find(part->Host().Id());
            if (cover && cover > whole) std::ranges::copy(Clipping::ToPaths(cover->paths), std::back_inserter(above));
        }
        CutObjPolygon cut{whole->rect, Clipping::ToPaths(whole->paths),
                          static_cast<size_t>(whole - cache->All().data())};
        if (!above.empty()) {
            cut.paths = Clipping::Difference(cut.paths, above);
            cut.rect = RectAround(cut.paths);
        }
        cutPolygons_[host.Id()] = std::move(cut);
    }
}

// Returns the size of the visible part of the world when the camera is zoomed out.
Vector2 AbstractHoLocation::LargestView() const {
    const Ref<Camera> camera = SceneCamera();
    if (!camera) return TheScreen().CanvasSize();
    const float height = 2 * (CutByVisibleArea() ? camera->Size() : CameraMaxSize());
    return {height * GetViewportAspectRatio(), height};
}

// The camera stops at the edges of the scene, so whatever a notch covers there is never visible.
Rect AbstractHoLocation::VisibleArea() const {
    const Ref<Camera> camera = SceneCamera();
    const Vector2 view = LargestView();
    const Rect part = camera ? camera->Viewport() : Rect{0, 0, 1, 1};
    const Rect all = camera ? VisibleRect() : Rect{-view.x / 2, -view.y / 2, view.x, view.y};
    const Rect safe = AppGlobal::SafeArea().value_or(Rect{0, 0, 1, 1});
    const auto covered = [](float length) { return std::max(length, 0.0f); };
    const float left = covered(safe.x - part.x) * view.x / part.width;
    const float right = covered(part.XMax() - safe.XMax()) * view.x / part.width;
    const float bottom = covered(safe.y - part.y) * view.y / part.height;
    const float top = covered(part.YMax() - safe.YMax()) * view.y / part.height;
    return {all.x + left, all.y + bottom, all.width - left - right, all.height - bottom - top};
}

void AbstractHoLocation::HideUnusedItems() {
    constexpr double toleratedArea = 30;  // square units that a panel may cover
    const Rect visible = VisibleArea();
    // If the player can pan the scene, no object stays below a panel.
    const bool isStill =
        !SceneCamera() || CutByVisibleArea() || (Size().x <= LargestView().x && Size().y <= LargestView().y);
    const Clipping::Paths panels = isStill ? BelowPanels() : Clipping::Paths();
    for (const auto& [name, one] : hiddenObjects_) {
        const Vector2 size = one->sceneItem->Size(), corner = one->sceneItem->CenterPosition() - size / 2;
        const bool isOutside = corner.x < visible.x || corner.y < visible.y || corner.x + size.x > visible.XMax() ||
                               corner.y + size.y > visible.YMax();
        const CutObjPolygon* shape = isOutside ? nullptr : ShapeOf(*one);
        if (isOutside ||
            (shape && std::abs(Clipping::AreaOf(Clipping::Intersection(shape->paths, panels))) > toleratedArea))
            one->sceneItem->SetShown(false);
    }
}

void AbstractHoLocation::ProcessingSets(int specifiedIndex) {
    std::vector<Members> sets;
    for (const auto& [name, members] : hoSets_) {
        Members there;
        std::ranges::copy_if(members, std::back_inserter(there), [](Member one) { return one->sceneItem->IsShown(); });
        if (!there.empty()) sets.push_back(there);
    }
    if (specifiedIndex < 0 || !KeepPlaces(sets, specifiedIndex)) HidePoorItems(ChoosePlaces(std::move(sets)));
}

// Shows only the places with this number. Returns false and changes nothing if there are none.
bool AbstractHoLocation::KeepPlaces(const std::vector<Members>& sets, int number) {
    Members kept, others;
    for (const Members& set : sets) {
        for (const Member one : set) (PlaceNumber(one->sceneItem->Name()) == number ? kept : others).push_back(one);
    }
    if (kept.empty()) {
        LogError(this, "Wrong specified set index {}!", number);
        return false;
    }
    for (const Member one : others) one->sceneItem->SetShown(false);
    HidePoorItems(kept);
    return true;
}

// Returns the member that is covered least by the chosen ones.
const HiddenObjectBase* AbstractHoLocation::MostVisible(const Members& set, const Members& chosen) const {
    const HiddenObjectBase* best = set.front();
    double maximum = -1;
    for (const Member one : set) {
        const CutObjPolygon* shape = ShapeOf(*one);
        if (!shape) continue;
        Clipping::Paths above;
        for (const Member other : chosen) {
            const CutObjPolygon* cover = ShapeOf(*other);
            if (cover && Overlap(shape->rect, cover->rect)) std::ranges::copy(cover->paths, std::back_inserter(above));
        }
        const double area = std::abs(Clipping::AreaOf(Clipping::Difference(shape->paths, above)));
        if (area > maximum) {
            maximum = area;
            best = one;
        }
    }
    return best;
}

// Keeps one random member of each set, preferably one that doesn't overlap with those of other sets.
Members AbstractHoLocation::ChoosePlaces(std::vector<Members> sets) {
    TheEnvironment().random.Shuffle(sets);
    Members chosen;
    for (Members& set : sets) {
        std::erase_if(set, [](Member one) { return one->sceneItem->Disabled(); });  // found before
        if (set.empty()) continue;
        Members free;
        std::ranges::copy_if(set, std::back_inserter(free), [&](Member one) {
            const CutObjPolygon* shape = ShapeOf(*one);
            return std::ranges::none_of(chosen, [&](Member other) {
                const CutObjPolygon* cover = ShapeOf(*other);
                return shape && cover && Overlap(shape->rect, cover->rect);
            });
        });
        const int count = static_cast<int>(free.size());
        const Member one = free.empty() ? MostVisible(set, chosen) : free[TheEnvironment().random.Range(0, count)];
        for (const Member other : set) other->sceneItem->SetShown(other == one);
        chosen.push_back(one);
    }
    return chosen;
}

// Hides objects of which others, with all their parts, cover more than 30 %.
void AbstractHoLocation::HidePoorItems(const Members& chosen) {
    constexpr double minimumVisible = 0.7;
    const auto* cache = Host().Get<PolygonsCache>();
    for (const Member one : chosen) {
        const CutObjPolygon* shape = ShapeOf(*one);
        if (!shape) continue;
        Clipping::Paths above;
        for (const Member other : chosen) {
            const CutObjPolygon* cut = ShapeOf(*other);
            if (!cut || cut->order <= shape->order || !other->sceneItem->IsShown()) continue;
            const PolygonData& cover = *cache->Find(other->sceneItem->ItemId());
            if (Overlap(shape->rect, cover.rect))
                std::ranges::copy(Clipping::ToPaths(cover.paths), std::back_inserter(above));
        }
        if (above.empty()) continue;
        const double whole = std::abs(Clipping::AreaOf(shape->paths));
        if (std::abs(Clipping::AreaOf(Clipping::Difference(shape->paths, above))) < minimumVisible * whole)
            one->sceneItem->SetShown(false);
    }
}

}  // namespace DeduzUrazod
