#include "platform/digests/scrambled.h"

#include "platform/digests/digests.h"

namespace digests {
namespace {

constexpr uint8_t first = 0x5B;
constexpr std::pair<char, char> inAddress[] = {{'+', '-'}, {'/', '_'}, {'=', '.'}};

std::string Mixed(std::string_view text) {
    std::string mixed(text);
    for (size_t i = 0; i < mixed.size(); ++i) mixed[i] = static_cast<char>(mixed[i] ^ static_cast<uint8_t>(i + first));
    return mixed;
}

}  // namespace

std::string Scrambled(std::string_view text) {
    std::string scrambled = Base64(Mixed(text));
    for (const auto& [plain, safe] : inAddress) std::ranges::replace(scrambled, plain, safe);
    return scrambled;
}

std::optional<std::string> Unscrambled(std::string_view scrambled) {
    std::string text(scrambled);
    for (const auto& [plain, safe] : inAddress) std::ranges::replace(text, safe, plain);
    const std::optional<std::string> mixed = FromBase64(text);
    return mixed ? std::optional(Mixed(*mixed)) : std::nullopt;
}

}  // namespace digests
