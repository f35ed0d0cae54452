// A text, with markup for colours, links and small pictures: see platform/text/rich_text.h. Texts by other people must
// be shown with SetPlainText.
#pragma once
#include <string>
#include <utility>
#include <vector>

#include "platform/text/text_block.h"
#include "platform/ui/graphic.h"

namespace pond {

class Text : public Graphic, public Measured {
  public:
    const std::string& GetText() const;
    void SetText(std::string text) { Set(std::move(text), false); }
    void SetPlainText(std::string text) { Set(std::move(text), true); }  // without markup
    float Size() const { return size_; }
    void SetSize(float size);
    Color Outline() const { return outline_; }
    void SetOutline(Color color);
    // Puts the caret of a text that is being typed before this byte; -1: none. It takes no room, and the text scrolls
    // to keep it visible.
    void SetCaret(int byte, bool isSeen);

    float PreferredSize(Axis axis) override;
    float MinimumSize(Axis axis) override;
    bool HasCharacter(char32_t character) const;  // in the game's own font
    bool CanShow(char32_t character) const;       // in that or the fallback font
    std::string LinkAt(Vector2 world);            // the link's id, or empty
    // The letters as they are drawn. A MeshModifier beside the text can move their quads.
    const std::vector<lettering::Letter>& Letters();
    static void Describe();

  protected:
    void Build(gfx::Mesh& mesh) override;

  private:
    void Set(std::string text, bool isPlain);
    void Reshape();
    lettering::TextBlock& Block();  // shaped first if need be

    mutable std::string text_;
    mutable std::string key_;  // of a translated text that wasn't looked up yet
    std::string group_;
    float size_ = 26;
    int weight_ = 600;                            // 600 is that of the font; more makes it bolder
    Color top_{0, 0, 0, 0}, bottom_{0, 0, 0, 0};  // gradient through the text's own colour
    Color outline_{0, 0, 0, 0};                   // none if transparent
    bool thick_ = false;                          // a wider outline
    TextAlign align_ = TextAlign::Center;
    TextLevel valign_ = TextLevel::Middle;
    bool wrap_ = false;
    bool fit_ = false;  // shrinks to fit the rectangle, down to 60 %
    bool plain_ = false;
    int caret_ = -1;
    bool showsCaret_ = false;

    lettering::TextBlock block_;
    int shapedFor_ = 0;  // version of the sprites in it; 0: must be shaped
};

}  // namespace pond
