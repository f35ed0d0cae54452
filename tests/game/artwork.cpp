/*
 * Checks where GetItemOffset expects the picture of a level, given the place of the first one, and
 * what it does with levels outside 1 to 16: it logs an error and returns a zero offset.
 */
#include <doctest/doctest.h>

#include "game/merge_board/view/artwork.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeGames;

TEST_CASE("a picture's offset is measured from its level's place in the artwork") {
    const Rect first{184, 484, 100, 100};
    const struct {
        int level;
        Rect picture;
        Vector2 offset;
    } cases[] = {
        {1, {184, 484, 100, 100}, {0, 0}}, {1, {194, 489, 100, 80}, {10, -5}}, {4, {484, 484, 100, 100}, {0, 0}},
        {5, {184, 384, 100, 100}, {0, 0}}, {16, {484, 184, 100, 100}, {0, 0}},
    };
    // Four levels make a row, and rows go down: level 5 lies 100 below level 1. Offsets run
    // between centres: in the second case (244, 529) - (234, 534) = (10, -5).
    for (const auto& [level, picture, offset] : cases) {
        CAPTURE(level);
        CHECK(GetItemOffset(level, first, picture) == offset);
    }
    const Errors errors;
    CHECK(GetItemOffset(17, first, first) == Vector2());
    CHECK(GetItemOffset(0, first, {}) == Vector2());
    CHECK(errors.lines == std::vector<std::string>{"UiHelper: GetItemOffset. Level 17 is not supported",
                                                   "UiHelper: GetItemOffset. Level 0 is not supported"});
}
