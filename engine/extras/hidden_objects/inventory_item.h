// An item that the player carries from scene to scene: its pictures, its description, and the scene item that shows it
// in its original scene.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/resource_key.h"
#include "engine/scenes/items/game_cursor.h"
#include "engine/scenes/items/polygons.h"

namespace DeduzUrazod {

// Groups to search for pictures: "SCENE_quest_items" for the scene's quest, the scene's own, or both in this order.
enum class InventoryItemChoicePriority { Default = 0, Scene = 1, QuestItems = 2 };

class InventoryItem final : public IInventoryItem {
  public:
    static constexpr std::string_view QuestItemsSuffix = "_quest_items";

    explicit InventoryItem(std::string name);
    explicit InventoryItem(SceneItemAbstract& item);
    // Copies a quest item together with its scene item, which is drawn above the interface. The new scene item belongs
    // to the active scene and isn't destroyed with the copy.
    explicit InventoryItem(const InventoryItem& item);
    InventoryItem& operator=(const InventoryItem&) = delete;

    const std::string& Name() const override { return name_; }
    bool IsQuestItem() const override;  // whether its pictures are those of a quest
    Ref<SceneItemAbstract> SceneItem() const override { return sceneItem_; }
    const std::string& Description() const { return description_; }  // empty if there is none
    // Invalid if there is no such picture.
    const CompositeKey& ResourceKey() const { return key_; }
    const CompositeKey& IconResourceKey() const { return iconKey_; }
    // The outline of its scene item, in whole world units of the active camera.
    std::vector<PolygonPoints> PolygonePaths() const;
    // Searches for the pictures in the current scene, and keeps the present ones if there are none. With a priority,
    // the scene item becomes the one of the picture, unless this is a quest item; otherwise it becomes null.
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
