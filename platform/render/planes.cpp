/*
 * Turns RGBA pixels into areas of luma, chroma and, unless the picture is opaque, alpha, all
 * packed into one texture. The constructor walks the picture in squares of 2 x 2 pixels, writing
 * luma and alpha per pixel and handing the sums of the four to Chroma. Chroma has to be filled
 * completely before its colours are spread into empty places, and is copied into the texture last.
 * A separate test decides which pictures are stored this way.
 */
#include "platform/render/planes.h"

#include <webp/decode.h>

#include "platform/render/atlas.h"

namespace pond::gfx {
namespace {

struct Sums {
    int red = 0, green = 0, blue = 0, alpha = 0;
    // The weights add up to 256, so one pixel's luma stays within 0 to 255, and four summed pixels
    // give about four times their mean.
    int Luma() const { return (77 * red + 150 * green + 29 * blue + 128) >> 8; }
};

uint8_t Byte(int value) { return static_cast<uint8_t>(std::clamp(value, 0, 255)); }

// The chroma at half the size. Transparent pixels don't change the colour of opaque ones beside them.
struct Chroma {
    int width, height;
    std::vector<uint8_t> cb, cr;  // 128 for grey
    std::vector<bool> isEmpty;

    // Count() reads `width` and `height`, so these must stay declared before the vectors. Samples
    // start as grey, which Set leaves in place for transparent squares.
    Chroma(int width, int height)
        : width(width), height(height), cb(Count(), 128), cr(Count(), 128), isEmpty(Count()) {}
    size_t Count() const { return static_cast<size_t>(width) * height; }

    void Set(size_t index, const Sums& four) {
        isEmpty[index] = four.alpha == 0;
        if (isEmpty[index]) return;
        const int luma = four.Luma();
        const auto part = [&](int color, int share) {  // `share` is in 1/1024
            // Colours are premultiplied, so dividing by the summed alpha undoes that and takes the
            // mean in one step. Four opaque red pixels have red 1020, luma 307 and alpha 1020, so
            // cr is (713 * 730 / 4 + 131072 + 512) >> 10 = 255.
            const int tint = (color - luma) * share * 255 / four.alpha;
            return Byte((tint + (128 << 10) + 512) >> 10);
        };
        cb[index] = part(four.blue, 578);
        cr[index] = part(four.red, 730);
    }

    // Extends the chroma into empty pixels, since the device interpolates between neighbours.
    void Spread() {
        const std::vector<uint8_t> cbBefore = cb, crBefore = cr;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                const size_t index = static_cast<size_t>(y) * width + x;
                // The flags aren't updated, so colour reaches just one sample into an empty area,
                // and samples farther away stay grey.
                if (!isEmpty[index]) continue;
                int count = 0, cbSum = 0, crSum = 0;
                for (int near = 0; near < 9; ++near) {
                    const int nearX = x + near % 3 - 1, nearY = y + near / 3 - 1;
                    if (nearX < 0 || nearY < 0 || nearX >= width || nearY >= height) continue;
                    const size_t other = static_cast<size_t>(nearY) * width + nearX;
                    if (isEmpty[other]) continue;
                    ++count;
                    cbSum += cbBefore[other];
                    crSum += crBefore[other];
                }
                if (count == 0) continue;
                cb[index] = Byte(cbSum / count);
                cr[index] = Byte(crSum / count);
            }
        }
    }
};

}  // namespace

Planes::Planes(const Pixels& picture) : width(picture.width), height(picture.height) {
    isOpaque = std::ranges::all_of(picture.data, [](uint32_t pixel) { return pixel >> 24 == 255; });
    // With rows a multiple of 8 bytes long, half a row of Cb or Cr still fills whole pixels of
    // four bytes. A picture of 10 x 5 gets `wide` 16 and `high` 6, hence a texture of 4 x 9 if
    // opaque, or 4 x 15 with alpha.
    const int wide = (width + 7) / 8 * 8, high = WholeHeight();
    bytes = Pixels(wide / 4, isOpaque ? high * 3 / 2 : high * 5 / 2);
    auto* const luma = reinterpret_cast<uint8_t*>(bytes.data.data());
    auto* const chromaRows = luma + static_cast<size_t>(wide) * high;
    auto* const alpha = chromaRows + static_cast<size_t>(wide) * high / 2;
    // Local copies, which the writes below can't change: that makes the loop a third faster.
    const PixelRows rows = picture;
    const bool hasAlpha = !isOpaque;
    Chroma chroma(wide / 2, high / 2);
    for (int y = 0; y < high; y += 2) {
        for (int x = 0; x < wide; x += 2) {
            Sums four;
            for (int i = 0; i < 4; ++i) {
                const int atX = x + i % 2, atY = y + i / 2;
                // Padding repeats the last column and row, so interpolation at the edges brings in
                // no foreign colour.
                const uint32_t pixel = rows.At(std::min(atX, rows.width - 1), std::min(atY, rows.height - 1));
                const Sums one(pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255, static_cast<int>(pixel >> 24));
                four = {four.red + one.red, four.green + one.green, four.blue + one.blue, four.alpha + one.alpha};
                const size_t index = static_cast<size_t>(atY) * wide + atX;
                luma[index] = Byte(one.Luma());
                if (hasAlpha) alpha[index] = Byte(one.alpha);
            }
            chroma.Set(static_cast<size_t>(y / 2) * chroma.width + x / 2, four);
        }
    }
    if (!isOpaque) chroma.Spread();
    for (int y = 0; y < chroma.height; ++y) {
        const size_t row = static_cast<size_t>(y) * chroma.width;
        std::copy_n(&chroma.cb[row], chroma.width, chromaRows + 2 * row);
        std::copy_n(&chroma.cr[row], chroma.width, chromaRows + 2 * row + chroma.width);
    }
}

bool ShouldUsePlanes(std::string_view file, const Pixels& picture) {
    if (std::max(picture.width, picture.height) > Atlas::Largest) return true;
    constexpr int large = 3 << 14;  // pixels; items on the board are smaller
    constexpr int coarse = 1;       // lossy WebP; 2 is lossless
    WebPBitstreamFeatures features;
    // The cheap tests come first, so the header is parsed just for large RIFF files.
    return picture.width * picture.height >= large && file.starts_with("RIFF") &&
           WebPGetFeatures(reinterpret_cast<const uint8_t*>(file.data()), file.size(), &features) == VP8_STATUS_OK &&
           features.format == coarse;
}

}  // namespace pond::gfx
