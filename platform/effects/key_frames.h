// A value that changes over time: keys in order of time, and the ease that leads to each. Before the first key and
// after the last the value stands.
#pragma once
#include <vector>

#include "platform/base/easing.h"

struct KeyFrame {
    float time = 0;
    float value = 0;
    Ease ease = Ease::Linear;
    static void Describe();
};

float ValueAt(const std::vector<KeyFrame>& keys, float time, float withoutKeys);

// For values with nothing between them: the key that holds now, or null.
template <class Key>
const Key* LastKey(const std::vector<Key>& keys, float time) {
    const Key* last = keys.empty() ? nullptr : &keys.front();
    for (const Key& key : keys) {
        if (key.time <= time) last = &key;
    }
    return last;
}
