/*
 * Packs the distance fields of a font's common glyphs into a sheet of fixed width, and turns that
 * sheet into the bytes of a file and back. Bake collects glyph numbers, adds ligatures, and lays
 * the fields out in rows, tallest first. Write puts a header, the glyph table and the distances
 * one after another. Read takes these parts apart again and returns an error text unless the
 * header suits the font and the sizes add up.
 */
#include "platform/text/baked_letters.h"

#include <algorithm>
#include <cstring>
#include <functional>
#include <set>
#include <utility>

namespace pond::lettering {
namespace {

// Latin, Hebrew, and common symbols: dashes, quotes, dots, currencies, arrows, minus. Their ligatures are baked as well.
constexpr std::pair<char32_t, char32_t> commonCharacters[] = {{0x20, 0x7E},     {0xA0, 0x17F},    {0x5D0, 0x5EA},
                                                              {0x2010, 0x2044}, {0x20A0, 0x20BF}, {0x2122, 0x2122},
                                                              {0x2190, 0x2193}, {0x2212, 0x2212}};

// Stored as raw bytes, in an order of fields that needs no padding. Since FieldSize and FieldReach
// are in it, changing either means that the letters must be baked again.
struct Header {
    char name[8] = {'l', 'e', 't', 't', 'e', 'r', 's', '1'};
    uint32_t size = FieldSize, reach = FieldReach;
    uint64_t fontFileSize = 0;
    uint32_t glyphs = 0, height = 0;
    bool operator==(const Header&) const = default;
};

}  // namespace

BakedLetters Bake(Font& font) {
    std::set<uint32_t> wanted;
    for (auto [first, last] : commonCharacters) {
        for (char32_t character = first; character <= last; ++character) wanted.insert(font.GlyphOf(character));
    }
    font.AddLigatures(wanted);
    std::vector<std::pair<uint32_t, DistanceField>> fields;
    for (uint32_t glyph : wanted) fields.emplace_back(glyph, font.Draw(glyph));
    std::ranges::sort(fields, std::greater(),
                      [](const auto& entry) { return std::pair(entry.second.height, entry.first); });

    BakedLetters letters;
    int x = 0, y = 0, rowHeight = 0;
    for (const auto& [glyph, field] : fields) {
        // At x = 1000, a field 40 wide would end at 1040, beyond 1020, so it starts a new row
        // below the tallest field of the last one.
        if (x + field.width > BakedLetters::Width) {
            x = 0;
            y += std::exchange(rowHeight, 0);
        }
        rowHeight = std::max(rowHeight, field.height);
        // The fixed width keeps earlier rows in place as the sheet grows. New bytes are 0, which
        // means far outside a glyph.
        letters.distances.resize(static_cast<size_t>(y + rowHeight) * BakedLetters::Width);
        for (int row = 0; row < field.height; ++row) {
            std::copy_n(field.distances.begin() + static_cast<ptrdiff_t>(row) * field.width, field.width,
                        letters.distances.begin() + static_cast<ptrdiff_t>(y + row) * BakedLetters::Width + x);
        }
        const auto number = [](int value) { return static_cast<uint16_t>(value); };
        letters.glyphs.push_back({glyph, number(x), number(y), number(field.width), number(field.height),
                                  static_cast<int16_t>(field.left), static_cast<int16_t>(field.top)});
        x += field.width;
    }
    return letters;
}

std::string Write(const BakedLetters& letters, std::string_view fontFile) {
    const Header header{.fontFileSize = fontFile.size(),
                        .glyphs = static_cast<uint32_t>(letters.glyphs.size()),
                        .height = static_cast<uint32_t>(letters.Height())};
    std::string file;
    const auto add = [&](const void* data, size_t size) { file.append(static_cast<const char*>(data), size); };
    add(&header, sizeof header);
    add(letters.glyphs.data(), letters.glyphs.size() * sizeof(BakedLetters::Glyph));
    add(letters.distances.data(), letters.distances.size());
    return file;
}

std::expected<BakedLetters, std::string> Read(std::string_view file, std::string_view fontFile) {
    Header header;
    if (file.size() < sizeof header) return std::unexpected("the file is too short");
    std::memcpy(&header, file.data(), sizeof header);
    // The glyph count and height are copied from the file's own header, so only the other fields
    // are really compared.
    if (header != Header{.fontFileSize = fontFile.size(), .glyphs = header.glyphs, .height = header.height})
        return std::unexpected("the file was made for a different font or version of the game");
    const size_t glyphBytes = header.glyphs * sizeof(BakedLetters::Glyph);
    const size_t distanceBytes = size_t{header.height} * BakedLetters::Width;
    // Checked before the parts are copied: 2 glyphs and a height of 80 need 32 + 2 * 16 + 80 *
    // 1020 = 81664 bytes.
    if (file.size() != sizeof header + glyphBytes + distanceBytes) return std::unexpected("the file is damaged");

    BakedLetters letters;
    letters.glyphs.resize(header.glyphs);
    std::memcpy(letters.glyphs.data(), file.data() + sizeof header, glyphBytes);
    // Fonts::UseBaked indexes the distances with these positions, so a glyph beyond the sheet
    // would make it read out of bounds. It also looks for the tallest glyph, which takes at least
    // one.
    const bool fits = std::ranges::all_of(letters.glyphs, [&](const BakedLetters::Glyph& glyph) {
        return glyph.x + glyph.width <= BakedLetters::Width &&
               glyph.y + glyph.height <= static_cast<int>(header.height);
    });
    if (!fits || letters.glyphs.empty()) return std::unexpected("the file is damaged");
    const std::string_view distances = file.substr(sizeof header + glyphBytes);
    letters.distances.assign(distances.begin(), distances.end());
    return letters;
}

}  // namespace pond::lettering
