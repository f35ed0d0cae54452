// Right above the chosen thing: what can be done with it, by one button.
#pragma once
#include "game/mining/rules/board_item.h"
#include "platform/base/animations.h"
#include "platform/ui/controls.h"
#include "platform/ui/image.h"

namespace Game::MergeGames::MergeMiner {

class UiCellActionPanel final : public Component {
  public:
    // The button for this thing, or none. `place` is where the thing lies, `ceiling` the upper edge of what is in sight,
    // both in the space of the panel's parent.
    void Show(const BoardItemModel& item, const ResourceManager& resources, int64_t now, const Rect& place,
              float ceiling);
    void ShowPrice(int price);  // of an end to the waiting
    void Hide();

    Event<> OnDrop, OnUnlock;            // pressed
    Event<const std::string&> OnAskFor;  // the player wants to know more about what opens the door
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    const Button* Choose(const BoardItemModel& item, const ResourceManager& resources, int64_t now);

    Ref<Button> btnDrop_, btnDropRemain_, btnUnlock_, btnUnlockItemInfo_;
    Ref<Text> dropPrice_, unlockPrice_;
    Ref<Image> unlockItemIcon_;

    std::string opener_;  // key of what opens the door
    Animations animations_{*this};
};

}  // namespace Game::MergeGames::MergeMiner
