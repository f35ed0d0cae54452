#include "engine/resources/sounds/audio_resource.h"

#include "platform/app/app.h"

namespace DeduzUrazod {

size_t AudioResource::FindParts(LogLevel /*level*/) {
    names_.clear();
    clips_.clear();
    if (GetKey().HasResourceName()) {
        names_.push_back(Key());
        return 1;
    }
    const std::string folder = "Assets/GameData/audio/" + Key() + "/";
    for (std::string_view path : app::TheApp().GetContent().Assets(folder)) {
        if (!path.ends_with(".ogg")) continue;
        path.remove_prefix(folder.size());
        names_.push_back(fmt::format("{}:{}", Key(), path.substr(0, path.size() - 4)));
    }
    return names_.size();
}

void AudioResource::Take(size_t part) {
    if (auto clip = audio::FindClip(names_[part])) clips_.push_back(std::move(clip));
}

}  // namespace DeduzUrazod
