// Paths of the app's files. A build can have other names in "configs/AppPaths.json".
#pragma once
#include <filesystem>
#include <string>

namespace DeduzUrazod::AppPaths {

std::filesystem::path StreamingAssets();  // the shipped content, which is read-only
std::filesystem::path PersistentData();   // the player's folder
std::filesystem::path TemporaryCache();   // the operating system may empty it at any time
std::filesystem::path UpdatableData();    // for downloaded data
std::filesystem::path DatabaseFile();
std::filesystem::path Logs();
std::string LuaScriptsFolderName();

void DescribeAppPaths();

}  // namespace DeduzUrazod::AppPaths
