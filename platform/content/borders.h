// The parts of pictures that never stretch, from "borders.json" in a group's pack:
//     {"card": {"2": {"x": left, "y": bottom, "z": right, "w": top}}}
// There is one entry for each number of pixels per unit that the group's pictures may be made for.
#pragma once
#include <map>
#include <string>
#include <string_view>

#include "platform/base/texts.h"
#include "platform/content/sprite_list.h"

namespace pond {

using PictureBorders = std::map<std::string, SheetPicture::Sides, LessIgnoringCase>;

// Returns the borders for one number of pixels per unit. Throws a std::exception that says what is wrong.
PictureBorders ReadBorders(std::string_view json, int pixelsPerUnit);

}  // namespace pond
