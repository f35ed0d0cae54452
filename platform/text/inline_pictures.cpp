#include "platform/text/inline_pictures.h"

namespace lettering {
namespace {

InlinePicture FindIcon(std::string_view name) {
    const bool hasGroup = name.find(':') != name.npos;
    return {gfx::FindSprite(hasGroup ? std::string(name) : fmt::format("icons:{}", name))};
}

auto& Finder() {
    static auto& finder = *new std::function<InlinePicture(std::string_view)>(FindIcon);
    return finder;
}

}  // namespace

InlinePicture FindInlinePicture(std::string_view name) { return Finder()(name); }

void SetInlinePictures(std::function<InlinePicture(std::string_view)> find) {
    Finder() = std::move(find);
    gfx::SpritesChanged();
}

}  // namespace lettering
