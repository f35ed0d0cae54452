// Loads the pictures of a long list one after the other, and unloads those that the player has scrolled away from, so
// that a window with many pictures opens at once and needs little memory. The window has a processor, and a task for
// each picture:
//
//     pictures_->StartProcess();
//     auto rose = Make<ResourceTask<std::string>>("flowers", ResourceType::Sprite, "items:rose", this, "rose");
//     pictures_->Load(rose);           // calls the window's OnLoadingDone(*rose, "rose") in one of the next frames
//     ...
//     pictures_->StopProcess({rose}, [](const auto& tasks) { for (auto& task : tasks) task->UnLoad(false); });
//
// engine/ui/components/resource_task_rect_layout.h loads and unloads by the list's scroll position. Main thread only.
#pragma once
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/events.h"
#include "engine/resources/res_manager.h"
#include "platform/base/texts.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

enum class ResourceTaskState { Empty, Idle, WaitForLoading, Loading, WaitForUnLoading, UnLoading, LoadingDone };

// One resource. The task is the recipient that holds it. A call that doesn't fit the state logs an error and changes
// nothing.
class IResourceTask : public Owner {
  public:
    const std::string& ResourceKey() const { return key_; }
    const std::string& GroupName() const { return group_; }
    bool IsGroupNameEqual(std::string_view group) const { return EqualIgnoringCase(group_, group); }
    std::string ToString() const override;

    ResourceTaskState State() const { return state_; }
    void ForceState(ResourceTaskState state) { state_ = state; }
    void ResetState();
    void RevertState();  // ends the wait for loading or unloading
    bool WaitLoading();
    bool WaitUnLoading();

    Task<> LoadAsync();    // the state stays Loading, until the processor calls LoadingDone()
    void LoadingDone();    // notifies the owner
    Task<> UnLoadAsync();  // complete when it returns
    void Load();           // at once, without changing the state
    void UnLoad(bool invokeBeforeUnloading);

    // What follows an operation that is still in progress: at most one of the two.
    bool ForceToLoad() const { return forceToLoad_; }
    bool ForceToUnLoad() const { return forceToUnLoad_; }
    void ForceLoad() { SetForce(true, false); }
    void ForceUnLoad() { SetForce(false, true); }
    void ResetForce() { SetForce(false, false); }

    bool PreloadFlag = false;  // must be visible as soon as the list appears
    // Views that show the resource. While there are any, the processor doesn't unload it.
    void AddReference(const Ref<Owner>& view);
    void RemoveReference(const Ref<Owner>& view);
    int RefsCount() const;

  protected:
    IResourceTask(const Type& receiver, std::string group, ResourceType type, std::string key, LogLevel level);
    virtual void NotifyLoaded() = 0;
    virtual void NotifyUnloading() = 0;

  private:
    void SetForce(bool load, bool unload);
    void BeforeUnloading();
    void Release();

    const VortaLog log_;
    const LogLevel level_;
    const std::string group_, key_;
    IResManager& manager_;
    ResourceTaskState state_ = ResourceTaskState::Idle;
    bool forceToLoad_ = false, forceToUnLoad_ = false;
    std::vector<Ref<Owner>> views_;
};

// Implemented by the owner of the tasks, usually a window. `receiver` is what the task was created with.
template <class T>
struct IResourceTaskEventsHandler {
    virtual ~IResourceTaskEventsHandler() = default;
    virtual void OnLoadingDone(IResourceTask& task, const T& receiver) = 0;
    virtual void OnBeforeUnLoading(IResourceTask& task, const T& receiver) = 0;
};

template <class T>
class ResourceTask final : public IResourceTask {
  public:
    ResourceTask(std::string group, ResourceType type, std::string key, Ref<IResourceTaskEventsHandler<T>> owner,
                 T receiver, LogLevel level = LogLevel::Info)
        : IResourceTask(typeOf<T>, std::move(group), type, std::move(key), level),
          owner_(owner),
          receiver_(std::move(receiver)) {}

  private:
    void NotifyLoaded() override {
        if (owner_) owner_->OnLoadingDone(*this, receiver_);
    }
    void NotifyUnloading() override {
        if (owner_) owner_->OnBeforeUnLoading(*this, receiver_);
    }

    Ref<IResourceTaskEventsHandler<T>> owner_;
    T receiver_;
};

using ResourceTaskList = std::vector<std::shared_ptr<IResourceTask>>;

// Loads and unloads the tasks of a window, one at a time and in the order of the calls.
class ResourceTaskProcessor final : public Owner {
  public:
    // Return false if the request can't be fulfilled: an empty task, or one that is being loaded already. Those for
    // several tasks return whether any of them was accepted.
    bool Load(const std::shared_ptr<IResourceTask>& task);
    bool Load(const ResourceTaskList& tasks);
    bool UnLoad(const std::shared_ptr<IResourceTask>& task);
    bool UnLoad(const ResourceTaskList& tasks);
    // Loads at once, for what must be visible in this frame.
    void PreLoad(const std::shared_ptr<IResourceTask>& task, bool invokeLoadDone);
    void PreLoad(const ResourceTaskList& tasks, bool invokeLoadDone);

    // The number of loaded tasks of a group.
    int GetLoadedGroupItemsCount(const std::string& group) const;
    void RemoveLoadedGroup(const std::string& group) { loadedGroups_.erase(group); }
    void ClearLoadedGroups() { loadedGroups_.clear(); }
    void CleanupTasks();  // forgets all requests and counts, but doesn't change the tasks

    void StartProcess();
    // Ends the processing once the current operation is complete, and then calls `onFinish` with the tasks. The
    // processor exists until then, even if the window has been closed.
    void StopProcess(ResourceTaskList tasks, Action<const ResourceTaskList&> onFinish);
    void StopProcess(const std::vector<ResourceTaskList>& tasks, Action<const ResourceTaskList&> onFinish);

    Events::TavroEvent<> OnProcessingIdle;  // in each frame without requests
    Events::TavroEvent<IResourceTask&> OnLoadingDone, OnBeforeUnLoading;

  private:
    using Queue = std::deque<std::shared_ptr<IResourceTask>>;
    struct StopParams {
        ResourceTaskList tasks;
        Action<const ResourceTaskList&> onFinish;
    };

    static Task<> ProcessingAsyncTasks(Owner& starter, std::shared_ptr<ResourceTaskProcessor> self);
    void FinishLoading(const std::shared_ptr<IResourceTask>& task);
    void FinishUnloading(const std::shared_ptr<IResourceTask>& task);
    bool CheckStop();  // completes a requested stop
    void ClearTasks();

    Queue loads_, unloads_;
    std::map<std::string, int, LessIgnoringCase> loadedGroups_;
    std::vector<StopParams> stops_;
    Task<> routine_;
    bool isRunning_ = false;
};

}  // namespace DeduzUrazod
