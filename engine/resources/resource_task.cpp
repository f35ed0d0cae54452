/*
 * Moves tasks through the states of loading and unloading, and keeps a queue for each direction.
 * The processor's Load() and UnLoad() only queue, cancel or mark a task. The coroutine started by
 * StartProcess() takes the task at the front, awaits its operation, and lets FinishLoading() or
 * FinishUnloading() update the count of its group and carry out what was marked meanwhile.
 * PreLoad() bypasses the queues. A stop is only recorded while the coroutine runs, and takes
 * effect at its next check.
 */
#include "engine/resources/resource_task.h"

#include "engine/core/coroutine_starter.h"
#include "platform/base/log.h"
#include "platform/render/sprites.h"

namespace DeduzUrazod {

using enum ResourceTaskState;

namespace {

std::string_view NameOf(ResourceTaskState state) {
    constexpr std::string_view names[] = {"Empty",     "Idle",       "WaitForLoading", "Loading", "WaitForUnLoading",
                                          "UnLoading", "LoadingDone"};
    return names[static_cast<size_t>(state)];
}

template <class Items, class T>
bool Contains(const Items& items, const T& wanted) {
    return std::ranges::find(items, wanted) != items.end();
}

}  // namespace

// --- Task

IResourceTask::IResourceTask(const Type& receiver, std::string group, ResourceType type, std::string key,
                             LogLevel level)
    : log_(fmt::format("ResourceTask<{}>", ShortName(receiver))),
      level_(level),
      group_(std::move(group)),
      key_(std::move(key)),
      manager_(*ResManagerProvider::Get(type)) {}

std::string IResourceTask::ToString() const {
    return fmt::format("[{}] - {} {} {}", group_, key_, NameOf(state_), RefsCount());
}

void IResourceTask::SetForce(bool load, bool unload) {
    forceToLoad_ = load;
    forceToUnLoad_ = unload;
}

void IResourceTask::ResetState() {
    state_ = Idle;
    ResetForce();
}

void IResourceTask::RevertState() {
    if (state_ == WaitForLoading)
        state_ = Idle;
    else if (state_ == WaitForUnLoading)
        state_ = ResourceTaskState::LoadingDone;
    else
        log_.Error(level_, "RevertState: Can't revert state {}", ToString());
}

bool IResourceTask::WaitLoading() {
    if (state_ != Idle) {
        log_.Error(level_, "WaitLoading. Incorrect state {}", ToString());
        return false;
    }
    state_ = WaitForLoading;
    return true;
}

bool IResourceTask::WaitUnLoading() {
    if (state_ != ResourceTaskState::LoadingDone) {
        log_.Error(level_, "Can't wait unloading, incorrect current state. {}", ToString());
        return false;
    }
    state_ = WaitForUnLoading;
    return true;
}

void IResourceTask::Load() { manager_.LoadResource(key_, this, false, level_); }

Task<> IResourceTask::LoadAsync() {
    if (state_ != WaitForLoading) {
        log_.Error(level_, "Can't load async, incorrect current state. {}", ToString());
        co_return;
    }
    // The state is set before the wait, so that the processor's UnLoad() sees Loading meanwhile
    // and marks the task with ForceUnLoad() instead of queueing it.
    state_ = Loading;
    co_await manager_.LoadResourceAsync(key_, this, false, level_);
    const bool isWanted = state_ == Loading;  // UnLoad() may have been called meanwhile
    if (isWanted && !manager_.HasResource(key_, this)) log_.Error(level_, "LoadAsync. Resource {} is not found", key_);
}

void IResourceTask::LoadingDone() {
    // Within this class the plain name LoadingDone is the method, so the state needs its qualified
    // name.
    state_ = ResourceTaskState::LoadingDone;
    NotifyLoaded();
}

void IResourceTask::BeforeUnloading() {
    state_ = UnLoading;
    NotifyUnloading();
}

void IResourceTask::Release() { manager_.UnLoadResource(key_, this, false, level_); }

// The owner is notified before the release, while the resource is still held. Idle comes last,
// because FinishUnloading() can only queue the task again from that state.
Task<> IResourceTask::UnLoadAsync() {
    if (state_ != WaitForUnLoading) {
        log_.Error(level_, "UnLoadAsync. Incorrect state. {}", ToString());
        co_return;
    }
    BeforeUnloading();
    Release();
    state_ = Idle;
}

// While the task waits for loading, nothing has been requested from the manager, so there is
// nothing to release. If loading is in progress, the request is released without notifying the
// owner, and LoadAsync() then sees that the state has changed and reports no missing resource.
void IResourceTask::UnLoad(bool invokeBeforeUnloading) {
    if (state_ == Empty || state_ == Idle) return;
    const bool isLoaded = state_ == WaitForUnLoading || state_ == ResourceTaskState::LoadingDone;
    if (state_ != WaitForLoading) {
        if (isLoaded && invokeBeforeUnloading) BeforeUnloading();
        Release();
    }
    ResetState();
}

void IResourceTask::AddReference(const Ref<Owner>& view) {
    if (!Contains(views_, view)) return views_.push_back(view);
    log_.Error(level_, "AddReference. {} exist", view ? view->ToString() : "null");
}

void IResourceTask::RemoveReference(const Ref<Owner>& view) {
    if (std::erase(views_, view) > 0) return;
    log_.Error(level_, "RemoveReference. {} is not found", view ? view->ToString() : "null");
}

// Null views stay in the list but don't count, so they can't hold up unloading.
int IResourceTask::RefsCount() const {
    return static_cast<int>(std::ranges::count_if(views_, [](const auto& view) { return static_cast<bool>(view); }));
}

// --- Requests

bool ResourceTaskProcessor::Load(const std::shared_ptr<IResourceTask>& task) {
    switch (task->State()) {
        case Idle:
            if (!task->WaitLoading()) return false;
            if (!Contains(loads_, task)) loads_.push_back(task);
            return true;
        // The resource is still loaded, so leaving the queue is enough: nothing is loaded again,
        // and the owner isn't notified a second time.
        case WaitForUnLoading:
            if (std::erase(unloads_, task) == 0) {
                LogError("ResourceTaskProcessor. Can't remove task from unload list.");
                return false;
            }
            task->RevertState();
            return true;
        case UnLoading: task->ForceLoad(); return true;
        case WaitForLoading:
        case LoadingDone: return true;
        case Loading:
        case Empty: return false;
    }
    return false;
}

bool ResourceTaskProcessor::UnLoad(const std::shared_ptr<IResourceTask>& task) {
    switch (task->State()) {
        case WaitForLoading:
            if (std::erase(loads_, task) == 0) {
                LogError("ResourceTaskProcessor. Can't remove task from load list.");
                return false;
            }
            task->RevertState();
            return true;
        case Loading: task->ForceUnLoad(); return true;
        case LoadingDone:
            // The request is accepted but not remembered. RemoveReference() doesn't repeat it, so
            // it has to be made again once the last view is gone.
            if (task->RefsCount() > 0) return true;
            if (!task->WaitUnLoading()) return false;
            if (!Contains(unloads_, task)) unloads_.push_back(task);
            return true;
        case Idle:
        case WaitForUnLoading:
        case UnLoading: return true;
        case Empty: return false;
    }
    return false;
}

bool ResourceTaskProcessor::Load(const ResourceTaskList& tasks) {
    bool isAny = false;
    // Unlike ||, this makes the call for each task, even after one was accepted.
    for (const auto& task : tasks) isAny |= Load(task);
    return isAny;
}

bool ResourceTaskProcessor::UnLoad(const ResourceTaskList& tasks) {
    bool isAny = false;
    for (const auto& task : tasks) isAny |= UnLoad(task);
    return isAny;
}

// The task's Load() leaves the state alone, so LoadingDone() has to follow. That notifies the
// owner in any case; invokeLoadDone only decides about the processor's own event.
void ResourceTaskProcessor::PreLoad(const std::shared_ptr<IResourceTask>& task, bool invokeLoadDone) {
    if (task->State() != LoadingDone) task->Load();
    loadedGroups_[task->GroupName()]++;
    task->LoadingDone();
    if (invokeLoadDone) OnLoadingDone.Invoke(*task);
}

void ResourceTaskProcessor::PreLoad(const ResourceTaskList& tasks, bool invokeLoadDone) {
    for (const auto& task : tasks) gfx::PreloadSprite(task->ResourceKey());  // other threads decode it meanwhile
    for (const auto& task : tasks) PreLoad(task, invokeLoadDone);
}

int ResourceTaskProcessor::GetLoadedGroupItemsCount(const std::string& group) const {
    const auto found = loadedGroups_.find(group);
    return found == loadedGroups_.end() ? 0 : found->second;
}

void ResourceTaskProcessor::CleanupTasks() {
    loads_.clear();
    unloads_.clear();
    ClearLoadedGroups();
}

// --- Processing

void ResourceTaskProcessor::StartProcess() {
    // A second start changes nothing while the coroutine runs, unless a stop is pending. That stop
    // is then completed here and the old coroutine ended, before a new one begins with empty
    // queues.
    if (isRunning_) {
        LogWarning("Stop process in progress...");
        if (!CheckStop()) return;
        routine_.Stop();
    }
    isRunning_ = true;
    const auto self = std::static_pointer_cast<ResourceTaskProcessor>(shared_from_this());
    routine_ = CoroutineStarter::StartCoroutine(&ProcessingAsyncTasks, self);
}

void ResourceTaskProcessor::StopProcess(ResourceTaskList tasks, Action<const ResourceTaskList&> onFinish) {
    if (isRunning_) return stops_.push_back({std::move(tasks), std::move(onFinish)});
    ClearTasks();
    onFinish(tasks);
}

void ResourceTaskProcessor::StopProcess(const std::vector<ResourceTaskList>& tasks,
                                        Action<const ResourceTaskList&> onFinish) {
    ResourceTaskList all;
    for (const ResourceTaskList& list : tasks) std::ranges::copy(list, std::back_inserter(all));
    StopProcess(std::move(all), std::move(onFinish));
}

bool ResourceTaskProcessor::CheckStop() {
    if (stops_.empty()) return false;
    // The list is emptied first, so a callback that asks for another stop doesn't change the one
    // being walked through.
    for (const StopParams& stop : std::exchange(stops_, {})) stop.onFinish(stop.tasks);
    ClearTasks();
    return true;
}

void ResourceTaskProcessor::ClearTasks() {
    isRunning_ = false;
    CleanupTasks();
}

// Loads until nothing waits, then unloads. If both wait, changes over whenever a group is complete.
Task<> ResourceTaskProcessor::ProcessingAsyncTasks(Owner& /*starter*/, std::shared_ptr<ResourceTaskProcessor> self) {
    // Suppose two tasks of group "a" and then two of "b" wait for loading, while others wait for
    // unloading. After both of "a" the group is unchanged. After the first of "b" it differs, so
    // the loop changes over with that one already loaded. While the other queue is empty, the
    // remembered group isn't updated.
    const auto isGroupComplete = [](std::string& last, const std::string& group, const Queue& others) {
        if (last.empty()) last = group;
        return !others.empty() && std::exchange(last, group) != group;
    };
    std::string lastLoaded, lastUnloaded;
    while (!self->CheckStop()) {
        while (!self->loads_.empty()) {
            if (self->CheckStop()) co_return;
            const std::shared_ptr<IResourceTask> task = self->loads_.front();
            co_await task->LoadAsync();
            // CleanupTasks() may have dropped the request during the wait. Then the task is no
            // longer queued, and it is neither counted nor announced.
            if (std::erase(self->loads_, task) > 0) self->FinishLoading(task);
            if (isGroupComplete(lastLoaded, task->GroupName(), self->unloads_)) break;
        }
        while (!self->unloads_.empty()) {
            if (self->CheckStop()) co_return;
            const std::shared_ptr<IResourceTask> task = self->unloads_.front();
            // The task is still in WaitForUnLoading here, so a handler can keep it by calling
            // Load(), which takes it out of the queue. UnLoadAsync() then refuses it, and the
            // erase() below finds nothing to finish.
            self->OnBeforeUnLoading.Invoke(*task);
            co_await task->UnLoadAsync();
            if (std::erase(self->unloads_, task) > 0) self->FinishUnloading(task);
            if (isGroupComplete(lastUnloaded, task->GroupName(), self->loads_)) break;
        }
        while (self->loads_.empty() && self->unloads_.empty()) {
            if (self->CheckStop()) co_return;
            self->OnProcessingIdle.Invoke();
            co_await EndOfFrame();
        }
    }
}

void ResourceTaskProcessor::FinishLoading(const std::shared_ptr<IResourceTask>& task) {
    loadedGroups_[task->GroupName()]++;
    task->LoadingDone();
    OnLoadingDone.Invoke(*task);
    if (!task->ForceToUnLoad()) return;
    task->ResetForce();
    // A handler of the notifications above may have called UnLoad() already, which has queued the
    // task. A second WaitUnLoading() would log an error.
    if (task->State() != WaitForUnLoading && task->WaitUnLoading()) unloads_.push_back(task);
}

void ResourceTaskProcessor::FinishUnloading(const std::shared_ptr<IResourceTask>& task) {
    const auto count = loadedGroups_.find(task->GroupName());
    // The count may be missing after RemoveLoadedGroup(). A group leaves the map with its last
    // task: going from 2 to 1 it stays, from 1 to 0 it is erased.
    if (count != loadedGroups_.end() && --count->second == 0) loadedGroups_.erase(count);
    if (!task->ForceToLoad()) return;
    task->ResetForce();
    if (task->WaitLoading()) loads_.push_back(task);
}

}  // namespace DeduzUrazod
