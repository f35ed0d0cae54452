/*
 * Decodes ETC, ETC with alpha and DXT5 textures block by block, and passes PVRTC on to its own
 * decoder. Each block function unpacks 8 or 16 bytes into 4 x 4 pixels, which are then copied into
 * the picture and cut off at its edges. ETC blocks come in several kinds, told apart by colours
 * that would overflow. Nothing here checks the length of the input, so callers must compare it
 * with SizeOfBlocks first.
 */
#include "platform/render/readers/texture_blocks.h"

#include <algorithm>
#include <array>
#include <tuple>

#include "platform/render/readers/pvrtc.h"

namespace pond::gfx {
namespace {

constexpr int side = 4;
using Block = std::array<uint32_t, side * side>;  // row by row

uint8_t ToByte(int value) { return static_cast<uint8_t>(std::clamp(value, 0, 255)); }

struct Rgb {
    int r = 0, g = 0, b = 0;
    // The sums may leave the range of a byte; Opaque clamps them later.
    Rgb Plus(int light) const { return {r + light, g + light, b + light}; }
    uint32_t Opaque() const { return 0xff000000u | ToByte(b) << 16u | ToByte(g) << 8u | ToByte(r); }
};

uint64_t BigEndian(const std::byte* bytes) {
    uint64_t bits = 0;
    for (int i = 0; i < 8; ++i) bits = bits << 8 | std::to_integer<uint64_t>(bytes[i]);
    return bits;
}
uint64_t LittleEndian(const std::byte* bytes) {
    uint64_t bits = 0;
    for (int i = 8; i-- > 0;) bits = bits << 8 | std::to_integer<uint64_t>(bytes[i]);
    return bits;
}

// `count` bits, of which `last` is the lowest.
int Bits(uint64_t from, int last, int count) { return static_cast<int>(from >> last & ((1u << count) - 1)); }
// Three bits in two's complement: 0 to 3 stay, 4 to 7 become -4 to -1.
int Signed3(int bits) { return bits < 4 ? bits : bits - 8; }
int From4(int value) { return value * 17; }
// The highest bits are repeated at the bottom so that the full range is reached: 31 becomes 248 +
// 7 = 255, and 16 becomes 132. The conversions beside this one work alike.
int From5(int value) { return value << 3 | value >> 2; }
int From6(int value) { return value << 2 | value >> 4; }
int From7(int value) { return value << 1 | value >> 6; }

// --- ETC: big-endian words of 64 bits. Pixels are stored by columns.

template <class Paint>
Block PaintEtc(uint64_t bits, Paint paint) {
    Block block;
    for (int x = 0; x < side; ++x) {
        for (int y = 0; y < side; ++y) {
            // The two bits of a pixel's index lie 16 apart. The pixel at x = 1, y = 2 is number 6,
            // takes bits 22 and 6, and goes to place 9 of the block, which is ordered by rows.
            const int pixel = x * side + y;
            block[static_cast<size_t>(y * side + x)] =
                paint(x, y, Bits(bits, pixel + 16, 1) << 1 | Bits(bits, pixel, 1));
        }
    }
    return block;
}

// Two halves, each with four shades of one colour.
Block EtcHalves(uint64_t bits, const Rgb& first, const Rgb& second) {
    constexpr int shades[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};
    const bool lieAbove = Bits(bits, 32, 1) != 0;
    const int* tables[] = {shades[Bits(bits, 37, 3)], shades[Bits(bits, 34, 3)]};
    return PaintEtc(bits, [&](int x, int y, int index) {
        const bool isSecond = (lieAbove ? y : x) >= side / 2;
        // The lower bit of the index selects the stronger shade, and the higher one makes it
        // darker. With the first table, 0 to 3 mean +2, +8, -2 and -8.
        const int shade = tables[isSecond][index & 1];
        return (isSecond ? second : first).Plus(index & 2 ? -shade : shade).Opaque();
    });
}

constexpr int distances[] = {3, 6, 11, 16, 23, 32, 41, 64};

// One colour, and a second one plain, lighter and darker.
Block EtcT(uint64_t bits) {
    // Red is stored in two parts. Bit 58 between them is left out, since it only serves to push
    // the red sum in Etc out of range.
    const Rgb one{From4(Bits(bits, 59, 2) << 2 | Bits(bits, 56, 2)), From4(Bits(bits, 52, 4)),
                  From4(Bits(bits, 48, 4))};
    const Rgb other{From4(Bits(bits, 44, 4)), From4(Bits(bits, 40, 4)), From4(Bits(bits, 36, 4))};
    // Bit 33 is skipped because it is set in every block that gets here.
    const int distance = distances[Bits(bits, 34, 2) << 1 | Bits(bits, 32, 1)];
    const Rgb paints[] = {one, other.Plus(distance), other, other.Plus(-distance)};
    return PaintEtc(bits, [&](int, int, int index) { return paints[index].Opaque(); });
}

// Two colours, each lighter and darker. One bit of the distance is stored in their order.
Block EtcH(uint64_t bits) {
    const int r1 = Bits(bits, 59, 4), g1 = Bits(bits, 56, 3) << 1 | Bits(bits, 52, 1);
    const int b1 = Bits(bits, 51, 1) << 3 | Bits(bits, 47, 3);
    const int r2 = Bits(bits, 43, 4), g2 = Bits(bits, 39, 4), b2 = Bits(bits, 35, 4);
    // Compared by red first, then green, then blue, and equal colours count as greater. If the
    // first is greater, bit 34 is set and bit 32 isn't, the index is 4 + 1 = 5 and the distance
    // 32.
    const bool isFirstGreater = std::tuple(r1, g1, b1) >= std::tuple(r2, g2, b2);
    const int distance = distances[Bits(bits, 34, 1) << 2 | Bits(bits, 32, 1) << 1 | (isFirstGreater ? 1 : 0)];
    const Rgb one{From4(r1), From4(g1), From4(b1)}, other{From4(r2), From4(g2), From4(b2)};
    const Rgb paints[] = {one.Plus(distance), one.Plus(-distance), other.Plus(distance), other.Plus(-distance)};
    return PaintEtc(bits, [&](int, int, int index) { return paints[index].Opaque(); });
}

// Interpolates between the colours of three corners.
Block EtcPlanar(uint64_t bits) {
    const Rgb corner{From6(Bits(bits, 57, 6)), From7(Bits(bits, 56, 1) << 6 | Bits(bits, 49, 6)),
                     From6(Bits(bits, 48, 1) << 5 | Bits(bits, 43, 2) << 3 | Bits(bits, 39, 3))};
    const Rgb right{From6(Bits(bits, 34, 5) << 1 | Bits(bits, 32, 1)), From7(Bits(bits, 25, 7)),
                    From6(Bits(bits, 19, 6))};
    const Rgb below{From6(Bits(bits, 13, 6)), From7(Bits(bits, 6, 7)), From6(Bits(bits, 0, 6))};
    Block block;
    for (int i = 0; i < side * side; ++i) {
        const auto between = [x = i % side, y = i / side](int from, int toRight, int toBelow) {
            // `right` and `below` belong to the points four pixels away, just outside the block,
            // so their full colour isn't reached. From 0 to 100 on the right, the pixel at x = 3,
            // y = 0 gets (300 + 2) >> 2 = 75. Towards the lower right the result can leave the
            // range of a byte, and Opaque clamps it.
            return (x * (toRight - from) + y * (toBelow - from) + 4 * from + 2) >> 2;
        };
        block[static_cast<size_t>(i)] = Rgb{between(corner.r, right.r, below.r), between(corner.g, right.g, below.g),
                                            between(corner.b, right.b, below.b)}
                                            .Opaque();
    }
    return block;
}

// A second colour beyond its range marks one of the other kinds of blocks.
Block Etc(const std::byte* bytes) {
    const uint64_t bits = BigEndian(bytes);
    // Without this bit, both colours have 4 bits per channel and are independent. With it, the
    // second is stored as a difference of -4 to 3 from a first colour of 5 bits.
    if (Bits(bits, 33, 1) == 0) {
        return EtcHalves(bits, {From4(Bits(bits, 60, 4)), From4(Bits(bits, 52, 4)), From4(Bits(bits, 44, 4))},
                         {From4(Bits(bits, 56, 4)), From4(Bits(bits, 48, 4)), From4(Bits(bits, 40, 4))});
    }
    const Rgb first{Bits(bits, 59, 5), Bits(bits, 51, 5), Bits(bits, 43, 5)};
    const Rgb second{first.r + Signed3(Bits(bits, 56, 3)), first.g + Signed3(Bits(bits, 48, 3)),
                     first.b + Signed3(Bits(bits, 40, 3))};
    const auto isOutside = [](int value) { return value < 0 || value > 31; };
    // The order of these tests matters, as the first channel out of range decides and the others
    // may then hold anything. A red of 30 with a difference of 3 gives 33, so the block is read by
    // EtcT.
    if (isOutside(second.r)) return EtcT(bits);
    if (isOutside(second.g)) return EtcH(bits);
    if (isOutside(second.b)) return EtcPlanar(bits);
    return EtcHalves(bits, {From5(first.r), From5(first.g), From5(first.b)},
                     {From5(second.r), From5(second.g), From5(second.b)});
}

void SetAlpha(uint32_t& pixel, int alpha) { pixel = (pixel & 0xffffff) | static_cast<uint32_t>(ToByte(alpha)) << 24; }

Block EtcAlpha(const std::byte* bytes) {
    constexpr int8_t steps[16][8] = {
        {-3, -6, -9, -15, 2, 5, 8, 14}, {-3, -7, -10, -13, 2, 6, 9, 12}, {-2, -5, -8, -13, 1, 4, 7, 12},
        {-2, -4, -6, -13, 1, 3, 5, 12}, {-3, -6, -8, -12, 2, 5, 7, 11},  {-3, -7, -9, -11, 2, 6, 8, 10},
        {-4, -7, -8, -11, 3, 6, 7, 10}, {-3, -5, -8, -11, 2, 4, 7, 10},  {-2, -6, -8, -10, 1, 5, 7, 9},
        {-2, -5, -8, -10, 1, 4, 7, 9},  {-2, -4, -8, -10, 1, 3, 7, 9},   {-2, -5, -7, -10, 1, 4, 6, 9},
        {-3, -4, -7, -10, 2, 3, 6, 9},  {-1, -2, -3, -10, 0, 1, 2, 9},   {-4, -6, -8, -9, 3, 5, 7, 8},
        {-3, -5, -7, -9, 2, 4, 6, 8}};
    const uint64_t bits = BigEndian(bytes);
    // The alpha comes first, and the following 8 bytes are an ordinary ETC block.
    Block block = Etc(bytes + 8);
    for (int pixel = 0; pixel < side * side; ++pixel) {
        // The first pixel has the highest three bits, 45 to 47, and the last one bits 0 to 2.
        // Pixels are counted by columns here too, so number 6 goes to row 2, column 1.
        const int step = steps[Bits(bits, 48, 4)][Bits(bits, 45 - 3 * pixel, 3)];
        // A base of 250 with step 14 and factor 2 gives 278, which SetAlpha clamps to 255.
        SetAlpha(block[static_cast<size_t>(pixel % side * side + pixel / side)],
                 Bits(bits, 56, 8) + step * Bits(bits, 52, 4));
    }
    return block;
}

// --- DXT: little-endian. Pixels are stored by rows.

Block Dxt5(const std::byte* bytes) {
    const uint64_t alphas = LittleEndian(bytes), colors = LittleEndian(bytes + 8);
    const auto colorAt = [&](int last) {
        return Rgb{From5(Bits(colors, last + 11, 5)), From6(Bits(colors, last + 5, 6)), From5(Bits(colors, last, 5))};
    };
    const Rgb c0 = colorAt(0), c1 = colorAt(16);
    const auto third = [](const Rgb& near, const Rgb& far) {
        return Rgb{(2 * near.r + far.r) / 3, (2 * near.g + far.g) / 3, (2 * near.b + far.b) / 3};
    };
    // The order of c0 and c1 doesn't matter here, unlike in DXT1, where it can select a mode with
    // transparent pixels.
    const Rgb paints[] = {c0, c1, third(c0, c1), third(c1, c0)};

    // If a0 is greater, six shades lie between the two: 210 and 0 give 180, 150 and so on down to
    // 30. Otherwise there are four, and the last two places hold 0 and 255.
    const int a0 = Bits(alphas, 0, 8), a1 = Bits(alphas, 8, 8), parts = a0 > a1 ? 7 : 5;
    std::array<int, 8> shades{a0, a1};
    for (int i = 1; i < parts; ++i) shades[static_cast<size_t>(i) + 1] = ((parts - i) * a0 + i * a1) / parts;
    // Place 6 is 0 already, from the array's initialisation.
    if (a0 <= a1) shades[7] = 255;
    Block block;
    for (int i = 0; i < side * side; ++i) {
        uint32_t& pixel = block[static_cast<size_t>(i)] = paints[Bits(colors, 32 + 2 * i, 2)].Opaque();
        SetAlpha(pixel, shades[static_cast<size_t>(Bits(alphas, 16 + 3 * i, 3))]);
    }
    return block;
}

// Pixels beyond the right or lower edge are dropped: in a picture 6 wide, the second block fills
// columns 4 and 5 only.
void Put(const Block& block, int left, int top, Pixels& pixels) {
    for (int y = top; y < std::min(top + side, pixels.height); ++y) {
        for (int x = left; x < std::min(left + side, pixels.width); ++x)
            pixels.At(x, y) = block[static_cast<size_t>((y - top) * side + x - left)];
    }
}

}  // namespace

uint64_t SizeOfBlocks(BlockFormat format, uint32_t width, uint32_t height) {
    if (format == BlockFormat::Pvrtc2 || format == BlockFormat::Pvrtc4)
        return SizeOfPvrtc(format == BlockFormat::Pvrtc2 ? 2 : 4, width, height);
    // Blocks at the edges are stored whole, so 5 x 5 pixels take 2 x 2 blocks, which is 32 bytes
    // in ETC. Adding in 64 bits keeps widths near the limit of 32 bits from wrapping around.
    const uint64_t columns = (uint64_t{width} + side - 1) / side, rows = (uint64_t{height} + side - 1) / side;
    return columns * rows * (format == BlockFormat::Etc ? 8 : 16);
}

Pixels DecodeBlocks(BlockFormat format, int width, int height, std::span<const std::byte> blocks) {
    // PVRTC can't use the loop below, because its pixels also depend on neighbouring blocks and
    // its blocks aren't stored row by row.
    if (format == BlockFormat::Pvrtc2) return DecodePvrtc(2, width, height, blocks);
    if (format == BlockFormat::Pvrtc4) return DecodePvrtc(4, width, height, blocks);
    // Any other format is taken for DXT5 with 16 bytes. A new one needs its own case here, in the
    // size below and in SizeOfBlocks, which must all agree, or `next` runs out of step with the
    // data.
    const auto decode = format == BlockFormat::Etc ? Etc : format == BlockFormat::EtcAlpha ? EtcAlpha : Dxt5;
    const size_t size = format == BlockFormat::Etc ? 8 : 16;
    Pixels pixels(width, height);
    const std::byte* next = blocks.data();
    for (int top = 0; top < height; top += side) {
        for (int left = 0; left < width; left += side, next += size) Put(decode(next), left, top, pixels);
    }
    return pixels;
}

}  // namespace pond::gfx
