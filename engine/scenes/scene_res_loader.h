// On a scene's root: lists the resources that the scene and everything below it need, so that they are loaded before
// the scene starts. The scene's own pictures, videos and sounds are in resource groups named after the scene, if it has
// any; they are unloaded with the scene.
#pragma once
#include <string>
#include <vector>

#include "engine/resources/load_task.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class SceneResLoader final : public Component, public ILoadingQueueBuilder {
  public:
    std::vector<ResourceLoadTask> GetResourcesForLoading() override;
    void LoadResources(bool forceLoad, LogLevel level);      // `forceLoad`: again, even if they are loaded
    void UnloadResources(bool forceUnload, LogLevel level);  // `forceUnload`: even if others hold them
    static void Describe();

  protected:
    void OnEnding() override {
        Component::OnEnding();
        UnloadResources(false, LogLevel::Info);
    }

  private:
    std::vector<ResourceLoadTask> OwnTasks();

    std::string groupName_;
};

}  // namespace DeduzUrazod
