/*
 * Evaluates key-frame tracks at a point in time and registers the key type with its fields.
 */
#include "platform/effects/key_frames.h"

#include "platform/base/math.h"
#include "platform/types/describe.h"

namespace pond {

float ValueAt(const std::vector<KeyFrame>& keys, float time, float withoutKeys) {
    if (keys.empty()) return withoutKeys;
    const auto next = std::ranges::find_if(keys, [time](const KeyFrame& key) { return key.time > time; });
    if (next == keys.begin()) return next->value;
    const KeyFrame& before = *std::prev(next);
    if (next == keys.end()) return before.value;
    // Here next->time > time >= before.time, so the divisor is positive even where keys share a
    // time. Linear keys with 0 at 0 s and 10 at 2 s give 2.5 at 0.5 s.
    return Lerp(before.value, next->value, Eased(next->ease, (time - before.time) / (next->time - before.time)));
}

void KeyFrame::Describe() {
    Class<KeyFrame> c("Game.KeyFrame");
    c.field("time", &KeyFrame::time);
    c.field("value", &KeyFrame::value);
    c.field("ease", &KeyFrame::ease);
}

}  // namespace pond
