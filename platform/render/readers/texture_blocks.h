// Textures that graphics chips read as they are: blocks of 8 or 16 bytes, each 4 x 4 pixels (8 x 4 for PVRTC with 2 bits
// a pixel). Where the driver doesn't know a format, the processor decodes it here.
#pragma once
#include "platform/render/pixels.h"

namespace gfx {

enum class BlockFormat { Etc, EtcAlpha, Dxt5, Pvrtc2, Pvrtc4 };  // ETC2 reads ETC1 too

// The number of bytes for a picture; 0 for a size that the format can't have.
uint64_t SizeOfBlocks(BlockFormat format, uint32_t width, uint32_t height);
// Of as many bytes. The colours aren't multiplied by their alpha yet.
Pixels DecodeBlocks(BlockFormat format, int width, int height, std::span<const std::byte> blocks);

}  // namespace gfx
