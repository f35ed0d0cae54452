/*
 * Turns a seed into a repeatable series: the same seed and the same calls give the same results.
 * Range(), Value() and Weighted() draw from Next(), which advances state_.
 */
#include "platform/base/random.h"

#include <algorithm>
#include <bit>
#include <cstddef>

namespace pond {

// xoroshiro128+: small, fast, and independent of the standard library's implementation.
void Random::Seed(uint64_t seed) {
    for (auto& word : state_) {
        seed += 0x9e3779b97f4a7c15;
        uint64_t z = seed;
        z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
        z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
        word = z ^ (z >> 31);
    }
}

uint64_t Random::Next() {
    uint64_t a = state_[0], b = state_[1], result = a + b;
    b ^= a;
    state_[0] = std::rotl(a, 24) ^ b ^ (b << 16);
    state_[1] = std::rotl(b, 37);
    return result;
}

int Random::Range(int min, int max) {
    if (max <= min) return min;
    auto span = static_cast<uint64_t>(int64_t{max} - min);
    // Scales the upper 32 bits to the span, so max itself is never returned: for 0 to 10, a draw
    // of 0x80000000 gives 5.
    return static_cast<int>(min + static_cast<int64_t>((Next() >> 32) * span >> 32));
}

float Random::Value() { return static_cast<float>(static_cast<double>(Next() >> 32) / 4294967295.0); }

int Random::Weighted(std::span<const int> weights) {
    int64_t sum = 0;
    for (int weight : weights) sum += std::max(weight, 0);
    if (sum == 0) return -1;
    // With weights 1, 0, 3 the sum is 4; a drawn 2 falls to 1, 1, then -2, which picks index 2.
    auto drawn = static_cast<int64_t>(Next() % static_cast<uint64_t>(sum));
    for (size_t i = 0; i < weights.size(); ++i)
        if ((drawn -= std::max(weights[i], 0)) < 0) return static_cast<int>(i);
    return -1;
}

}  // namespace pond
