#include "engine/scenes/scene_res_loader.h"

#include "engine/resources/media_resource.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/objects/object.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

// Sounds are read when they are first heard.
std::vector<ResourceLoadTask> SceneResLoader::OwnTasks() {
    if (groupName_.empty()) return {};
    std::vector<ResourceLoadTask> tasks{ResourceLoadTask(ResourceType::SceneSprite, groupName_, this)};
    const std::string films = MediaResource::FolderOf(ResourceType::Video, groupName_);
    if (app::HasApp() && !app::TheApp().GetContent().Assets(films).empty())
        tasks.emplace_back(ResourceType::Video, groupName_, this);
    return tasks;
}

std::vector<ResourceLoadTask> SceneResLoader::GetResourcesForLoading() {
    if (!groupName_.empty() && groupName_ != Host().Root().Name())
        LogError(fmt::format("_groupName has '{}' value for scene '{}'!", groupName_, Host().Root().Name()), this);
    std::vector<ResourceLoadTask> tasks = OwnTasks();
    for (auto* builder : Host().GetAllInChildren<ILoadingQueueBuilder>()) {
        const bool isAskedByScene = dynamic_cast<Component*>(builder)->Host().Id() == Host().Id();
        if (!isAskedByScene) std::ranges::move(builder->GetResourcesForLoading(), std::back_inserter(tasks));
    }
    return tasks;
}

void SceneResLoader::LoadResources() {
    for (const ResourceLoadTask& task : OwnTasks()) task.Load();
}
void SceneResLoader::UnloadResources() {
    for (const ResourceLoadTask& task : OwnTasks()) task.UnloadResource(LogLevel::Mute);
}

void SceneResLoader::Describe() {
    Class<SceneResLoader> c("DeduzUrazod.SceneResLoader");
    c.bases<Component>();
    c.field("_groupName", &SceneResLoader::groupName_).hidden();
    c.method("LoadResources", &SceneResLoader::LoadResources);
    c.method("UnloadResources", &SceneResLoader::UnloadResources);
}

}  // namespace DeduzUrazod
