// One level of a chain as windows show it: its number, its picture or a question mark, and an arrow to the next one. They
// stand in rows of four.
#pragma once
#include "platform/ui/image.h"
#include "platform/ui/text.h"

namespace Game::MergeGames {

class ChainLevel : public Component {
  public:
    // Without a picture the player doesn't know it yet.
    void Show(int level, int count, const std::string& sprite);
    Image& Icon() const { return *iconImage_; }
    static void Describe();

  private:
    Ref<Image> iconImage_;
    Ref<Text> order_;
    Ref<Object> undefined_, arrow_;
};

}  // namespace Game::MergeGames
