/*
 * Tests text from the parsing of markup through line breaking and drawing to the components that
 * show it on a page. Many cases build a Page, whose Fonts gets a reader that supplies a single
 * font, then lay out a TextBlock and draw it into a bare mesh through Drawn, and compare letter
 * rectangles, quads and vertex colours. Baked letters and distance fields are tested on a Font
 * directly, and the last two cases use Text components in the page. Several expected numbers
 * depend on the metrics of the font at ROBOTO, which is read from disk, so another font file can
 * change them.
 */
#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/text/baked_letters.h"
#include "platform/text/fonts.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/painter.h"
#include "platform/ui/text.h"
#include "tests/platform/empty_page.h"

using namespace pond;
using namespace lettering;

namespace {

// Read once and kept, since several tests need the same bytes. If reading fails, value() throws,
// the static stays uninitialized, and the next call tries again.
const std::string& Roboto() {
    static const std::string font = files::Read(ROBOTO).value();
    return font;
}

// The order of the members matters: atlas is built from device, fonts from atlas, and the reader
// writes to filesRead, so each must exist before the one that uses it. The reader captures this,
// so a Page must stay where it was created.
struct Page : EmptyPage {
    Frame frame{0, 0};
    gfx::Recorder device;
    gfx::Atlas atlas{device};
    std::vector<std::string> filesRead;
    Fonts fonts{atlas, [this](const std::string& path) -> std::optional<std::string> {
        // The path is recorded before it is known whether there is such a file, so attempts to
        // read a missing font can be counted too.
        filesRead.push_back(path);
        return path == Fonts::Own ? std::optional(Roboto()) : std::nullopt;
    }};

    Page() { SetFonts(&fonts); }
    ~Page() {
        // Members are destroyed after this body but before the base class. Clearing here means
        // that it still happens while fonts and atlas exist, and the global pointer is gone before
        // its target.
        SetFonts(nullptr);
        Clear();
    }
};

// Lays out and draws in the constructor, so the letters already have their rectangles and quad
// numbers when a test looks at them.
struct Drawn {
    TextBlock block;
    gfx::Mesh mesh;
    Drawn(Fonts& fonts, std::string_view text, const Rect& rect, const Look& look, float size = 20) {
        block.Set(&fonts, text, true, size);
        block.Draw(rect, look, mesh);
    }
    // The text of each line.
    std::vector<std::string> Lines() const {
        std::vector<std::string> lines;
        float base = 0;
        for (const Letter& letter : block.Letters()) {
            // A new line is recognized by a change of rect.y. The first letter needs the test for
            // empty, because its y could equal the initial base of 0.
            if (lines.empty() || letter.rect.y != base) lines.emplace_back();
            base = letter.rect.y;
            // Takes one byte per letter, so this suits ASCII texts only. Line breaks and spaces
            // are letters as well and appear in the result.
            lines.back() += block.PlainText()[letter.from];
        }
        return lines;
    }
    float Right() const {
        // Starts far to the left, so a block without visible letters passes any check of its
        // width. Invisible letters are skipped: a space at the end of a line may stick out.
        float right = -1e9f;
        for (const Letter& letter : block.Letters()) {
            if (letter.IsVisible()) right = std::max(right, letter.rect.XMax());
        }
        return right;
    }
};

}  // namespace

TEST_CASE("markup becomes styles, and anything else remains text") {
    struct {
        const char *source, *text;
        // A span begins where the style changes, and tags without text between them share one. The
        // style after a final closing tag counts too: big, small and the end of the text make 3.
        size_t spans;
    } cases[] = {
        {"a <color=#FF0000>red</color> word", "a red word", 3},
        {"<size=150%>big <size=12>small</size></size>", "big small", 3},
        {"<nobr>1 000</nobr>", "1 000", 2},
        {"+5 <sprite name=\"gold_icon\">", "+5 \uFFFC", 3},
        {"1 < 2 and 3 > 2", "1 < 2 and 3 > 2", 1},
        {"<color=red>x</color> <what> </b", "<color=red>x</color> <what> </b", 1},
        {"<lt>b> two<br>lines", "<b> two\nlines", 1},
        {"<color=#FF0000><link=\"a\">never closed", "never closed", 1},
        {"<", "<", 1},
    };
    for (auto& [source, text, spans] : cases) {
        CAPTURE(source);
        RichText rich;
        Parse(source, true, rich);
        CHECK(rich.text == text);
        CHECK(rich.spans.size() == spans);
        // Escaping and parsing must cancel out for any of the sources, including those with broken
        // tags.
        Parse(Escaped(source), true, rich);
        CHECK(rich.text == source);
        Parse(source, false, rich);
        CHECK(rich.text == source);
    }
    RichText rich;
    // The spans are x, y, z and the empty end. Closing the inner colour must bring back the outer
    // one for z, and the last two digits are the alpha, 0x80 / 255 or about 0.5.
    Parse("<color=#3C8F2580>x<color=#000000>y</color>z</color>", true, rich);
    REQUIRE(rich.spans.size() == 4);
    CHECK(rich.spans[2].style.color == rich.spans[0].style.color);
    CHECK(rich.spans[0].style.color->a == doctest::Approx(0x80 / 255.0f));
    CHECK_FALSE(rich.spans[3].style.color);
}

TEST_CASE("lines break at spaces, within their width, and where the text says so") {
    Page page;
    using Lines = std::vector<std::string>;
    const auto lines = [&](std::string_view text, float width) {
        Drawn drawn(page.fonts, text, {0, 0, width, 500}, {.wraps = true});
        CHECK(drawn.Right() <= width + 0.1f);
        return drawn.Lines();
    };
    // The space at which a line breaks stays at the end of that line.
    CHECK(lines("two of a kind grow", 100) == Lines{"two of a ", "kind grow"});
    // Spaces within nobr are no places to break, so the number moves to the next line as a whole.
    CHECK(lines("cost <nobr>1 000 000</nobr> coins", 100) == Lines{"cost ", "1 000 000 ", "coins"});
    // A line break belongs to the line that it ends, so an empty line consists of nothing else.
    CHECK(lines("a\n\nb", 100) == Lines{"a\n", "\n", "b"});
    CHECK(lines("Donaudampfboot", 100).size() == 2);  // without a space that fits, the word is broken
    CHECK(lines("", 100).empty());
}

TEST_CASE("a text that fits its rectangle shrinks to no less than 60 %") {
    Page page;
    const Look look{.fits = true};
    const auto width = [&](float available) {
        Drawn drawn(page.fonts, "A long name", {0, 0, available, 30}, look);
        // Measured from the left of the first letter to the right of the last one, so the
        // alignment has no influence.
        return drawn.block.Letters().back().rect.XMax() - drawn.block.Letters().front().rect.x;
    };
    const float full = width(1000);
    CHECK(width(full * 0.8f) == doctest::Approx(full * 0.8f));
    // A fifth of the room would need 20 %, but shrinking stops at 60 %, and the text then is wider
    // than its rectangle.
    CHECK(width(full * 0.2f) == doctest::Approx(full * 0.6f));

    Drawn wrapped(page.fonts, "some words that need more than one line of this place", {0, 0, 200, 50},
                  {.wraps = true, .fits = true});
    CHECK(wrapped.Lines().size() == 2);  // at full size there would be three lines, and the third wouldn't fit
}

TEST_CASE("outlines are drawn below all letters, and each letter knows its quads") {
    Page page;
    const Drawn drawn(page.fonts, "Ab c", {0, 0, 200, 40}, {.color = {1, 0, 0, 1}, .outline = {0, 0, 1, 1}});
    // Three visible letters with three quads each, two for the outline and one for the letter
    // itself, with four corners per quad. The space has none.
    REQUIRE(drawn.mesh.vertices.size() == 4 * 9);
    const Letter& c = drawn.block.Letters()[3];
    // The quads are ordered by layer: 0 to 2 and 3 to 5 belong to the outline, 6 to 8 to the
    // letters. As the third visible letter, c has the last of each layer, and -1 marks the unused
    // place.
    CHECK(c.quads == std::array{2, 5, 8, -1});
    CHECK_FALSE(drawn.block.Letters()[2].IsVisible());  // the space
    const auto corner = [&](int quad) { return drawn.mesh.vertices[static_cast<size_t>(c.quads[quad]) * 4]; };
    // Colours are packed with red in the lowest byte and alpha in the highest, so this is opaque
    // blue.
    CHECK(corner(0).color == 0xFFFF0000);
    CHECK(corner(0).y < corner(1).y);
    CHECK(corner(1).grow > 0);
    CHECK(corner(2).color == 0xFF0000FF);
    CHECK(corner(2).grow == 0);
}

TEST_CASE("a gradient of three colours spans the height of capitals, also in small letters") {
    Page page;
    const Look look{.color = {0, 1, 0, 1}, .top = {1, 0, 0, 1}, .bottom = {0, 0, 1, 1}};
    const Drawn drawn(page.fonts, "Ex", {0, 0, 200, 40}, look);
    // Two letters of two quads each: the gradient splits a letter into an upper part, quads[2],
    // and a lower part, quads[3].
    REQUIRE(drawn.mesh.vertices.size() == 4 * 4);
    const auto corners = [&](int letter, int part) {
        return &drawn.mesh.vertices[static_cast<size_t>(drawn.block.Letters()[letter].quads[part]) * 4];
    };
    for (const int letter : {0, 1}) {
        const gfx::Vertex *upper = corners(letter, 2), *lower = corners(letter, 3);
        // Corner 0 is at the bottom of a quad and corner 1 at its top. Both parts must meet in
        // position, texture and colour, or a seam would show in the middle.
        CHECK(upper[0].y == lower[1].y);
        CHECK(upper[0].v == lower[1].v);
        CHECK(upper[0].color == 0xFF00FF00);
        CHECK(lower[1].color == 0xFF00FF00);
        CHECK((lower[0].color & 0xFF0000) > 0xF00000);
    }
    // The capital reaches the top of the gradient and is fully red there. The small x ends below
    // it, so its upper edge is still a mixture.
    CHECK((corners(0, 2)[1].color & 0xFF) == 0xFF);
    CHECK((corners(1, 2)[1].color & 0xFF) < 0xFF);
}

TEST_CASE("links are found where they are drawn") {
    Page page;
    const Drawn drawn(page.fonts, "Read the <link=\"terms\">terms</link>.", {0, 0, 300, 30},
                      {.align = TextAlign::Left});
    CHECK(drawn.block.LinkAt({5, 15}) == "");
    // Tags don't count as letters: "Read the " takes 0 to 8, so 10 is the e of the linked word.
    const Letter& letter = drawn.block.Letters()[10];
    CHECK(drawn.block.LinkAt(letter.rect.Center()) == "terms");
}

TEST_CASE("characters missing in the game's font come from a fallback font, which is only read then") {
    Page page;
    CHECK(page.fonts.Has('A'));
    CHECK_FALSE(page.fonts.Has(U'山'));
    page.fonts.FontFor('A');
    CHECK(std::ranges::count(page.filesRead, Fonts::Other) == 0);
    page.fonts.FontFor(U'山');
    // The reader has no fallback font to offer, so this second missing character shows that a
    // failed attempt isn't repeated either.
    page.fonts.FontFor(U'田');
    CHECK(std::ranges::count(page.filesRead, Fonts::Other) == 1);
    Drawn(page.fonts, "\xff\xe5 山\xe5", {0, 0, 100, 30}, {});  // invalid UTF-8 does no harm
}

TEST_CASE("baked letters match those that the font would draw, and are only valid for it") {
    Font font(Roboto());
    const BakedLetters baked = Bake(font);
    const std::string file = Write(baked, Roboto());
    const auto read = Read(file, Roboto());
    REQUIRE(read);
    const uint32_t wanted = font.GlyphOf('g');
    const auto glyph = std::ranges::find(read->glyphs, wanted, &BakedLetters::Glyph::glyph);
    REQUIRE(glyph != read->glyphs.end());
    const DistanceField field = font.Draw(wanted);
    CHECK(glyph->width == field.width);
    CHECK(glyph->top == field.top);
    for (int y = 0; y < field.height; ++y) {
        // The baked glyphs share one picture that is Width wide, while a field has its rows
        // directly one after the other. Hence the different steps from row to row.
        const auto row = read->distances.begin() + (glyph->y + y) * BakedLetters::Width + glyph->x;
        CHECK(std::equal(row, row + field.width, field.distances.begin() + y * field.width));
    }
    std::vector<PlacedGlyph> shown;
    font.Shape("office", 0, 6, shown);
    REQUIRE(shown.size() < 6);  // the font joins "ffi"
    // Joined letters have a glyph of their own that no single character leads to, so it must have
    // been baked in addition, and once.
    for (const PlacedGlyph& one : shown)
        CHECK(std::ranges::count(read->glyphs, one.glyph, &BakedLetters::Glyph::glyph) == 1);
    CHECK_FALSE(Read(file, "another font"));
    CHECK_FALSE(Read(std::string_view(file).substr(0, file.size() - 1), Roboto()));
    CHECK_FALSE(Read("", Roboto()));
    CHECK_THROWS_AS(Font("no font"), std::runtime_error);
}

TEST_CASE("quick distance fields are nearly as precise as fine ones") {
    Font font(Roboto());
    // The view ends before the terminating zero, which a loop over the literal itself would
    // include.
    for (char32_t character : std::u32string_view(U"g8@.")) {
        const uint32_t glyph = font.GlyphOf(character);
        const DistanceField fine = font.Draw(glyph), quick = font.Draw(glyph, Font::Quality::Quick);
        REQUIRE(fine.width == quick.width);
        REQUIRE(fine.height == quick.height);
        CHECK(fine.top == quick.top);
        int largest = 0;
        for (size_t i = 0; i < fine.distances.size(); ++i)
            largest = std::max(largest, std::abs(fine.distances[i] - quick.distances[i]));
        CHECK(largest <= 12);  // of 16 per pixel
    }
}

TEST_CASE("the caret takes no room, and a long line scrolls to keep it visible") {
    Page page;
    const Rect rect{0, 0, 100, 30};
    const auto first = [&](std::string_view text, int caret) {
        const Look look{.align = TextAlign::Left, .caret = caret, .showsCaret = true};
        const Drawn drawn(page.fonts, text, rect, look);
        // One quad for each letter, as the texts contain no spaces, and one for the caret.
        CHECK(drawn.mesh.vertices.size() == 4 * (text.size() + 1));
        for (const gfx::Vertex& corner : std::span(drawn.mesh.vertices).first(4)) CHECK(corner.x < rect.XMax() + 5);
        return drawn.block.Letters().front().rect.x;
    };
    CHECK(first("Anna", 2) == 0);
    // The text is too long, but the caret is near its start, so nothing scrolls. At 19, behind the
    // last letter, the start must move out to the left.
    CHECK(first("Annabella-Alexandra", 2) == 0);
    CHECK(first("Annabella-Alexandra", 19) < -50);
}

TEST_CASE("a text reports its size, and shows translations and player input") {
    Page page;
    SetTranslations([](const std::string& group, const std::string& key) -> std::optional<std::string> {
        return key == "YES" ? std::optional(group + " yes") : std::nullopt;
    });
    CHECK(Translated("common", "YES") == "common yes");
    // A missing translation shows its key behind a mark, without the group.
    CHECK(Translated("common", "NO") == "!L!NO");
    SetTranslations(nullptr);

    Text& text = Object::Make("text", page.root).Add<Text>();
    text.SetText("<color=#FF0000>Anna</color>");
    const float width = text.PreferredSize(Axis::Horizontal);
    text.SetPlainText("<color=#FF0000>Anna</color>");
    // As plain text the tags are shown too, 27 characters instead of 4.
    CHECK(text.PreferredSize(Axis::Horizontal) > 2 * width);
    CHECK(text.GetText() == "<color=#FF0000>Anna</color>");
}

TEST_CASE("another component can move single letters") {
    struct Lifter final : Component, MeshModifier {
        float lift = 0;
        void Modify(gfx::Mesh& mesh) override {
            const lettering::Letter& second = Host().Get<Text>()->Letters()[1];
            // quads[2] is the quad of the letter itself, and its four corners follow each other in
            // the mesh.
            for (int i = 0; i < 4; ++i) mesh.vertices[static_cast<size_t>(second.quads[2]) * 4 + i].y += lift;
        }
    };
    Page page;
    // Lifter is described with its base class before an object gets one.
    DescribeTypes({[] { Class<Lifter>("Test.Lifter").bases<Component>(); }});
    Object& object = Object::Make("text", page.root);
    Text& text = object.Add<Text>();
    text.SetText("ab");
    auto& lifter = object.Add<Lifter>();
    const auto heights = [&] {
        gfx::DrawList list;
        PaintCanvases(list);
        // Two letters without an outline have one quad each, so vertices 0 and 4 are the same
        // corner of a and b.
        REQUIRE(list.vertices.size() == 8);
        return std::pair(list.vertices[0].y, list.vertices[4].y);
    };
    const auto before = heights();
    lifter.lift = 7;
    CHECK(heights() == before);  // the text wasn't notified of the change
    text.Changed();
    CHECK(heights() == std::pair(before.first, before.second + 7));
}
