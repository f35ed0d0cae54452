// Pictures by name, "group:name".
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

#include "platform/render/device.h"

namespace pond::gfx {

struct Sides {
    float left = 0, top = 0, right = 0, bottom = 0;
    friend bool operator==(const Sides&, const Sides&) = default;
};

// A picture on a texture. Lengths are in canvas units.
struct Sprite {
    std::shared_ptr<const Texture> texture;
    uint8_t layer = 0;
    Rect area;            // fractions of the texture; y counts from the top
    Vector2 size;         // of the rectangle that it fills, without margin
    Sides margin;         // how far it reaches beyond that rectangle, for shadows
    Sides border;         // parts of the rectangle that never stretch; all 0: it stretches as a whole
    bool isTile = false;  // fills its texture, so that it can be repeated
};

// Makes a sprite with a texture of its own, as large as `size`, or with one unit per pixel.
std::shared_ptr<const Sprite> MakeSprite(const Pixels& pixels, Vector2 size = {});

// Returns null if there is no such picture or it isn't loaded yet.
std::shared_ptr<const Sprite> FindSprite(std::string_view name);
// Announces a picture that will be needed in this frame, so that it can be read early.
void PreloadSprite(std::string_view name);
// Does one step of what FindSprite does at once, for callers who can wait: first threads decode the picture, then it is
// uploaded in parts that take a millisecond at most.
enum class SpriteState { Decoding, Arriving, Ready };
SpriteState LoadSpriteStep(std::string_view name);
// Unloads sprites that nobody holds; they are read again when needed. With `keepsExpected`, keeps those that
// PreloadSprite() has announced since the last such call: they belong to the screen that is about to appear.
void FreeSprites(bool keepsExpected = false);
// Sets the source of all sprites. It calls SpritesChanged() after loading or unloading, so that the screen is rebuilt.
void SetSprites(std::function<std::shared_ptr<const Sprite>(std::string_view name)> find,
                std::function<void(std::string_view name)> expect = {},
                std::function<SpriteState(std::string_view name)> bring = {},
                std::function<void(bool keepsExpected)> free = {});
void SpritesChanged();
int SpritesVersion();  // differs after each change

}  // namespace pond::gfx
