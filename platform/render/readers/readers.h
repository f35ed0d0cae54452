// Readers for the single formats of gfx::Decode. Incomplete files are refused with a readable message.
#pragma once
#include <cstddef>
#include <cstdint>
#include <expected>
#include <span>
#include <string>

#include "platform/render/pixels.h"

namespace pond::gfx {

using File = std::span<const std::byte>;
using Reading = std::expected<Pixels, std::string>;

Reading ReadPng(File file);
Reading ReadWebp(File file);
Reading ReadJpeg(File file);
// JPEG colours with alpha in a second picture.
Reading ReadJng(File file);
// A texture in the format of a graphics chip, version 3. Its first row is the lowest one.
Reading ReadPvr(File file);

// 64 MB in memory. A damaged file may claim any size, and phones kill an app that takes too much.
inline bool IsTooLarge(uint64_t width, uint64_t height) { return width * height > 4096 * 4096; }
inline constexpr const char* TooLarge = "the picture is too large";

inline uint32_t Premultiplied(uint32_t pixel) {
    const uint32_t alpha = pixel >> 24;
    if (alpha == 255) return pixel;
    uint32_t result = alpha << 24;
    for (int shift : {0, 8, 16}) result |= ((pixel >> shift & 255) * alpha + 127) / 255 << shift;
    return result;
}

}  // namespace pond::gfx
