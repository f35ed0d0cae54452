// Finds what a list of steps names: by an object's name or the end of its path, "WinShop/btnClose", or by the text of a
// button in a dialog of the phone.
#pragma once
#include <optional>
#include <string_view>

#include "platform/base/random.h"
#include "platform/objects/object.h"

namespace app {

// Seen by a player: switched on, not faded out, and at least partly on the screen.
bool IsVisible(const Object& object);
// Of several visible ones the first that isn't covered. Null when none is visible.
Object* FindVisible(std::string_view name);
// The pixel in its middle.
std::optional<Vector2> FindPlace(std::string_view name);

// The pictures that are seen now, for fingers that play at random. Whether something answers there is asked only of those
// that are chosen: that takes long.
class SeenPictures {
  public:
    SeenPictures();
    // The pixels of two that are alike and answer a finger; one that has no like comes twice. Each kind is as likely as
    // another.
    std::optional<std::pair<Vector2, Vector2>> ChooseTwo(Random& random);

  private:
    std::map<std::string, std::vector<Vector2>> places_;  // by the picture's name; those that didn't answer are gone
};

}  // namespace app
