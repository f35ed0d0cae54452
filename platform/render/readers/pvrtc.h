// PVRTC: each block has two colours, which run into those of its neighbours, and every pixel tells how much it takes of
// either. Sides are powers of two, and blocks lie in Morton order.
#pragma once
#include "platform/render/pixels.h"

namespace gfx {

// `bits` for each pixel, 2 or 4. The number of bytes; 0 for sides that aren't powers of two.
uint64_t SizeOfPvrtc(int bits, uint32_t width, uint32_t height);
Pixels DecodePvrtc(int bits, int width, int height, std::span<const std::byte> blocks);

}  // namespace gfx
