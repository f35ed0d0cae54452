// A hidden object: an item of the scene, and its settings for the search. Templates add an HOSettingsBase to the item's
// object, which also marks it as a hidden object.
#pragma once
#include <memory>
#include <string>

#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod {

class HOSettingsBase final : public Component {
  public:
    const std::string& GroupName() const { return groupName_; }  // objects that are searched for together
    const std::string& SetName() const { return setName_; }      // alternatives, of which one is shown
    int Difficulty() const { return difficulty_; }
    static void Describe();

  private:
    std::string groupName_, setName_;
    int difficulty_ = 0;
};

struct HiddenObjectBase final : ISceneItem, std::enable_shared_from_this<HiddenObjectBase> {
    Ref<SceneItemAbstract> sceneItem;
    std::string hoItemName;  // what the player is asked to find: the group, or this object
    std::string groupName, setName;
    int difficulty = 0;

    HiddenObjectBase(SceneItemAbstract& item, const HOSettingsBase* settings);
    SceneItemAbstract& Item() override { return *sceneItem; }
    bool IsGroupItem() const { return !groupName.empty(); }
    static void Describe();
};

}  // namespace DeduzUrazod
