// A picture that fills its object's rectangle.
#pragma once
#include "platform/ui/graphic.h"

enum class FillKind {
    None,
    Right,
    Up,
    Around
};  // how `fill` shows a part: from the left, from below, clockwise from the top

class Image : public Graphic {
  public:
    // "group:name"; empty for none. Panels stretch between the corners that the picture names.
    const std::string& Sprite() const { return sprite_; }
    void SetSprite(std::string name);
    float Fill() const { return fill_; }
    void SetFill(float part);
    void SetKeepsShape(bool keeps);
    static void Describe();

  private:
    std::string sprite_;
    bool keepsShape_ = false;  // in the middle of the rectangle
    bool tiled_ = false;       // repeated in its own size
    FillKind fillKind_ = FillKind::None;
    float fill_ = 1;
};
