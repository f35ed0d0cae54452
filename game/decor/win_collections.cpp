/*
 * Builds the tabs and the list of collections, and hands out their rewards. A tab has the same
 * index as its group, and only the open tab has views; OnClickTab() replaces them. A click on a
 * reward goes through Take(), which stores the reward, and then ShowTaken(), which animates it and
 * looks for the next one. Take() leaves the counters suspended when it succeeds, so ShowTaken()
 * must follow it.
 */
#include "game/decor/win_collections.h"

#include "engine/core/container.h"
#include "engine/database/data_requester.h"
#include "game/hud/counters.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::Windows {

using namespace MergeGames;
using UI::RectLayoutScroll, UI::RectLayoutStrategy;

namespace {

void UnLoad(const ResourceTaskList& pictures) {
    for (const auto& picture : pictures) picture->UnLoad(false);
}

}  // namespace

void CollectionTab::UpdateCounter(int count) {
    count_ = count;
    // The badge is hidden at 0, but the count is kept anyway, since the choice of a tab reads it
    // through CounterValue().
    counter_->SetActive(count > 0);
    counter_->GetInChildren<Text>()->SetText(fmt::format("{}", count));
}

// --- Tabs

void WinCollections::Initialize() {
    content_ = Container::Get<IMergeGameResourceManager>();
    scrollRect_->OnChanged.Add(*this, [this](Vector2) {
        // The list also moves when the window scrolls it, as in ScrollTo(). Only a drag by the
        // player ends the flights.
        if (scrollRect_->IsDragged()) CancelFlights();
    });
    constexpr float distance = 300;  // beyond the visible part of the list, in which pictures are loaded
    rectLayout_->Initialize(RectLayoutScroll::Vertical, RectLayoutStrategy::LoadUnload, pictures_, distance, distance);
    pictures_->StartProcess();
    const auto& groups = content_->CollectionsGroups();
    for (int i = 0; i < std::ssize(groups); i++) {
        CollectionTab& tab = Object::Copy(*collectionTabPrefab_, tabsPanel_.Get());
        // The tab shows the level 1 item of the group's first collection, so a group needs at
        // least one collection.
        const std::string first = DataMapper::ToKey(groups[static_cast<size_t>(i)][0]->Type, 1);
        tab.Setup(content_->GetResKey(first, ResKeyType::Item));
        tab.TheButton().OnClick.Add(*this, [this, i] { OnClickTab(i); });
        tabs_.emplace_back(&tab);
        // Has to come after the tab is added, because it looks the tab up by its index.
        UpdateCounter(i);
    }
    // Relies on the counters set in the loop above. Without any rewards, the first tab opens;
    // without groups, none does.
    const auto withRewards = std::ranges::find_if(tabs_, [](const auto& tab) { return tab->CounterValue() > 0; });
    if (!tabs_.empty()) OnClickTab(withRewards == tabs_.end() ? 0 : static_cast<int>(withRewards - tabs_.begin()));
}

void WinCollections::UpdateCounter(int index) {
    int count = 0;
    // Adds up the rewards of the whole group: collections with 2, 0 and 1 of them give 3.
    for (const auto& collection : content_->CollectionsGroups()[static_cast<size_t>(index)])
        count += CollectionProgress::Of(*collection, *content_).Rewards();
    tabs_[static_cast<size_t>(index)]->UpdateCounter(count);
}

void WinCollections::OnClickTab(int index) {
    // A click on the open tab changes nothing. activeTab_ starts at -1, so the first call always
    // gets past this and has no old tab to leave.
    if (index == activeTab_) return;
    if (activeTab_ >= 0) {
        tabs_[static_cast<size_t>(activeTab_)]->SetOn(false);
        // Saved before the old views go, for the player's return to this tab.
        tabs_[static_cast<size_t>(activeTab_)]->ScrollPosition = scrollRect_->Position().y;
    }
    activeTab_ = index;
    // The tweens stop while the views that they move still exist; those are destroyed below.
    scrolls_.CancelAll();
    animations_.CancelAll();
    pictures_->CleanupTasks();
    rectLayout_->Restart(true);
    // The exchange empties views_ first, so it doesn't refer to views that are being destroyed.
    for (const Ref<CollectionView>& view : std::exchange(views_, {})) {
        UnLoad(view->ResourceTasks());
        Destroy(view->Host());
    }
    for (const auto& collection : content_->CollectionsGroups()[static_cast<size_t>(index)]) {
        CollectionView& view = Object::Copy(*viewPrefab_, scrollRect_->Content().Get());
        view.Setup(collection, *content_);
        // The handlers refer to the view but sit in its own events, so they don't outlast it.
        view.OnClickGetReward.Add(*this, [this, &view](int level) { OnClickGetReward(view, level); });
        view.OnClickGetFinalReward.Add(*this, [this, &view] { OnClickGetFinalReward(view); });
        views_.emplace_back(&view);
        rectLayout_->Add(&view);
    }
    const CollectionTab& tab = *tabs_[static_cast<size_t>(index)];
    tabs_[static_cast<size_t>(index)]->SetOn(true);
    // The new views need their places before PositionOf() can tell where to scroll.
    RebuildLayout(Host());
    // A reward that can be taken comes before the saved position, which is used only if the tab
    // has none.
    const auto first = std::ranges::find_if(views_, [](const auto& view) { return view->Rewards() > 0; });
    if (first != views_.end())
        scrollRect_->SetPosition(scrollRect_->PositionOf((*first)->Host(), 1));
    else
        scrollRect_->SetPosition({0, tab.ScrollPosition});
    // Comes last, as which pictures are near the visible part depends on the scroll position.
    rectLayout_->UpdateVisibility();
}

void WinCollections::OnClose(bool isForced) {
    std::vector<ResourceTaskList> all;
    // The views of the open tab are enough: OnClickTab() has unloaded the pictures of the tabs
    // left before.
    for (const Ref<CollectionView>& view : views_) all.push_back(view->ResourceTasks());
    pictures_->StopProcess(all, &UnLoad);
    WindowAbstract::OnClose(isForced);
}

// --- Rewards

// Returns false if the reward was taken already, as after a double tap.
bool WinCollections::Take(const Reward& reward, const std::string& key) {
    if (content_->PropsStorage()->CheckItemProperties(key, ItemProperties::ReceiveCollectionReward)) return false;
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    // The reward and the mark that it was taken share one unit of work, so that one isn't stored
    // without the other.
    db::UnitOfWork work(DataRequesterLocal::Connection());
    // Suspended before the balance changes, or the counter would show the new amount before the
    // reward has flown there.
    counters->SuspendUpdate();
    Container::Get<ICurrencyHelper>()->Reward(reward);
    content_->PropsStorage()->SetItemProperties(key, ItemProperties::ReceiveCollectionReward);
    if (!work.Commit()) {
        // No flight follows a failed commit, so the counters have to resume here.
        counters->ResumeUpdate();
        return false;
    }
    audio::Play("preload:collect_reward");
    // Views exist only for the open tab, so the reward came from there.
    UpdateCounter(activeTab_);
    return true;
}

void WinCollections::OnClickGetReward(CollectionView& view, int level) {
    // Each level has a key of its own. The final reward uses the collection's type alone, which
    // keeps the marks apart.
    const std::string key = DataMapper::ToKey(view.Collection().Type, level);
    const auto reward = std::make_shared<Reward>("open_collection_item");
    reward->AddCurrency(CurrencyType::Energy, 1);
    if (Take(*reward, key)) ShowTaken(&view, &view.Item(level)->RewardIcon(), reward).RunDetached();
}

void WinCollections::OnClickGetFinalReward(CollectionView& view) {
    const auto& reward = view.Collection().Reward;
    // A collection may have no final reward; the click then does nothing.
    if (reward && Take(*reward, view.Collection().Type)) ShowTaken(&view, &view.GiftIcon(), reward).RunDetached();
}

// The reward flies from its icon to the counter. Meanwhile, the icon shrinks and uncovers the item's picture. The list
// then moves on to the next reward, unless the player has scrolled it.
Task<> WinCollections::ShowTaken(Ref<CollectionView> view, Ref<Object> icon, std::shared_ptr<Reward> reward) {
    // Shared with the callback of the flight, which can come long after the icon has shrunk.
    const auto flight = std::make_shared<Promise<bool>>();
    Task<bool> landed = flight->Wait();
    const auto currencies = reward->GetFilteredItems<RewardItemCurrency>();
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    if (currencies.empty()) {
        // Without a currency, nothing flies: the counters resume at once, and false lets the list
        // move on as after a normal landing.
        counters->ResumeUpdate();
        flight->Resolve(false);
    } else {
        // Only the first currency of the reward gets a flight.
        const auto [currency, amount] = currencies[0]->Value;
        counters->ThrowPopupInfo(icon->WorldPosition(), Tools::GainToString(amount));
        flights_.push_back(counters->AnimateCharging(currency, UI::CalcObjectsQuantity(amount, 1, 10),
                                                     icon->WorldPosition(),
                                                     [flight](bool forced) { flight->Resolve(forced); }));
    }
    Tween shrinking{.seconds = 0.2f, .target = icon};
    shrinking.step = [icon](float t) { icon->SetScale(1 - t); };
    co_await animations_.Play(shrinking);
    // The icon or the view may be gone after a wait, for example when the player has changed tabs,
    // hence these checks. The scale returns to 1 so that the icon isn't left at size 0.
    if (icon) icon->SetScale(1);
    if (view) view->Update();
    const bool isForced = co_await landed;
    // The list stays where it is while this collection has more rewards to take.
    if (!isForced && view && view->Rewards() == 0) ShowNextReward();
}

void WinCollections::CancelFlights() {
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    // Flights are removed from the list only here, so it can also contain some that have landed.
    for (const int flight : std::exchange(flights_, {})) counters->CancelAnimation(flight);
}

void WinCollections::ShowNextReward() {
    for (const Ref<CollectionView>& view : views_) {
        if (view->Rewards() > 0) return ScrollTo(*view);
    }
    // The open tab has nothing left, so another tab with rewards opens, and OnClickTab() scrolls
    // to the first of them.
    for (size_t i = 0; i < tabs_.size(); i++) {
        if (tabs_[i]->CounterValue() > 0) return OnClickTab(static_cast<int>(i));
    }
}

void WinCollections::ScrollTo(const CollectionView& view) {
    const Vector2 to = scrollRect_->PositionOf(view.Host(), 1);
    // Scrolling has its own set of animations, so a new scroll replaces the old one without
    // stopping the icons that shrink.
    scrolls_.CancelAll();
    scrolls_.Register(scrollRect_->TweenTo(to, 0.4f, Ease::InCubic));
}

void CollectionTab::Describe() {
    Class<CollectionTab> c("Game.Windows.CollectionTab");
    c.bases<Component>();
    c.parts<&CollectionTab::collectionIcon_, &CollectionTab::on_, &CollectionTab::counter_>();
}

void WinCollections::Describe() {
    using W = WinCollections;
    Class<W> c("Game.Windows.WinCollections");
    c.bases<WindowAbstract>();
    c.method("Initialize", &W::Initialize);
    c.parts<&W::tabsPanel_, &W::collectionTabPrefab_, &W::viewPrefab_, &W::scrollRect_, &W::rectLayout_>();
}

}  // namespace Game::Windows
