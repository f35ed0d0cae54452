/*
 * Generates numbers by subtracting two words of a 55-word ring and writing the result back in
 * place of the first. SetSeed fills and mixes the ring, IntValue advances it, and the other
 * functions derive their results from IntValue, so the number of calls to it determines the later
 * sequence. For storage, Pack copies the ring into bytes_ and Unpack restores it. Changing any
 * constant or the number of draws would change the sequence that a seed gives.
 */
#include "engine/core/tavro_random.h"

#include <bit>
#include <cmath>
#include <limits>

#include "platform/base/log.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

constexpr int32_t modulus = std::numeric_limits<int32_t>::max();

// Returns a - b, plus the modulus if that is negative. Large seeds start with a negative word,
// so the subtraction must wrap around.
int32_t Difference(int32_t a, int32_t b) {
    const auto difference = static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
    return difference < 0 ? difference + modulus : difference;
}

}  // namespace

TavroRandom::TavroRandom(std::optional<int> seed) { SetSeed(seed ? *seed : TheEnvironment().random.Range(0, modulus)); }

void TavroRandom::SetSeed(int seed) {
    constexpr int32_t begin = 161803398;
    // The smallest int has no positive counterpart, so std::abs would overflow. A seed and its
    // negative give the same sequence.
    int32_t last = begin - (seed == std::numeric_limits<int>::min() ? modulus : std::abs(seed));
    words_[55] = last;
    int32_t word = 1;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 have no common divisor, so i from 1 to 54 reaches each index from 1 to 54
        // once. Index 55 already holds the seed's word.
        const int index = 21 * i % 55;
        words_[index] = word;
        word = Difference(last, word);
        last = words_[index];
    }
    for (int round = 0; round < 4; ++round) {
        // The partner index stays within 1 to 55: i = 1 uses word 32, i = 24 word 55 and i = 25
        // word 1. Words change in place, so later ones use partners that are already mixed.
        for (int i = 1; i < 56; ++i) words_[i] = Difference(words_[i], words_[1 + (i + 30) % 55]);
    }
    next_ = 0;
    other_ = 21;
}

int TavroRandom::IntValue() {
    // Advances before use and wraps from 55 to 1, so index 0 is never read. After SetSeed the
    // first pair is 1 and 22.
    next_ = next_ % 55 + 1;
    other_ = other_ % 55 + 1;
    const int32_t value = Difference(words_[next_], words_[other_]);
    // The modulus itself is excluded, which keeps Value() below 1.
    return words_[next_] = value == modulus ? value - 1 : value;
}

double TavroRandom::Value() { return IntValue() * (1.0 / modulus); }

int TavroRandom::Range(int min, int maxValue) {
    const int64_t span = int64_t{maxValue} - min;
    if (span < 0) throw std::out_of_range("minValue");
    double share = 0;
    if (span <= modulus) {
        share = Value();
    } else {
        // A span above 2147483647 needs more than one draw covers, so a second draw picks the
        // sign. The sum then runs from 0 to 2 * modulus - 2, and the divisor keeps the share below
        // 1.
        const int32_t value = IntValue();
        const bool isNegative = IntValue() % 2 == 0;
        share = ((isNegative ? -double{1} * value : value) + (modulus - 1)) / (2.0 * modulus - 1);
    }
    return static_cast<int>(min + static_cast<int64_t>(share * static_cast<double>(span)));
}

void TavroRandom::FillArray(std::span<uint8_t> bytes) {
    for (uint8_t& byte : bytes) byte = static_cast<uint8_t>(IntValue());
}

void TavroRandom::Pack() {
    bytes_.resize(sizeof(words_));
    std::memcpy(bytes_.data(), words_.data(), sizeof(words_));
}

// Restores words_ and clamps all state, so that even damaged data yields numbers within the range.
void TavroRandom::Unpack() {
    // Pack writes the words in the machine's byte order, so stored data would not be portable to a
    // big-endian one.
    static_assert(std::endian::native == std::endian::little);
    next_ = std::clamp(next_, 0, 55);
    other_ = std::clamp(other_, 0, 55);
    if (bytes_.size() == sizeof(words_)) {
        std::memcpy(words_.data(), bytes_.data(), sizeof(words_));
        for (int32_t& word : words_) word &= modulus;
    } else
        LogError("DeduzUrazod.TavroRandom: Deserializedd array has invalid length ({})!", bytes_.size());
}

void TavroRandom::Describe() {
    Class<TavroRandom> c("DeduzUrazod.TavroRandom");
    c.constructor<std::optional<int>>();
    c.property("Value", &TavroRandom::Value);
    c.property("IntValue", &TavroRandom::IntValue);
    // Range is overloaded, so the signature must be given to select one.
    c.method<int(int, int)>("Range", &TavroRandom::Range);
    c.method<int(int)>("Range", &TavroRandom::Range);
    c.method("SetSeed", &TavroRandom::SetSeed);
    c.field("next", &TavroRandom::next_).json("i1").hidden();
    c.field("other", &TavroRandom::other_).json("i2").hidden();
    c.field("bytes", &TavroRandom::bytes_).json("arr").hidden();
    c.beforeJson<&TavroRandom::Pack>();
    c.afterJson<&TavroRandom::Unpack>();
}

}  // namespace DeduzUrazod
