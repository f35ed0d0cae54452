// The paths of the program's files.
#pragma once
#include <filesystem>

namespace DeduzUrazod::AppPaths {

std::filesystem::path PersistentData();  // the player's folder
std::filesystem::path TemporaryCache();  // may be emptied by the system at any time
std::filesystem::path UpdatableData();   // what was downloaded after the installation
std::filesystem::path DatabaseFile();
std::filesystem::path Logs();

}  // namespace DeduzUrazod::AppPaths
