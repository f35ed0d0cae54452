// A smooth path through given points, travelled at an even speed.
#pragma once
#include <span>
#include <vector>

#include "platform/base/math.h"

class Spline {
  public:
    // At least four. The first and the last only shape the ends: the path leads from the second to the last but one.
    explicit Spline(std::span<const Vector2> points);

    float Length() const { return marks_.back().way; }
    Vector2 At(float share) const;  // of the length, from 0 to 1

  private:
    struct Mark {
        float way;  // from the beginning
        Vector2 place;
    };
    std::vector<Mark> marks_;
};
