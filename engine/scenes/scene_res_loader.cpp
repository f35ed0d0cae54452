/*
 * Describes and carries out the loading of a scene's resource groups. GetResourcesForLoading()
 * joins the scene's own tasks with those of the builders below it, while loading and unloading
 * here concern only the own ones. OwnTasks() is the common source for all three, and each task's
 * type selects the manager that does the work.
 */
#include "engine/scenes/scene_res_loader.h"

#include "engine/resources/res_paths_provider.h"
#include "platform/base/log.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

std::vector<ResourceLoadTask> SceneResLoader::OwnTasks() {
    std::vector<ResourceLoadTask> tasks;
    for (const ResourceType type : {ResourceType::SceneSprite, ResourceType::Video, ResourceType::Audio}) {
        // A scene without videos, for example, gets no video task.
        if (ResPathsProvider::HasResourcePath(type, groupName_)) tasks.emplace_back(type, groupName_, this);
    }
    return tasks;
}

std::vector<ResourceLoadTask> SceneResLoader::GetResourcesForLoading() {
    // A wrong name is only reported; the tasks still use `groupName_`.
    if (!groupName_.empty() && groupName_ != Host().Root().Name())
        LogError(this, "_groupName has '{}' value for scene '{}'!", groupName_, Host().Root().Name());
    std::vector<ResourceLoadTask> tasks = OwnTasks();
    for (auto* builder : Host().GetAllInChildren<ILoadingQueueBuilder>()) {
        // This component is itself a builder on the root, so without the check it would call
        // itself without end. Other builders on the root are left out as well. The cast requires
        // that each builder is also a Component.
        const bool isOnRoot = dynamic_cast<Component*>(builder)->Host().Id() == Host().Id();
        if (!isOnRoot) std::ranges::move(builder->GetResourcesForLoading(), std::back_inserter(tasks));
    }
    return tasks;
}

void SceneResLoader::LoadResources(bool forceLoad, LogLevel level) {
    if (groupName_.empty()) return LogError(this, "SceneResLoader: Group name is empty!");
    for (const ResourceLoadTask& task : OwnTasks()) {
        IResManager& manager = *ResManagerProvider::Get(task.Type());
        // Without `forceLoad`, groups that are already there are skipped.
        if (forceLoad || !manager.HasResource(groupName_, this))
            manager.LoadResource(groupName_, this, forceLoad, level);
    }
}

void SceneResLoader::UnloadResources(bool forceUnload, LogLevel level) {
    for (const ResourceLoadTask& task : OwnTasks()) {
        IResManager& manager = *ResManagerProvider::Get(task.Type());
        // Asked before unloading, to mute messages about groups that were not loaded. OnEnding()
        // unloads in any case, even if nothing was loaded.
        const bool isLoaded = manager.HasResource(groupName_, this);
        manager.UnLoadResource(groupName_, this, forceUnload, isLoaded ? level : LogLevel::Mute);
    }
}

void SceneResLoader::Describe() {
    Class<SceneResLoader> c("DeduzUrazod.SceneResLoader");
    c.bases<Component>();
    c.field("_groupName", &SceneResLoader::groupName_).hidden();
    c.method("GetResourcesForLoading", &LoadingTasksOf<SceneResLoader>);
    using Level = std::optional<LogLevel>;
    c.method("LoadResources", +[](SceneResLoader& loader, std::optional<bool> forceLoad, Level level) {
        loader.LoadResources(forceLoad.value_or(false), level.value_or(LogLevel::Info));
    });
    c.method("UnloadResources", +[](SceneResLoader& loader, std::optional<bool> forceUnload, Level level) {
        loader.UnloadResources(forceUnload.value_or(false), level.value_or(LogLevel::Info));
    });
}

}  // namespace DeduzUrazod
