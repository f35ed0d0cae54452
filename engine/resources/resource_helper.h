// Reads files of the content, as a whole or as a list of lines.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/logging/logger.h"
#include "platform/base/task.h"

namespace DeduzUrazod::ResourceHelper {

std::optional<std::string> ReadAsset(const std::string& path);  // nullopt if missing
bool HasAsset(const std::string& path);
// For large files: all holders share one copy. LoadAssetAsync() reads the file on a background thread.
using SharedAsset = std::shared_ptr<const std::string>;
SharedAsset LoadAsset(const std::string& path);
Task<SharedAsset> LoadAssetAsync(const std::string& path);
// Skips empty lines. Doesn't trim the others.
std::vector<std::string> SplitTextToLines(std::string_view text);
// Logs an error and returns an empty list if the file is missing or empty.
std::vector<std::string> ReadStringsList(const std::string& path, LogLevel level = LogLevel::Info);
Task<std::vector<std::string>> ReadStringAsync(Owner& owner,
                                               std::string path);  // reads the file on a background thread

}  // namespace DeduzUrazod::ResourceHelper
