/*
 * Fills in one level of a chain. Show() stores the level, which SetPicture() then uses to place
 * the sprite.
 */
#include "game/merge_board/view/chain_level.h"

#include <fmt/format.h>

#include "game/merge_board/view/artwork.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

void ChainLevel::Show(int level, int count, bool isKnown) {
    constexpr int inRow = 4;
    level_ = level;
    order_->SetText(fmt::format("{}", level));
    // No arrow at the end of a row or after the last level: of 6 levels, 1, 2, 3 and 5 have one.
    arrow_->SetActive(level % inRow != 0 && level < count);
    undefined_->SetActive(!isKnown);
    iconImage_->Host().SetActive(isKnown);
}

void ChainLevel::SetPicture(const std::string& sprite) {
    iconImage_->SetSprite(sprite);
    PlaceAsDrawn(*iconImage_, iconMiddle_, level_);
}

void ChainLevel::Describe() {
    Class<ChainLevel> c("Game.MergeGames.ChainLevel");
    c.bases<Component>();
    c.parts<&ChainLevel::iconImage_, &ChainLevel::order_, &ChainLevel::undefined_, &ChainLevel::arrow_>();
}

}  // namespace Game::MergeGames
