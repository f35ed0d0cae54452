// The way of what flies to a counter: it dips a little, then rises there, as fast at every place.
#pragma once
#include <array>

#include "platform/base/math.h"

namespace Game::UI {

class FlightPath {
  public:
    FlightPath(Vector2 from, Vector2 to);
    float Length() const { return lengths_.back(); }
    Vector2 At(float part) const;  // from 0 to 1

  private:
    static constexpr size_t points = 33;
    std::array<Vector2, points> places_;
    std::array<float, points> lengths_;  // up to each place
};

}  // namespace Game::UI
