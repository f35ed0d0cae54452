// The small pictures in texts: <sprite name="gold_icon">.
#pragma once
#include <functional>

#include "platform/render/sprites.h"

namespace lettering {

struct InlinePicture {
    std::shared_ptr<const gfx::Sprite> sprite;  // null when there is none or it isn't loaded yet
    float height = 1.2f;                        // lengths in parts of the letters' size
    float bottom = -0.25f;                      // from the base line
};

// At first "group:name", or a name in the group "icons". Whoever sets another search calls gfx::SpritesChanged when its
// answers change.
InlinePicture FindInlinePicture(std::string_view name);
void SetInlinePictures(std::function<InlinePicture(std::string_view name)> find);

}  // namespace lettering
