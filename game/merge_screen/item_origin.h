// The lower part of an item's window: the things that it gives, or else its origin.
#pragma once
#include "game/merge_board/items/settings.h"

namespace Game::MergeGames {

struct ItemOrigin {
    enum class Kind {
        None,
        Gives,         // `items` come out of it
        ComesFrom,     // one of `items` gives it
        ComesThrough,  // the first of `items` gives the second, and that one gives it
        Booster,       // it works on other items
    };
    Kind kind = Kind::None;
    std::vector<BoardItem> items;  // by chain and level
};

// `present` are the keys of what the player has: of several ways those are told that are open.
ItemOrigin FindOrigin(const BoardItem& item, const MergeGameSettings& content, const std::vector<std::string>& present);

}  // namespace Game::MergeGames
