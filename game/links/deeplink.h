// Links that others create for the game: what follows "pondra://" on the device, and the prizes of tournaments.
//     n_rwrd?gold=5&diamonds=2         a reward at once
//     n_gift?uts=1714550400&gold=5     a gift, which its player can take once
// "c_" instead of "n_" marks a scrambled link. "&crc=" is a checksum of everything before it. Both use a number from
// content/application/links.json, which the creators of such links need as well. They protect against typing errors,
// not against attackers.
#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

namespace Game {

enum class DeeplinkType { Unknown = 0, Gift = 1, Reward = 2 };

class Deeplink {
  public:
    using Parameters = std::map<std::string, std::string>;

    static void UseCode(std::string_view json);  // text of links.json; required for scrambled and checked links

    explicit Deeplink(const std::string& link);  // without the scheme. Logs an error if it is invalid

    bool IsValid() const { return isValid_; }
    DeeplinkType Type() const { return type_; }  // set even if the link is invalid, provided that it could be read
    const Parameters& Data() const { return data_; }
    Parameters GetCurrencyData() const;  // only amounts of currencies
    std::optional<std::string> GetText(const std::string& name) const;
    std::optional<int64_t> GetInteger(const std::string& name) const;
    const std::string& ToString() const { return text_; }  // the parameters; empty if the link is invalid

  private:
    bool Parse(const std::string& link);
    bool ReadParameters(std::string_view text);
    bool CheckCrc(std::string_view decoded);

    DeeplinkType type_ = DeeplinkType::Unknown;
    bool isValid_ = false;
    Parameters data_;
    std::string text_;
};

}  // namespace Game
