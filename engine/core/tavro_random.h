// Chance that can be stored: what was saved and read again goes on with the same numbers. For everything else there is
// TheOutside().random.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace DeduzUrazod {

class TavroRandom {
  public:
    TavroRandom() = default;                        // to be filled from JSON
    explicit TavroRandom(std::optional<int> seed);  // without one, other numbers each time
    void SetSeed(int seed);

    int IntValue();                    // from 0 up to, but without, 2147483647
    double Value();                    // from 0 up to, but without, 1
    int Range(int min, int maxValue);  // without the greatest. Throws std::out_of_range when there is none
    int Range(int maxValue) { return Range(0, maxValue); }
    void FillArray(std::span<uint8_t> bytes);
    static void Describe();

  private:
    void Pack();
    void Unpack();

    std::array<int32_t, 56> words_{};  // the first isn't used
    int next_ = 0, other_ = 0;         // places in it
    std::vector<uint8_t> bytes_;       // the words while they are stored
};

}  // namespace DeduzUrazod
