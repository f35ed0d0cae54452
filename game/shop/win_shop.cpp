/*
 * Copies the prefab of each active product group into a scroll list and sells what the player
 * clicks there. Initialize sets the order of the groups, then builds the list in the next frame,
 * or starts the store first and waits for its answer. The copies are kept in groups_, which
 * scrolling and the hiding of sold groups rely on, so neither has an effect before the list is
 * built. A click is routed by the type of its content to a store purchase, to a payment or ad with
 * a reward, or to the shop for merge items. Animations in scrolls_ block clicks, and isBuying_
 * holds back the hiding of groups during a store purchase.
 */
#include "game/shop/win_shop.h"

#include "engine/core/container.h"
#include "engine/database/after_commit.h"
#include "engine/scenes/location_messages.h"
#include "game/ads/ads.h"
#include "game/hud/counters.h"
#include "game/hud/reward_animators.h"
#include "game/rewards/currency_helper.h"
#include "game/rewards/reward.h"
#include "game/shop/purchase_activity.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::Windows {

void WinShop::Initialize(const Value& first) {
    bank_ = Container::Get<IBankManager>();
    if (first.Is<ProductGroupType>()) {
        // Erasing first keeps the group from appearing twice. With Diamonds, the default order
        // becomes Diamonds, StarterPack, MergeGameItemsShop; a type that isn't in the list is
        // added as a fourth group.
        std::erase(order_, first.To<ProductGroupType>());
        order_.insert(order_.begin(), first.To<ProductGroupType>());
    }
    Container::Get<ICurrencyHelper>()->OnShowDiamonds.Add(*this,
                                                          [this] { TryScrollToGroup(ProductGroupType::Diamonds); });
    spinner_->Host().SetActive(!bank_->Initialized());
    (bank_->Initialized() ? MakeGroups() : WaitForStore()).RunDetached();
}

Task<> WinShop::WaitForStore() {
    co_await NextFrame();
    // Subscribes before the store is started, so that an answer given during InitStore isn't
    // missed.
    bank_->OnStoreInitCompleted.Add(*this, &WinShop::OnStoreInited);
    bank_->InitStore();
}

// If the player stays, the shop opens as soon as there is a network connection.
void WinShop::OnStoreInited(bool isOpen) {
    if (IsClosing()) return;
    spinner_->Host().SetActive(false);
    closed_->SetActive(!isOpen);
    if (!isOpen) return bank_->ShowInitErrorWindow();
    // After a failure the handler stays subscribed, so a later success still builds the list.
    // After a success it must go, since another call would copy the groups a second time.
    bank_->OnStoreInitCompleted.Remove(*this, &WinShop::OnStoreInited);
    MakeGroups().RunDetached();
}

// --- Groups

Task<> WinShop::MakeGroups() {
    co_await NextFrame();
    MakeGroupsNow();
}

void WinShop::MakeGroupsNow() {
    for (const ProductGroupType type : order_) {
        const auto it = std::ranges::find_if(contentGroupPrefabs_,
                                             [&](const auto& prefab) { return prefab->ProductType() == type; });
        const auto products = bank_->GetProductGroup<IProductGroup>(type);
        if (!products || !products->IsActive()) continue;
        // The iterator may be the end of the list, so it must not be dereferenced before this
        // test. Groups skipped here never enter groups_.
        if (it == contentGroupPrefabs_.end()) continue;
        Object& group = Object::Copy((*it)->Host(), scrollRect_->Content().Get());
        group.SetActive(true);
        group.Get<BaseContentGroup>()->Init(products->Items(), {*this, &WinShop::OnClick});
        groups_[type] = &group;
    }
    // none_of is true for an empty map, so the notice also appears when the store works but has no
    // group to show.
    closed_->SetActive(std::ranges::none_of(groups_, [](const auto& group) { return group.second->IsActive(); }));
    bank_->OnValidationCompleted.Add(*this, [this](auto&&...) { HideSoldGroups(); });
    Appear();
}

// The groups fade in and slide up.
void WinShop::Appear() {
    constexpr float distance = 250;
    const Ref<Arrangement> list = scrollRect_->Content()->Get<Arrangement>();
    Tween appearing{.seconds = 0.5f, .ease = Ease::OutCubic, .target = contentCanvasGroup_, .settles = true};
    // The padding is captured by value before the first step changes it, so each step starts from
    // the original. At t = 0 the list is transparent and 250 lower, at t = 0.5 it is 125 lower,
    // and at t = 1 it has its own padding again.
    appearing.step = [content = contentCanvasGroup_, list, pad = list->Padding()](float t) {
        content->SetAlpha(t);
        list->SetPadding({pad.left, pad.top + distance * (1 - t), pad.right, pad.bottom});
    };
    scrolls_.Register(appearing);
}

// Hides products that are sold only once and were paid for late, while the shop was open. A purchase made here closes
// the window instead.
void WinShop::HideSoldGroups() {
    if (isBuying_) return;
    for (const auto& [type, group] : groups_) {
        std::shared_ptr<IProductGroup> products;
        // A group that the bank doesn't return stays as it is.
        if (bank_->TryGetProductGroup(type, products) && !products->IsActive()) group->SetActive(false);
    }
}

bool WinShop::TryScrollToGroup(ProductGroupType type) {
    const auto group = groups_.find(type);
    if (group == groups_.end()) return false;
    // The opening animation moves the padding, so it has to stop before the target is measured.
    // The layout is then rebuilt because the position is read from it.
    scrolls_.CancelAll();
    RebuildLayout(*scrollRect_->Content());
    const Vector2 to = scrollRect_->PositionOf(*group->second, 1);
    // Without a distance to cover, no tween is registered, and clicks aren't blocked for its 0.4
    // seconds.
    if (to != scrollRect_->Position()) scrolls_.Register(scrollRect_->TweenTo(to, 0.4f, Ease::InCubic));
    return true;
}

// --- Purchases

void WinShop::OnClick(BasePack& pack, const std::shared_ptr<IContent>& content, const Action<bool>& onResult) {
    // While the list moves, a click is answered as not bought.
    if (scrolls_.IsAny()) return onResult(false);
    if (const auto product = std::dynamic_pointer_cast<IStoreContent>(content)) {
        isBuying_ = true;
        PurchaseActivity::Start(product, pack.Host().WorldPosition(), {*this, [this, onResult](bool isPaid) {
            // Has to be cleared before HideSoldGroups, which returns at once while it is set. The
            // call catches up on a validation that was ignored during the purchase.
            isBuying_ = false;
            if (!isPaid) HideSoldGroups();
            if (isPaid && !IsClosing()) Close();
            onResult(isPaid);
        }});
    } else if (const auto offer = std::dynamic_pointer_cast<IRewardContent>(content)) {
        Buy(offer, pack.Host().WorldPosition(), onResult);
    } else if (const auto item = std::dynamic_pointer_cast<IMergeGameContent>(content)) {
        Buy(item, pack.Host().WorldPosition(), onResult);
    } else {
        LogError(this, "WinShop: OnClick. Incorrect pack type");
    }
}

// Price and reward belong to one unit of work. An ad that was watched pays even if the window is gone. The window stays
// open if the shop doesn't count this product.
void WinShop::Buy(const std::shared_ptr<IRewardContent>& content, Vector2 from, const Action<bool>& onResult) {
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    const auto fly = [=](bool isBought) {
        // Resumes the counters here if nothing was bought or no animation started. Otherwise they
        // stay suspended for the animation.
        if (!isBought || !UI::AnimateCurrencies(content->Reward(), from)) counters->ResumeUpdate();
    };
    // The lambdas below hold this reference and their own copy of bank_ instead of using members,
    // so they still work when the window no longer exists.
    const Ref<WinShop> window = this;
    const auto give = [content, window, bank = bank_] {
        const auto messages = Container::Get<ILocationMessageDispatcher>();
        messages->SendMessage("lootbox_opening", "purchase", {});
        Container::Get<ICurrencyHelper>()->Reward(
            content->Reward(), [messages] { messages->CancelMessage("lootbox_opening", "purchase", false); });
        const std::string& counted = content->AmountKey();
        // An empty key means that the product isn't counted, which closes the window. For a
        // counted one, the result of ModifyAmount decides.
        const bool closes = counted.empty() || bank->ModifyAmount(counted, content->AmountModificator());
        if (closes)
            AfterCommit([window] {
                if (window) window->Close();
            });
        return true;
    };
    if (!content->Advertised()) {
        const CurrencyValue price = content->GetPrice();
        counters->SuspendUpdate();  // until the first piece arrives
        // The reward is handed to Pay instead of being given afterwards, which ties it to the
        // payment.
        const bool isBought =
            Container::Get<ICurrencyHelper>()->Pay(price.Currency, price.Value, content->Name(), give);
        fly(isBought);
        return onResult(isBought);
    }
    Container::Get<IAdManager>()->ShowRewardedVideo(content->Name(), [=](bool isWatched) {
        // Suspended only after the video, just before the reward changes the amounts.
        counters->SuspendUpdate();
        if (isWatched) give();
        fly(isWatched);
        onResult(isWatched);
    });
}

// Bought items go to the stack. The window stays open for more.
void WinShop::Buy(const std::shared_ptr<IMergeGameContent>& content, Vector2 from, const Action<bool>& onResult) {
    const auto shop = bank_->GetProductGroup<IMergeGameItemsShopGroup>(ProductGroupType::MergeGameItemsShop);
    if (!shop) return onResult(false);
    shop->Purchase(content, {*this, [=](bool isBought) {
        if (isBought) UI::MergeItemAnimator::Throw(content->Key(), 1, from);
        onResult(isBought);
    }});
}

void WinShop::Describe() {
    Class<WinShop> c("Game.Windows.WinShop");
    c.bases<WindowAbstract>();
    c.method("Initialize", &WinShop::Initialize);
    c.method("TryScrollToGroup", &WinShop::TryScrollToGroup);
    // The order is never empty, since Initialize inserts right after erasing. Before Initialize,
    // this returns StarterPack. The plus sign turns the lambda into a plain function pointer.
    c.property("FirstGroup", +[](const WinShop& shop) { return shop.order_.front(); });
    c.parts<&WinShop::scrollRect_, &WinShop::contentCanvasGroup_, &WinShop::spinner_, &WinShop::contentGroupPrefabs_,
            &WinShop::closed_>();
}

}  // namespace Game::Windows
