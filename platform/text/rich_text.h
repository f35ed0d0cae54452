// Texts with markup:
//     <color=#RRGGBB>...</color>   <size=30>...</size>   <size=120%>...</size>
//     <nobr>...</nobr>             no line break within
//     <sprite name="gold_icon">    a small picture
//     <link="terms">...</link>     has an id: see TextBlock::LinkAt
//     <br>                         a line break
// Unknown tags stay as they are. Texts by other people must go through Escaped(), or be shown without markup.
#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/math.h"

namespace pond::lettering {

struct RichText {
    struct Style {
        std::optional<Color> color;
        float size = 0;   // 0: the text's own size
        float share = 1;  // a factor for it
        int link = -1;    // index in `links`
        int picture = -1;
        bool keepsTogether = false;
    };
    struct Span {  // reaches up to the next one
        size_t begin;
        Style style;
    };
    std::string text;  // each picture is one character, PictureSign
    std::vector<Span> spans;
    std::vector<std::string> links, pictures;
};
constexpr std::string_view PictureSign = "\uFFFC";

// Reuses the memory of `result`. Without `hasMarks`, tags are plain text.
void Parse(std::string_view source, bool hasMarks, RichText& result);
std::string Escaped(std::string_view text);

}  // namespace pond::lettering
