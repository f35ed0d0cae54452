#include "tools/content/pictures.h"

#include <doctest/doctest.h>
#include <fmt/format.h>
#include <webp/decode.h>

#include <nlohmann/json.hpp>

#include "platform/files/files.h"
#include "tests/temporary_folder.h"

using namespace pond;

namespace {

// Draws with the game's own functions, with frames and a list given by the test.
struct Studio {
    TemporaryFolder folder;
    Workshop workshop{.sources = folder.path, .packages = folder.path, .cache = folder.path / "cache"};

    Studio(std::string_view frames, std::string_view list) {
        Write("pictures/draw.lua", Workshop::Read(PONDRA_SOURCE "/content/pictures/draw.lua"));
        Write("pictures/kit.lua", list);
        Write("templates/frames.lua",
              fmt::format("return {{ margins = {{ small = {{ 8, 6, 8, 12 }} }}, {} }}", frames));
    }
    void Write(const char* file, std::string_view text) { files::Write(folder.path / file, text).value(); }

    std::string Problem() {
        try {
            DrawPictures(workshop, ListPictures(workshop));
        } catch (const BuildError& error) {
            return error.what();
        }
        return "";
    }
};

struct Texture {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;
    explicit Texture(const std::string& webp) {
        uint8_t* data = WebPDecodeRGBA(reinterpret_cast<const uint8_t*>(webp.data()), webp.size(), &width, &height);
        REQUIRE(data);
        rgba.assign(data, data + size_t(width) * height * 4);
        WebPFree(data);
    }
    std::vector<int> At(int x, int y) const {
        auto at = rgba.begin() + (size_t(y) * width + x) * 4;
        return {at, at + 4};
    }
};

}  // namespace

TEST_CASE("a panel is drawn at twice its size with its shadow, and its corners are listed") {
    Studio studio(R"({ "card", 60, 40, corners = 12, shadow = "small" }, { "dot", 8, 8 })",
                  R"(group{ "kit" }
                     panel{ "card", 10, { fill = "#FF0000" } }
                     mark{ "dot", area(0, 0, 8, 8, 0, "#0000FF") })");
    PictureGroup kit = ListPictures(studio.workshop).at(0);
    std::vector<PictureFile> files = DrawPictures(studio.workshop, {kit}).at(0);
    REQUIRE(files.size() == 4);
    CHECK(files[0].name == "card.sprites");
    CHECK(files[0].bytes == "card {Rect=0 0 152 116; Margin=16 24 16 12}\n");

    Texture card(files[1].bytes);
    int left = 16, top = 12;
    CHECK(card.At(left + 60, top + 40) == std::vector<int>{255, 0, 0, 255});
    CHECK(card.At(left + 1, top + 1)[3] < 255);       // round
    CHECK(card.At(left + 60, top + 80 + 4)[3] > 20);  // the shadow below it
    CHECK(card.At(left + 60, top + 80 + 4)[0] < 100);
    CHECK(Texture(files[3].bytes).At(15, 15) == std::vector<int>{0, 0, 255, 255});

    auto borders = nlohmann::json::parse(BordersOf(kit));
    CHECK(borders["card"]["2"] == nlohmann::json{{"x", 40}, {"y", 48}, {"z", 40}, {"w", 36}});
    CHECK_FALSE(borders.contains("dot"));
}

TEST_CASE("a tile is marked as repeating") {
    Studio studio(R"({ "squares", 20, 20, tile = true })",
                  R"(group{ "kit" }
                     mark{ "squares", area(0, 0, 20, 20, 0, "#00FF00") })");
    const PictureGroup kit = ListPictures(studio.workshop).at(0);
    CHECK(DrawPictures(studio.workshop, {kit}).at(0).at(0).bytes == "{wrap}\nsquares {Rect=0 0 40 40; Size=40 40}\n");
}

TEST_CASE("a layout gives the centre of each picture on the screen") {
    Studio studio(R"({ "dot", 8, 8 })",
                  R"(group{ "kit" } mark{ "dot", area(0, 0, 8, 8, 0, "#0000FF") }
                     group{ "farm" } picture{ "barn", w = 10, h = 20, svg = "" } picture{ "cow", w = 9, h = 9, svg = "" })");
    studio.Write("templates/parts/places/farm.lua", "return { { 'barn', 384, 748, 10, 20 }, { 'hen', 0, 0, 5, 5 } }");
    const std::vector<PictureGroup> groups = ListPictures(studio.workshop);
    CHECK(LayoutOf(groups.at(0)).empty());
    CHECK(LayoutOf(groups.at(1)) == "barn {Position=10 20}\n");
}

TEST_CASE("picture lists run again when a file that they read has changed") {
    Studio studio(R"({ "dot", 8, 8 })",
                  R"(group{ "kit" } mark{ "dot", area(0, 0, 8, 8, 0, require "pictures/inks/dot") })");
    auto draw = [&](std::string_view color) {
        studio.Write("pictures/inks/dot.lua", fmt::format("return '{}'", color));
        return ListPictures(studio.workshop).at(0).pictures.at(0).svg;
    };
    CHECK(draw("#0000FF").contains("#0000FF"));
    CHECK(draw("#0000FF").contains("#0000FF"));
    CHECK(draw("#FF0000").contains("#FF0000"));
}

TEST_CASE("a mistake in a picture list stops the build with an error that names it") {
    struct Case {
        std::string_view list, message;
    };
    for (auto [list, message] : {
             Case{R"(group{ "kit" })", "no picture list draws 'dot'"},
             Case{R"(group{ "kit" } mark{ "dot", dics(4, 4, 4, "#0000FF") })", "pictures/kit.lua:1: "},
             Case{R"(group{ "kit" } mark{ "dot", "<path" })", "picture 'dot'"},
             Case{R"(group{ "kit" } mark{ "dot", emoji("no_such", 4, 4, 8) })",
                  R"(pictures/kit.lua:1: there is no emoji "no_such")"},
         }) {
        std::string problem = Studio(R"({ "dot", 8, 8 })", list).Problem();
        CAPTURE(problem);
        CHECK(problem.contains(message));
    }
}
