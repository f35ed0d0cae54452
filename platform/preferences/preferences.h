// Small values that outlive the game's database: integers and texts by key, in one file. Each change is on disk when
// the call returns.
#pragma once
#include <cstdint>
#include <filesystem>
#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "platform/base/namespace.h"

namespace pond {

class Preferences {
  public:
    // Reads the file. A damaged one is logged as an error and set aside, and the preferences start empty.
    explicit Preferences(std::filesystem::path file);

    bool Has(std::string_view key) const { return values_.contains(key); }
    // A value of the other type counts as missing.
    int GetInt(std::string_view key, int fallback = 0) const;
    std::string GetText(std::string_view key, std::string_view fallback = {}) const;

    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
    void Delete(std::string_view key);
    void DeleteAllBut(std::initializer_list<std::string_view> kept);

  private:
    using Value = std::variant<int, std::string>;
    void Set(std::string_view key, Value value);
    void Save() const;

    std::filesystem::path file_;
    std::map<std::string, Value, std::less<>> values_;
};

}  // namespace pond
