// Easing curves for animations. "Out" curves end gently, "In" curves begin gently.
#pragma once
#include <cstdint>

#include "platform/base/namespace.h"

namespace pond {

enum class Ease : uint8_t {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,  // Back: overshoots and returns
    InElastic,
    OutElastic,
    InOutElastic,  // Elastic: oscillates like a spring
    InBounce,
    OutBounce,
    InOutBounce,  // Bounce: like a ball
};

// Maps the elapsed time (0 to 1) to the progress: 0 at 0 and 1 at 1; some curves leave that range in between.
float Eased(Ease ease, float time);

}  // namespace pond
