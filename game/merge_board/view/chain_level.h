// One level of a chain as windows show it: its number, its picture or a question mark, and an arrow to the next level.
// Levels are laid out in rows of four.
#pragma once
#include <string>

#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class ChainLevel : public Component {
  public:
    // Items that the player doesn't know yet are shown as a question mark. The picture is set by the caller.
    void Show(int level, int count, bool isKnown);
    void SetPicture(const std::string& sprite);  // to be called after Show()
    Image& Icon() const { return *iconImage_; }
    static void Describe();

  protected:
    void OnCreated() override { iconMiddle_ = Icon().Host().AnchoredPosition(); }

  private:
    Ref<Image> iconImage_;
    Ref<Text> order_;
    Ref<Object> undefined_, arrow_;
    Vector2 iconMiddle_;  // its usual position
    int level_ = 1;
};

}  // namespace Game::MergeGames
