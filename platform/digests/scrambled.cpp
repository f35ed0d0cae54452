/*
 * Turns text into characters that fit into a URL, and back. Scrambled() masks the bytes, encodes
 * them in Base64 and swaps three characters; Unscrambled() undoes these steps in reverse order.
 */
#include "platform/digests/scrambled.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "platform/digests/digests.h"

namespace pond::digests {
namespace {

constexpr uint8_t firstMask = 0x5B;
// These characters of Base64 have a meaning of their own in URLs.
constexpr std::pair<char, char> urlSafe[] = {{'+', '-'}, {'/', '_'}, {'=', '.'}};

// Combines each byte with a running number. Doing it twice restores the text.
std::string Masked(std::string_view text) {
    std::string masked(text);
    // The cast lets the number wrap around: it is 0 at index 165 and repeats after 256 bytes.
    for (size_t i = 0; i < masked.size(); ++i)
        masked[i] = static_cast<char>(masked[i] ^ static_cast<uint8_t>(i + firstMask));
    return masked;
}

}  // namespace

std::string Scrambled(std::string_view text) {
    std::string scrambled = Base64(Masked(text));
    for (const auto& [plain, safe] : urlSafe) std::ranges::replace(scrambled, plain, safe);
    return scrambled;
}

std::optional<std::string> Unscrambled(std::string_view scrambled) {
    std::string text(scrambled);
    for (const auto& [plain, safe] : urlSafe) std::ranges::replace(text, safe, plain);
    const std::optional<std::string> masked = FromBase64(text);
    return masked ? std::optional(Masked(*masked)) : std::nullopt;
}

}  // namespace pond::digests
