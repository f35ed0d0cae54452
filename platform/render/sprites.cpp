#include "platform/render/sprites.h"

#include "platform/objects/redraw.h"

namespace gfx {

namespace {

auto& Finder() {
    static auto& finder = *new std::function<std::shared_ptr<const Sprite>(std::string_view)>;
    return finder;
}

int version = 1;

}  // namespace

std::shared_ptr<const Sprite> FindSprite(std::string_view name) {
    return Finder() && !name.empty() ? Finder()(name) : nullptr;
}

void SetSprites(std::function<std::shared_ptr<const Sprite>(std::string_view)> find) {
    Finder() = std::move(find);
    SpritesChanged();
}

void SpritesChanged() {
    ++version;
    Redraw();
}

int SpritesVersion() { return version; }

}  // namespace gfx
