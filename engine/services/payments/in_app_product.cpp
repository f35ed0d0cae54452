#include "engine/services/payments/in_app_product.h"

#include "platform/base/log.h"
#include "platform/base/patterns.h"
#include "platform/base/texts.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {
namespace {

constexpr char32_t noBreakSpace = 0xA0;

// Converts a digit of any script, since some devices format prices in the digits of their own language. In Unicode, the
// ten digits of a script follow each other, starting with 0.
std::optional<char32_t> LatinDigit(char32_t character) {
    static const Pattern digit(R"(\p{Nd})");
    const auto isDigit = [](char32_t one) { return digit.IsIn(WriteCharacter(one)); };
    if (!isDigit(character)) return {};
    char32_t value = 0;
    while (isDigit(character - value - 1)) ++value;
    return '0' + value % 10;
}

// Replaces a separator between digits by one that every font has. Returns nullopt for any other character.
std::optional<char32_t> Separator(char32_t character) {
    switch (character) {
        case '.':
        case ',':
        case ' ':
        case '\'':  // 1'299.00 in Switzerland
        case '$':   // 129$50 in Cape Verde
        case noBreakSpace: return character;
        case 0x2019: return '\'';
        case 0x202F: return noBreakSpace;  // narrow no-break space, as in French prices
        case 0x66B: return '.';
        case 0x60C:
        case 0x66C:
        case 0x2E41: return ',';
        default: return {};
    }
}

// Returns everything from the first digit to the last one that only separators lie between: "1 299,00".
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
        return LogError("BaseInAppProduct: SetLocalizedPrice. Can't parse localized price \"{}\"", price);
    }
    text.SetText(amount + WriteCharacter(noBreakSpace) + PriceCurrencyCode());
}

}  // namespace DeduzUrazod
