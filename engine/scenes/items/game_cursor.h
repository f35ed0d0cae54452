// What a scene needs to let the player carry a thing under a finger and use it somewhere: a cursor that holds the
// thing, and the panel from which it may have come. A scene that has them supplies them (LocationScene::GameCursor).
#pragma once
#include "engine/scenes/items/scene_item.h"

namespace DeduzUrazod {

// What becomes of a thing that leaves the cursor: it stays where it is, or goes back to where it was taken.
enum class CursorItemDropTypes { Drop = 0, DropToOrigin = 1, DropToOriginAsActive = 2, DropToOriginAsInactive = 3 };
enum class CursorOverType { Scene = 0, UI = 1, Inventory = 2 };

// Something that the player carries. In the scene it is shown by an item.
class IInventoryItem {
  public:
    virtual ~IInventoryItem() = default;
    virtual const std::string& Name() const = 0;
    virtual bool IsQuestItem() const = 0;
    virtual Ref<SceneItemAbstract> SceneItem() const = 0;  // none when nothing in the scene shows it
};

class IGameCursor {
  public:
    virtual ~IGameCursor() = default;
    virtual std::shared_ptr<IInventoryItem> ItemOnCursor() const = 0;
    virtual bool HasCursorItemFromInventory() const = 0;
    virtual bool HasCursorOver(CursorOverType type) const = 0;
    virtual void SetItem(std::shared_ptr<IInventoryItem> item) = 0;
    virtual void RemoveItem() = 0;

    // Called when it is the player who takes something. Set by the scene while it is in focus.
    Action<std::shared_ptr<IInventoryItem>> OnSetItemOnCursor;
};

class IInventoryView {
  public:
    virtual ~IInventoryView() = default;
    virtual bool HasItemSelectedByClick() const = 0;
    // `wasOver`: the player let it go over the panel.
    virtual void ReturnToInventoryItemOnCursor(bool isForced, bool wasOver) = 0;
};

void DescribeGameCursor();

}  // namespace DeduzUrazod
