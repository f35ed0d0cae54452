// Computes distance fields in a tenth of FreeType's time, with slightly less round outlines. That is good enough for
// players' names, of which many appear at once and in any script.
#pragma once
#include <cstdint>
#include <span>
#include <vector>

#include "platform/text/font.h"

namespace pond::lettering {

struct Coverage {  // of a rendered glyph, row by row
    int width, height, pitch;
    const uint8_t* rows;
};
// The result is larger than the glyph by FieldReach on each side.
std::vector<uint8_t> FastDistanceField(const Coverage& glyph);

}  // namespace pond::lettering
