// A Catmull-Rom spline: a smooth curve through given points. Positions are found by arc length, so that whatever follows
// the curve has a constant speed.
#pragma once
#include <span>
#include <vector>

#include "platform/base/math.h"

namespace pond {

class Spline {
  public:
    // Needs at least four points. The first and the last aren't on the curve: they only shape its ends.
    explicit Spline(std::span<const Vector2> points);

    float Length() const { return marks_.back().distance; }
    Vector2 At(float fraction) const;  // of the length, from 0 to 1

  private:
    struct Mark {
        float distance;  // along the curve, from its beginning
        Vector2 position;
    };
    std::vector<Mark> marks_;
};

}  // namespace pond
