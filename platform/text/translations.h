// Texts in the player's language, by group and key.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

// "!L!" and the key when there is none.
std::string Translated(const std::string& group, const std::string& key);
// Sets the search for translations. Texts that were shown already keep what they say.
void SetTranslations(std::function<std::optional<std::string>(const std::string& group, const std::string& key)> find);
