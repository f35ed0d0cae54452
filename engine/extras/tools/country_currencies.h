// Currencies by country. Not used yet: the currency of web store orders comes from the remote settings.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace DeduzUrazod {

struct CountryCurrencies {
    // Returns "EUR" for "DE". Logs an error and returns nullopt if no country has this code.
    static std::optional<std::string> GetCurrency(std::string_view countryCode);
};

}  // namespace DeduzUrazod
