// Where the pictures and objects of a scene lie, from the "layouts.list" of a group's pack. There is one for each number
// of pixels per unit that the group's pictures may be made for: "layouts@2x.list".
//     mill {Position=-26 548}
#pragma once
#include <map>
#include <string>

#include "platform/base/math.h"
#include "platform/base/texts.h"

// By name, in units from the middle.
using PictureLayout = std::map<std::string, Vector2, LessIgnoringCase>;

std::string LayoutFile(int pixelsPerUnit);
// A line that can't be read is a warning. Throws std::runtime_error for a number that is none.
PictureLayout ReadLayout(std::string_view list, int pixelsPerUnit, std::string_view group);
