/*
 * Passes requests to the manager of the type without forcing, so a loaded resource is shared;
 * without a manager they do nothing.
 */
#include "engine/resources/load_task.h"

namespace DeduzUrazod {
namespace {

// Returns a task that is already complete, so callers can await it even if nothing was started.
Task<> Done() {
    Promise<void> answer;
    Task<> wait = answer.Wait();
    answer.Resolve();
    return wait;
}

}  // namespace

void ResourceLoadTask::Load(LogLevel level) const {
    if (manager_) manager_->LoadResource(key_, recipient_, false, level);
}

Task<> ResourceLoadTask::LoadAsync(LogLevel level) const {
    return manager_ ? manager_->LoadResourceAsync(key_, recipient_, false, level) : Done();
}

void ResourceLoadTask::UnloadResource(LogLevel level) const {
    if (manager_) manager_->UnLoadResource(key_, recipient_, false, level);
}

Task<> ResourceLoadTask::UnLoadAsync(LogLevel level) const {
    UnloadResource(level);
    return Done();
}

}  // namespace DeduzUrazod
