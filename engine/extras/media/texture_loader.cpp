/*
 * Turns encoded pictures into sprites: finds the bytes, decodes them and makes a sprite of the
 * pixels. The format decides the file name, the place to read from and the wording of errors, but
 * the decoder gets only the bytes. Formats without a reader are refused first, because the later
 * steps would treat them as pvr. The asynchronous version takes the same steps and moves only the
 * decoding to another thread.
 */
#include "engine/extras/media/texture_loader.h"

#include "engine/logging/logger.h"
#include "engine/resources/resource_helper.h"
#include "platform/files/files.h"

namespace DeduzUrazod::TextureLoader {
namespace {

const VortaLog log = LogManager::GetLogger("TextureLoader");

bool HasReader(GraphResourcesFormat format) {
    if (format != GraphResourcesFormat::None && format != GraphResourcesFormat::Rgbx) return true;
    log.Error("Can't find texture reader for format: {}", NameOf(format));
    return false;
}

// What reads a format: the name that it logs under, and its error messages for a file and for data without a path.
using LoadError = fmt::format_string<const std::string&, const std::string&>;
// The path is argument 0 and the error is argument 1 of both messages. Both are passed even where
// a message uses just one.
struct Reader {
    VortaLog log;
    std::string_view format;
    LoadError file, bytes;
};
// The readers are static, so the returned reference stays valid. Formats that aren't listed get
// pvr, so call HasReader() first.
const Reader& ReaderOf(GraphResourcesFormat format) {
    static const Reader jng{LogManager::GetLogger("JngReader"), "jng", "Can't decompress jng file: '{0}'! {1}",
                            "Can't decompress texture! {1}"};
    static const Reader png{LogManager::GetLogger("PngReader"), "png", "Can't load image from data: '{0}'! {1}",
                            "Can't load image from bytes! {1}"};
    static const Reader webp{LogManager::GetLogger("WebpReader"), "webp",
                             "Can't load webp from path: '{0}'. Exception: {1}",
                             "Can't load webp from bytes. Exception: {1}"};
    static const Reader pvr{LogManager::GetLogger("PvrReader"), "pvr", "{1} for texture: '{0}'!", "{1}!"};
    switch (format) {
        case GraphResourcesFormat::Jng: return jng;
        case GraphResourcesFormat::Png: return png;
        case GraphResourcesFormat::Webp: return webp;
        default: return pvr;
    }
}

std::string FullPath(const std::string& path, GraphResourcesFormat format) {
    return fmt::format("{}.{}.bytes", path, NameOf(format));
}

// `suppressNotFound` silences only the message about a file that can't be read. Decoding errors
// are logged all the same.
std::optional<std::string> ReadFile(const std::string& path, GraphResourcesFormat format, bool suppressNotFound) {
    std::optional<std::string> file;
    if (format != GraphResourcesFormat::Webp)
        file = ResourceHelper::ReadAsset(path);
    else if (auto read = files::Read(path))  // not from the content
        file = *std::move(read);
    const Reader& reader = ReaderOf(format);
    if (!file && !suppressNotFound) reader.log.Error("Can't load {} file: '{}'!", reader.format, path);
    return file;
}

// `path` is empty for data without one.
Texture MakeTexture(const std::expected<gfx::Pixels, std::string>& pixels, GraphResourcesFormat format,
                    const std::string& path = {}) {
    if (pixels) return gfx::MakeSprite(*pixels);
    const Reader& reader = ReaderOf(format);
    reader.log.Error(path.empty() ? reader.bytes : reader.file, path, pixels.error());
    return nullptr;
}

}  // namespace

Texture LoadTexture(const std::string& path, GraphResourcesFormat format, bool suppressNotFound) {
    if (!HasReader(format)) return nullptr;
    const std::string fullPath = FullPath(path, format);
    const auto file = ReadFile(fullPath, format, suppressNotFound);
    return file ? MakeTexture(gfx::Decode(*file), format, fullPath) : nullptr;
}

Texture LoadTexture(std::span<const std::byte> data, GraphResourcesFormat format) {
    return HasReader(format) ? MakeTexture(gfx::Decode(data), format) : nullptr;
}

// The file is read before the first wait, so reading still blocks the caller.
Task<> LoadTextureAsync(Owner& /*owner*/, std::string path, GraphResourcesFormat format, Action<Texture> onComplete,
                        bool suppressNotFound) {
    if (!HasReader(format)) co_return;
    const std::string fullPath = FullPath(path, format);
    const auto file = ReadFile(fullPath, format, suppressNotFound);
    Texture texture;
    if (file) {
        // The job gets its own copy of the bytes, so it doesn't depend on the coroutine's
        // variables.
        const auto pixels = co_await Background([bytes = *file] { return gfx::Decode(bytes); });
        // Back from the background job, since sprites are made outside it.
        texture = MakeTexture(pixels, format, fullPath);
    }
    // Also called after a failure to read or decode, with null.
    if (onComplete) onComplete(texture);
}

// A texture that fails leaves a null in its place, so indices match the paths: with the second of
// three missing, the result is a texture, null and a texture.
std::vector<Texture> LoadTextures(const std::vector<std::string>& paths, GraphResourcesFormat format,
                                  bool suppressNotFound) {
    std::vector<Texture> textures;
    for (const std::string& path : paths) textures.push_back(LoadTexture(path, format, suppressNotFound));
    return textures;
}

}  // namespace DeduzUrazod::TextureLoader
