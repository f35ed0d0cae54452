// The game has one language, English, whatever the device's is. docs/content.md says what another one would take.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace DeduzUrazod::AppLangs {

constexpr std::string_view InternalLangCode = "en-US";  // of texts and packs without a language in their names
constexpr std::string_view LangCode = InternalLangCode;
// Returns the languages listed in "configs/AppLangs.json". Listing one doesn't make it available: it only excludes its
// picture packs from the content, since the game can't show them.
const std::vector<std::string>& SupportedLangCodes();

void Init();  // logs the languages of the device and of the game

}  // namespace DeduzUrazod::AppLangs
