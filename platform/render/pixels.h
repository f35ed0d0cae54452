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

// Red, green, blue, alpha; colours are multiplied by their alpha. The first row is the upper one.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint32_t, LargePages<uint32_t>> data;

    Pixels() = default;
    Pixels(int width, int height) : width(width), height(height), data(static_cast<size_t>(width) * height) {}
    uint32_t& At(int x, int y) { return data[static_cast<size_t>(y) * width + x]; }
    uint32_t At(int x, int y) const { return data[static_cast<size_t>(y) * width + x]; }
    Pixels Rows(int from, int to) const;  // a copy
};

// PNG, JPEG, WebP, JNG or PVR, told by its first bytes. The error is a sentence for people.
std::expected<Pixels, std::string> Decode(std::span<const std::byte> file);
inline auto Decode(const std::string& file) { return Decode(std::as_bytes(std::span(file))); }

// Opaque colours with the red of the second picture as their alpha. It may be smaller.
Pixels WithAlpha(Pixels colors, const Pixels& alpha);

Pixels Halved(const Pixels& pixels);  // every four become one

// Each becomes the mean of those around it, again and again: out of focus.
Pixels Softened(Pixels pixels, int radius);

bool SavePng(const std::filesystem::path& path, const Pixels& pixels);  // an error line when it can't be written

}  // namespace gfx
