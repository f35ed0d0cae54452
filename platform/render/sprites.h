// Pictures by their names, "group:name".
#pragma once
#include <functional>
#include <string_view>

#include "platform/render/device.h"

namespace gfx {

struct Sides {
    float left = 0, top = 0, right = 0, bottom = 0;
    friend bool operator==(const Sides&, const Sides&) = default;
};

// A picture on a texture. Lengths are canvas units.
struct Sprite {
    std::shared_ptr<const Texture> texture;
    uint8_t layer = 0;
    Rect area;            // on the texture, in parts of it; y counts from the top
    Vector2 size;         // of the rectangle that it stands for
    Sides margin;         // it reaches so far beyond that rectangle: shadows
    Sides border;         // what never stretches, counted from the rectangle; all 0: it stretches as a whole
    bool isTile = false;  // fills its texture, to be repeated
};

// From pixels, on a texture of its own: as many units as pixels, or as `size` says.
std::shared_ptr<const Sprite> MakeSprite(const Pixels& pixels, Vector2 size = {});

// Null when there is none or it isn't loaded yet.
std::shared_ptr<const Sprite> FindSprite(std::string_view name);
// It will be asked for in this frame: whoever knows it may begin to read it.
void ExpectSprite(std::string_view name);
// A step of the work that FindSprite does at once, for callers who have time: at first threads decode it, then it is put on
// a texture in parts of a millisecond at most.
enum class SpriteState { Decoding, Arriving, Ready };
SpriteState BringSprite(std::string_view name);
void FreeSprites();  // that nobody holds: they are read again when somebody asks for them
// Sets the search for sprites. Loading or unloading pictures calls SpritesChanged, so that the screen is built again.
void SetSprites(std::function<std::shared_ptr<const Sprite>(std::string_view name)> find,
                std::function<void(std::string_view name)> expect = {},
                std::function<SpriteState(std::string_view name)> bring = {}, std::function<void()> free = {});
void SpritesChanged();
int SpritesVersion();  // another number after each change

}  // namespace gfx
