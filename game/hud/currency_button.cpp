/*
 * Puts currency amounts on text buttons in two ways: in a separate panel that can be hidden, or
 * within the button's own text. For the first kind, setting an amount leads to DisplayValue(),
 * which also records that a value was set; OnCreated() relies on that record. The second kind
 * keeps no such state and builds its whole text from a template on each call.
 */
#include "game/hud/currency_button.h"

#include "game/rewards/reward.h"
#include "game/settings/tools.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::UI {

void CurrencyButton::OnCreated() {
    TavroTextButton::OnCreated();
    // An amount may be set before creation, and hiding the panel regardless would lose it.
    if (!hasValue_) DisplayValue(false);
}

void CurrencyButton::DisplayValue(bool isVisible) {
    hasValue_ = true;
    valuePanel_->SetActive(isVisible);
}

void CurrencyButton::SetValue(int value) {
    DisplayValue(value > 0);
    // At 0 or below, the old text stays in the hidden panel.
    if (value > 0) valueText_->SetText(valuePrefix_ + Tools::NumberToString(value));
}

void CurrencyButton::SetValue(int value, CurrencyType currency) {
    // Unknown keeps the picture that is already there.
    if (currency != CurrencyType::Unknown) iconImage_->SetSprite("icons:" + CurrencyIcon(currency));
    SetValue(value);
}

void CurrencyButton::SetValue(const Reward& reward) {
    const RewardItems items = reward.GetSortedItems();
    // An empty or mixed reward leaves the button as it was, whereas a single item of another kind
    // hides the panel below.
    if (items.size() != 1) return LogError(this, "CurrencyButton: Rewards count is {}!", items.size());
    if (const auto* item = dynamic_cast<const RewardItemCurrency*>(items[0].get()))
        return SetValue(item->Value.Value, item->Value.Currency);
    DisplayValue(false);
    LogError(this, "CurrencyButton: Invalid reward: {}", reward.ToString());
}

void CurrencyButton::ShowState(State state) {
    TavroTextButton::ShowState(state);
    // Selected leaves the amount in the colour of the state before it.
    if (valueText_ && HasColorForEachState() && state != State::Selected) valueText_->SetColor(TextColor(state));
}

void CurrencyButton::Describe() {
    Class<CurrencyButton> c("Game.GameEvents.CurrencyButton");
    c.bases<TavroTextButton>();
    c.method("SetParams",
             +[](CurrencyButton& button, const std::optional<std::string>& text, int value, CurrencyType currency) {
        if (text) button.SetText(*text);
        button.SetValue(value, currency);
    });
    c.method<void(int)>("SetValue", &CurrencyButton::SetValue);
    c.method<void(int, CurrencyType)>("SetValue", &CurrencyButton::SetValue);
    c.method<void(const Reward&)>("SetValue", &CurrencyButton::SetValue);
    c.method("DisplayValue", &CurrencyButton::DisplayValue);
    c.parts<&CurrencyButton::valuePanel_, &CurrencyButton::valueText_, &CurrencyButton::valuePrefix_>();
    c.field("iconImage", &CurrencyButton::iconImage_).optional().hidden();
}

void CurrencyTextButton::SetValue(int64_t value, CurrencyType currency,
                                  const std::optional<std::string>& formatTemplate) {
    if (currency == CurrencyType::Unknown)
        return LogError(this, "CurrencyTextButton: SetValue Currency type Unknown is not supported");
    // The template gets the currency's icon as {0} and the formatted amount as {1}.
    SetText(Format(formatTemplate ? *formatTemplate : Translated("common", "CURRENCY_BUTTON"), CurrencyIcon(currency),
                   Tools::NumberToString(value)));
}

void CurrencyTextButton::Describe() {
    Class<CurrencyTextButton> c("Game.UI.CurrencyTextButton");
    c.bases<TavroTextButton>();
    c.method("SetValue", &CurrencyTextButton::SetValue);
}

}  // namespace Game::UI
