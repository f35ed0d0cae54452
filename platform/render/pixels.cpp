/*
 * Reads pictures of several formats into pixels, changes them, and saves them as PNG. Decode()
 * picks the reader by the first bytes of the file, so its name doesn't matter. The other functions
 * work on four bytes per pixel with red lowest and alpha highest. Colours are premultiplied, which
 * WithAlpha() brings about and SavePng() undoes on a copy.
 */
#include "platform/render/pixels.h"

#include <png.h>

#include <algorithm>
#include <array>

#include "platform/base/log.h"
#include "platform/files/files.h"
#include "platform/render/readers/readers.h"

namespace pond::gfx {

std::expected<Pixels, std::string> Decode(std::span<const std::byte> file) {
    // Twelve bytes reach just to the end of "WEBP", which follows "RIFF" and a size of four bytes.
    // A shorter file gives a shorter start.
    std::string_view start(reinterpret_cast<const char*>(file.data()), std::min<size_t>(file.size(), 12));
    if (start.starts_with("\x89PNG")) return ReadPng(file);
    if (start.starts_with("\xff\xd8")) return ReadJpeg(file);
    if (start.starts_with("RIFF") && start.ends_with("WEBP")) return ReadWebp(file);
    if (start.starts_with("\x8bJNG")) return ReadJng(file);
    if (start.starts_with("PVR\3")) return ReadPvr(file);
    return std::unexpected("not a PNG, JPEG, WebP, JNG or PVR picture");
}

Pixels WithAlpha(Pixels colors, const Pixels& alpha) {
    for (int y = 0; y < colors.height; ++y) {
        for (int x = 0; x < colors.width; ++x) {
            // The lowest byte of the other picture becomes the alpha. Its size may differ: with 50
            // pixels for 100, x = 99 reads column 49. The products are made in 64 bits so that
            // they can't overflow.
            const uint32_t pixel =
                alpha.At(int64_t{x} * alpha.width / colors.width, int64_t{y} * alpha.height / colors.height);
            colors.At(x, y) = Premultiplied((colors.At(x, y) & 0xffffff) | (pixel & 255) << 24);
        }
    }
    return colors;
}

Pixels Halved(const PixelRows& pixels) {
    Pixels half(std::max(1, pixels.width / 2), std::max(1, pixels.height / 2));
    // With a single column or row, the offset is 0 and the same pixels count twice. Of an odd size
    // such as 5, the last column is left out.
    const int width = half.width, right = std::min(1, pixels.width - 1), below = std::min(1, pixels.height - 1);
    for (int y = 0; y < half.height; ++y) {
        const uint32_t* const upper = pixels.data + size_t{2} * y * pixels.width;
        const uint32_t* const lower = upper + below * pixels.width;
        uint32_t* const row = &half.At(0, y);
        for (int x = 0; x < width; ++x) {
            uint32_t four[] = {upper[2 * x], upper[2 * x + right], lower[2 * x], lower[2 * x + right]};
            // Two channels at a time, with room for the sum of four bytes in each half.
            uint32_t even = 0x00020002, odd = 0x00020002;
            for (uint32_t pixel : four) {
                even += pixel & 0x00ff00ff;
                odd += pixel >> 8 & 0x00ff00ff;
            }
            // The sums began with 2 in each half, so that dividing by 4 rounds: 1 + 2 + 2 + 2
            // gives 9 / 4 = 2. The largest sum is 1022. The mask removes bits that the shift
            // brings over from the upper half.
            row[x] = (even >> 2 & 0x00ff00ff) | (odd >> 2 & 0x00ff00ff) << 8;
        }
    }
    return half;
}

// Blurs the rows and transposes the picture, so that a second call blurs the columns.
static Pixels SoftenedRows(const Pixels& pixels, int radius) {
    Pixels turned(pixels.height, pixels.width);
    const uint32_t count = 2 * static_cast<uint32_t>(radius) + 1;
    for (int y = 0; y < pixels.height; ++y) {
        std::array<uint32_t, 4> sums{};
        const auto add = [&](int x, uint32_t times) {
            const uint32_t pixel = pixels.At(std::clamp(x, 0, pixels.width - 1), y);
            for (size_t i = 0; i < 4; ++i) sums[i] += times * (pixel >> 8 * i & 255);
        };
        // The sums hold a window of 2 * radius + 1 pixels that moves along the row, so the radius
        // hardly affects the time. Outside the row its end pixels are repeated: for 10, 40 and a
        // radius of 1, the means are 60 / 3 = 20 and 90 / 3 = 30.
        for (int x = -radius; x <= radius; ++x) add(x, 1);
        for (int x = 0; x < pixels.width; ++x) {
            uint32_t mean = 0;
            for (size_t i = 0; i < 4; ++i) mean |= (sums[i] + count / 2) / count << 8 * i;
            turned.At(y, x) = mean;
            // Multiplying by ~0u is the same as by -1, as unsigned numbers wrap around.
            add(x - radius, ~0u);  // subtracts the one that leaves
            add(x + radius + 1, 1);
        }
    }
    return turned;
}

Pixels Blurred(Pixels pixels, int radius) {
    // Three passes in each direction come close to a Gaussian blur. Their number must be even, or
    // the picture would stay transposed.
    for (int times = 0; times < 3 * 2; ++times) pixels = SoftenedRows(pixels, radius);
    return pixels;
}

bool SavePng(const std::filesystem::path& path, const Pixels& pixels) {
    auto plain = pixels.data;
    for (uint32_t& pixel : plain) {
        uint32_t alpha = pixel >> 24;
        // Opaque pixels need no change, and an alpha of 0 can't be divided by. Otherwise 64 at an
        // alpha of 128 becomes (16320 + 64) / 128 = 128.
        if (alpha == 0 || alpha == 255) continue;
        uint32_t result = alpha << 24;
        for (int shift : {0, 8, 16})
            result |= std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
        pixel = result;
    }
    png_image image{.version = PNG_IMAGE_VERSION};
    image.width = static_cast<png_uint_32>(pixels.width);
    image.height = static_cast<png_uint_32>(pixels.height);
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    // An upper limit for the memory. Writing replaces it with the true length, to which the file
    // is cut below.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(size, '\0');
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, plain.data(), 0, nullptr)) {
        LogError("Can't write {}: {}", path.string(), image.message);
        return false;
    }
    auto written = files::Write(path, std::string_view(file).substr(0, size));
    if (!written) LogError(written.error().text);
    return written.has_value();
}

}  // namespace pond::gfx
