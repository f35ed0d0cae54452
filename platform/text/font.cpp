/*
 * Puts FreeType, which renders glyphs, and HarfBuzz, which chooses and places them, on top of one
 * copy of the font file. Shape yields glyph numbers and positions, and Draw turns such a number
 * into a distance field. Both reuse objects that belong to the font, the shaping buffer and
 * FreeType's glyph slot, so one Font can't serve two threads at once.
 */
#include "platform/text/font.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>

#include <stdexcept>
#include <utility>

#include FT_FREETYPE_H
#include FT_MODULE_H

#include "platform/text/distance_field.h"

namespace pond::lettering {

// Both libraries read the bytes in place, so they get pointers into file_, which must stay
// unchanged as long as the font lives.
Font::Font(std::string file) : file_(std::move(file)) {
    const auto* bytes = reinterpret_cast<const FT_Byte*>(file_.data());
    if (FT_Init_FreeType(&library_)) throw std::runtime_error("FreeType can't be initialized");
    if (FT_New_Memory_Face(library_, bytes, static_cast<FT_Long>(file_.size()), 0, &face_) || !FT_IS_SCALABLE(face_)) {
        // The destructor doesn't run when a constructor throws, so the library is released here,
        // along with a face that was opened.
        FT_Done_FreeType(library_);
        throw std::runtime_error("not an outline font");
    }
    // Since a bitmap is rendered first, "bsdf" makes the distances; "sdf" would leave holes where strokes overlap.
    const FT_Int reach = FieldReach;
    for (const char* module : {"bsdf", "sdf"}) FT_Property_Set(library_, module, "spread", &reach);
    FT_Set_Pixel_Sizes(face_, 0, FieldSize);
    // HarfBuzz places glyphs in the font's own units by default: with 1000 per em, an advance of
    // 500 becomes 0.5.
    unit_ = 1.0f / face_->units_per_EM;

    hb_blob_t* blob =
        hb_blob_create(file_.data(), static_cast<unsigned>(file_.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
    hb_face_t* face = hb_face_create(blob, 0);
    shaper_ = hb_font_create(face);
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    buffer_ = hb_buffer_create();
}

Font::~Font() {
    hb_buffer_destroy(buffer_);
    hb_font_destroy(shaper_);
    FT_Done_FreeType(library_);
}

uint32_t Font::GlyphOf(char32_t character) const {
    hb_codepoint_t glyph = 0;
    hb_font_get_nominal_glyph(shaper_, character, &glyph);
    return glyph;
}

void Font::AddLigatures(std::set<uint32_t>& glyphs) const {
    hb_set_t *lookups = hb_set_create(), *all = hb_set_create();
    for (uint32_t glyph : glyphs) hb_set_add(all, glyph);
    const hb_tag_t features[] = {HB_TAG('l', 'i', 'g', 'a'), HB_TAG_NONE};
    hb_face_t* face = hb_font_get_face(shaper_);
    hb_ot_layout_collect_lookups(face, HB_OT_TAG_GSUB, nullptr, nullptr, features, lookups);
    // The closure also follows ligatures that are made from other ligatures.
    hb_ot_layout_lookups_substitute_closure(face, lookups, all);
    for (hb_codepoint_t glyph = HB_SET_VALUE_INVALID; hb_set_next(all, &glyph);) glyphs.insert(glyph);
    hb_set_destroy(all);
    hb_set_destroy(lookups);
}

void Font::Shape(std::string_view text, size_t from, size_t length, std::vector<PlacedGlyph>& result) {
    hb_buffer_clear_contents(buffer_);
    // HarfBuzz gets the whole text so that neighbours outside the part can affect the letter
    // forms, and so that clusters count bytes from the start of the text.
    hb_buffer_add_utf8(buffer_, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(from),
                       static_cast<int>(length));
    hb_buffer_guess_segment_properties(buffer_);
    hb_shape(shaper_, buffer_, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer_, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer_, &count);
    for (unsigned i = 0; i < count; ++i) {
        result.push_back({glyphs[i].codepoint, glyphs[i].cluster, positions[i].x_offset * unit_,
                          positions[i].y_offset * unit_, positions[i].x_advance * unit_});
    }
}

DistanceField Font::Draw(uint32_t glyph, Quality quality) {
    const FT_GlyphSlot slot = face_->glyph;
    // A reference, since the second rendering below replaces the bitmap and its size.
    const FT_Bitmap& bitmap = slot->bitmap;
    if (FT_Load_Glyph(face_, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) ||
        FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) || bitmap.width == 0)
        return {};
    if (quality == Quality::Quick) {
        const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
        // Adds the border of the field: a bitmap of 30 x 40 at left 2, top 40 becomes 46 x 56 at
        // left -6, top 48.
        return {.width = width + 2 * FieldReach,
                .height = height + 2 * FieldReach,
                .left = slot->bitmap_left - FieldReach,
                .top = slot->bitmap_top + FieldReach,
                .distances = FastDistanceField({width, height, bitmap.pitch, bitmap.buffer})};
    }
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_SDF)) return {};
    // Here the rendered field already includes the border, so its position is taken as it is.
    DistanceField field{.width = static_cast<int>(bitmap.width),
                        .height = static_cast<int>(bitmap.rows),
                        .left = slot->bitmap_left,
                        .top = slot->bitmap_top};
    for (int y = 0; y < field.height; ++y) {
        // Rows can be padded, so the pitch leads to the next one, not the width.
        const uint8_t* row = bitmap.buffer + static_cast<ptrdiff_t>(y) * bitmap.pitch;
        field.distances.insert(field.distances.end(), row, row + field.width);
    }
    return field;
}

}  // namespace pond::lettering
