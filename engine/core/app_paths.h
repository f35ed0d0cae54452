// Paths of the app's files.
#pragma once
#include <filesystem>

namespace DeduzUrazod::AppPaths {

std::filesystem::path PersistentData();  // the player's folder
std::filesystem::path TemporaryCache();  // the operating system may empty it at any time
std::filesystem::path DatabaseFile();
std::filesystem::path Logs();

}  // namespace DeduzUrazod::AppPaths
