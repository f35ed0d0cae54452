// What the lower part of an item's window shows: the items that it gives, or where it comes from.
#pragma once
#include <string>
#include <vector>

#include "game/merge_board/items/settings.h"

namespace Game::MergeGames {

struct ItemOrigin {
    enum class Kind {
        None,
        Gives,         // `items` come out of it
        ComesFrom,     // one of `items` gives it
        ComesThrough,  // the first of `items` gives the second, which gives it
        Booster,       // it is used on other items
    };
    Kind kind = Kind::None;
    std::vector<BoardItem> items;  // sorted by chain and level, except for ComesThrough
};

// `present` are the keys of the player's items. Emitters among them take precedence over others in the content.
ItemOrigin FindOrigin(const BoardItem& item, const MergeGameSettings& content, const std::vector<std::string>& present);

}  // namespace Game::MergeGames
