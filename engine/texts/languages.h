// The language of the game. So far it is the same for everybody, whatever the device says.
#pragma once
#include <array>
#include <string_view>

namespace DeduzUrazod::AppLangs {

constexpr std::string_view InternalLangCode = "en-US";  // of the texts and packs that carry no language in their names
constexpr std::string_view LangCode = InternalLangCode;
constexpr std::array SupportedLangCodes{InternalLangCode};

void Init();  // tells the log

}  // namespace DeduzUrazod::AppLangs
