// The placement of a rectangle in its parent's rectangle: plain values and their arithmetic. Positions are those of the
// rectangle's pivot, around which it also turns and scales.
#pragma once
#include "platform/base/math.h"

namespace pond {

struct Placement {
    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};  // fractions of the parent; where they differ, it stretches
    Vector2 pivot{0.5f, 0.5f};                             // a fraction of this rectangle
    Vector2 position;                                      // of the pivot, relative to the point of OriginIn()
    Vector2 sizeDelta;                                     // its size beyond the distance between the anchors
    float rotation = 0;                                    // degrees, counter-clockwise
    Vector2 scale{1, 1};
    float z = 0;

    constexpr Vector2 SizeIn(Vector2 parentSize) const { return parentSize * (anchorMax - anchorMin) + sizeDelta; }
    // Returns the point between the anchors that `position` is relative to.
    constexpr Vector2 OriginIn(const Rect& parent) const {
        const Vector2 part = anchorMin + (anchorMax - anchorMin) * pivot;
        return Vector2(parent.x, parent.y) + parent.Size() * part;
    }
    friend constexpr bool operator==(const Placement&, const Placement&) = default;
};

constexpr Rect RectangleAround(Vector2 pivot, Vector2 size) {
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

}  // namespace pond
