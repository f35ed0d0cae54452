/*
 * Shows one collection as a row of items, a progress bar and a final gift. Setup builds the items
 * once and then calls Update, which must be called again when a reward was taken: it counts the
 * progress afresh from the stored item flags and refreshes items, gift and bar from it. Pictures
 * are separate resource tasks, which report back with the level as their tag. The animations run
 * detached, so each holds a reference to what it moves and checks it after the wait.
 */
#include "game/decor/collection_view.h"

#include "game/merge_board/items/merge_resources.h"
#include "platform/outside/environment.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game {

using namespace MergeGames;

// Two flags on an item's key tell its state: CanShowInCollections means found,
// ReceiveCollectionReward means that its energy was taken. The second flag on the collection's own
// key means that the gift was taken. With a Count of 10, six items found and four of them emptied,
// collected is 4 and waiting is 2, so Rewards() gives 2 and the gift isn't ready.
CollectionProgress CollectionProgress::Of(const CollectSettings& collection, IMergeGameResourceManager& content) {
    const auto has = [&](const std::string& key, ItemProperties flag) {
        return content.PropsStorage()->CheckItemProperties(key, flag);
    };
    CollectionProgress progress{.isGiftTaken = has(collection.Type, ItemProperties::ReceiveCollectionReward)};
    for (int level = 1; level <= collection.Count; level++) {
        const std::string key = DataMapper::ToKey(collection.Type, level);
        if (!has(key, ItemProperties::CanShowInCollections)) continue;
        if (has(key, ItemProperties::ReceiveCollectionReward))
            progress.collected++;
        else
            progress.waiting++;
    }
    progress.isGiftReady = progress.collected == collection.Count && !progress.isGiftTaken;
    return progress;
}

// --- Items

void CollectionItem::SetReward(bool hasReward) {
    btnReward_->Host().SetActive(hasReward);
    Icon().SetEnabled(!hasReward);
    rewardIcon_->SetScale(1);
    // Update calls this repeatedly, so a wobble that is already running must not get a second one
    // beside it.
    if (hasReward && !animations_.IsAny()) Wobble().RunDetached();
    if (!hasReward) animations_.CancelAll();
}

// Starts after a random delay, so that the icons don't move in step.
Task<> CollectionItem::Wobble() {
    constexpr float minAngle = -3, maxAngle = 6;
    const Ref<Object> icon = rewardIcon_;
    Tween wobbling{
        .seconds = 0.08f, .delay = TheEnvironment().random.Range(0.0f, 0.16f), .target = icon, .step = [icon](float t) {
        // The angle goes from -3 at t = 0 through 1.5 halfway to 6 at t = 1.
        icon->SetRotation(Lerp(minAngle, maxAngle, t));
    }, .times = 0, .back = true};
    co_await animations_.Play(wobbling);
    if (icon) icon->SetRotation(0);
}

void CollectionItem::Describe() {
    Class<CollectionItem> c("Game.CollectionItem");
    c.bases<ChainLevel>();
    c.parts<&CollectionItem::btnReward_, &CollectionItem::rewardIcon_>();
}

// --- Collection

void CollectionView::Setup(std::shared_ptr<CollectSettings> collection, IMergeGameResourceManager& content) {
    collection_ = std::move(collection);
    content_ = &content;
    if (const auto& chain = content.Settings()->ChainsInfo.Find(collection_->Type))
        title_->SetText(Translated("__mg_locale__", chain->GetTitleLocaleKey()));
    // Levels start at 1 and are added in order, because Item finds a level at items_[level - 1].
    for (int level = 1; level <= collection_->Count; level++) AddItem(level);
    btnGetReward_->OnClick.Add(*this, [this] { OnClickGetFinalReward.Raise(); });
    const RewardItems gift = collection_->Reward ? collection_->Reward->GetSortedItems() : RewardItems();
    if (!gift.empty()) gift_->AssignRewardItem(gift[0]);
    Update();
    // Update has just started the bar's slide, which is meant for progress made while the view is
    // open and not for its first appearance.
    fills_.CancelAll();
}

void CollectionView::AddItem(int level) {
    CollectionItem& item = Object::Copy(*itemInfoPrefab_, itemsContainer_.Get());
    item.RewardButton().OnClick.Add(*this, [this, level] { OnClickGetReward.Raise(level); });
    items_.emplace_back(&item);
    const std::string key = DataMapper::ToKey(collection_->Type, level);
    const auto& properties = *content_->PropsStorage();
    // An item that hasn't been found keeps its place in the row but gets no picture task.
    if (!properties.CheckItemProperties(key, ItemProperties::CanShowInCollections)) return;
    const auto picture =
        Make<ResourceTask<int>>(collection_->Type, ResourceType::Sprite, content_->GetResKey(key, ResKeyType::Item),
                                this, level, LogLevel::Error);
    // Only an item whose energy was taken shows its picture at once; the others show the reward in
    // its place.
    picture->PreloadFlag = properties.CheckItemProperties(key, ItemProperties::ReceiveCollectionReward);
    pictures_.push_back(picture);
}

void CollectionView::OnLoadingDone(IResourceTask& picture, const int& level) {
    Item(level)->SetPicture(picture.ResourceKey());
}

void CollectionView::OnBeforeUnLoading(IResourceTask& /*picture*/, const int& level) {
    // The icon lets go of the sprite while it is still loaded, so that it never draws an unloaded
    // one.
    Item(level)->Icon().SetSprite({});
}

void CollectionView::Update() {
    found_ = CollectionProgress::Of(*collection_, *content_);
    for (int level = 1; level <= collection_->Count; level++) ShowItem(level);
    ShowGift();
    progressValue_->SetText(fmt::format("{}/{}", found_.collected, collection_->Count));
    // Both counts are cast first, as whole numbers would give 0 until the last item: 4 of 10 must
    // give 0.4.
    FillTo(static_cast<float>(found_.collected) / static_cast<float>(collection_->Count)).RunDetached();
}

void CollectionView::ShowItem(int level) {
    const std::string key = DataMapper::ToKey(collection_->Type, level);
    const auto& properties = *content_->PropsStorage();
    const bool isFound = properties.CheckItemProperties(key, ItemProperties::CanShowInCollections);
    Item(level)->Show(level, collection_->Count, isFound);
    Item(level)->SetReward(isFound && !properties.CheckItemProperties(key, ItemProperties::ReceiveCollectionReward));
}

void CollectionView::ShowGift() {
    completedPanel_->SetActive(found_.isGiftTaken);
    rewardPanel_->SetActive(!found_.isGiftTaken);
    btnGetReward_->SetInteractable(found_.isGiftReady);
    // As with the items, repeated updates must not stack pulses. Once the gift is taken,
    // isGiftReady is false and the pulse is cancelled.
    if (found_.isGiftReady && !pulses_.IsAny()) Pulse().RunDetached();
    if (!found_.isGiftReady) pulses_.CancelAll();
}

Task<> CollectionView::Pulse() {
    const Ref<Object> button = &btnGetReward_->Host();
    Tween pulsing{.seconds = 1, .target = button, .times = 0, .back = true};
    pulsing.step = [button](float t) { button->SetScale(1 + 0.1f * t); };
    co_await pulses_.Play(pulsing);
    if (button) button->SetScale(1);
}

Task<> CollectionView::FillTo(float fraction) {
    // Ends an earlier slide, so that two don't move the bar at once. The new one starts from the
    // value that the bar has now, read once when the step is created.
    fills_.CancelAll();
    const Ref<Slider> bar = progress_;
    Tween filling{.seconds = 0.2f, .ease = Ease::InOutSine, .target = bar};
    filling.step = [bar, from = bar->Value(), fraction](float t) { bar->SetValue(Lerp(from, fraction, t)); };
    co_await fills_.Play(filling);
    if (bar) bar->SetValue(fraction);
}

void CollectionView::Describe() {
    using V = CollectionView;
    Class<V> c("Game.CollectionView");
    c.bases<Component>();
    c.parts<&V::title_, &V::progressValue_, &V::progress_, &V::itemsContainer_, &V::rewardPanel_, &V::completedPanel_,
            &V::itemInfoPrefab_, &V::btnGetReward_, &V::gift_>();
}

}  // namespace Game
