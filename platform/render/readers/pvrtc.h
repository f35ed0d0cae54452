// PVRTC: each block has two colours, which blend into those of its neighbours, and each pixel stores how much it takes
// of either. Sides are powers of two, and blocks are stored in Morton order.
#pragma once
#include <cstddef>
#include <cstdint>
#include <span>

#include "platform/render/pixels.h"

namespace pond::gfx {

// `bits` per pixel is 2 or 4. Returns the number of bytes, or 0 if a side isn't a power of two.
uint64_t SizeOfPvrtc(int bits, uint32_t width, uint32_t height);
Pixels DecodePvrtc(int bits, int width, int height, std::span<const std::byte> blocks);

}  // namespace pond::gfx
