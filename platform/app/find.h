// Finds what a list of steps names: by an object's name or the end of its path, "WinShop/btnClose", or by the text of a
// button in a dialog of the phone.
#pragma once
#include <optional>
#include <string_view>

#include "platform/objects/object.h"

namespace app {

// Seen by a player: switched on, not faded out, and at least partly on the screen.
bool IsVisible(const Object& object);
// Of several visible ones the first that isn't covered. Null when none is visible.
Object* FindVisible(std::string_view name);
// The pixel in its middle.
std::optional<Vector2> FindPlace(std::string_view name);
// The pixels at which a finger is heard and a picture is seen, by the name of the picture.
std::map<std::string, std::vector<Vector2>> FindAnswering();

}  // namespace app
