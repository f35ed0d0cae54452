#include "engine/services/payments/in_app_product.h"

#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {
namespace {

constexpr char32_t noBreakSpace = 0xA0;

// Phones write prices with the digits of their own language: here those of Arabic, Persian, Nagari, Bengali, Tibetan and
// Burmese.
std::optional<char32_t> LatinDigit(char32_t character) {
    constexpr char32_t zeros[] = {'0', 0x660, 0x6F0, 0x966, 0x9E6, 0xF20, 0x1040};
    for (const char32_t zero : zeros)
        if (character >= zero && character <= zero + 9) return '0' + (character - zero);
    return {};
}

// What can stand between two digits, as any text can show it.
std::optional<char32_t> Separator(char32_t character) {
    switch (character) {
        case '.':
        case ',':
        case ' ':
        case noBreakSpace: return character;
        case 0x202F: return noBreakSpace;  // the narrow one of French phones
        case 0x66B: return '.';
        case 0x66C: return ',';
        default: return {};
    }
}

// From the first digit to the last one that follows it with nothing but separators between: "1 299,00".
std::string Amount(std::string_view price) {
    std::string amount, between;
    while (!price.empty()) {
        const char32_t character = TakeCharacter(price);
        if (const auto digit = LatinDigit(character)) {
            amount += std::exchange(between, {}) + WriteCharacter(*digit);
        } else if (!amount.empty()) {
            const auto separator = Separator(character);
            if (!separator) break;
            between += WriteCharacter(*separator);
        }
    }
    return amount;
}

}  // namespace

std::optional<float> ReadPrice(std::string_view price) {
    float number = 0;
    const auto [end, error] = std::from_chars(price.data(), price.data() + price.size(), number);
    if (error != std::errc() || end != price.data() + price.size()) return {};
    return number;
}

void IInAppProduct::SetLocalizedPrice(Text& text) const {
    const std::string& price = LocalizedPrice();
    bool isPrintable = true;
    for (std::string_view rest = price; !rest.empty();) {
        const char32_t character = TakeCharacter(rest);
        isPrintable = isPrintable && (character == noBreakSpace || text.HasCharacter(character));
    }
    if (isPrintable) return text.SetText(price);
    const std::string amount = Amount(price);
    if (amount.empty()) {
        return LogError("BaseInAppProduct: SetLocalizedPrice. Can't parse localized price \"" + price + "\"");
    }
    text.SetText(amount + WriteCharacter(noBreakSpace) + PriceCurrencyCode());
}

}  // namespace DeduzUrazod
