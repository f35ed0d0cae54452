// Loads resources before a page is shown. Pictures that weren't loaded this way are read when they are first drawn.
//
//     window{ "WinMap", TavroImageResLoader{ customGroups = { "UISprite:map", "Audio:map" } }, ... }
//     picture{ "portrait", SingleSpriteLoaderHelper{ _groupName = "guests", _spriteName = "rabbit" } }
#pragma once
#include <string>
#include <vector>

#include "engine/resources/image_load_helper.h"
#include "engine/resources/load_task.h"
#include "platform/ui/image.h"

namespace DeduzUrazod::UI {

// On the root of a scene or window: names the resource groups to load before it starts.
class TavroImageResLoader final : public Component, public ILoadingQueueBuilder {
  public:
    std::vector<ResourceLoadTask> GetResourcesForLoading() override;  // ordered by type
    void LoadResources(bool forceLoad, LogLevel level);               // synchronously
    void UnloadResources();
    static void Describe();

  protected:
    void OnEnding() override {
        UnloadResources();
        Component::OnEnding();
    }

  private:
    std::vector<std::string> AllGroups() const;

    std::vector<std::string> usedGroups_, customGroups_;  // "TYPE:group"
};

// Added to a picture that scripts show and hide repeatedly: loads and unloads its sprite.
class SingleSpriteLoaderHelper final : public Component {
  public:
    void Load();
    void Unload() { loaded_.Unload(); }
    void ResetImage() { Host().Get<Image>()->SetSprite({}); }
    const std::string& GroupName() const { return groupName_; }
    const std::string& SpriteName() const { return spriteName_; }
    static void Describe();

  protected:
    void OnEnding() override {
        Unload();
        Component::OnEnding();
    }

  private:
    std::string groupName_, spriteName_;
    ImageLoadHelper loaded_{this, LogLevel::Info};
};

}  // namespace DeduzUrazod::UI
