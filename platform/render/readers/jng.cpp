/*
 * Reads a JNG picture by taking its chunks apart and leaving the decoding to the JPEG and PNG
 * readers. The chunks are checked one after another, and their data is collected into one file for
 * the colours and one for alpha. Alpha that was stored as PNG data first gets the header and end
 * which a PNG reader expects. Both pictures are decoded and then merged, and an error from either
 * reader is passed on.
 */
#include <zlib.h>

#include <optional>
#include <utility>

#include "platform/render/readers/readers.h"

namespace pond::gfx {
namespace {

std::string_view TextOf(File bytes) { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }

uint32_t NumberAt(File bytes, size_t offset) {
    uint32_t number = 0;
    for (size_t i = 0; i < 4; ++i) number = number << 8 | std::to_integer<uint32_t>(bytes[offset + i]);
    return number;
}

struct Chunk {
    std::string_view type;
    File data, whole;
};

// Returns nothing if the chunk isn't complete or its checksum is wrong.
std::optional<Chunk> TakeChunk(File& file) {
    // With fewer bytes than this, the subtraction two lines below would wrap around and let a
    // wrong length pass.
    constexpr size_t around = 12;  // length, type, checksum
    if (file.size() < around) return {};
    const size_t length = NumberAt(file, 0);
    if (length > file.size() - around) return {};
    const Chunk chunk{TextOf(file.subspan(4, 4)), file.subspan(8, length), file.first(around + length)};
    // The checksum covers type and data, but not the length.
    const File checked = file.subspan(4, length + 4);
    const uLong sum = crc32(0, reinterpret_cast<const Bytef*>(checked.data()), static_cast<uInt>(checked.size()));
    if (sum != NumberAt(file, 8 + length)) return {};
    // The file moves on only after a chunk has passed the tests. The chunk's members are views
    // into the same bytes, so they live as long as the file's data.
    file = file.subspan(chunk.whole.size());
    return chunk;
}

enum class AlphaKind { None, Png, Jpeg };

struct Parts {
    uint32_t width = 0, height = 0;
    char alphaDepth = 0;
    AlphaKind alphaKind = AlphaKind::None;
    std::string color, alpha;  // JPEG files; a PNG's alpha is stored as its chunks only
};

bool ReadHeader(const Chunk& chunk, Parts& parts) {
    constexpr char withAlpha = 4, deflated = 0;
    if (chunk.type != "JHDR" || chunk.data.size() != 16) return false;
    parts.width = NumberAt(chunk.data, 0);
    parts.height = NumberAt(chunk.data, 4);
    // Colour type, depth, compression, interlacing; then the depth, compression, filter and interlacing of alpha.
    const std::string_view rest = TextOf(chunk.data.subspan(8));
    parts.alphaDepth = rest[4];
    // Without the alpha bit the kind stays None, and ReadJng then ignores whatever alpha data was
    // collected.
    if (rest[0] & withAlpha) parts.alphaKind = rest[5] == deflated ? AlphaKind::Png : AlphaKind::Jpeg;
    return true;
}

// Returns false if the file ends early.
bool ReadParts(File file, Parts& parts) {
    const auto header = TakeChunk(file);
    if (!header || !ReadHeader(*header, parts)) return false;
    bool isFine = false;  // the same colours with 12 bits follow
    // A damaged chunk ends the loop just like a missing one, so only a file with an intact IEND is
    // accepted.
    while (const auto chunk = TakeChunk(file)) {
        if (chunk->type == "IEND") return true;
        if (chunk->type == "JSEP") isFine = true;
        if (chunk->type == "JDAT" && !isFine) parts.color += TextOf(chunk->data);
        if (chunk->type == "JDAA") parts.alpha += TextOf(chunk->data);
        // IDAT chunks are kept with their length and checksum, so they can go into the new PNG
        // unchanged. The JPEG data of JDAT and JDAA has to be joined without them.
        if (chunk->type == "IDAT") parts.alpha += TextOf(chunk->whole);
    }
    return false;
}

void AddChunk(std::string& file, std::string_view typeAndData) {
    const auto add = [&](uLong number) {
        for (int shift : {24, 16, 8, 0}) file += static_cast<char>(number >> shift & 255);
    };
    // The length counts the data without the four letters of the type: IHDR with its 13 bytes is
    // 17 long and stores 13, and IEND stores 0.
    add(typeAndData.size() - 4);
    file += typeAndData;
    add(crc32(0, reinterpret_cast<const Bytef*>(typeAndData.data()), static_cast<uInt>(typeAndData.size())));
}

// Adds the missing beginning and end to the alpha's chunks, which makes them a grey PNG.
std::string PngOfAlpha(const Parts& parts) {
    std::string header = "IHDR";
    for (uint32_t side : {parts.width, parts.height}) {
        for (int shift : {24, 16, 8, 0}) header += static_cast<char>(side >> shift & 255);
    }
    header += parts.alphaDepth;
    header.append(4, '\0');  // grey, default compression and filter, not interlaced
    std::string file = "\x89PNG\r\n\x1a\n";
    AddChunk(file, header);
    file += parts.alpha;
    AddChunk(file, "IEND");
    return file;
}

}  // namespace

Reading ReadJng(File file) {
    constexpr size_t signature = 8;
    Parts parts;
    if (file.size() < signature || !ReadParts(file.subspan(signature), parts))
        return std::unexpected("the JNG picture is damaged");
    auto color = ReadJpeg(std::as_bytes(std::span(parts.color)));
    // Compared with 64 bits, since a side of 4294967295 in the header would turn into -1 as an
    // int. This also bounds the size that PngOfAlpha writes, because the colours have already
    // passed the JPEG reader's limit.
    const bool fits = color && color->width == static_cast<int64_t>(parts.width) &&
                      color->height == static_cast<int64_t>(parts.height);
    if (color && !fits) return std::unexpected("the size of the JNG picture's colour data differs from its header");
    // If the colours couldn't be read, `color` holds the JPEG reader's error, which is returned as
    // it is.
    if (!color || parts.alphaKind == AlphaKind::None) return color;

    const bool isPng = parts.alphaKind == AlphaKind::Png;
    if (isPng) parts.alpha = PngOfAlpha(parts);
    const File alphaFile = std::as_bytes(std::span(parts.alpha));
    const auto alpha = isPng ? ReadPng(alphaFile) : ReadJpeg(alphaFile);
    if (!alpha) return alpha;
    // Grey pictures decode to equal red, green and blue, so the red channel holds the alpha.
    return WithAlpha(*std::move(color), *alpha);
}

}  // namespace pond::gfx
