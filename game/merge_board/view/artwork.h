// Content may bring the pictures of a chain with their positions in the artwork where they were drawn together: a grid
// of 4 by 4 places, with the item of level n in place n, row by row. Such a picture isn't shown in the middle of its
// cell, but as it stood relative to its place.
#pragma once
#include <string>

#include "game/merge_board/items/point.h"
#include "platform/ui/canvas.h"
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

// The size of a picture that SetupSprite() shows.
struct PictureSize {
    Vector2 room;            // size of the image without a picture
    bool isFitted = true;    // the picture is scaled to fit into `room`
    float fixedScale = 0;    // replaces that scale, unless it is 0
    bool isLimited = false;  // small pictures aren't enlarged
};
// Shows a picture; none if `sprite` is empty or unknown. Unless `level` is 0, also moves the image to where the picture
// was drawn, relative to the middle of its parent.
void SetupSprite(Image& image, const std::string& sprite, int level, const PictureSize& size, Point cells = {1, 1});

// Returns an object's area in the units of `target`, or in those of its own world if that is null.
Rect GetWorldRect(const Object& area, const Ref<Canvas>& target);

// These functions, as scripts know them.
struct UiHelper {
    static void Describe();
};

}  // namespace Game::MergeGames
