// Small files of the content, whole or as a list of lines.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/logging/logger.h"

namespace DeduzUrazod::ResourceHelper {

std::optional<std::string> ReadAsset(const std::string& path);  // nothing when there is none
// Without the empty ones. What is left of a line isn't trimmed.
std::vector<std::string> SplitTextToLines(std::string_view text);
// Empty, with an error line, when there is no such file or nothing in it.
std::vector<std::string> ReadStringsList(const std::string& path, LogLevel level = LogLevel::Info);

}  // namespace DeduzUrazod::ResourceHelper
