// On a scene's root: names what the scene and everything below it needs, so that it is there before the scene begins, and
// lets go of it with the scene. Its pictures, films and sounds lie in groups that are called like the scene, if it has any.
#pragma once
#include "engine/resources/load_task.h"
#include "platform/objects/component.h"

namespace DeduzUrazod {

class SceneResLoader final : public Component, public ILoadingQueueBuilder {
  public:
    std::vector<ResourceLoadTask> GetResourcesForLoading() override;
    void LoadResources();
    void UnloadResources();
    static void Describe();

  protected:
    void OnEnding() override { Component::OnEnding(), UnloadResources(); }

  private:
    std::vector<ResourceLoadTask> OwnTasks();

    std::string groupName_;
};

}  // namespace DeduzUrazod
