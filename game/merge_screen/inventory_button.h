// The inventory's button: items are dropped on it, and a tap opens the window. A mark shows that an order needs an item
// from the inventory.
#pragma once
#include "platform/ui/controls.h"

namespace Game::MergeGames {

class InventoryButton final : public Component {
  public:
    Event<>& OnClick() const { return btnInventory_->OnClick; }
    void SetTaskMark(bool isNeeded) { taskMark_->SetActive(isNeeded); }
    bool IsOver(const Object* released) const { return released && released->IsWithin(btnInventory_->Host()); }
    Object& Icon() const { return *btnInventory_->Host().Find("icon"); }
    static void Describe();

  private:
    Ref<Button> btnInventory_;
    Ref<Object> taskMark_;
};

}  // namespace Game::MergeGames
