/*
 * Shows the next few parcels of the chain in a row, of which the first can be opened. A free
 * parcel raises OnClaim, and the window claims it from the event; a paid one raises OnPaid, and
 * the window checks that the event has moved past it. Both lead to ShowOpened(), which plays the
 * opening, removes the parcel, adds one at the end if any is left, and unlocks the next. This
 * relies on the current parcel being the first child of the row.
 */
#include "game/events/marathons/win_rewards_marathon.h"

#include "engine/core/container.h"
#include "engine/effects/shader_effects.h"
#include "game/events/marathons/game_event_rewards_marathon_info.h"
#include "game/shop/win_purchase_helper.h"
#include "platform/audio/audio.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::GameEvents {

constexpr int shownItems = 3;

// --- Parcel

void RewardsMarathonItem::Show(const GameEventRewardsMarathonInfo& event, int index) {
    index_ = index;
    sku_ = event.Sku(index);
    const bool isFree = sku_.empty(), isLocked = index > event.CurItemIndex();
    backImage_->SetSprite(isFree ? "rewards_marathon_win:marathon_free" : "rewards_marathon_win:marathon_paid");
    EffectsOf<>(*backImage_).SetEnabled(isFree && index % 2 == 1);  // free parcels alternate in colour
    rewardsPanel_->AddReward(event.Rewards()[static_cast<size_t>(index)]);
    lockIcon_->Host().SetActive(isLocked);
    // Holds the lock's animation still until Unlock() lets it play.
    lockIcon_->SetTimeScale(0);
    btnClaim_->SetInteractable(!isLocked);
    if (isFree) {
        btnClaimCaption_->SetText(Translated("WinRewardsMarathon", "BTN_CLAIM"));
        return (void)btnClaim_->OnClick.Add(*this, [this] { OnClaim.Raise(*this); });
    }
    purchase_->OnPurchase.Add(*this, [this](bool isPaid) {
        if (isPaid) OnPaid.Raise(*this);
    });
    purchase_->OnMissing.Add(*this, [this] {
        // Remembered so that Unlock() leaves this parcel closed. The button is shown just to carry
        // the message.
        isMissing_ = true;
        btnClaim_->Host().SetActive(true);
        btnClaim_->SetInteractable(false);
        btnClaimCaption_->SetText("no_sku!");
    });
    // While the store can't be reached, only the parcel that can be opened shows that.
    const bool needsPrice = !isLocked || Container::Get<IBankManager>()->Initialized();
    // A locked parcel shows no button while the store isn't ready. Unlock() takes the hidden
    // button as the sign that the purchase still has to be set up.
    if (needsPrice)
        purchase_->Initialize(sku_);
    else
        btnClaim_->Host().SetActive(false);
}

Task<> RewardsMarathonItem::Unlock() {
    if (isMissing_) co_return LogError("RewardsMarathonItem: Item not unlocked because no SKU!");
    lockIcon_->SetTimeScale(1);
    audio::Play("common:lock_opens");
    co_await Seconds(lockIcon_->Length("open"));
    lockIcon_->Host().SetActive(false);
    btnClaim_->SetInteractable(true);
    if (!btnClaim_->Host().IsActive()) purchase_->Initialize(sku_);
}

Task<> RewardsMarathonItem::Open() {
    constexpr float seconds = 0.5f, between = 0.2f;
    btnClaim_->SetInteractable(false);
    co_await movements_.Play(
        {.seconds = 0.2f, .step = [button = btnClaim_](float t) { button->Host().SetScale(1 - t); }});
    completeIcon_->Host().SetActive(true);
    rewardsPanel_->Host().MoveToEnd();  // above the tick
    float delay = completeIcon_->Length("start") / 2;
    for (const auto& reward : rewardsPanel_->Objects()) {
        movements_.Register({.seconds = seconds, .delay = delay, .target = reward, .step = [reward](float t) {
            // The scale is about 1 at t = 0, peaks at 1.41 near t = 0.33 and is almost 0 at t = 1.
            if (Object* icon = reward->Icon())
                icon->SetScale(std::sin(2.35f * t + Pi / 4) * 1.41f);  // swells, then shrinks
            if (Text* label = reward->Label()) label->SetAlpha(1 - t);
        }});
        delay += between;
    }
    // Waits for the tick or the last reward, whichever takes longer. With a tick of 1 second and 3
    // rewards, the delays are 0.5, 0.7 and 0.9, which leaves delay at 1.1. The last reward then
    // ends at 1.1 - 0.2 + 0.5 = 1.4 seconds.
    co_await Seconds(std::max(completeIcon_->Length("start"), delay - between + seconds));
    co_await movements_.Play({.seconds = 0.3f, .step = [this](float t) { Host().SetScale(1 - t); }});
}

void RewardsMarathonItem::Appear() {
    movements_.Register({.seconds = 0.3f, .step = [this](float t) { Host().SetScale(t); }});
}

void RewardsMarathonItem::Describe() {
    Class<RewardsMarathonItem> c("Game.GameEvents.RewardsMarathonItem");
    c.bases<Component>();
    using I = RewardsMarathonItem;
    c.parts<&I::backImage_, &I::rewardsPanel_, &I::btnClaim_, &I::btnClaimCaption_, &I::lockIcon_, &I::completeIcon_,
            &I::purchase_>();
}

// --- Window

void WinRewardsMarathon::Initialize(const Ref<GameEventRewardsMarathonInfo>& event) {
    if (!event) return Close();
    WinGameEventAbstract::Initialize(event);
    marathon_ = event;
    for (int i = 0; i < shownItems; i++) AddItem(event->CurItemIndex() + i);
    // The parcels in view aren't the next ones any more.
    event->OnProgressSet.Add(*this, [this] {
        if (!IsClosing()) Close();
    });
}

Ref<RewardsMarathonItem> WinRewardsMarathon::AddItem(int index) {
    // With 5 parcels and the run at index 3, the row holds 3 and 4, and index 5 yields null.
    if (index >= std::ssize(marathon_->Rewards())) return nullptr;
    RewardsMarathonItem& item = Object::Copy(*itemPrefab_, itemsContent_.Get());
    item.Show(*marathon_, index);
    item.OnClaim.Add(*this, &WinRewardsMarathon::Claim);
    // A payment from an earlier run opens no parcel of this one.
    item.OnPaid.Add(*this, [this](RewardsMarathonItem& paid) {
        // Needs the event to have advanced already: paying for parcel 2 moves the index to 3, and
        // 2 < 3 opens it.
        if (paid.Index() < marathon_->CurItemIndex()) ShowOpened(&paid).RunDetached();
    });
    return &item;
}

void WinRewardsMarathon::Claim(RewardsMarathonItem& item) {
    if (marathon_->ClaimItem(item.Index())) ShowOpened(&item).RunDetached();
}

Task<> WinRewardsMarathon::ShowOpened(Ref<RewardsMarathonItem> item) {
    // Read now, because the item is destroyed before the index is used again.
    const int index = item->Index();
    audio::Play("preload:collect_reward2");
    co_await item->Open();
    // The window may have begun to close, or the run may have ended, during the animation. Opening
    // the last parcel also ends the run, so past both checks there is a next parcel to unlock.
    if (IsClosing()) co_return;
    if (marathon_->State() != EventState::Started) co_return Close();
    const Ref<RewardsMarathonItem> next = itemsContent_->Children().at(1)->Get<RewardsMarathonItem>();
    // Measured before the removal and again after the new layout. If the parcel jumps from 300 to
    // 100, the row starts 200 to the right, so that the parcel seems to slide over from its old
    // place.
    const float before = next->Host().WorldPosition().x;
    Destroy(item->Host());
    if (const auto added = AddItem(index + shownItems)) added->Appear();
    RebuildLayout(*itemsContent_);
    SlideFrom(before - next->Host().WorldPosition().x);
    co_await next->Unlock();
}

void WinRewardsMarathon::SlideFrom(float distance) {
    const Vector2 position = itemsContent_->AnchoredPosition();
    // Holds copies, not the window. The offset falls from the full distance at t = 0 to none at t
    // = 1.
    const auto slide = [row = itemsContent_, position, distance](float t) {
        row->SetAnchoredPosition(position + Vector2(distance * (1 - t), 0));
    };
    Movements().Register({.seconds = 0.3f, .target = itemsContent_, .step = slide, .settles = true});
}

void WinRewardsMarathon::Describe() {
    Class<WinRewardsMarathon> c("Game.GameEvents.WinRewardsMarathon");
    c.bases<WinGameEventAbstract>();
    c.method("Initialize", &WinRewardsMarathon::Initialize);
    c.parts<&WinRewardsMarathon::itemsContent_, &WinRewardsMarathon::itemPrefab_>();
}

}  // namespace Game::GameEvents
