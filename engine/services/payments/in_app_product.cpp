#include "engine/services/payments/in_app_product.h"

#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/ui/text.h"

namespace DeduzUrazod {
namespace {

constexpr std::string_view noBreakSpace = "\u00A0";

// From the first digit to the last one that follows it with nothing but separators between: "1 299,00".
std::string_view Amount(std::string_view price) {
    const auto first = static_cast<size_t>(std::ranges::find_if(price, IsDigit) - price.begin());
    size_t end = first;
    for (size_t i = first; i < price.size();) {
        if (IsDigit(price[i])) {
            end = ++i;
        } else if (price[i] == '.' || price[i] == ',' || price[i] == ' ') {
            i++;
        } else if (price.substr(i).starts_with(noBreakSpace)) {
            i += noBreakSpace.size();
        } else {
            break;
        }
    }
    return price.substr(std::min(first, price.size()), end - first);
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
        isPrintable = isPrintable && (character == 0xA0 || text.HasCharacter(character));
    }
    if (isPrintable) return text.SetText(price);
    const std::string_view amount = Amount(price);
    if (amount.empty()) {
        return LogError("BaseInAppProduct: SetLocalizedPrice. Can't parse localized price \"" + price + "\"");
    }
    text.SetText(fmt::format("{}{}{}", amount, noBreakSpace, PriceCurrencyCode()));
}

}  // namespace DeduzUrazod
