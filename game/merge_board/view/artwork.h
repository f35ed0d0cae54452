// Content may bring the pictures of a chain with their positions in the artwork where they were drawn together: a grid
// of 4 by 4 places, with the item of level n in place n, row by row. Such a picture isn't shown in the middle of its
// cell, but as it stood relative to its place.
#pragma once
#include "game/merge_board/items/point.h"
#include "platform/ui/image.h"

namespace Game::MergeGames {

// Returns how far the middle of `picture` is from that of the level's place. `first` is the place of level 1.
Vector2 GetItemOffset(int level, const Rect& first, const Rect& picture);

// Returns the offset of the image's picture at its current size: (0, 0) if the content has no position for it. An object
// that covers several cells takes as many places, from the first one on, whatever its level.
Vector2 OffsetAsDrawn(const Image& image, int level, Point cells = {1, 1});

// Moves an image from `middle`, its usual position, to where it was drawn.
inline void PlaceAsDrawn(Image& image, Vector2 middle, int level, Point cells = {1, 1}) {
    image.Host().SetAnchoredPosition(middle + OffsetAsDrawn(image, level, cells));
}

}  // namespace Game::MergeGames
