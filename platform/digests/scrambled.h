// Obfuscates texts in URLs, so that they can't be read at a glance. This isn't encryption: never use it for secrets.
// The backend decodes them.
#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "platform/base/namespace.h"

namespace pond::digests {

std::string Scrambled(std::string_view text);
std::optional<std::string> Unscrambled(std::string_view scrambled);  // nullopt if it is invalid

}  // namespace pond::digests
