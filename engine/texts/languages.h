// The language of the game. So far there is only one, regardless of the device's language.
#pragma once
#include <array>
#include <string_view>

namespace DeduzUrazod::AppLangs {

constexpr std::string_view InternalLangCode = "en-US";  // of texts and packs without a language in their names
constexpr std::string_view LangCode = InternalLangCode;
constexpr std::array SupportedLangCodes{InternalLangCode};

void Init();  // logs the languages of the device and of the game

}  // namespace DeduzUrazod::AppLangs
