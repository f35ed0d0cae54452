#include "platform/render/readers/pvrtc.h"

#include <algorithm>
#include <array>
#include <bit>

namespace pond::gfx {
namespace {

// Red, green and blue have 5 bits, alpha 4.
using Channels = std::array<int, 4>;

struct Block {
    Channels a, b;
    uint32_t amounts;
    bool isMixed;  // amounts are stored in the second way
};

int Bits(uint32_t from, int last, int count) { return static_cast<int>(from >> last & ((1u << count) - 1)); }
int Widened(int value, int bits) { return value << (5 - bits) | value >> (2 * bits - 5); }

// 15 bits, below a bit that is set for opaque colours. The first colour's blue has one bit less: `lost`.
Channels ColorOf(uint32_t bits, int lost) {
    const auto blue = [&](int count) { return Widened(Bits(bits, lost, count - lost), count - lost); };
    if (Bits(bits, 15, 1) != 0) return {Bits(bits, 10, 5), Bits(bits, 5, 5), blue(5), 15};
    return {Widened(Bits(bits, 8, 4), 4), Widened(Bits(bits, 4, 4), 4), blue(4), Bits(bits, 12, 3) << 1};
}

uint32_t WordAt(std::span<const std::byte> bytes, size_t offset) {
    uint32_t word = 0;
    for (size_t i = 4; i-- > 0;) word = word << 8 | std::to_integer<uint32_t>(bytes[offset + i]);
    return word;
}

class Decoder {
  public:
    Decoder(int bits, int width, int height, std::span<const std::byte> bytes)
        : blockWidth_(bits == 2 ? 8 : 4),
          columns_(std::max(2, width / blockWidth_)),
          rows_(std::max(2, height / blockHeight)),
          isCoarse_(bits == 2) {
        blocks_.reserve(static_cast<size_t>(columns_) * rows_);
        for (int row = 0; row < rows_; ++row) {
            for (int column = 0; column < columns_; ++column) {
                const size_t offset = IndexOf(column, row) * 8;
                const uint32_t colors = WordAt(bytes, offset + 4);
                blocks_.push_back(
                    {ColorOf(colors & 0xffff, 1), ColorOf(colors >> 16, 0), WordAt(bytes, offset), (colors & 1) != 0});
            }
        }
    }

    uint32_t PixelAt(int x, int y) const {
        // A block's colours are those in its middle.
        const int fromX = x + columns_ * blockWidth_ - blockWidth_ / 2,
                  fromY = y + rows_ * blockHeight - blockHeight / 2;
        const int column = fromX / blockWidth_, row = fromY / blockHeight;
        const int right = fromX % blockWidth_, below = fromY % blockHeight;
        const Block* corners[] = {&At(column, row), &At(column + 1, row), &At(column, row + 1),
                                  &At(column + 1, row + 1)};
        const int weights[] = {(blockWidth_ - right) * (blockHeight - below), right * (blockHeight - below),
                               (blockWidth_ - right) * below, right * below};
        const auto [amount, isClear] = AmountAt(x, y);
        uint32_t pixel = 0;
        for (size_t channel = 0; channel < 4; ++channel) {
            int a = 0, b = 0;
            for (size_t i = 0; i < 4; ++i) {
                a += corners[i]->a[channel] * weights[i];
                b += corners[i]->b[channel] * weights[i];
            }
            const int value = (ToByte(a, channel == 3) * (8 - amount) + ToByte(b, channel == 3) * amount) / 8;
            pixel |= static_cast<uint32_t>(value) << 8 * channel;
        }
        return isClear ? pixel & 0xffffff : pixel;
    }

  private:
    static constexpr int blockHeight = 4;

    // Morton order: the bits of row and column alternate, the row's first; the longer side's other bits come on top.
    size_t IndexOf(int column, int row) const {
        size_t index = 0;
        int bit = 0;
        for (; 1 << bit < std::min(columns_, rows_); ++bit)
            index |= static_cast<size_t>((row >> bit & 1) | (column >> bit & 1) << 1) << 2 * bit;
        return index | static_cast<size_t>((columns_ > rows_ ? column : row) >> bit) << 2 * bit;
    }
    // Beyond an edge, the blocks repeat from the opposite one.
    const Block& At(int column, int row) const {
        return blocks_[static_cast<size_t>((row & (rows_ - 1)) * columns_ + (column & (columns_ - 1)))];
    }
    // Converts a channel of 5 bits (alpha: 4), multiplied by the 16 or 32 pixels of a block, to a byte.
    int ToByte(int sum, bool isAlpha) const {
        if (isCoarse_) sum /= 2;  // the lost bit is invisible
        return isAlpha ? sum + (sum >> 4) : (sum >> 1) + (sum >> 6);
    }

    struct Amount {
        int ofB;  // in eighths
        bool isClear = false;
    };
    static constexpr int eighths[] = {0, 3, 5, 8};

    Amount AmountAt(int x, int y) const {
        const Block& block = At(x / blockWidth_, y / blockHeight);
        const int inX = x % blockWidth_, inY = y % blockHeight;
        if (!isCoarse_) {
            const int index = Bits(block.amounts, 2 * (inY * 4 + inX), 2);
            if (!block.isMixed) return {eighths[index]};
            return {index == 0 ? 0 : index == 3 ? 8 : 4, index == 2};
        }
        if (!block.isMixed) return {Bits(block.amounts, inY * 8 + inX, 1) * 8};
        if ((inX + inY) % 2 == 0) return {StoredAt(x, y)};
        const int sideways = StoredAt(x - 1, y) + StoredAt(x + 1, y), upright = StoredAt(x, y - 1) + StoredAt(x, y + 1);
        if (Bits(block.amounts, 0, 1) == 0) return {(sideways + upright + 2) / 4};
        return {((Bits(block.amounts, 20, 1) == 0 ? sideways : upright) + 1) / 2};
    }

    // With 2 bits per pixel, a mixed block stores every second pixel; the others are the mean of their neighbours. The
    // lower bit of the first pixel, and if that is set also of the middle one, selects which neighbours.
    int StoredAt(int x, int y) const {
        const Block& block = At((x + columns_ * blockWidth_) / blockWidth_, (y + rows_ * blockHeight) / blockHeight);
        const int inX = x & (blockWidth_ - 1), inY = y & (blockHeight - 1);
        if (!block.isMixed) return Bits(block.amounts, inY * 8 + inX, 1) * 8;
        const int bit = 2 * (inY * 4 + inX / 2);
        const bool hasOneBit = bit == 0 || (bit == 20 && Bits(block.amounts, 0, 1) != 0);
        return hasOneBit ? Bits(block.amounts, bit + 1, 1) * 8 : eighths[Bits(block.amounts, bit, 2)];
    }

    int blockWidth_, columns_, rows_;
    bool isCoarse_;
    std::vector<Block> blocks_;
};

}  // namespace

uint64_t SizeOfPvrtc(int bits, uint32_t width, uint32_t height) {
    if (!std::has_single_bit(width) || !std::has_single_bit(height)) return 0;
    return std::max<uint64_t>(width, bits == 2 ? 16 : 8) * std::max<uint64_t>(height, 8) * static_cast<uint64_t>(bits) /
           8;
}

Pixels DecodePvrtc(int bits, int width, int height, std::span<const std::byte> blocks) {
    const Decoder decoder(bits, width, height, blocks);
    Pixels pixels(width, height);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) pixels.At(x, y) = decoder.PixelAt(x, y);
    }
    return pixels;
}

}  // namespace pond::gfx
