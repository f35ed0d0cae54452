// Key frames: a value that changes over time. Keys are sorted by time, and `ease` is the curve that leads to the key.
// Before the first key and after the last one the value is constant.
#pragma once
#include <vector>

#include "platform/base/easing.h"

namespace pond {

struct KeyFrame {
    float time = 0;
    float value = 0;
    Ease ease = Ease::Linear;
    static void Describe();
};

float ValueAt(const std::vector<KeyFrame>& keys, float time, float withoutKeys);

// For values without interpolation: returns the key in effect at `time`, or null if there are no keys.
template <class Key>
const Key* LastKey(const std::vector<Key>& keys, float time) {
    const Key* last = keys.empty() ? nullptr : &keys.front();
    for (const Key& key : keys) {
        if (key.time <= time) last = &key;
    }
    return last;
}

}  // namespace pond
