// Files of the content, whole or as a list of lines.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/logging/logger.h"
#include "platform/base/task.h"

namespace DeduzUrazod::ResourceHelper {

std::optional<std::string> ReadAsset(const std::string& path);  // nothing when there is none
bool HasAsset(const std::string& path);
// A large one is shared by all who hold it. A thread may read it before; then it is there when that task has ended.
using SharedAsset = std::shared_ptr<const std::string>;
SharedAsset LoadAsset(const std::string& path);
Task<SharedAsset> LoadAssetAsync(const std::string& path);
// Without the empty ones. What is left of a line isn't trimmed.
std::vector<std::string> SplitTextToLines(std::string_view text);
// Empty, with an error line, when there is no such file or nothing in it.
std::vector<std::string> ReadStringsList(const std::string& path, LogLevel level = LogLevel::Info);

}  // namespace DeduzUrazod::ResourceHelper
