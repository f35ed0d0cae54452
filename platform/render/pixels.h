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

namespace gfx {

// Rows of a picture that somebody else holds.
struct PixelRows {
    int width = 0, height = 0;
    const uint32_t* data = nullptr;

    uint32_t At(int x, int y) const { return data[static_cast<size_t>(y) * width + x]; }
};

// Red, green, blue, alpha; colours are multiplied by their alpha. The first row is the upper one.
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

// PNG, JPEG, WebP, JNG or PVR, told by its first bytes. The error is a sentence for people.
std::expected<Pixels, std::string> Decode(std::span<const std::byte> file);
inline auto Decode(const std::string& file) { return Decode(std::as_bytes(std::span(file))); }

// Opaque colours with the red of the second picture as their alpha. It may be smaller.
Pixels WithAlpha(Pixels colors, const Pixels& alpha);

Pixels Halved(const PixelRows& pixels);  // every four become one

// Each becomes the mean of those around it, again and again: out of focus.
Pixels Softened(Pixels pixels, int radius);

bool SavePng(const std::filesystem::path& path, const Pixels& pixels);  // an error line when it can't be written

}  // namespace gfx
