/*
 * Reads the first picture of a PVR texture, either plain RGBA or one of several compressed block
 * formats. The header is taken off the front of the file, then its size and format are checked,
 * and only then are pixels allocated and decoded. The decoders don't check the length of their
 * input, so they rely on these tests. At the end the rows are turned upside down and the colours
 * premultiplied.
 */
#include <algorithm>
#include <cstring>
#include <optional>

#include "platform/render/readers/readers.h"
#include "platform/render/readers/texture_blocks.h"

namespace pond::gfx {
namespace {

// The header's fields, in file order.
struct PvrHeader {
    uint32_t version, flags;
    uint64_t pixelFormat;
    uint32_t colourSpace, channelType, height, width, depth, surfaces, faces, levels, metaDataSize;
};
// The fields add up to 52 bytes, but the struct may be padded to a multiple of 8, so sizeof can't
// replace this number.
constexpr size_t headerSize = 52;
constexpr uint32_t signature = 0x03525650;         // "PVR" and 3; reversed if the file has the other byte order
constexpr uint64_t plain = 0x0808080861626772ull;  // "rgba", 8 bits each

// Reads a little-endian number from the front, whatever the device's byte order, and moves the
// file past it. The caller must make sure that enough bytes are left.
template <class T>
void Take(File& file, T& value) {
    value = 0;
    for (size_t i = sizeof(T); i-- > 0;) value = static_cast<T>(value << 8 | std::to_integer<T>(file[i]));
    file = file.subspan(sizeof(T));
}

std::optional<PvrHeader> TakeHeader(File& file) {
    if (file.size() < headerSize) return {};
    PvrHeader header{};
    auto& [version, flags, pixelFormat, colourSpace, channelType, height, width, depth, surfaces, faces, levels, more] =
        header;
    Take(file, version);
    Take(file, flags);
    Take(file, pixelFormat);
    // The order here is the order in the file, with height before width.
    for (uint32_t* value : {&colourSpace, &channelType, &height, &width, &depth, &surfaces, &faces, &levels, &more})
        Take(file, *value);
    if (version != signature) return {};
    return header;
}

// Returns nothing for `plain` too, so the caller has to test for that before it refuses a format.
std::optional<BlockFormat> BlocksOf(uint64_t pixelFormat) {
    switch (pixelFormat) {
        case 0:
        case 1: return BlockFormat::Pvrtc2;
        case 2:
        case 3: return BlockFormat::Pvrtc4;
        case 6:
        case 22: return BlockFormat::Etc;
        case 11: return BlockFormat::Dxt5;
        case 23: return BlockFormat::EtcAlpha;
        default: return {};
    }
}

Pixels DecodePlain(int width, int height, File file) {
    Pixels pixels(width, height);
    std::memcpy(pixels.data.data(), file.data(), pixels.data.size() * sizeof(uint32_t));
    return pixels;
}

}  // namespace

Reading ReadPvr(File file) {
    const auto header = TakeHeader(file);
    if (!header) return std::unexpected("Wrong pvr header");
    const auto blocks = BlocksOf(header->pixelFormat);
    if (!blocks && header->pixelFormat != plain) return std::unexpected("Unsupported texture format");
    const uint32_t width = header->width, height = header->height;
    // This can't be left to the next test: 0 x 4294967295 pixels aren't too large, but the width
    // wouldn't fit an int.
    if (width == 0 || height == 0) return std::unexpected("Empty pvr data");
    if (IsTooLarge(width, height)) return std::unexpected(TooLarge);
    // Mipmaps may follow.
    const uint64_t size = blocks ? SizeOfBlocks(*blocks, width, height) : uint64_t{width} * height * 4;
    // A size of 0 means PVRTC with a side that isn't a power of two. The metadata is compared
    // first so that the subtraction can't wrap around: with 100 bytes left and 40 of metadata, 64
    // bytes of pixels are refused.
    if (size == 0 || header->metaDataSize > file.size() || size > file.size() - header->metaDataSize)
        return std::unexpected("Damaged pvr data");
    file = file.subspan(header->metaDataSize);

    const int w = static_cast<int>(width), h = static_cast<int>(height);
    Pixels pixels = blocks ? DecodeBlocks(*blocks, w, h, file) : DecodePlain(w, h, file);
    // Rows are swapped in pairs from outside to inside. With 5 rows, 0 and 4 change places, then 1
    // and 3, and row 2 stays.
    for (int y = 0; y < h / 2; ++y) std::swap_ranges(&pixels.At(0, y), &pixels.At(0, y) + w, &pixels.At(0, h - 1 - y));
    for (uint32_t& pixel : pixels.data) pixel = Premultiplied(pixel);
    return pixels;
}

}  // namespace pond::gfx
