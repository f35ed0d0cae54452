// Letters, with marks for colours, links and small pictures: see platform/text/rich_text.h. What other people wrote is
// shown by SetPlainText.
#pragma once
#include "platform/text/text_block.h"
#include "platform/ui/graphic.h"

class Text : public Graphic, public Measured {
  public:
    const std::string& GetText() const;
    void SetText(std::string text) { Set(std::move(text), false); }
    void SetPlainText(std::string text) { Set(std::move(text), true); }  // all of it is letters
    float Size() const { return size_; }
    void SetSize(float size);
    Color Outline() const { return outline_; }
    void SetOutline(Color color);
    // While it is typed: before this byte, or nowhere for -1. It takes no room, and the text moves to keep it in sight.
    void SetCaret(int byte, bool isSeen);

    float PreferredSize(Axis axis) override;
    float LeastSize(Axis axis) override;
    bool HasCharacter(char32_t character) const;  // in the game's own font
    bool CanShow(char32_t character) const;       // also with the other one
    std::string LinkAt(Vector2 world);            // the id of the link there, or nothing
    // As it is drawn. A MeshModifier beside the text moves the letters' quads.
    const std::vector<lettering::Letter>& Letters();
    static void Describe();

  protected:
    void Build(gfx::Mesh& mesh) override;

  private:
    void Set(std::string text, bool isPlain);
    void Reshape();
    lettering::TextBlock& Block();  // shaped now if need be

    mutable std::string text_;
    mutable std::string key_;  // of a translated text, until that is first asked for
    std::string group_;
    float size_ = 26;
    int weight_ = 600;                            // that of the font, or more
    Color top_{0, 0, 0, 0}, bottom_{0, 0, 0, 0};  // the letters run from one through their colour to the other
    Color outline_{0, 0, 0, 0};                   // none when it is clear
    bool thick_ = false;                          // a wider outline
    TextAlign align_ = TextAlign::Center;
    TextLevel valign_ = TextLevel::Middle;
    bool wrap_ = false;
    bool fit_ = false;  // shrinks to its place, to 60 % at most
    bool plain_ = false;
    int caret_ = -1;
    bool showsCaret_ = false;

    lettering::TextBlock block_;
    int shapedFor_ = 0;  // the version of the pictures; 0: to be shaped
};
