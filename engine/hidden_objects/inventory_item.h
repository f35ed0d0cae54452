// A thing that the player carries from scene to scene: its pictures, what is said of it, and the item that shows it in the
// scene from which it comes.
#pragma once
#include "engine/resources/resource_key.h"
#include "engine/scenes/items/game_cursor.h"
#include "engine/scenes/items/polygons.h"

namespace DeduzUrazod {

// Where pictures are looked for: in the group of the scene's quest, "SCENE_quest_items", and in that of the scene.
enum class InventoryItemChoicePriority { Default = 0, Scene = 1, QuestItems = 2 };

class InventoryItem final : public IInventoryItem {
  public:
    static constexpr std::string_view QuestItemsSuffix = "_quest_items";

    explicit InventoryItem(std::string name);
    explicit InventoryItem(SceneItemAbstract& item);
    // Copies a quest item, with a scene item of its own that is drawn over the interface. That one belongs to the active
    // scene: it stays until it is destroyed, also when the copy is gone.
    explicit InventoryItem(const InventoryItem& item);
    InventoryItem& operator=(const InventoryItem&) = delete;

    const std::string& Name() const override { return name_; }
    bool IsQuestItem() const override;  // its pictures are those of a quest
    Ref<SceneItemAbstract> SceneItem() const override { return sceneItem_; }
    const std::string& Description() const { return description_; }  // empty when nothing is said of it
    // Not valid when there is no such picture.
    const CompositeKey& ResourceKey() const { return key_; }
    const CompositeKey& IconResourceKey() const { return iconKey_; }
    // The shape of its scene item, in whole units of the world of the active camera.
    std::vector<PolygonPoints> PolygonePaths() const;
    // Looks for its pictures in the current scene. It keeps those that it has when there are none. Its scene item becomes
    // the one to which its picture belongs if a priority is given and it is no quest item, else none.
    void GenerateResourceKeys();
    void GenerateResourceKeys(InventoryItemChoicePriority priority);
    static void Describe();

  private:
    void FindPictures(InventoryItemChoicePriority priority);
    void Describe(const std::vector<std::string>& groups);
    Ref<SceneItemAbstract> GetSceneItem(const CompositeKey& key) const;
    Ref<SceneItemAbstract> CloneQuestItem() const;

    std::string name_, description_;
    CompositeKey key_, iconKey_;
    Ref<SceneItemAbstract> sceneItem_;
};

}  // namespace DeduzUrazod
