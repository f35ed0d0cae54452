// A text that stands in an address without being read at a glance. It hides nothing from who wants to know: never use it
// for secrets. The makers' servers read it back.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace digests {

std::string Scrambled(std::string_view text);
std::optional<std::string> Unscrambled(std::string_view scrambled);  // nothing when it is none

}  // namespace digests
