// Where the files of a group lie, for each kind of resource, as the content tells:
//     ResPathsProvider::GetResourcePath(ResourceType::Audio, "preload")    "Assets/GameData/audio/preload/"
// A file's name follows without anything between. Groups are found in capital and small letters.
#pragma once
#include <vector>

#include "engine/resources/resource_key.h"

namespace DeduzUrazod {

struct ResPathsProvider {
    // Empty, with an error line, for a group without a place.
    static std::string GetResourcePath(ResourceType type, const std::string& group, LogLevel level = LogLevel::Info);
    static bool HasResourcePath(ResourceType type, const std::string& group);
    static std::vector<std::string> GetResourcesKeys(ResourceType type);  // all groups, sorted
};

}  // namespace DeduzUrazod
