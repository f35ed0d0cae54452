/*
 * Looks up group folders in the content's tables, which are chosen by the text that NameOf() gives
 * for a type, and keeps no copy of them.
 */
#include "engine/resources/res_paths_provider.h"

#include "platform/app/app.h"

namespace DeduzUrazod {
namespace {

const ResourceFilesInfo::KeyPaths& PathsOf(ResourceType type) {
    return app::TheContent().KeyPathsOf(std::string(NameOf(type)));
}

}  // namespace

std::string ResPathsProvider::GetResourcePath(ResourceType type, const std::string& group, LogLevel level) {
    static const VortaLog log = LogManager::GetLogger("ResPathsProvider");
    // The iterators come from two calls of PathsOf(), so it must keep returning a reference to the
    // same map. An entry with an empty folder counts as unresolved.
    const auto found = PathsOf(type).find(group);
    if (found != PathsOf(type).end() && !found->second.empty()) return found->second;
    log.Error(level, "Can't resolve path for key '{}' with type {}", group, NameOf(type));
    return {};
}

bool ResPathsProvider::HasResourcePath(ResourceType type, const std::string& group) {
    return PathsOf(type).contains(group);
}

std::vector<std::string> ResPathsProvider::GetResourcesKeys(ResourceType type) {
    std::vector<std::string> groups;
    for (const auto& [group, path] : PathsOf(type)) groups.push_back(group);
    return groups;
}

}  // namespace DeduzUrazod
