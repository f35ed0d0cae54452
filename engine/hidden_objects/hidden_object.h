// A thing that the player looks for: an item of the scene, and what the search knows of it. Beside the item in the
// template stands its HOSettingsBase, which also marks it as a hidden thing.
#pragma once
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod {

class HOSettingsBase final : public Component {
  public:
    const std::string& GroupName() const { return groupName_; }  // things that are asked for together
    const std::string& SetName() const { return setName_; }      // alternatives, of which one is shown
    int Difficulty() const { return difficulty_; }
    static void Describe();

  private:
    std::string groupName_, setName_;
    int difficulty_ = 0;
};

struct HiddenObjectBase : std::enable_shared_from_this<HiddenObjectBase> {
    Ref<SceneItemAbstract> sceneItem;
    std::string hoItemName;  // what the player is asked for: its group, or itself
    std::string groupName, setName;
    int difficulty = 0;

    HiddenObjectBase(SceneItemAbstract& item, const HOSettingsBase* settings);
    bool IsGroupItem() const { return !groupName.empty(); }
    static void Describe();
};

}  // namespace DeduzUrazod
