// What of pictures never stretches, from the "borders.json" of a group's pack:
//     {"card": {"2": {"x": left, "y": bottom, "z": right, "w": top}}}
// There is a key for each number of pixels per unit that the group's pictures are made for.
#pragma once
#include <map>

#include "platform/base/texts.h"
#include "platform/content/sprite_list.h"

using PictureBorders = std::map<std::string, SheetPicture::Sides, LessIgnoringCase>;

// Those for one number of pixels per unit. Throws std::runtime_error, which tells what is wrong.
PictureBorders ReadBorders(std::string_view json, int pixelsPerUnit);
