#pragma once
#include "engine/ui/components/tavro_button.h"
#include "platform/ui/image.h"

namespace Game::GameEvents {

// A button that says what it costs beside its own words.
class CurrencyButton final : public DeduzUrazod::UI::TavroTextButton {
  public:
    void SetPrice(int64_t price);  // 0: it costs nothing, and the words have all the room
    static void Describe();

  private:
    Ref<Object> valuePanel_;
    Ref<Text> valueText_;
};

}  // namespace Game::GameEvents
