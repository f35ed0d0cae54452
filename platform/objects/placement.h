// The place of a rectangle in its parent's: plain values and their arithmetic. Points are counted from a rectangle's
// pivot, which is also what it turns and scales about.
#pragma once
#include "platform/base/math.h"

struct Placement {
    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};  // parts of the parent's rectangle; apart: it stretches
    Vector2 pivot{0.5f, 0.5f};                             // a part of the own rectangle
    Vector2 position;                                      // of the pivot, from its place between the anchors
    Vector2 sizeDelta;                                     // what the rectangle has beyond the anchors' distance
    float turn = 0;                                        // degrees, counter-clockwise
    Vector2 scale{1, 1};
    float z = 0;

    constexpr Vector2 SizeIn(Vector2 parentSize) const { return parentSize * (anchorMax - anchorMin) + sizeDelta; }
    // The place between the anchors from which the position is counted.
    constexpr Vector2 OriginIn(const Rect& parent) const {
        const Vector2 part = anchorMin + (anchorMax - anchorMin) * pivot;
        return Vector2(parent.x, parent.y) + parent.Size() * part;
    }
    friend constexpr bool operator==(const Placement&, const Placement&) = default;
};

constexpr Rect RectangleAround(Vector2 pivot, Vector2 size) {
    return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}
