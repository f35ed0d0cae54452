// Texts with marks in them:
//     <color=#RRGGBB>...</color>   <size=30>...</size>   <size=120%>...</size>
//     <nobr>never parted between two lines</nobr>
//     <sprite name="gold_icon">    a small picture
//     <link="terms">...</link>     can be found again by its id
//     <br>                         a new line
// Unknown marks stay as they are. Texts by players or other outsiders go in through Escaped, or into a text that
// reads no marks at all.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/math.h"

namespace lettering {

struct RichText {
    struct Style {
        std::optional<Color> color;
        float size = 0;   // 0: that of the text
        float share = 1;  // of its size
        int link = -1;    // which of `links`
        int picture = -1;
        bool keepsTogether = false;
    };
    struct Span {  // up to the next one
        size_t begin;
        Style style;
    };
    std::string text;  // a picture is one character of it, PictureSign
    std::vector<Span> spans;
    std::vector<std::string> links, pictures;
};
constexpr std::string_view PictureSign = "\uFFFC";

// Keeps the memory of what was in `result`.
void Parse(std::string_view source, bool hasMarks, RichText& result);
std::string Escaped(std::string_view text);

}  // namespace lettering
