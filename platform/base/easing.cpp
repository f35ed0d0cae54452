#include "platform/base/easing.h"

#include <array>

#include "platform/base/math.h"

namespace pond {

namespace {

float Bounce(float t) {
    // Four parabolic arcs of a bouncing ball, each lower than the one before. The ground is at 1.
    constexpr float height = 7.5625f, width = 2.75f;
    for (auto [end, middle, top] : {std::array{1 / width, 0.0f, 0.0f}, std::array{2 / width, 1.5f / width, 0.75f},
                                    std::array{2.5f / width, 2.25f / width, 0.9375f}}) {
        if (t < end) return height * (t - middle) * (t - middle) + top;
    }
    t -= 2.625f / width;
    return height * t * t + 0.984375f;
}

// The ease-out curve of each family, in the order of `Ease`. The other curves are derived from it.
float Out(int family, float t) {
    const float rest = 1 - t;
    switch (family) {
        case 0: return std::sin(t * Pi / 2);
        case 1: return 1 - rest * rest;
        case 2: return 1 - rest * rest * rest;
        case 3: return 1 - rest * rest * rest * rest;
        case 4: return 1 - rest * rest * rest * rest * rest;
        case 5: return 1 - std::exp2(-10 * t);
        case 6: return std::sqrt(1 - rest * rest);
        case 7: {
            constexpr float overshoot = 1.70158f;  // by a tenth of the distance
            return 1 - rest * rest * ((overshoot + 1) * rest - overshoot);
        }
        case 8: return 1 + std::exp2(-10 * t) * std::sin((t * 10 - 0.75f) * 2 * Pi / 3);
        default: return Bounce(t);
    }
}

}  // namespace

float Eased(Ease ease, float time) {
    if (time <= 0) return 0;
    if (time >= 1) return 1;
    if (ease == Ease::Linear) return time;
    const int number = static_cast<int>(ease) - 1, family = number / 3;
    switch (number % 3) {
        case 0: return 1 - Out(family, 1 - time);
        case 1: return Out(family, time);
        default: return time < 0.5f ? (1 - Out(family, 1 - 2 * time)) / 2 : (1 + Out(family, 2 * time - 1)) / 2;
    }
}

}  // namespace pond
