/*
 * Shows the balance with both limits, and lets the player buy the diamonds once the first limit is
 * reached. Initialize() chooses between the two states: below the limit the button gets the play
 * caption, from it on the purchase helper is set up with the bank's SKU. A successful purchase
 * starts the flight of diamonds and closes the window.
 */
#include "game/events/piggy_bank/win_piggy_bank.h"

#include "engine/core/container.h"
#include "engine/scenes/scenes_manager.h"
#include "game/events/piggy_bank/game_event_piggy_bank_info.h"
#include "game/hud/counters.h"
#include "game/settings/tools.h"
#include "game/shop/win_purchase_helper.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

void WinPiggyBank::Initialize(const Ref<GameEventPiggyBankInfo>& bank) {
    ShowSavings(*bank);
    // Full here means that the first limit is reached; the bank may still take more up to the
    // second.
    const bool isFull = bank->Value() >= bank->Limit1();
    piggyImageAnim_->Play(isFull ? "full" : "empty");
    if (!isFull) return btnOkCaption_->SetText(Translated("common", "BTN_PLAY"));
    purchase_->OnPurchase.Add(*this, &WinPiggyBank::OnPurchase);
    purchase_->Initialize(bank->Sku());
}

void WinPiggyBank::ShowSavings(const GameEventPiggyBankInfo& bank) {
    infoText_->SetText(Format(GetString("INFO_TEXT"), Tools::NumberToString(bank.Limit1())));
    curValueText_->SetText(Tools::NumberToString(bank.Value()));
    limit1Text_->SetText(Tools::NumberToString(bank.Limit1()));
    limit2Text_->SetText(Tools::NumberToString(bank.Limit2()));
    const float maximum = static_cast<float>(std::max(bank.Limit2(), 1));
    // Places the mark of the first limit along the slider: with limits of 100 and 200 on a slider
    // 400 wide, x is 200. The maximum is at least 1, which avoids a division by zero.
    const float x = progressSlider_->Host().Size().x * static_cast<float>(bank.Limit1()) / maximum;
    progressIcon1_->SetAnchoredPosition({x, progressIcon1_->AnchoredPosition().y});
    progressSlider_->SetMaximum(maximum);
    // Fills the slider from 0 to the balance: with 150 diamonds it stands at 75 when t is 0.5.
    Movements().Register({.seconds = 0.5f,
                          .ease = Ease::InOutSine,
                          .target = progressSlider_,
                          .step = [slider = progressSlider_, value = static_cast<float>(bank.Value())](float t) {
        slider->SetValue(value * t);
    }});
}

void WinPiggyBank::OnPurchase(bool isPaid) {
    // An unpaid purchase leaves the window open.
    if (!isPaid) return;
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    // The flight is only a picture of the payout: 12 pieces fly whatever the amount.
    counters->AnimateCharging(CurrencyType::Diamonds, 12, piggyImageAnim_->Host().WorldPosition());
    Close();
}

void WinPiggyBank::OnOkPressed() {
    WindowAbstract::OnOkPressed();
    const auto scenes = Container::Get<IScenesManager>();
    // The play hook belongs to the main screen's script, so it is called only there, and only if
    // onOkButton isn't set.
    if (onOkButton || scenes->CurSceneName() != "main_screen") return;
    scenes->CurSceneObject()->CallScriptHook("extern_OnClickPlay");
}

void WinPiggyBank::Describe() {
    Class<WinPiggyBank> c("Game.GameEvents.WinPiggyBank");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinPiggyBank::Initialize);
    using W = WinPiggyBank;
    c.parts<&W::piggyImageAnim_, &W::infoText_, &W::progressSlider_, &W::progressIcon1_, &W::limit1Text_,
            &W::limit2Text_, &W::curValueText_, &W::btnOkCaption_, &W::purchase_>();
}

}  // namespace Game::GameEvents
