#include "engine/scenes/scene_res_loader.h"

#include "engine/resources/res_paths_provider.h"
#include "platform/base/log.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

std::vector<ResourceLoadTask> SceneResLoader::OwnTasks() {
    std::vector<ResourceLoadTask> tasks;
    for (const ResourceType type : {ResourceType::SceneSprite, ResourceType::Video, ResourceType::Audio}) {
        if (ResPathsProvider::HasResourcePath(type, groupName_)) tasks.emplace_back(type, groupName_, this);
    }
    return tasks;
}

std::vector<ResourceLoadTask> SceneResLoader::GetResourcesForLoading() {
    if (!groupName_.empty() && groupName_ != Host().Root().Name())
        LogError(fmt::format("_groupName has '{}' value for scene '{}'!", groupName_, Host().Root().Name()), this);
    std::vector<ResourceLoadTask> tasks = OwnTasks();
    for (auto* builder : Host().GetAllInChildren<ILoadingQueueBuilder>()) {
        const bool isOnRoot = dynamic_cast<Component*>(builder)->Host().Id() == Host().Id();
        if (!isOnRoot) std::ranges::move(builder->GetResourcesForLoading(), std::back_inserter(tasks));
    }
    return tasks;
}

void SceneResLoader::LoadResources(bool forceLoad) {
    if (groupName_.empty()) return LogError("SceneResLoader: Group name is empty!", this);
    for (const ResourceLoadTask& task : OwnTasks()) {
        IResManager& manager = *ResManagerProvider::Get(task.Type());
        if (forceLoad || !manager.HasResource(groupName_, this)) manager.LoadResource(groupName_, this, forceLoad);
    }
}

void SceneResLoader::UnloadResources(bool forceUnload) {
    for (const ResourceLoadTask& task : OwnTasks()) {
        IResManager& manager = *ResManagerProvider::Get(task.Type());
        const LogLevel level = manager.HasResource(groupName_, this) ? LogLevel::Info : LogLevel::Mute;
        manager.UnLoadResource(groupName_, this, forceUnload, level);
    }
}

void SceneResLoader::Describe() {
    Class<SceneResLoader> c("DeduzUrazod.SceneResLoader");
    c.bases<Component>();
    c.field("_groupName", &SceneResLoader::groupName_).hidden();
    // The optional log level is ignored.
    c.method("LoadResources", +[](SceneResLoader& loader, std::optional<bool> forceLoad, std::optional<LogLevel>) {
        loader.LoadResources(forceLoad.value_or(false));
    });
    c.method("UnloadResources", +[](SceneResLoader& loader, std::optional<bool> forceUnload, std::optional<LogLevel>) {
        loader.UnloadResources(forceUnload.value_or(false));
    });
}

}  // namespace DeduzUrazod
