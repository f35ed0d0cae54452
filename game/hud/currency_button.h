// Text buttons with a price or an amount in a currency.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/ui/components/tavro_button.h"
#include "game/economy/currency.h"

namespace Game {
class Reward;
}

namespace Game::UI {

// Shows the amount beside the text, with the currency's picture.
class CurrencyButton final : public UI::TavroTextButton {
  public:
    void SetValue(int value);  // hides amounts below 1, which leaves all the room to the text
    void SetValue(int value, CurrencyType currency);
    void SetValue(const Reward& reward);  // of a single currency; logs an error for others
    void DisplayValue(bool isVisible);
    static void Describe();

  protected:
    void OnCreated() override;
    void ShowState(State state) override;

  private:
    std::string valuePrefix_;
    Ref<Object> valuePanel_;
    Ref<Text> valueText_;
    Ref<Image> iconImage_;
    bool hasValue_ = false;  // DisplayValue() was called
};

// Shows only the price: the text "CURRENCY_BUTTON" with the currency's picture and the value.
class CurrencyTextButton final : public UI::TavroTextButton {
  public:
    void SetValue(int64_t value, CurrencyType currency, const std::optional<std::string>& formatTemplate = {});
    static void Describe();
};

}  // namespace Game::UI
