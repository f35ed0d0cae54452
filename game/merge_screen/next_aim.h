// The bar under the board while no item is selected. First it explains the rule of the game. Once the player knows it,
// it suggests the closest item that an order needs, or else the best new item that can be reached.
#pragma once
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/board.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class NextAim final : public Component {
  public:
    // `neededKeys` are the keys of all items that orders need.
    void Show(const Board& board, const IMergeGameResourceManager& resources, const std::set<std::string>& neededKeys);
    static void Describe();

  private:
    Ref<Image> aimFirst_, aimSecond_, aimNext_;
    Ref<Text> aimTitle_, aimHint_;
    std::string shown_;  // key of the suggested item; empty while the rule is shown
    bool isNeeded_ = false;
};

}  // namespace Game::MergeGames
