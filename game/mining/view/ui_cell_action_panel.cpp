/*
 * Offers the one action that the selected item allows: ending a wait, looking up what opens a
 * barrier, or dropping an item. Show() lets Choose() pick and fill the button, then places the
 * panel above the item, or hides it if there is no button. Presses are passed on as events, so the
 * panel itself changes no item.
 */
#include "game/mining/view/ui_cell_action_panel.h"

#include "game/settings/tools.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::MergeMiner {

// Both drop buttons raise the same event, so listeners have to find out from the item whether the
// drop has a price.
void UiCellActionPanel::OnCreated() {
    btnDrop_->OnClick.Add(*this, [this] { OnDrop.Raise(); });
    btnDropRemain_->OnClick.Add(*this, [this] { OnDrop.Raise(); });
    btnUnlock_->OnClick.Add(*this, [this] { OnUnlock.Raise(); });
    btnUnlockItemInfo_->OnClick.Add(*this, [this] { OnInfoRequested.Raise(opener_); });
}

// The order of the checks decides: a wait comes before everything else an unlocked item offers, so
// a resting emitter shows the unlock price and not its drops.
const Button* UiCellActionPanel::Choose(const BoardItemModel& item, const ResourceManager& resources, int64_t now) {
    if (item.Locked) return nullptr;
    if (item.IsEmitterLocked() || item.IsBuilding()) {
        ShowPrice(item.GetUnlockPrice(now));
        return btnUnlock_.Get();
    }
    if (item.IsBarrier()) {
        // Kept as a member because the info button sends it later, when it is pressed.
        opener_ = item.Property->Barrier->UnlockItem.Key;
        unlockItemIcon_->SetSprite(resources.GetResKey(opener_));
        return btnUnlockItemInfo_.Get();
    }
    if (!item.IsAnyEmitter() || item.IsEmitterEmpty()) return nullptr;
    if (const auto price = item.GetDropPrice()) {
        dropPrice_->SetText(Tools::NumberToString(price->Value));
        return btnDrop_.Get();
    }
    const int left = item.DropsLeft();
    btnDropRemain_->Label()->SetText(left > 0 ? Format(Translated("merge_miner", "ITEM_ACTION_DROP_ITEMS"), left)
                                              : Translated("merge_miner", "ITEM_ACTION_DROP"));
    return btnDropRemain_.Get();
}

// Keeps the panel within the visible area, and animates it if its button has changed.
void UiCellActionPanel::Show(const BoardItemModel& item, const ResourceManager& resources, int64_t now,
                             const Rect& cell, float ceiling) {
    constexpr float above = 10, margin = 20;
    const Button* chosen = Choose(item, resources, now);
    if (!chosen) return Hide();
    // Has to be read before the loop below activates the chosen button, or a change of button
    // would go unnoticed.
    const bool isNew = !Host().IsActive() || !chosen->Host().IsActive();
    for (const Ref<Button>& button : {btnDrop_, btnDropRemain_, btnUnlock_, btnUnlockItemInfo_})
        button->Host().SetActive(button.Get() == chosen);
    Host().SetActive(true);
    // The buttons differ in size, so the layout must be up to date before the size is used below.
    RebuildLayout(Host());
    // A panel of 200 in a parent of 1000 has (1000 - 200) / 2 - 20 = 380 units of room to each
    // side of the middle.
    const float room = (Host().Parent()->Size().x - Host().Size().x) / 2 - margin;
    Host().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    Host().SetPivot({0.5f, 0});
    // With a ceiling of 500 and a height of 80, the panel's lower edge stays at or below 420, even
    // if the item's top is at 450. It doesn't sink below the item's lower edge, though.
    const float highest = std::max(ceiling - Host().Size().y, cell.y);
    Host().SetLocalPosition({std::clamp(cell.Center().x, -room, room), std::min(cell.YMax() + above, highest)});
    if (!isNew) return;
    // An earlier animation would otherwise go on setting the same scale.
    animations_.CancelAll();
    Tween popping{.seconds = 0.18f, .ease = Ease::OutBack, .target = &Host(), .settles = true};
    popping.step = [this](float t) { Host().SetScale(Lerp(0.6f, 1, t)); };
    animations_.Register(popping);
}

void UiCellActionPanel::ShowPrice(int price) { unlockPrice_->SetText(Tools::NumberToString(price)); }

void UiCellActionPanel::Hide() { Host().SetActive(false); }

void UiCellActionPanel::Describe() {
    using P = UiCellActionPanel;
    Class<P> c("Game.MergeGames.MergeMiner.UiCellActionPanel");
    c.bases<Component>();
    c.parts<&P::btnDrop_, &P::dropPrice_, &P::btnDropRemain_, &P::btnUnlock_, &P::unlockPrice_, &P::btnUnlockItemInfo_,
            &P::unlockItemIcon_>();
}

}  // namespace Game::MergeMiner
