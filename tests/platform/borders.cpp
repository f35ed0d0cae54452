/*
 * Checks that borders are read for one number of pixels per unit and that bad input throws.
 */
#include "platform/content/borders.h"

#include <doctest/doctest.h>

#include <exception>
#include <tuple>

using namespace pond;

TEST_CASE("borders apply to their pixels per unit, and one invalid line rejects them all") {
    const auto borders = ReadBorders(R"({"Card":{"2":{"x":3,"w":4.0}},"rose":{"1":{"x":9}}})", 2);
    // "rose" has no entry for 2 and is left out. "Card" is found in lower case, and its missing
    // sides are 0.
    REQUIRE(borders.size() == 1);
    const SheetPicture::Sides& card = borders.at("card");
    CHECK(std::tuple(card.left, card.top, card.right, card.bottom) == std::tuple(3, 4, 0, 0));
    for (const char* json : {"", R"({"a":{"2":{"x":-1}}})", R"({"a":{"2":{"x":1e300}}})", R"({"a":{"2":{"x":"wide"}}})",
                             R"({"a":{"2":7}})"}) {
        CAPTURE(json);
        CHECK_THROWS_AS(ReadBorders(json, 2), std::exception);
    }
}
