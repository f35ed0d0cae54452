// The small pictures in texts: <sprite name="gold_icon">.
#pragma once
#include <functional>
#include <optional>

#include "platform/render/sprites.h"

namespace lettering {

struct InlinePicture {
    std::shared_ptr<const gfx::Sprite> sprite;  // null when there is none or it isn't loaded yet
    float height = 1.2f;                        // lengths in parts of the letters' size
    float bottom = -0.25f;                      // from the base line
    float left = 0;                             // from the letter before it
    float advance = 0;                          // to the next letter; 0: it is as wide as the picture
};

// "group:name", or a name in the group "icons", unless somebody else knows the name.
InlinePicture FindInlinePicture(std::string_view name);
// A search answers nothing for a name that it doesn't know. When its answers change, its owner calls
// gfx::SpritesChanged.
void SetInlinePictures(std::function<std::optional<InlinePicture>(std::string_view name)> find);

}  // namespace lettering
