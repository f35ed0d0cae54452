/*
 * Fills the ribbon's items that aren't orders and passes their presses on. Each Show updates the
 * pictures and counters first and then calls ShowOnRibbon, which tells the ribbon about a change
 * of visibility. Presses raise OnClick only while the item is active and interactable.
 */
#include "game/orders/ribbon_items.h"

#include <fmt/format.h>

#include "game/hud/currency_counter.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

void ShowCount(const Object& counter, int count) {
    if (Text* text = counter.GetInChildren<Text>()) text->SetText(fmt::format("{}", count));
}

}  // namespace

void SpecialTaskBoardItem::ShowOnRibbon(bool isActive, bool isForced) {
    // Raised only if the state differs from the last one, so repeated calls of Show with the same
    // visibility start no new animation.
    if (std::exchange(isActive_, isActive) != isActive) OnActiveChanged.Raise(isForced);
}

void ItemsStack::OnCreated() {
    Icon().Add<UI::CurrencyUIHandlerStub>();
    button_->TakeEveryTap();
    button_->OnClick.Add(*this, [this] {
        if (TakesPresses()) OnClick.Raise();
    });
}

void ItemsStack::Show(const std::string& sprite, int count, bool isOpen, bool isForced) {
    count_ = count;
    // An open stack without items keeps its place with a transparent picture. The old sprite
    // stays, since `sprite` may be empty then.
    iconImage_->SetAlpha(count > 0 ? 1.0f : 0.0f);
    if (count > 0) iconImage_->SetSprite(sprite);
    // The number appears from two items on; a single one is shown by its picture alone.
    notifCounter_->SetActive(count > 1);
    ShowCount(*notifCounter_, count);
    ShowOnRibbon(isOpen, isForced);
}

void ItemsStack::Describe() {
    Class<ItemsStack> c("Game.MergeGames.MergeGame.ItemsStack");
    c.bases<Component>();
    c.parts<&ItemsStack::iconImage_, &ItemsStack::button_, &ItemsStack::notifCounter_>();
    c.property("Active", &ItemsStack::Active);
    c.property("Interactable", &ItemsStack::Interactable, &ItemsStack::SetInteractable);
    c.field("OnClick", &ItemsStack::OnClick);
}

void DecorNotifications::OnCreated() {
    btnAction_->OnClick.Add(*this, [this] {
        if (TakesPresses() && stageIndex_ >= 0) OnClick.Raise(stageIndex_);
    });
}

void DecorNotifications::Show(int count, int stageIndex, bool isForced) {
    // Without stages the index is -1 whatever the caller passed, and the handler above raises
    // nothing for it.
    stageIndex_ = count > 0 ? stageIndex : -1;
    ShowCount(*notifCounter_, count);
    ShowOnRibbon(count > 0, isForced);
}

void DecorNotifications::Describe() {
    Class<DecorNotifications> c("Game.MergeGames.MergeGame.DecorNotifications");
    c.bases<Component>();
    c.parts<&DecorNotifications::btnAction_, &DecorNotifications::notifCounter_>();
    c.property("Active", &DecorNotifications::Active);
    c.property("Interactable", &DecorNotifications::Interactable, &DecorNotifications::SetInteractable);
    c.property("StageIndex", &DecorNotifications::stageIndex_);
}

void NoTaskPanel::Describe() {
    Class<NoTaskPanel> c("Game.MergeGames.MergeGame.NoTaskPanel");
    c.bases<Component>();
}

}  // namespace Game::MergeGames
