// A text as it stands in a rectangle: its glyphs, its lines, and the quads that draw them.
#pragma once
#include <array>

#include "platform/render/mesh.h"
#include "platform/text/rich_text.h"

enum class TextAlign { Left, Center, Right };
enum class TextLevel { Top, Middle, Bottom };

namespace lettering {

class Fonts;

struct Look {
    Color color;
    Color top{0, 0, 0, 0};  // the letters run from it through their colour to `bottom`, unless it is clear
    Color bottom{0, 0, 0, 0};
    Color outline{0, 0, 0, 0};  // none when it is clear
    bool isThick = false;       // the outline is as wide as it can be
    float bolder = 0;           // than the font is, in parts of the size
    TextAlign align = TextAlign::Center;
    TextLevel level = TextLevel::Middle;
    bool wraps = false;
    bool fits = false;  // shrinks to its place, to LeastScale at most
    int caret = -1;     // of a text that is being typed: the byte before which it stands. It stays within the place
    bool showsCaret = false;
};

// One glyph, blank or picture. Whoever changes what a text looks like finds the quads of the mesh here.
struct Letter {
    uint32_t from;  // the byte of the plain text at which it begins
    Rect place;     // stands on the base line, as wide as the room that it takes there
    // The lower copy of the outline, the outline, the letter, and its lower half if it has several colours; -1: none.
    std::array<int, 4> quads{-1, -1, -1, -1};
    bool IsVisible() const { return quads[2] >= 0; }
};

class TextBlock {
  public:
    static constexpr float LeastScale = 0.6f;  // of a text that fits its place

    // Everything else is asked for afterwards. Without fonts, sizes follow a rule of thumb and nothing is drawn.
    void Set(Fonts* fonts, std::string_view source, bool hasMarks, float size);
    const std::string& PlainText() const { return rich_.text; }

    Vector2 Size(float width);  // with lines of at most that width; 0: only the text's own ones
    void Draw(const Rect& place, const Look& look, gfx::Mesh& mesh);

    // Of the last drawing.
    const std::vector<Letter>& Letters() const { return letters_; }
    float Scale() const { return scale_; }         // below 1: it shrank to its place
    std::string_view LinkAt(Vector2 point) const;  // its id, or nothing

  private:
    enum class Role : uint8_t { Letter, Blank, Picture, LineEnd };
    struct Glyph {
        uint32_t glyph;  // or which picture
        uint32_t from;
        float x, y, advance, size;  // before the text shrinks
        uint16_t span;
        uint8_t font;
        Role role;
        bool mayEndLine;
    };
    struct Line {
        size_t first, end;  // glyphs
        float width, size;  // of its largest letters
        bool isTorn;        // within a word
    };
    void AddSpan(size_t span, size_t end);
    void AddRun(size_t span, size_t from, size_t to, int font, bool isRightToLeft);
    void AddPictureGlyph(size_t span);
    float SizeOf(const RichText::Style& style) const;

    void Break(float width);
    Line TakeLine(size_t first, float width) const;
    Vector2 LinesSize() const;
    float BreakToFit(const Rect& place, const Look& look);

    void PlaceLetters(const Rect& place, const Look& look);
    void DrawOutlines(const Look& look, gfx::Mesh& mesh);
    void DrawFaces(const Look& look, gfx::Mesh& mesh);
    void DrawCaret(const Rect& place, const Look& look, gfx::Mesh& mesh);
    // Both give the quad's number, -1 when there is nothing to be seen.
    int DrawGlyph(const Glyph& glyph, Vector2 pen, float grow, Color color, gfx::Mesh& mesh) const;
    int DrawPicture(const Glyph& glyph, Vector2 pen, float alpha, gfx::Mesh& mesh) const;
    int Shade(const Glyph& glyph, int quad, float base, const Look& look, gfx::Mesh& mesh) const;

    Fonts* fonts_ = nullptr;
    float size_ = 0;
    RichText rich_;
    std::vector<Glyph> glyphs_;
    std::vector<Line> lines_;

    // Of the last drawing
    float scale_ = 1;
    std::vector<Letter> letters_;  // one for each glyph
    Vector2 end_;                  // where the next letter would stand
};

}  // namespace lettering
