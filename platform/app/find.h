// Finds what a step refers to: an object by its name or the end of its path, "WinSettings/btnClose", or a button in a
// system dialog by its text.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/random.h"
#include "platform/objects/object.h"

namespace pond::app {

bool IsOnScreen(Vector2 pixel);
// Returns true if the player can see the object: active, not faded out, and at least partly on the screen.
bool IsVisible(const Object& object);
// Prefers an object that a finger can reach. Returns null if none is visible.
Object* FindVisible(std::string_view name);
// Returns the pixel in the middle of the object or button.
std::optional<Vector2> FindMiddle(std::string_view name);
// Returns why a finger there doesn't press the object: it is covered or disabled. Empty if nothing prevents it.
std::string FindObstacle(std::string_view name);

// The pictures that are visible now, as targets for random touches. Checking whether a picture responds to touches
// takes long, so this is only done for those that are chosen.
class VisiblePictures {
  public:
    VisiblePictures();
    // Returns the pixels of two pictures of the same kind that respond to touches. Both may be the same picture. All
    // kinds have the same probability.
    std::optional<std::pair<Vector2, Vector2>> ChooseTwo(Random& random);

  private:
    std::map<std::string, std::vector<Vector2>> positions_;  // by picture name; without those that don't respond
};

}  // namespace pond::app
