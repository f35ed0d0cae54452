// Lets the player carry an item under a finger and use it elsewhere in a scene: a cursor that holds the item, and the
// panel that it may come from. Scenes that support this override LocationScene::GameCursor() and InventoryView().
// Scripts can use the two if they are components.
#pragma once
#include <memory>
#include <string>

#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod {

// What happens to an item that leaves the cursor: it stays where it is, or returns to where it was taken.
enum class CursorItemDropTypes { Drop = 0, DropToOrigin = 1, DropToOriginAsActive = 2, DropToOriginAsInactive = 3 };
enum class CursorOverType { Scene = 0, UI = 1, Inventory = 2 };

// Something that the player can carry.
class IInventoryItem {
  public:
    virtual ~IInventoryItem() = default;
    virtual const std::string& Name() const = 0;
    virtual bool IsQuestItem() const = 0;
    virtual Ref<SceneItemAbstract> SceneItem() const = 0;  // the item that shows it in the scene, or null
};

class IGameCursor {
  public:
    virtual ~IGameCursor() = default;
    virtual std::shared_ptr<IInventoryItem> ItemOnCursor() const = 0;
    virtual bool HasCursorItemFromInventory() const = 0;
    virtual bool HasCursorOver(CursorOverType type) const = 0;
    virtual void SetItem(std::shared_ptr<IInventoryItem> item) = 0;
    virtual void RemoveItem() = 0;

    // Called when the player takes an item. Set by the scene, which ignores the call unless it is in focus.
    Action<std::shared_ptr<IInventoryItem>> OnSetItemOnCursor;
};

class IInventoryView {
  public:
    virtual ~IInventoryView() = default;
    virtual bool HasItemSelectedByClick() const = 0;
    // `wasOver`: the player released the item over the panel.
    virtual void ReturnToInventoryItemOnCursor(bool isForced, bool wasOver) = 0;
};

void DescribeGameCursor();

}  // namespace DeduzUrazod
