#include "engine/ui/components/polygon_raycast_mask.h"

#include "engine/ui/components/small_helpers.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

bool IsInPolygon(std::span<const Vector2> corners, Vector2 point) {
    bool isInside = false;
    for (size_t i = 0; i < corners.size(); i++) {
        const Vector2 a = corners[i], b = corners[i == 0 ? corners.size() - 1 : i - 1];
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
    const float middle = std::max(length - first - last, 0.001f);
    return (first + (at - first) / middle * (size - first - last)) / size;
}

}  // namespace

Vector2 PolygonRaycastMask::ToPicture(Vector2 local) const {
    const Rect area = Host().Rectangle();
    Vector2 at{local.x - area.x, local.y - area.y};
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
    if (!polyPath_.empty() && !IsInPolygon(polyPath_, ToPicture(search.local))) search.isOpen = false;
}

void PolygonRaycastMask::Describe() {
    Class<PolygonRaycastMask> c("DeduzUrazod.UI.PolygonRaycastMask");
    c.bases<Component>();
    c.field("polyPath", &PolygonRaycastMask::polyPath_).hidden();
}

}  // namespace DeduzUrazod::UI
