/*
 * Registers the inventory button's component with its two parts, the button itself and the mark
 * for orders.
 */
#include "game/merge_screen/inventory_button.h"

#include "platform/types/describe.h"

namespace Game::MergeGames {

void InventoryButton::Describe() {
    Class<InventoryButton> c("Game.MergeGames.MergeGame.InventoryButton");
    c.bases<Component>();
    c.parts<&InventoryButton::btnInventory_, &InventoryButton::taskMark_>();
}

}  // namespace Game::MergeGames
