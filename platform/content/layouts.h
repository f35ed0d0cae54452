// The positions of a scene's pictures and objects, from "layouts.list" in a group's pack. There is one such file for
// each number of pixels per unit that the group's pictures may be made for: "layouts@2x.list".
//     mill {Position=-26 548}
#pragma once
#include <map>
#include <string>
#include <string_view>

#include "platform/base/math.h"
#include "platform/base/texts.h"

namespace pond {

// Positions by name, in units from the middle.
using PictureLayout = std::map<std::string, Vector2, LessIgnoringCase>;

std::string LayoutFile(int pixelsPerUnit);
// Skips lines that can't be parsed, with a warning. Throws std::runtime_error for an invalid number.
PictureLayout ReadLayout(std::string_view list, int pixelsPerUnit, std::string_view group);

}  // namespace pond
