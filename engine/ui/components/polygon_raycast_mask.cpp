/*
 * Blocks touches that hit the rectangle of a picture but miss its polygon. The corners are stored
 * as fractions of the original, unmirrored picture. HitTest() brings the touch into that space
 * with ToPicture(), while Polygon() takes the opposite way and brings the corners to world space.
 * Both have to treat borders and mirroring alike, or the reported outline would differ from the
 * area that reacts.
 */
#include "engine/ui/components/polygon_raycast_mask.h"

#include "engine/ui/components/small_helpers.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

// Counts the edges to the right of the point; an odd number means inside. In the unit square,
// (0.5, 0.5) has just the edge at x = 1 to its right. Without corners the result is false.
bool IsInPolygon(std::span<const Vector2> corners, Vector2 point) {
    bool isInside = false;
    for (size_t i = 0; i < corners.size(); i++) {
        const Vector2 a = corners[i], b = corners[i == 0 ? corners.size() - 1 : i - 1];
        // Skips edges that don't cross the point's height. This includes horizontal ones, so b.y -
        // a.y below is never 0.
        if ((a.y > point.y) == (b.y > point.y)) continue;
        const float crossing = a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y);
        if (point.x < crossing) isInside = !isInside;
    }
    return isInside;
}

namespace {

// Converts a position on a stretched picture, whose two ends keep their size, to a fraction of the original size.
float Unstretched(float at, float length, float size, float first, float last) {
    if (first + last == 0) return at / length;
    if (at < first) return at / size;
    if (at > length - last) return 1 - (length - at) / size;
    // The minimum avoids a division by zero when the picture is just as long as its two ends.
    const float middle = std::max(length - first - last, 0.001f);
    // A picture of 100 with ends of 20, drawn 300 long: position 150 becomes (20 + 130 / 260 * 60)
    // / 100 = 0.5, while 10 lies in the first end and becomes 0.1.
    return (first + (at - first) / middle * (size - first - last)) / size;
}

// The reverse of Unstretched().
float Stretched(float part, float length, float size, float first, float last) {
    const float at = part * size;
    if (first + last == 0) return part * length;
    if (at < first) return at;
    if (at > size - last) return length - (size - at);
    // With the same numbers, 0.5 becomes 20 + 30 / 60 * 260 = 150.
    return first + (at - first) / std::max(size - first - last, 0.001f) * (length - first - last);
}

}  // namespace

// Mirroring twice gives the original point, so this serves for both reading and writing corners.
Vector2 PolygonRaycastMask::Mirrored(Vector2 point) const {
    const auto* flip = Host().Get<FlipImage>();
    return {flip && flip->FlipsX() ? 1 - point.x : point.x, flip && flip->FlipsY() ? 1 - point.y : point.y};
}

Vector2 PolygonRaycastMask::GetPathPoint(int index) const { return Mirrored(polyPath_.at(index)); }

// Takes the point as it appears on the mirrored picture and stores it unmirrored. An index out of
// range throws, as in GetPathPoint().
void PolygonRaycastMask::SetPathPoint(int index, Vector2 point) { polyPath_.at(index) = Mirrored(point); }

std::vector<Vector2> PolygonRaycastMask::Polygon() const {
    const Rect area = Host().Rectangle();
    const auto* image = Host().Get<Image>();
    const auto picture = image ? image->Picture() : nullptr;
    const Vector2 size = picture ? picture->size : area.Size();
    const auto border = picture ? picture->border : gfx::Sides();
    std::vector<Vector2> corners;
    for (const Vector2 point : polyPath_) {
        // Stretched first and mirrored afterwards, because the borders belong to the unmirrored
        // picture; with unequal borders, the other order would move the corners.
        const Vector2 part =
            Mirrored({Stretched(point.x, area.width, size.x, border.left, border.right) / area.width,
                      Stretched(point.y, area.height, size.y, border.bottom, border.top) / area.height});
        corners.push_back(Host().ToWorld({area.x + part.x * area.width, area.y + part.y * area.height}));
    }
    return corners;
}

Vector2 PolygonRaycastMask::ToPicture(Vector2 local) const {
    const Rect area = Host().Rectangle();
    Vector2 at{local.x - area.x, local.y - area.y};
    // Undoes the mirroring before the stretching, the reverse of the order in Polygon().
    if (const auto* flip = Host().Get<FlipImage>()) {
        if (flip->FlipsX()) at.x = area.width - at.x;
        if (flip->FlipsY()) at.y = area.height - at.y;
    }
    const auto* image = Host().Get<Image>();
    const auto picture = image ? image->Picture() : nullptr;
    if (!picture) return {at.x / area.width, at.y / area.height};
    const auto& border = picture->border;
    return {Unstretched(at.x, area.width, picture->size.x, border.left, border.right),
            Unstretched(at.y, area.height, picture->size.y, border.bottom, border.top)};
}

void PolygonRaycastMask::HitTest(PointerSearch& search) const {
    // An empty path has to be tested separately, since IsInPolygon() would reject every point. A
    // hit leaves isOpen as it was.
    if (!polyPath_.empty() && !IsInPolygon(polyPath_, ToPicture(search.local))) search.isOpen = false;
}

void PolygonRaycastMask::Describe() {
    Class<PolygonRaycastMask> c("DeduzUrazod.UI.PolygonRaycastMask");
    c.bases<Component>();
    c.field("polyPath", &PolygonRaycastMask::polyPath_).hidden();
    c.property("Polygon", &PolygonRaycastMask::Polygon);
    c.method("GetPathPoint", &PolygonRaycastMask::GetPathPoint);
    c.method("SetPathPoint", &PolygonRaycastMask::SetPathPoint);
}

}  // namespace DeduzUrazod::UI
