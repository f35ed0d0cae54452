// The bar below the board while no item is chosen. First it tells the rule of the game; once the player knows it, it
// shows the best new thing that he could grow now.
#pragma once
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/board.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class NextAim final : public Component {
  public:
    void Show(const Board& board, const IMergeGameResourceManager& resources);
    static void Describe();

  private:
    Ref<Image> aimFirst_, aimSecond_, aimNext_;
    Ref<Text> aimTitle_, aimHint_;
    std::string shown_;  // the item's key; empty: the rule
};

}  // namespace Game::MergeGames
