/*
 * Precomputes a table of points along the curve with the distance travelled to each, then answers
 * position queries from it. The constructor fills marks_ in order of distance, and At() searches
 * it and interpolates between two neighbours.
 */
#include "platform/base/spline.h"

#include <cstddef>
#include <stdexcept>

namespace pond {

Spline::Spline(std::span<const Vector2> points) {
    if (points.size() < 4) throw std::invalid_argument("a spline needs at least four points");
    constexpr int pieces = 24;  // straight pieces between two points: enough to look round
    marks_.push_back({0, points[1]});
    // With four points, i is only 1, so the curve runs from points[1] to points[2] and marks_ gets
    // 1 + 24 = 25 entries.
    for (size_t i = 1; i + 2 < points.size(); ++i) {
        const Vector2 a = points[i - 1], b = points[i], c = points[i + 1], d = points[i + 2];
        for (int piece = 1; piece <= pieces; ++piece) {
            const float t = static_cast<float>(piece) / pieces;
            const Vector2 position =
                (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) /
                2;
            marks_.push_back({marks_.back().distance + (position - marks_.back().position).Length(), position});
        }
    }
}

Vector2 Spline::At(float fraction) const {
    const float distance = std::clamp(fraction, 0.0f, 1.0f) * Length();
    auto next = std::ranges::lower_bound(marks_, distance, {}, &Mark::distance);
    // At distance 0 there is no mark before this one. Past this line, the divisor below is
    // positive.
    if (next == marks_.begin()) return next->position;
    const Mark& before = *(next - 1);
    return Lerp(before.position, next->position, (distance - before.distance) / (next->distance - before.distance));
}

}  // namespace pond
