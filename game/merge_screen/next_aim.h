// The bar below the board while no item is chosen. First it tells the rule of the game; once the player knows it, it
// shows what a guest wishes for and is nearest, or else the best new thing that could be grown.
#pragma once
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_board/rules/board.h"
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class NextAim final : public Component {
  public:
    // `wishes` are the keys of all that guests ask for.
    void Show(const Board& board, const IMergeGameResourceManager& resources, const std::set<std::string>& wishes);
    static void Describe();

  private:
    Ref<Image> aimFirst_, aimSecond_, aimNext_;
    Ref<Text> aimTitle_, aimHint_;
    std::string shown_;  // the key of what grows; empty: the rule
    bool isWished_ = false;
};

}  // namespace Game::MergeGames
