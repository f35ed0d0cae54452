/*
 * Finds the picture for a name by asking a replaceable search first and then the sprites, where a
 * name without a colon gets the group "icons".
 */
#include "platform/text/inline_pictures.h"

#include <fmt/format.h>

namespace pond::lettering {
namespace {

InlinePicture FindIcon(std::string_view name) {
    const bool hasGroup = name.find(':') != name.npos;
    return {gfx::FindSprite(hasGroup ? std::string(name) : fmt::format("icons:{}", name))};
}

// Never destroyed, so it can still be used while the program exits.
auto& Finder() {
    static auto& finder = *new std::function<std::optional<InlinePicture>(std::string_view)>;
    return finder;
}

}  // namespace

InlinePicture FindInlinePicture(std::string_view name) {
    const auto found = Finder() ? Finder()(name) : std::nullopt;
    return found ? *found : FindIcon(name);
}

void SetInlinePictures(std::function<std::optional<InlinePicture>(std::string_view name)> find) {
    Finder() = std::move(find);
    gfx::SpritesChanged();
}

}  // namespace pond::lettering
