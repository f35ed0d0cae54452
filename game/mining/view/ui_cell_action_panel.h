// The panel above the selected item. Its only button is for what can be done with that item.
#pragma once
#include <cstdint>
#include <string>

#include "game/mining/rules/board_item.h"
#include "platform/base/animations.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game::MergeMiner {

class UiCellActionPanel final : public Component {
  public:
    // Shows the button for this item, if there is one. `cell` is the rectangle of the item and `ceiling` the upper
    // edge of the visible area, both in the coordinates of the panel's parent.
    void Show(const BoardItemModel& item, const ResourceManager& resources, int64_t now, const Rect& cell,
              float ceiling);
    void ShowPrice(int price);  // to end the wait at once
    void Hide();

    Event<> OnDrop, OnUnlock;                   // a button was pressed
    Event<const std::string&> OnInfoRequested;  // the player requests information about what opens the barrier
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    const Button* Choose(const BoardItemModel& item, const ResourceManager& resources, int64_t now);

    Ref<Button> btnDrop_, btnDropRemain_, btnUnlock_, btnUnlockItemInfo_;
    Ref<Text> dropPrice_, unlockPrice_;
    Ref<Image> unlockItemIcon_;

    std::string opener_;  // key of the item that opens the barrier
    Animations animations_{*this};
};

}  // namespace Game::MergeMiner
