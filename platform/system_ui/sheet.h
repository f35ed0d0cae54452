// A small picture that is drawn by hand: rounded areas and letters of a font that the program carries. It needs neither
// content nor a graphics device. Lengths are canvas units; (0, 0) is the upper left corner, and y goes down.
#pragma once
#include "platform/base/math.h"
#include "platform/render/pixels.h"

namespace system_ui {

struct Font {
    float size;  // of an em
    bool isStrong = false;
};
float WidthOf(std::string_view text, Font font);
// Broken at blanks, and wherever the text itself has a line's end.
std::vector<std::string> BreakLines(std::string_view text, Font font, float width);

class Sheet {
  public:
    Sheet(Vector2 size, float scale);  // pixels of one unit
    void Fill(const Rect& area, float radius, Color color, float softness = 0);
    void Write(std::string_view line, Vector2 start, Font font, Color color);  // it begins there, on its base line
    const gfx::Pixels& Pixels() const { return pixels_; }

  private:
    void Blend(int x, int y, Color color, float cover);

    float scale_;
    gfx::Pixels pixels_;
};

}  // namespace system_ui
