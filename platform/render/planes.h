// Large pictures as they lie in the files of photographs and films: each pixel has its own brightness, four share their
// colour. They look the same and take less than half the memory.
#pragma once
#include "platform/render/pixels.h"

namespace gfx {

struct Planes {
    static constexpr int Highest = 4096;  // rows that a texture has on every device

    int width = 0, height = 0;  // of the picture
    bool isOpaque = false;
    // What lies below each other on the texture, four bytes to a pixel: brightness, then the two colours side by side at
    // half the size, then alpha if there is any.
    Pixels bytes;

    explicit Planes(const Pixels& picture);
    int WholeWidth() const { return bytes.width * 4; }  // with what fills it up
    int WholeHeight() const { return (height + 1) / 2 * 2; }
};

// Those that are too large for a page, and large ones whose colours are coarse anyway.
bool SuitPlanes(std::string_view file, const Pixels& picture);

}  // namespace gfx
