// Stores large pictures like photographs and videos: in YCbCr with 4:2:0 subsampling, which is luma for each pixel and
// chroma for every four. They look the same and take less than half the memory.
#pragma once
#include <string_view>

#include "platform/render/pixels.h"

namespace pond::gfx {

struct Planes {
    static constexpr int Highest = 4096;  // rows, which textures can have on every device

    int width = 0, height = 0;  // of the picture
    bool isOpaque = false;
    // The texture, with four bytes in each pixel: luma, below it Cb and Cr side by side at half the size, and below them
    // alpha if there is any.
    Pixels bytes;

    explicit Planes(const Pixels& picture);
    int WholeWidth() const { return bytes.width * 4; }  // including padding
    int WholeHeight() const { return (height + 1) / 2 * 2; }
};

// Returns true for pictures too large for the atlas, and for large ones whose file has reduced colours anyway.
bool ShouldUsePlanes(std::string_view file, const Pixels& picture);

}  // namespace pond::gfx
