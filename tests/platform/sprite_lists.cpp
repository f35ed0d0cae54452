/*
 * Checks the readers of sprite lists, layouts and pack names on short literal inputs. For a sprite
 * list, Read chains the two steps, parsing and then fitting to the texture, and turns the sheet
 * into one line of text, so that a case compares a whole result at once. Bad lines in lists and
 * layouts are judged twice: by what is left of the result and by the number of errors logged.
 */
#include <doctest/doctest.h>
#include <fmt/format.h>

#include "platform/content/graph_profile.h"
#include "platform/content/layouts.h"
#include "platform/content/sprite_list.h"
#include "tests/logged.h"

using namespace pond;

namespace {

// Returns "rose:4,4,10x20 tile" for each picture.
std::string Read(std::string_view list, int width = 100, int height = 100) {
    PictureSheet sheet{.location = "kit.zip:page.webp"};
    if (!ReadSpriteList(list, sheet)) return "refused";
    // The size of the texture first comes in here, so pictures that reach outside it can't be
    // found by ReadSpriteList. Leaving this out would let such pictures through.
    KeepWithin(width, height, sheet);
    std::string text;
    for (const SheetPicture& one : sheet.pictures) {
        text += fmt::format("{}{}:{},{},{}x{}{}", text.empty() ? "" : " ", one.name, one.x, one.y, one.width,
                            one.height, one.isTile ? fmt::format(" tile {}x{}", one.wholeWidth, one.wholeHeight) : "");
    }
    return text;
}

}  // namespace

TEST_CASE("a line of a sprite list contains a picture's place, and an invalid one ends the list") {
    struct Case {
        // The expected text of Read. A Rect with three numbers ends the list and keeps the
        // pictures before it, but one with a value that isn't a number, or is too large for an
        // int, makes the whole list "refused".
        const char *list, *pictures;
        size_t errors;
    };
    for (const Case& one : {
             Case{"rose {Rect=4 5 10 20}\r\n\r\nlily {Rect=1 2 3 4; Margin=1 2 3 4}", "rose:4,5,10x20 lily:1,2,3x4", 0},
             Case{"{WRAP}\na {Rect=0 0 8 8; Size=16 24}\nb {Rect=0 0 8 8}", "a:0,0,8x8 tile 16x24 b:0,0,8x8", 0},
             Case{"a {Rect=0 0 8 8; Size=16 24}", "a:0,0,8x8", 0},  // the texture doesn't repeat
             Case{"{wrap}\na {Size=5 6;Rect=0 0 8 8}", "a:0,0,8x8 tile 5x6", 0},
             Case{"a {Rect=0 0 8 8}\n{wrap}\nb {Rect=0 0 8 8}", "a:0,0,8x8", 2},  // only allowed in the first line
             Case{"a {Rect=0 0 8 8}\nb {Rect=0 0 8}\nc {Rect=0 0 8 8}", "a:0,0,8x8", 2},
             Case{"a {Rect=0 0 8 8}\n {Rect=0 0 8 8}", "a:0,0,8x8", 2},
             Case{"a {Rect=0 0 8 8}\nb {Rect=0 90 8 11}\nc {Rect=0 0 8 8}", "a:0,0,8x8", 2},  // below the texture
             Case{"a {Rect=100 0 8 8}", "", 2},
             Case{"a {Rect=96 0 8 8}\nb {Rect=0 0 8 8}", "a:96,0,0x0 b:0,0,8x8", 1},  // only this picture is unusable
             Case{"a {Rect=0 0 8 8}\nb {Rect=0 x 8 8}", "refused", 1},
             Case{"a {Rect=0 0 8 99999999999}", "refused", 1},
             Case{"", "", 0},
         }) {
        CAPTURE(one.list);
        // Made anew for each case and before the call to Read, so that the count covers this list
        // alone.
        const Errors errors;
        CHECK(Read(one.list) == one.pictures);
        CHECK(errors.lines.size() == one.errors);
    }
}

TEST_CASE("a layout contains positions in pixels, and an invalid line affects nothing else") {
    const Errors errors;
    // The 2 divides the positions: 100 -50 becomes 50 -25, and 3 4 becomes 1.5 2. Names are stored
    // in lower case, so "Mill" is found as "mill". The two errors are for the position with one
    // number and the line without braces.
    const PictureLayout layout = ReadLayout(
        "Mill {Position=100 -50}\r\ncart {Rect=0 0 8 8; Position=3 4; Size=1}\nbroken {Position=5}\nnothing\n", 2,
        "garden");
    CHECK(layout.size() == 2);
    CHECK(layout.at("mill") == Vector2(50, -25));
    CHECK(layout.at("cart") == Vector2(1.5f, 2));
    CHECK(errors.lines.size() == 2);
    CHECK_THROWS(ReadLayout("mill {Position=a 4}", 1, "garden"));
}

TEST_CASE("the name of a pack contains the format and scale of its pictures") {
    const auto nameOf = [](std::string_view pack) {
        const auto profile = GraphProfilesConsts::ProfileOfPack(pack);
        return profile ? fmt::format("{}, {}", profile->name, profile->resolution.x) : "";
    };
    CHECK(nameOf("ui_etc1@2x.zip") == "etc1 2x, 2048");
    CHECK(nameOf("ui.images_etc1.zip") == "etc1 1x, 1024");
    CHECK(nameOf("main_ui_webp@2x.zip") == "FORCED webp 2x, 2048");
    CHECK(nameOf("ui_pvrtc@10x.zip") == "FORCED pvrtc 1x, 1024");
    CHECK(nameOf("ui_gif@2x.zip") == "FORCED none 2x, 2048");
    CHECK(nameOf("ui.zip") == "");
    CHECK(nameOf("@2x.zip") == "");
    // The smaller side decides: 1025 is enough for 2x and 1024 isn't, however long the other side
    // is.
    CHECK(GraphProfilesConsts::ChooseFor(2048, 1025).name == "etc1 2x");
    CHECK(GraphProfilesConsts::ChooseFor(2048, 1024).name == "etc1 1x");
    CHECK(GraphProfilesConsts::ChooseFor(1024, 3000).name == "etc1 1x");
}
