// The language of the game. So far there is only one, regardless of the device's language.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace DeduzUrazod::AppLangs {

constexpr std::string_view InternalLangCode = "en-US";  // of texts and packs without a language in their names
constexpr std::string_view LangCode = InternalLangCode;
// Returns the languages for which the game has resources. A build can list others in "configs/AppLangs.json".
const std::vector<std::string>& SupportedLangCodes();

void Init();  // logs the languages of the device and of the game

}  // namespace DeduzUrazod::AppLangs
