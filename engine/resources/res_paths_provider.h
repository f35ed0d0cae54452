// The folder of each group of resources, by type, as listed in the content:
//     ResPathsProvider::GetResourcePath(ResourceType::Audio, "preload")    "Assets/GameData/audio/preload/"
// The name of a file can be appended directly. Groups are case-insensitive.
#pragma once
#include <string>
#include <vector>

#include "engine/resources/resource_key.h"

namespace DeduzUrazod {

struct ResPathsProvider {
    // Logs an error and returns an empty string if the group has no folder.
    static std::string GetResourcePath(ResourceType type, const std::string& group, LogLevel level = LogLevel::Info);
    static bool HasResourcePath(ResourceType type, const std::string& group);
    static std::vector<std::string> GetResourcesKeys(ResourceType type);  // all groups, sorted
};

}  // namespace DeduzUrazod
