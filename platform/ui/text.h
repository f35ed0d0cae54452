// Letters. The text may carry marks for colours and small pictures.
#pragma once
#include "platform/ui/graphic.h"

enum class TextAlign { Left, Center, Right };
enum class TextLevel { Top, Middle, Bottom };

class Text : public Graphic, public Measured {
  public:
    const std::string& GetText() const { return text_; }
    void SetText(std::string text);
    float Size() const { return size_; }
    void SetSize(float size);
    float PreferredSize(Axis axis) override;
    static void Describe();

  private:
    std::string text_;
    std::string key_, group_;  // of a translated text
    float size_ = 26;
    int weight_ = 600;
    Color outline_{0, 0, 0, 0};  // none when it is clear
    TextAlign align_ = TextAlign::Center;
    TextLevel valign_ = TextLevel::Middle;
    bool wrap_ = false;
    bool fit_ = false;  // shrinks to its place, to 60 % at most
};
