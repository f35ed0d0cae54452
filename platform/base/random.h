// The program's one random source for everything that isn't saved. Seeded by the outside: the same seed, the same game.
#pragma once
#include <cstdint>
#include <span>
#include <utility>

class Random {
  public:
    explicit Random(uint64_t seed = 1) { Seed(seed); }
    void Seed(uint64_t seed);

    uint64_t Next();
    // From `min` up to, but without, `max`; `min` when there is nothing between.
    int Range(int min, int max);
    // From 0 to 1; both can come up.
    float Value();
    float Range(float min, float max) { return min + (max - min) * Value(); }

    // An index by its weight, or -1 when all are 0. Weights below 0 count as 0.
    int Weighted(std::span<const int> weights);

    template <class List>
    void Shuffle(List& list) {
        for (int i = 0, n = static_cast<int>(list.size()); i + 1 < n; ++i)
            if (int j = Range(i, n); j != i) std::swap(list[i], list[j]);
    }

  private:
    uint64_t state_[2];
};
