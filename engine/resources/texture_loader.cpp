/*
 * Turns encoded pictures into sprites, from an asset or from bytes in memory. Both kinds of
 * LoadTexture let HasReader refuse the format first and then meet in Read, which decodes the bytes
 * and makes the sprite. A failure on the way gives null.
 */
#include "engine/resources/texture_loader.h"

#include "engine/logging/logger.h"
#include "platform/app/app.h"

namespace DeduzUrazod::TextureLoader {
namespace {

const VortaLog log = LogManager::GetLogger("TextureLoader");

bool HasReader(GraphResourcesFormat format) {
    if (format != GraphResourcesFormat::None && format != GraphResourcesFormat::Rgbx) return true;
    log.ErrorFormat("Can't find texture reader for format: {0}", NameOf(format));
    return false;
}

// `from` is a path, or "bytes".
Texture Read(std::span<const std::byte> data, GraphResourcesFormat format, const std::string& from) {
    // The decoder sees only the bytes. The format serves for the file name and the messages.
    const auto pixels = gfx::Decode(data);
    if (pixels) return gfx::MakeSprite(*pixels);
    log.ErrorFormat("Can't load {0} from {1}: {2}", NameOf(format), from, pixels.error());
    return nullptr;
}

}  // namespace

Texture LoadTexture(const std::string& path, GraphResourcesFormat format, bool suppressNotFound) {
    if (!HasReader(format)) return nullptr;
    const std::string whole = fmt::format("{}.{}.bytes", path, NameOf(format));
    const auto file = app::TheApp().GetContent().Asset(whole);
    if (file) return Read(std::as_bytes(std::span(*file)), format, fmt::format("'{}'", whole));
    // Only the message about a missing file can be suppressed; a file that is found but can't be
    // decoded is still logged by Read.
    if (!suppressNotFound) log.ErrorFormat("Can't load {0} file: '{1}'!", NameOf(format), whole);
    return nullptr;
}

Texture LoadTexture(std::span<const std::byte> data, GraphResourcesFormat format) {
    return HasReader(format) ? Read(data, format, "bytes") : nullptr;
}

std::vector<Texture> LoadTextures(const std::vector<std::string>& paths, GraphResourcesFormat format,
                                  bool suppressNotFound) {
    std::vector<Texture> textures;
    // A failed texture is added as null, so that result i belongs to path i.
    for (const std::string& path : paths) textures.push_back(LoadTexture(path, format, suppressNotFound));
    return textures;
}

}  // namespace DeduzUrazod::TextureLoader
