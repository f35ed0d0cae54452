#include "engine/resources/media_resource.h"

#include "platform/app/app.h"

namespace DeduzUrazod {

std::string MediaResource::FolderOf(ResourceType type, std::string_view group) {
    return fmt::format("Assets/GameData/{}/{}/", type == ResourceType::Audio ? "audio" : "video", group);
}

size_t MediaResource::FindParts(LogLevel /*level*/) {
    names_.clear();
    Clear();
    if (GetKey().HasResourceName()) {
        names_.push_back(GetKey().ResourceName());
        return 1;
    }
    const std::string folder = FolderOf(Type(), Key());
    for (std::string_view path : app::TheApp().GetContent().Assets(folder)) {
        if (!path.ends_with(ending_)) continue;
        path.remove_prefix(folder.size());
        path.remove_suffix(ending_.size());
        const std::string_view name = path.substr(0, path.find('@'));  // "story@2x" is for large screens
        if (std::ranges::find(names_, name) == names_.end()) names_.emplace_back(name);
    }
    return names_.size();
}

}  // namespace DeduzUrazod
