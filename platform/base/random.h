// A pseudo-random number generator. Everything that isn't saved uses TheEnvironment().random, so that the same seed
// gives the same game.
#pragma once
#include <cstdint>
#include <span>
#include <utility>

#include "platform/base/namespace.h"

namespace pond {

class Random {
  public:
    explicit Random(uint64_t seed = 1) { Seed(seed); }
    void Seed(uint64_t seed);

    uint64_t Next();
    // Returns a number in [min, max), or `min` if that range is empty.
    int Range(int min, int max);
    // Returns a number from 0 to 1, both included.
    float Value();
    float Range(float min, float max) { return min + (max - min) * Value(); }

    // Returns an index with a probability by weight, or -1 if all weights are 0. Negative weights count as 0.
    int Weighted(std::span<const int> weights);

    template <class List>
    void Shuffle(List& list) {
        for (int i = 0, n = static_cast<int>(list.size()); i + 1 < n; ++i)
            if (int j = Range(i, n); j != i) std::swap(list[i], list[j]);
    }

  private:
    uint64_t state_[2];
};

}  // namespace pond
