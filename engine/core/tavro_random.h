// A random number generator whose state can be stored: after loading it continues the same sequence. For everything
// else use TheEnvironment().random.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

namespace DeduzUrazod {

class TavroRandom {
  public:
    TavroRandom() = default;                        // for loading from JSON
    explicit TavroRandom(std::optional<int> seed);  // nullopt: a random seed
    void SetSeed(int seed);

    int IntValue();                    // in [0, 2147483647)
    double Value();                    // in [0, 1)
    int Range(int min, int maxValue);  // in [min, maxValue); throws std::out_of_range if min > maxValue
    int Range(int maxValue) { return Range(0, maxValue); }
    void FillArray(std::span<uint8_t> bytes);
    static void Describe();

  private:
    void Pack();
    void Unpack();

    std::array<int32_t, 56> words_{};  // index 0 is unused
    int next_ = 0, other_ = 0;         // indices into words_
    std::vector<uint8_t> bytes_;       // words_ as stored in JSON
};

}  // namespace DeduzUrazod
