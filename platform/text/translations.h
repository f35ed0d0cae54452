// Texts in the player's language, by group and key.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/namespace.h"

namespace pond {

// Returns "!L!" and the key if there is no translation.
std::string Translated(const std::string& group, const std::string& key);
// Sets the search for translations. Texts that are already shown don't change.
void SetTranslations(std::function<std::optional<std::string>(const std::string& group, const std::string& key)> find);

}  // namespace pond
