// Textures in the formats of graphics chips: blocks of 8 or 16 bytes, each for 4 x 4 pixels (8 x 4 for PVRTC with 2
// bits per pixel). They are decoded here for drivers that don't support a format.
#pragma once
#include <cstddef>
#include <cstdint>
#include <span>

#include "platform/render/pixels.h"

namespace pond::gfx {

enum class BlockFormat { Etc, EtcAlpha, Dxt5, Pvrtc2, Pvrtc4 };  // ETC2 reads ETC1 too

// Returns the number of bytes for a picture, or 0 for a size that the format can't have.
uint64_t SizeOfBlocks(BlockFormat format, uint32_t width, uint32_t height);
// `blocks` must have that many bytes. The result isn't premultiplied yet.
Pixels DecodeBlocks(BlockFormat format, int width, int height, std::span<const std::byte> blocks);

}  // namespace pond::gfx
