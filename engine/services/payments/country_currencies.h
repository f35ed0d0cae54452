// What people pay with, by country. Nobody asks yet: the currency of orders on the web comes from remote values.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace DeduzUrazod {

struct CountryCurrencies {
    // "DE" pays with "EUR". Nothing, with an error line, for a code that no country has.
    static std::optional<std::string> GetCurrency(std::string_view countryCode);
};

}  // namespace DeduzUrazod
