// A text laid out in a rectangle: its glyphs, its lines, and the quads that draw them.
#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/render/mesh.h"
#include "platform/text/rich_text.h"

namespace pond {

enum class TextAlign { Left, Center, Right };
enum class TextLevel { Top, Middle, Bottom };

namespace lettering {

class Fonts;

struct Look {
    Color color;
    Color top{0, 0, 0, 0};  // gradient from `top` through `color` to `bottom`; none if this is transparent
    Color bottom{0, 0, 0, 0};
    Color outline{0, 0, 0, 0};  // none if transparent
    bool isThick = false;       // uses the widest outline
    float bolder = 0;           // widens the strokes, in fractions of the font size
    TextAlign align = TextAlign::Center;
    TextLevel level = TextLevel::Middle;
    bool wraps = false;
    bool fits = false;  // shrinks to fit the rectangle, down to MinimumScale
    int caret = -1;     // offset in bytes, in a text that is being typed. The text scrolls to keep it in the rectangle
    bool showsCaret = false;
};

// A glyph, blank or picture. Effects that change a text's look find its quads in the mesh here.
struct Letter {
    uint32_t from;  // offset in the plain text, in bytes
    Rect rect;      // stands on the baseline and is as wide as the advance
    // Numbers of its quads, -1: none. The outline's lower copy, the outline, the letter, its lower half in a gradient.
    std::array<int, 4> quads{-1, -1, -1, -1};
    bool IsVisible() const { return quads[2] >= 0; }
};

class TextBlock {
  public:
    static constexpr float MinimumScale = 0.6f;  // of a text that shrinks to fit

    // Call this before all others. Without fonts, sizes are estimated and nothing is drawn.
    void Set(Fonts* fonts, std::string_view source, bool hasMarks, float size);
    const std::string& PlainText() const { return rich_.text; }

    Vector2 Size(float width);  // wrapped at that width; 0: only at the text's own line breaks
    void Draw(const Rect& rect, const Look& look, gfx::Mesh& mesh);

    // These describe the last Draw().
    const std::vector<Letter>& Letters() const { return letters_; }
    float Scale() const { return scale_; }         // below 1 if it was shrunk to fit
    std::string_view LinkAt(Vector2 point) const;  // the link's id, or empty

  private:
    enum class Role : uint8_t { Letter, Blank, Picture, LineEnd };
    struct Glyph {
        uint32_t glyph;  // or the index of a picture
        uint32_t from;
        float x, y, advance, size;  // before the text is scaled
        uint16_t span;
        uint8_t font;
        Role role;
        bool mayEndLine;
    };
    struct Line {
        size_t first, end;  // glyphs
        float width, size;  // `size` is that of its largest letters
        bool breaksWord;
    };
    void AddSpan(size_t span, size_t end);
    void AddRun(size_t span, size_t from, size_t to, int font, bool isRightToLeft);
    void AddPictureGlyph(size_t span);
    float SizeOf(const RichText::Style& style) const;

    void Break(float width);
    Line TakeLine(size_t first, float width) const;
    Vector2 LinesSize() const;
    float BreakToFit(const Rect& rect, const Look& look);

    void PlaceLetters(const Rect& rect, const Look& look);
    void DrawOutlines(const Look& look, gfx::Mesh& mesh);
    void DrawFaces(const Look& look, gfx::Mesh& mesh);
    void DrawCaret(const Rect& rect, const Look& look, gfx::Mesh& mesh);
    // Both return the number of the quad, or -1 if nothing is visible.
    int DrawGlyph(const Glyph& glyph, Vector2 pen, float grow, Color color, gfx::Mesh& mesh) const;
    int DrawPicture(const Glyph& glyph, Vector2 pen, float alpha, gfx::Mesh& mesh) const;
    int ApplyGradient(const Glyph& glyph, int quad, float base, const Look& look, gfx::Mesh& mesh) const;

    Fonts* fonts_ = nullptr;
    float size_ = 0;
    RichText rich_;
    std::vector<Glyph> glyphs_;
    std::vector<Line> lines_;

    // Results of the last Draw()
    float scale_ = 1;
    std::vector<Letter> letters_;  // one per glyph
    Vector2 end_;                  // where the next letter would stand
};

}  // namespace lettering

}  // namespace pond
