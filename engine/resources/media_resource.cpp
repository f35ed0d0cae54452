/*
 * Turns a group's key into file names, then reads the files one at a time. FindParts() sets the
 * folder and names that Take() indexes, so it has to run first. A part that can't be read adds no
 * item, so a group may end up with fewer items than parts.
 */
#include "engine/resources/media_resource.h"

#include <algorithm>

#include "engine/resources/res_paths_provider.h"
#include "engine/resources/resource_helper.h"
#include "platform/outside/environment.h"

namespace DeduzUrazod {

MediaResource::MediaResource(const MediaResourceGroup& group, std::string name)
    : type_(group.Type()), name_(std::move(name)), isAsync_(group.AsyncMode()) {}

std::shared_ptr<MediaResource> MediaResourceGroup::Find(const std::string& name) const {
    const auto found = std::ranges::find(items_, name, [](const auto& item) { return item->Key(); });
    return found == items_.end() ? nullptr : *found;
}

std::optional<size_t> MediaResourceGroup::FindParts(LogLevel level) {
    folder_ = ResPathsProvider::GetResourcePath(Type(), GetKey().GroupName());
    if (folder_.empty()) return std::nullopt;
    if (GetKey().HasResourceName())
        names_ = {GetKey().ResourceName()};
    else
        names_ = ResourceHelper::ReadStringsList(folder_ + list_, level);
    // 1 for a key such as "bells:small", which needs no list file; otherwise the length of the
    // list.
    return names_.size();
}

void MediaResourceGroup::Take(size_t part, LogLevel level) {
    const auto now = [] { return TheEnvironment().SinceStart().TotalSeconds(); };
    const double began = now();
    auto item = Read(folder_, names_[part], level);
    if (!item) return;
    item->SetLoadTimes(began, now());
    items_.push_back(std::move(item));
}

}  // namespace DeduzUrazod
