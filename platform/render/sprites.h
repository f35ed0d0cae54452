// Pictures by their names, "group:name".
#pragma once
#include <functional>
#include <string_view>

#include "platform/render/draw_list.h"

namespace gfx {

// Null when there is none or it isn't loaded yet.
std::shared_ptr<const Sprite> FindSprite(std::string_view name);
// Who knows them. Whoever loads or unloads pictures calls SpritesChanged, so that what is shown is built again.
void SetSprites(std::function<std::shared_ptr<const Sprite>(std::string_view name)> find);
void SpritesChanged();
int SpritesVersion();  // another number after each change

}  // namespace gfx
