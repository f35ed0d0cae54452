// Easing: the way of a movement from its beginning to its end. "Out" ends gently, "in" begins so.
#pragma once
#include <cstdint>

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
    InOutBack,  // a little too far and back
    InElastic,
    OutElastic,
    InOutElastic,  // swings like a spring
    InBounce,
    OutBounce,
    InOutBounce,  // like a ball
};

// Of the time from 0 to 1: how much of the way is done. 0 at 0 and 1 at 1, whatever lies between.
float Eased(Ease ease, float time);
