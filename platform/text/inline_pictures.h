// Small pictures within texts: <sprite name="gold_icon">.
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string_view>

#include "platform/render/sprites.h"

namespace pond::lettering {

struct InlinePicture {
    std::shared_ptr<const gfx::Sprite> sprite;  // null if there is none or it isn't loaded yet
    float height = 1.2f;                        // lengths are fractions of the font size
    float bottom = -0.25f;                      // from the baseline
    float left = 0;                             // from the previous letter
    float advance = 0;                          // to the next letter; 0: the width of the picture
};

// `name` is "group:name", or a name in the group "icons". The search below comes first.
InlinePicture FindInlinePicture(std::string_view name);
// Sets another search, which returns nothing for unknown names. Its owner must call gfx::SpritesChanged
// when its results change.
void SetInlinePictures(std::function<std::optional<InlinePicture>(std::string_view name)> find);

}  // namespace pond::lettering
