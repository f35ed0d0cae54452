#include "engine/resources/load_task.h"

namespace DeduzUrazod {

void ResourceLoadTask::Load(LogLevel level) const {
    if (manager_) manager_->LoadResource(key_, recipient_, false, level);
}

Task<> ResourceLoadTask::LoadAsync(LogLevel level) const {
    return manager_ ? manager_->LoadResourceAsync(key_, recipient_, false, level) : Task<>();
}

void ResourceLoadTask::UnloadResource(LogLevel level) const {
    if (manager_) manager_->UnLoadResource(key_, recipient_, false, level);
}

}  // namespace DeduzUrazod
