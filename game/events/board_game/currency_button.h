#pragma once
#include <cstdint>

#include "engine/ui/components/tavro_button.h"
#include "platform/ui/image.h"

namespace Game::GameEvents {

// A text button that also shows a price.
class CurrencyButton final : public DeduzUrazod::UI::TavroTextButton {
  public:
    void SetPrice(int64_t price);  // 0 hides the price and leaves all the room to the text
    static void Describe();

  private:
    Ref<Object> valuePanel_;
    Ref<Text> valueText_;
};

}  // namespace Game::GameEvents
