// Which hidden things lie there this time. They are hidden where the player couldn't see them well: beyond the edge of
// the screen, and below others.
#include "engine/hidden_objects/abstract_ho_location.h"
#include "engine/scenes/items/clipping.h"
#include "platform/outside/outside.h"

namespace DeduzUrazod {
namespace {

using Member = const HiddenObjectBase*;
using Members = AbstractHoLocation::Members;

bool Overlap(const Rect& a, const Rect& b) {
    return a.x < b.XMax() && b.x < a.XMax() && a.y < b.YMax() && b.y < a.YMax();
}

const PolygonData* ShapeOf(const Component& location, Member one) {
    const auto* cache = location.Host().Get<PolygonsCache>();
    return cache ? cache->Find(one->sceneItem->ItemId()) : nullptr;
}

// The first of those of which the chosen ones cover least.
Member MostVisible(const Component& location, const Members& set, const Members& chosen) {
    Member best = nullptr;
    double most = -1;
    for (const Member one : set) {
        const PolygonData* shape = ShapeOf(location, one);
        if (!shape) continue;
        Clipping::Paths above;
        for (const Member other : chosen) {
            const PolygonData* cover = ShapeOf(location, other);
            if (cover && Overlap(shape->rect, cover->rect))
                std::ranges::copy(Clipping::ToPaths(cover->paths), std::back_inserter(above));
        }
        const double area = std::abs(Clipping::AreaOf(Clipping::Without(Clipping::ToPaths(shape->paths), above)));
        if (area > most) most = area, best = one;
    }
    return best ? best : set.front();
}

}  // namespace

void AbstractHoLocation::HideUnusedItems() {
    const Rect seen = VisibleArea();
    for (const auto& [name, one] : hiddenObjects_) {
        const PolygonData* shape = ShapeOf(*this, &one);
        if (!shape) continue;
        const Rect& r = shape->rect;
        if (r.x < seen.x || r.y < seen.y || r.XMax() > seen.XMax() || r.YMax() > seen.YMax())
            one.sceneItem->SetShown(false);
    }
}

// Of each set one member stays, at random, but rather none that would lie over or under another set's.
void AbstractHoLocation::ProcessingSets() {
    std::vector<Members> sets;
    for (const auto& [name, members] : hoSets_) {
        Members there;
        std::ranges::copy_if(members, std::back_inserter(there), [](Member one) { return one->sceneItem->IsShown(); });
        if (!there.empty()) sets.push_back(there);
    }
    TheOutside().random.Shuffle(sets);
    Members chosen;
    for (const Members& set : sets) {
        Members free;
        std::ranges::copy_if(set, std::back_inserter(free), [&](Member one) {
            const PolygonData* shape = ShapeOf(*this, one);
            return std::ranges::none_of(chosen, [&](Member other) {
                const PolygonData* cover = ShapeOf(*this, other);
                return shape && cover && Overlap(shape->rect, cover->rect);
            });
        });
        const int count = static_cast<int>(free.size());
        const Member one = free.empty() ? MostVisible(*this, set, chosen) : free[TheOutside().random.Range(0, count)];
        for (const Member other : set) other->sceneItem->SetShown(other == one);
        chosen.push_back(one);
    }
    HidePoorItems(chosen);
}

// What others cover by more than 30 % can't be asked for.
void AbstractHoLocation::HidePoorItems(const Members& chosen) {
    constexpr double enough = 0.7;
    for (const Member one : chosen) {
        const PolygonData* shape = ShapeOf(*this, one);
        if (!shape) continue;
        Clipping::Paths above;
        for (const Member other : chosen) {
            const PolygonData* cover = ShapeOf(*this, other);
            // The cache holds those that are drawn later behind the others.
            if (cover > shape && other->sceneItem->IsShown() && Overlap(shape->rect, cover->rect))
                std::ranges::copy(Clipping::ToPaths(cover->paths), std::back_inserter(above));
        }
        if (above.empty()) continue;
        const Clipping::Paths whole = Clipping::ToPaths(shape->paths);
        if (Clipping::AreaOf(Clipping::Without(whole, above)) / Clipping::AreaOf(whole) < enough)
            one->sceneItem->SetShown(false);
    }
}

}  // namespace DeduzUrazod
