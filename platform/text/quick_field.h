// Distance fields in a tenth of FreeType's time, with outlines that are a little less round: good for the names of
// players, which come many at a time and in any script.
#pragma once
#include <span>

#include "platform/text/font.h"

namespace lettering {

struct Coverage {  // of a drawn glyph, row by row
    int width, height, pitch;
    const uint8_t* rows;
};
// Wider and higher than the glyph by FieldReach on each side.
std::vector<uint8_t> QuickField(const Coverage& glyph);

}  // namespace lettering
