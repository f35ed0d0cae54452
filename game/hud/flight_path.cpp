/*
 * Precomputes a curved path as a table of places with the distance travelled up to each. At looks
 * a distance up in that table, so equal steps of its argument cover equal distances.
 */
#include "game/hud/flight_path.h"

#include <algorithm>

namespace Game::UI {
namespace {

constexpr float dip = 50;

// Through b and c; a and d bend it.
Vector2 CatmullRom(Vector2 a, Vector2 b, Vector2 c, Vector2 d, float t) {
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5f;
}

}  // namespace

FlightPath::FlightPath(Vector2 from, Vector2 to) {
    // From (0, 100) to (200, 500), the low point is (100, 50).
    const Vector2 low{(from.x + to.x) / 2, from.y - dip};
    for (size_t i = 0; i < points; i++) {
        // Runs from 0 to 2 over two curves; the middle place, 16, is exactly the low point.
        const float t = 2 * static_cast<float>(i) / (points - 1);
        places_[i] = t < 1 ? CatmullRom(from, from, low, to, t) : CatmullRom(from, low, to, to, t - 1);
        lengths_[i] = i == 0 ? 0 : lengths_[i - 1] + (places_[i] - places_[i - 1]).Length();
    }
}

Vector2 FlightPath::At(float part) const {
    const float way = part * Length();
    // The first place at or beyond the distance; a part outside 0 to 1 ends up at an end of the
    // path.
    const auto next = static_cast<size_t>(std::ranges::lower_bound(lengths_, way) - lengths_.begin());
    if (next == 0) return places_.front();
    if (next == points) return places_.back();
    const float step = lengths_[next] - lengths_[next - 1];
    return Lerp(places_[next - 1], places_[next], step > 0 ? (way - lengths_[next - 1]) / step : 1);
}

}  // namespace Game::UI
