// A thing that the player carries from scene to scene: its pictures, what is said of it, and the item that shows it in the
// scene from which it comes.
#pragma once
#include "engine/resources/resource_key.h"
#include "engine/scenes/items/game_cursor.h"

namespace DeduzUrazod {

// Where pictures are looked for: in the group of the scene's quest, "SCENE_quest_items", and in that of the scene.
enum class InventoryItemChoicePriority { Default = 0, Scene = 1, QuestItems = 2 };

class InventoryItem final : public IInventoryItem {
  public:
    static constexpr std::string_view QuestItemsSuffix = "_quest_items";

    explicit InventoryItem(std::string name);
    explicit InventoryItem(SceneItemAbstract& item);

    const std::string& Name() const override { return name_; }
    bool IsQuestItem() const override;  // its pictures are those of a quest
    Ref<SceneItemAbstract> SceneItem() const override { return sceneItem_; }
    const std::string& Description() const { return description_; }  // empty when nothing is said of it
    // Not valid when there is no such picture.
    const CompositeKey& ResourceKey() const { return key_; }
    const CompositeKey& IconResourceKey() const { return iconKey_; }
    // Looks for its pictures in the current scene. It keeps those that it has when there are none.
    void GenerateResourceKeys(InventoryItemChoicePriority priority = InventoryItemChoicePriority::Default);
    static void Describe();

  private:
    void Describe(const std::vector<std::string>& groups);

    std::string name_, description_;
    CompositeKey key_, iconKey_;
    Ref<SceneItemAbstract> sceneItem_;
};

}  // namespace DeduzUrazod
