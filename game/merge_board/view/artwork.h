// Content may bring the pictures of a chain with their positions in the artwork where they were drawn together: a grid
// of 4 by 4 places, with the item of level n in place n, row by row. Such a picture isn't shown in the middle of its
// cell, but as it stood relative to its place.
#pragma once
#include "platform/ui/image.h"

namespace Game::MergeGames {

// Returns how far the middle of `picture` is from that of the level's place. `first` is the place of level 1.
Vector2 GetItemOffset(int level, const Rect& first, const Rect& picture);

// Moves an image from `middle`, its usual position. Does nothing if the content has no positions for its group. A cover
// of several cells takes as many places, from the first one on.
void PlaceAsDrawn(Image& image, Vector2 middle, int level, int columns = 1, int rows = 1);

}  // namespace Game::MergeGames
