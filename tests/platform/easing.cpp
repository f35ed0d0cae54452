/*
 * Samples each ease up to InOutBounce, which must stay the last enumerator, and checks clamping,
 * continuity and a few exact values.
 */
#include "platform/base/easing.h"

#include <doctest/doctest.h>

#include <algorithm>
#include <cmath>

using namespace pond;

TEST_CASE("every ease runs from 0 to 1 without a jump") {
    for (int i = 0; i <= static_cast<int>(Ease::InOutBounce); i++) {
        const auto ease = static_cast<Ease>(i);
        INFO(i);
        CHECK(Eased(ease, -1) == 0);
        CHECK(Eased(ease, 2) == 1);
        float before = 0, jump = 0;
        for (int step = 1; step <= 10000; step++) {
            const float now = Eased(ease, step / 10000.0f);
            jump = std::max(jump, std::abs(now - before));
            before = now;
        }
        // Values may leave the range from 0 to 1, as OutBack does, so only the distance between
        // neighbouring samples is limited.
        CHECK(jump < 0.02f);
    }
    CHECK(Eased(Ease::InQuad, 0.5f) == doctest::Approx(0.25f));
    CHECK(Eased(Ease::OutQuad, 0.5f) == doctest::Approx(0.75f));
    // The first half is 4t³: 4 * 0.25³ = 0.0625.
    CHECK(Eased(Ease::InOutCubic, 0.25f) == doctest::Approx(0.0625f));
    CHECK(Eased(Ease::OutBack, 0.5f) > 1);
}
