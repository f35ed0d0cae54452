/*
 * Makes sprites from pixels and passes requests by name on to the functions that SetSprites()
 * installs. Where a function is missing, finding returns null, loading counts as ready, and the
 * rest does nothing. A version number rises with each change, so that users can tell when
 * something built from sprites is outdated.
 */
#include "platform/render/sprites.h"

#include "platform/objects/redraw.h"

namespace pond::gfx {

namespace {

struct Source {
    std::function<std::shared_ptr<const Sprite>(std::string_view)> find;
    std::function<void(std::string_view)> expect;
    std::function<SpriteState(std::string_view)> bring;
    std::function<void(bool)> free;
};
Source& TheSource() {
    // Never destroyed, so that it can still be used while other static objects are destroyed at
    // exit.
    static Source& source = *new Source;
    return source;
}

int version = 1;

}  // namespace

std::shared_ptr<const Sprite> MakeSprite(const Pixels& pixels, Vector2 size) {
    if (pixels.data.empty()) return nullptr;
    const std::shared_ptr<Texture> texture = TheDevice().MakeTexture(pixels.width, pixels.height, TextureUse::Plain);
    texture->Upload(0, 0, 0, pixels);
    auto sprite = std::make_shared<Sprite>();
    sprite->texture = texture;
    sprite->area = {0, 0, 1, 1};
    sprite->size =
        size == Vector2() ? Vector2(static_cast<float>(pixels.width), static_cast<float>(pixels.height)) : size;
    return sprite;
}

std::shared_ptr<const Sprite> FindSprite(std::string_view name) {
    return TheSource().find && !name.empty() ? TheSource().find(name) : nullptr;
}

void PreloadSprite(std::string_view name) {
    if (TheSource().expect && !name.empty()) TheSource().expect(name);
}

SpriteState LoadSpriteStep(std::string_view name) {
    // Ready without a source, so that a caller who repeats this step until then doesn't wait
    // forever.
    return TheSource().bring ? TheSource().bring(name) : SpriteState::Ready;
}

void FreeSprites(bool keepsExpected) {
    if (TheSource().free) TheSource().free(keepsExpected);
}

void SetSprites(std::function<std::shared_ptr<const Sprite>(std::string_view)> find,
                std::function<void(std::string_view)> expect, std::function<SpriteState(std::string_view)> bring,
                std::function<void(bool)> free) {
    TheSource() = {std::move(find), std::move(expect), std::move(bring), std::move(free)};
    SpritesChanged();
}

void SpritesChanged() {
    ++version;
    Redraw();
}

int SpritesVersion() { return version; }

}  // namespace pond::gfx
