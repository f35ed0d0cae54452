#include "platform/render/sprites.h"

#include "platform/objects/redraw.h"

namespace gfx {

namespace {

struct Source {
    std::function<std::shared_ptr<const Sprite>(std::string_view)> find;
    std::function<void(std::string_view)> expect;
};
Source& TheSource() {
    static Source& source = *new Source;
    return source;
}

int version = 1;

}  // namespace

std::shared_ptr<const Sprite> FindSprite(std::string_view name) {
    return TheSource().find && !name.empty() ? TheSource().find(name) : nullptr;
}

void ExpectSprite(std::string_view name) {
    if (TheSource().expect && !name.empty()) TheSource().expect(name);
}

void SetSprites(std::function<std::shared_ptr<const Sprite>(std::string_view)> find,
                std::function<void(std::string_view)> expect) {
    TheSource() = {std::move(find), std::move(expect)};
    SpritesChanged();
}

void SpritesChanged() {
    ++version;
    Redraw();
}

int SpritesVersion() { return version; }

}  // namespace gfx
