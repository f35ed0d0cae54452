/*
 * Checks how far a picture is moved from its cell's middle so that it stands as it was drawn. The
 * first test covers the calculation with plain rectangles, the second its use on a real image at
 * half size.
 */
#include <doctest/doctest.h>

#include "game/merge_board/view/artwork.h"
#include "tests/game/full_game.h"
#include "tests/logged.h"

using namespace Game;
using namespace Game::MergeGames;

// Levels fill rows of four, with y growing upwards. Offsets are measured between centres: for
// {194, 489, 100, 80} the centre is at y 529 instead of 534, which gives -5.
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
    for (const auto& [level, picture, offset] : cases) {
        CAPTURE(level);
        CHECK(GetItemOffset(level, first, picture) == offset);
    }
    // Only levels 1 to 16 have a place; others get no offset and one error each.
    const Errors errors;
    CHECK(GetItemOffset(17, first, first) == Vector2());
    CHECK(GetItemOffset(0, first, {}) == Vector2());
    CHECK(errors.lines == std::vector<std::string>{"UiHelper: GetItemOffset. Level 17 is not supported",
                                                   "UiHelper: GetItemOffset. Level 0 is not supported"});
}

TEST_CASE("pictures stand where they were drawn, and those without a position in the middle") {
    const FullGame game;
    Image& image = Object::Make("picture", app::FindVisible("cell_00")).Add<Image>();
    const auto place = [&](const char* sprite, int level, Point cells = {1, 1}) {
        image.SetSprite(sprite);
        image.Host().SetSize(image.Picture()->size * 0.5f);
        PlaceAsDrawn(image, {10, 0}, level, cells);
        return image.Host().AnchoredPosition();
    };
    const char* drawn = "harbour:pier";
    const Vector2 first = place(drawn, 1), sixth = place(drawn, 6);
    CHECK(first != Vector2(10, 0));
    CHECK((first - sixth - Vector2(99.5f, -99.5f) * 0.5f).Length() <
          0.01f);  // one column and one row, at half the size
    // Three by two cells have their middle one column and half a row from the first cell's. The
    // level no longer matters then.
    const Vector2 large = place(drawn, 1, {3, 2});
    CHECK((first - large - Vector2(99.5f, -99.5f / 2) * 0.5f).Length() < 0.01f);
    CHECK(place(drawn, 6, {3, 2}) == large);
    CHECK(place("mine_finds:jewels_1", 1) == Vector2(10, 0));
}
