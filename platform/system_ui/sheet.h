// A small picture that is drawn without content or graphics device: rounded areas, and text in a built-in font. Lengths
// are in canvas units; (0, 0) is the upper left corner, and y goes down.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/math.h"
#include "platform/render/pixels.h"

namespace pond::system_ui {

struct Font {
    float size;  // height of an em
    bool isStrong = false;
};
float WidthOf(std::string_view text, Font font);
// Breaks a text at spaces and at its own line breaks.
std::vector<std::string> BreakLines(std::string_view text, Font font, float width);

class Sheet {
  public:
    Sheet(Vector2 size, float scale);  // `scale` is in pixels per unit
    void Fill(const Rect& area, float radius, Color color, float softness = 0);
    void Write(std::string_view line, Vector2 start, Font font, Color color);  // `start` lies on the baseline
    const gfx::Pixels& Pixels() const { return pixels_; }

  private:
    void Blend(int x, int y, Color color, float cover);

    float scale_;
    gfx::Pixels pixels_;
};

}  // namespace pond::system_ui
