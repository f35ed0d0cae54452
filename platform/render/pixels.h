// Pictures in memory, without a graphics device.
#pragma once
#include <cstddef>
#include <cstdint>
#include <expected>
#include <filesystem>
#include <span>
#include <string>
#include <vector>

#include "platform/base/large_pages.h"

namespace pond::gfx {

// A view of some rows of a picture.
struct PixelRows {
    int width = 0, height = 0;
    const uint32_t* data = nullptr;

    uint32_t At(int x, int y) const { return data[static_cast<size_t>(y) * width + x]; }
};

// RGBA, with red in the lowest byte and colours premultiplied by alpha. The first row is the top one.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint32_t, LargePages<uint32_t>> data;

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), data(static_cast<size_t>(width) * height) {}
    uint32_t& At(int x, int y) { return data[static_cast<size_t>(y) * width + x]; }
    uint32_t At(int x, int y) const { return data[static_cast<size_t>(y) * width + x]; }
    PixelRows Rows(int from, int to) const {
        return {width, to - from, data.data() + static_cast<size_t>(from) * width};
    }
    explicit(false) operator PixelRows() const { return Rows(0, height); }
};

// Decodes PNG, JPEG, WebP, JNG or PVR, recognised by the first bytes. The error is a readable message.
std::expected<Pixels, std::string> Decode(std::span<const std::byte> file);
inline auto Decode(const std::string& file) { return Decode(std::as_bytes(std::span(file))); }

// Returns opaque `colors` with the red channel of `alpha` as their alpha. `alpha` may be smaller.
Pixels WithAlpha(Pixels colors, const Pixels& alpha);

Pixels Halved(const PixelRows& pixels);  // each 2 x 2 pixels become one

// Blurs a picture: each pixel becomes the mean of those around it, three times over.
Pixels Blurred(Pixels pixels, int radius);

bool SavePng(const std::filesystem::path& path, const Pixels& pixels);  // logs an error and returns false if that fails

}  // namespace pond::gfx
