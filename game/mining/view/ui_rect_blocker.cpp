/*
 * Displays one fogged area of the board and the card with its required items. Setup() ties a
 * blocker to its cloud and shadow and makes a view for each required item; Show() then applies
 * each state of the board to the views, the button and the card, and Part() plays the removal. The
 * views keep the order of the blocker's UnlockItems, because Show() matches them with the found
 * counts by index. Scripts change the same objects directly, without going through Show().
 */
#include "game/mining/view/ui_rect_blocker.h"

#include "platform/types/describe.h"
#include "platform/types/shared_list.h"
#include "platform/ui/canvas.h"
#include "platform/ui/layout.h"

namespace Game::MergeMiner {

// --- Required items

void UiUnlockItem::Setup(const BoardItemCount& item, const std::string& picture) {
    required_ = item;
    icon_->SetSprite(picture);
    countText_->SetText(fmt::format("{}", item.Count));
    SetComplete(false);
}

void UiUnlockItem::SetComplete(bool isThere) {
    // The info button's own image serves as the background of the slot. The tick and the count
    // replace each other.
    btnShowInfo_->Host().Get<Image>()->SetSprite(isThere ? "kit:slot_have" : "kit:slot");
    completeIcon_->SetActive(isThere);
    countText_->Host().SetActive(!isThere);
}

void UiUnlockItem::Describe() {
    Class<UiUnlockItem> c("Game.MergeGames.MergeMiner.UiUnlockItem");
    c.bases<Component>();
    c.parts<&UiUnlockItem::icon_, &UiUnlockItem::countText_, &UiUnlockItem::completeIcon_,
            &UiUnlockItem::btnShowInfo_>();
}

// --- Fog

void UiRectBlocker::Setup(std::shared_ptr<const LocationBlocker> blocker, const ResourceManager& resources,
                          Object& cloud, Object& shadow) {
    blocker_ = std::move(blocker);
    cloud_ = &cloud;
    shadow_ = &shadow;
    Host().SetName("fog_" + blocker_->Key);
    btnComplete_->OnClick.Add(*this, [this] { OnComplete.Raise(); });
    for (const BoardItemCount& item : blocker_->UnlockItems) {
        UiUnlockItem& required = Object::Copy(*unlockItemPrefab_, unlockItemsRoot_.Get());
        // The view isn't in the list yet, hence the 1: the first is called item_01.
        required.Host().SetName(fmt::format("item_{:02}", requiredItems_.size() + 1));
        required.Setup(item, resources.GetResKey(item.Key));
        // The handler keeps its own copy of the key, since it runs long after the loop variable is
        // gone.
        required.InfoButton().OnClick.Add(*this, [this, key = item.Key] { OnInfoRequested.Raise(key); });
        requiredItems_.emplace_back(&required);
    }
    unlockItemsBack_->SetActive(false);
}

void UiRectBlocker::OnDestroyed() {
    // Both are empty if Setup() was never called.
    for (const Ref<Object>& part : {cloud_, shadow_}) {
        if (part) Destroy(*part);
    }
}

bool UiRectBlocker::Show(const Blocker& state, bool atOnce) {
    // Found needs an entry for each required item, in the same order. With a count of 3, a found
    // number of 2 leaves the item open, and 3 completes it.
    for (size_t i = 0; i < requiredItems_.size(); i++)
        requiredItems_[i]->SetComplete(state.Found[i] >= requiredItems_[i]->Required().Count);
    // True for a change in either direction. When the offer is withdrawn, the card gets its small
    // picture back, and the result below is false because isReady_ is.
    const bool becomesReady = std::exchange(isReady_, state.CanBeRemoved) != state.CanBeRemoved;
    if (becomesReady) unlockItemsBack_->Get<Image>()->SetSprite(isReady_ ? "kit:card_ready" : "kit:card_small");
    btnComplete_->Host().SetActive(isReady_);
    // The new state is stored before any return. If neither visibility nor readiness changed, the
    // card is neither fitted nor animated again; the items and the button are up to date by now.
    if (std::exchange(isShown_, state.IsActive) == state.IsActive && !becomesReady) return false;
    unlockItemsBack_->SetActive(isShown_);
    if (!isShown_) return false;
    // Comes before Pop(), which animates towards the size computed here.
    FitCard();
    if (!atOnce) Pop();
    return becomesReady && isReady_;
}

// Scales the card down over narrow fog, so that it neither covers the next card nor leaves the board.
void UiRectBlocker::FitCard() {
    // The width depends on the items in the card, so the layout has to be current before it is
    // measured.
    RebuildLayout(*unlockItemsBack_);
    // Fog 300 wide under a card 400 wide gives 0.75; fog 500 wide gives 1, as the card is never
    // enlarged.
    size_ = std::min(1.0f, Host().Size().x / unlockItemsBack_->Size().x);
    unlockItemsBack_->SetScale(size_);
}

void UiRectBlocker::Pop() {
    // Two animations at once would both set the scale of the card.
    animations_.CancelAll();
    const Ref<Object> card = unlockItemsBack_;
    Tween popping{.seconds = 0.3f, .ease = Ease::OutBack, .target = card, .settles = true};
    // Grows from 60% to the full size: with a size of 0.75, from 0.45 to 0.75. OutBack overshoots
    // a little before it settles.
    popping.step = [card, size = size_](float t) { card->SetScale(size * (0.6f + 0.4f * t)); };
    animations_.Register(popping);
}

Task<> UiRectBlocker::Part() {
    unlockItemsBack_->SetActive(false);
    cloud_->Get<Skeleton>()->Play("open");
    const Ref<Image> shade = shadow_->Get<Image>();
    Tween fading{.seconds = PartingTime, .ease = Ease::InOutSine, .target = shade};
    // Fades from the current alpha rather than from 1: a shadow at 0.5 is at 0.25 halfway. Only
    // this fading is awaited, not the animation of the cloud, and the caller decides what happens
    // to the fog afterwards.
    fading.step = [shade, before = shade->GetColor().a](float t) { shade->SetAlpha(before * (1 - t)); };
    co_await animations_.Play(fading);
}

// --- For scripts

void UiRectBlocker::SetVisible(bool isVisible) {
    // The host is switched, too, since SetInSight() looks at it: the cloud of hidden fog doesn't
    // come back when it scrolls into view.
    for (const Ref<Object>& part : {Ref<Object>(&Host()), cloud_, shadow_}) part->SetActive(isVisible);
}

void UiRectBlocker::ShowDissolved() {
    Group* cloud = cloud_->Get<Group>();
    if (!cloud) cloud = &cloud_->Add<Group>();
    // A factor of 0.25 gives the cloud an alpha of 0.75, but only while dissolving is enabled;
    // otherwise it stays opaque.
    cloud->SetAlpha(canDissolve_ ? 1 - dissolved_ : 1);
    if (dissolved_ > 0) shadow_->Get<Image>()->SetAlpha(1 - dissolved_);
}

void UiRectBlocker::Describe() {
    using B = UiRectBlocker;
    Class<B> c("Game.MergeGames.MergeMiner.UiRectBlocker");
    c.bases<Component>();
    c.property("Blocker", +[](B& fog) { return ForScripts(fog.blocker_); });
    c.property("Active", +[](B& fog) { return fog.isShown_; }, +[](B& fog, bool isActive) {
        // Stored as well, so that the next Show() compares the board's state with what the script
        // left.
        fog.isShown_ = isActive;
        fog.unlockItemsBack_->SetActive(isActive);
    });
    c.property("FogRoot", +[](B& fog) { return fog.cloud_; });
    c.method("SetVisible", &B::SetVisible);
    // Leaves isShown_ alone, so Show() doesn't undo this until the visibility or the readiness
    // changes.
    c.method("SetVisibleUnlockItems", +[](B& fog, bool areVisible) { fog.unlockItemsBack_->SetActive(areVisible); });
    c.method("UpdateTaskView",  // until the next move
             +[](B& fog, bool canComplete, const std::vector<std::shared_ptr<BoardItemCount>>& completed) {
        fog.btnComplete_->Host().SetActive(canComplete);
        // Only the key matters here: an item counts as complete if it is listed, whatever the
        // count in the list.
        for (const auto& item : fog.requiredItems_)
            item->SetComplete(std::ranges::count(completed, item->Required().Key, &BoardItemCount::Key) > 0);
    });
    c.method("SetEnabledDissole", +[](B& fog, bool isEnabled) {
        fog.canDissolve_ = isEnabled;
        fog.ShowDissolved();
    });
    c.method("SetEffectFactor", +[](B& fog, float factor) {
        fog.dissolved_ = factor;
        fog.ShowDissolved();
    });
    c.property("Button", +[](B& fog) { return fog.btnComplete_; });
    c.parts<&B::unlockItemPrefab_, &B::unlockItemsRoot_, &B::unlockItemsBack_, &B::btnComplete_>();
}

}  // namespace Game::MergeMiner
