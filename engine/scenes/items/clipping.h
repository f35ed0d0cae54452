// Intersection and difference of polygons.
#pragma once
#include <clipper.hpp>

#include <vector>

#include "engine/scenes/items/polygons.h"

namespace DeduzUrazod::Clipping {

using ClipperLib::Path, ClipperLib::Paths;

// Clipper works with integers, so fractions are cut off towards zero: (10.9, -3.7) becomes (10,
// -3).
inline Paths ToPaths(const std::vector<PolygonPoints>& polygons) {
    Paths paths;
    for (const PolygonPoints& points : polygons) {
        Path& path = paths.emplace_back();
        for (const Vector2 point : points) path.emplace_back(static_cast<int>(point.x), static_cast<int>(point.y));
    }
    return paths;
}

// `true` marks the paths as closed. With the non-zero rule, overlapping polygons of the same
// orientation within one set count as their union.
inline Paths Combine(ClipperLib::ClipType how, const Paths& subject, const Paths& clip) {
    ClipperLib::Clipper clipper;
    clipper.AddPaths(subject, ClipperLib::ptSubject, true);
    clipper.AddPaths(clip, ClipperLib::ptClip, true);
    Paths result;
    clipper.Execute(how, result, ClipperLib::pftNonZero, ClipperLib::pftNonZero);
    return result;
}
inline Paths Intersection(const Paths& a, const Paths& b) { return Combine(ClipperLib::ctIntersection, a, b); }

inline Paths Difference(const Paths& a, const Paths& b) { return Combine(ClipperLib::ctDifference, a, b); }

// Areas are signed by orientation. Holes in Clipper's results run opposite to outer contours and
// are thus subtracted: a 10 x 10 square with a 4 x 4 hole gives 84.
inline double AreaOf(const Paths& paths) {
    double area = 0;
    for (const Path& path : paths) area += ClipperLib::Area(path);
    return area;
}

}  // namespace DeduzUrazod::Clipping
