/*
 * Checks which parts of a picture have to be drawn again after its quads change. Changes remembers
 * the quads of the previous call, so a test calls Next once to set the starting point, edits its
 * list and calls Next again for the areas. The first test follows single edits and texture writes;
 * the second compares random pictures point by point.
 */
#include "platform/render/changes.h"

#include <doctest/doctest.h>

#include <random>

#include "platform/render/device.h"

using namespace pond;
using namespace gfx;

namespace {

using Quad = std::array<Vertex, 4>;

// The corners run around the square from the lower left, so 0 and 2 are opposite ones, which
// ColorsAt relies on.
Quad At(float x, float y, float size = 10, uint32_t color = 0) {
    return {Vertex{.x = x, .y = y, .color = color}, Vertex{.x = x + size, .y = y, .color = color},
            Vertex{.x = x + size, .y = y + size, .color = color}, Vertex{.x = x, .y = y + size, .color = color}};
}

std::vector<Area> Next(Changes& changes, std::span<const Quad> quads, const Texture* texture = nullptr) {
    const std::vector<Batch> batches{{texture, 0, static_cast<int>(quads.size())}};
    // An empty list has no first quad to point to, hence the null pointer.
    return changes.Next({quads.empty() ? nullptr : quads[0].data(), quads.size() * 4}, batches);
}

bool Covers(std::span<const Area> areas, Vector2 p) {
    return std::ranges::any_of(areas, [p](const Area& area) {
        return p.x >= area.left && p.x <= area.right && p.y >= area.bottom && p.y <= area.top;
    });
}

// Returns the colours of all quads at a point, from bottom to top.
std::vector<uint32_t> ColorsAt(std::span<const Quad> quads, Vector2 p) {
    std::vector<uint32_t> colors;
    for (const Quad& quad : quads)
        if (p.x >= quad[0].x && p.x <= quad[2].x && p.y >= quad[0].y && p.y <= quad[2].y)
            colors.push_back(quad[0].color);
    return colors;
}

}  // namespace

TEST_CASE("only changed areas are drawn again") {
    Changes changes;
    std::vector<Quad> quads{At(-500, -500, 1000), At(0, 0), At(100, 0), At(200, 0), At(300, 0)};
    CHECK(Covers(Next(changes, quads), {400, 400}));
    CHECK(Next(changes, quads).empty());

    quads[2] = At(100, 5);
    auto areas = Next(changes, quads);
    // Y = 1 lies only in the old place and y = 14 only in the new one: both must be redrawn.
    CHECK(Covers(areas, {105, 1}));
    CHECK(Covers(areas, {105, 14}));
    CHECK(!Covers(areas, {5, 5}));

    // Later quads move up by one index, yet the one at 200 must still be recognised as unchanged.
    quads.erase(quads.begin() + 1);
    quads.push_back(At(400, 0));
    areas = Next(changes, quads);
    CHECK(Covers(areas, {5, 5}));
    CHECK(Covers(areas, {405, 5}));
    CHECK(!Covers(areas, {205, 5}));

    Recorder device;
    const auto atlas = device.MakeTexture(100, 100, TextureUse::Atlas);
    Quad written = At(0, 300);
    // In a texture of 100 by 100 pixels, the quad shows pixels 50 to 60 in both directions. The
    // write at x = 60 merely touches that range, while the one at (55, 45) overlaps it and makes
    // the quad's area change.
    written[0].u = written[0].v = written[1].v = written[3].u = 0.5f;
    written[2].u = written[2].v = written[1].u = written[3].v = 0.6f;
    quads.push_back(written);
    Next(changes, quads, atlas.get());
    changes.TextureWritten(*atlas, 0, 60, 50, 10, 10);
    CHECK(Next(changes, quads, atlas.get()).empty());
    changes.TextureWritten(*atlas, 0, 55, 45, 10, 10);
    areas = Next(changes, quads, atlas.get());
    CHECK(Covers(areas, {5, 305}));
    CHECK(!Covers(areas, {205, 5}));

    quads[3] = At(300, 5);
    Next(changes, quads, atlas.get());
    // Counts the quads before the first change: the background and those at 100 and 200. The
    // unchanged ones behind it don't count.
    CHECK(changes.UnchangedQuads() == 3);

    const auto other = device.MakeTexture(1, 1, TextureUse::Plain);
    // Another texture can alter the look of any quad, so nothing carries over.
    CHECK(Covers(Next(changes, quads, other.get()), {400, 400}));
    CHECK(changes.UnchangedQuads() == 0);
}

TEST_CASE("both pictures are equal outside the changed areas") {
    // A fixed seed makes a failure repeatable.
    std::mt19937 random(1);
    const auto pick = [&random](int end) { return static_cast<int>(random() % static_cast<unsigned>(end)); };
    const auto any = [&] {
        return At(static_cast<float>(pick(300)), static_cast<float>(pick(300)), static_cast<float>(1 + pick(40)),
                  random());
    };
    Changes changes;
    std::vector<Quad> quads(60), before;
    std::ranges::generate(quads, any);
    Next(changes, quads);
    for (int round = 0; round < 300; ++round) {
        before = quads;
        // Makes one to four edits per round: insert, erase, replace or swap. Erasing stops at 20
        // quads so that the picture doesn't run empty.
        for (int i = pick(4); i >= 0; --i) {
            const auto it = quads.begin() + pick(static_cast<int>(quads.size()));
            switch (pick(4)) {
                case 0: quads.insert(it, any()); break;
                case 1:
                    if (quads.size() > 20) quads.erase(it);
                    break;
                case 2: *it = any(); break;
                case 3: std::swap(*it, quads.front()); break;
            }
        }
        const auto areas = Next(changes, quads);
        for (int i = 0; i < 40; ++i) {
            const Vector2 point(static_cast<float>(pick(340)), static_cast<float>(pick(340)));
            // An area may be larger than needed, but a point outside must show the same colours in
            // the same order. Comparing the whole stack also catches quads that swapped places
            // below the top.
            if (!Covers(areas, point)) REQUIRE(ColorsAt(before, point) == ColorsAt(quads, point));
        }
    }
}
