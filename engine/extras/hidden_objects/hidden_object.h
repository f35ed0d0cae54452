// A hidden object: an item of the scene, and its settings for the search. Templates add an HOSettingsBase, or a game's
// own component with these settings, to the item's object, which also marks it as a hidden object.
#pragma once
#include <memory>
#include <string>

#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod {

struct IHOSettings {
    virtual ~IHOSettings() = default;
    virtual const std::string& GroupName() const = 0;  // objects that are searched for together
    virtual const std::string& SetName() const = 0;    // alternatives, of which one is shown
    virtual int Difficulty() const = 0;
};

class HOSettingsBase final : public Component, public IHOSettings {
  public:
    const std::string& GroupName() const override { return groupName_; }
    const std::string& SetName() const override { return setName_; }
    int Difficulty() const override { return difficulty_; }
    static void Describe();

  private:
    std::string groupName_, setName_;
    int difficulty_ = 0;
};

struct HiddenObjectBase : ISceneItem, std::enable_shared_from_this<HiddenObjectBase> {
    Ref<SceneItemAbstract> sceneItem;
    std::string hoItemName;  // what the player is asked to find: the group, or this object
    std::string groupName, setName;
    int difficulty = 0;

    HiddenObjectBase(SceneItemAbstract& item, const IHOSettings* settings);
    SceneItemAbstract& Item() override { return *sceneItem; }
    bool IsGroupItem() const { return !groupName.empty(); }
    static void Describe();
};

}  // namespace DeduzUrazod
