/*
 * Fills the shop window's packs and passes their taps on to the window. A group's Init hands one
 * content to each of its places and hides the places, shelves and finally itself that have nothing
 * to show. A pack keeps its content and the window's callback in BasePack, and OnPress connects a
 * button to them. Init connects the handlers, so it is meant to run once per pack; the merge
 * board's packs get later contents through SetPack. MergeGameShopGroup listens to its product
 * group and redraws its packs when the items for sale change.
 */
#include "game/shop/shop_packs.h"

#include "engine/core/container.h"
#include "engine/time/time_tools.h"
#include "engine/time/timers_scheduler.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/rewards/reward.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

// Returns null and logs an error for another kind of content.
template <class T>
std::shared_ptr<T> As(const std::shared_ptr<IContent>& content, const BasePack& pack, const char* name) {
    // Also null, with the same error, if the content itself is null.
    auto result = std::dynamic_pointer_cast<T>(content);
    if (!result) LogError(&pack, "{}: Incorrect pack type", name);
    return result;
}

}  // namespace

// The derived packs call this first, because their buttons' handlers use both members.
void BasePack::Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) {
    content_ = content;
    onPressed_ = onPressed;
}

// The button is disabled until the result is known.
void BasePack::OnPress(Button& button, const Action<bool>& onResult) {
    // The handler reads content_ when the button is tapped, not when it is connected. After
    // MergeGameContentPack::SetPack, the same handler therefore sells the new item.
    button.OnClick.Add(*this, [this, button = Ref<Button>(&button), onResult] {
        button->SetInteractable(false);
        onPressed_(*this, content_, {*this, [button, onResult](bool isBought) {
            // Enabled before onResult is called, so that onResult has the last word: the merge
            // board's pack disables its button again once the item is sold out.
            button->SetInteractable(true);
            onResult(isBought);
        }});
    });
}

void BasePack::Describe() {
    Class<BasePack> c("Game.BasePack");
    c.bases<Component>();
    c.field("textAmount", &BasePack::textAmount_).optional().hidden();
}

// --- Sold for money

void StoreContentPack::Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) {
    BasePack::Init(content, onPressed);
    const auto product = As<IStoreContent>(content, *this, "StoreContentPack");
    if (!product) return;
    const auto inStore = product->StoreProduct();
    // A product that the store doesn't offer has no price to show, so its pack is hidden and gets
    // neither a reward nor a handler.
    Host().SetActive(product->IsActive() && inStore);
    if (!inStore) return;
    ShowReward(product->Reward());
    inStore->SetLocalizedPrice(*textPrice_);
    OnPress(*button_);
}

// Shows the first currency of the reward and no other. A reward of 500 diamonds followed by 20
// energy is shown as 500.
void StoreContentPack::ShowReward(const Reward& reward) {
    const auto currencies = reward.GetFilteredItems<RewardItemCurrency>();
    if (textAmount_ && !currencies.empty())
        textAmount_->SetText(Tools::NumberToString(currencies.front()->Value.Value));
}

void StoreContentPack::Describe() {
    Class<StoreContentPack> c("Game.StoreContentPack");
    c.bases<BasePack>();
    c.parts<&StoreContentPack::button_, &StoreContentPack::textPrice_>();
}

// Replaces the base version, so textAmount_ isn't used here. Each currency goes to its own text,
// whatever their order in the reward; a third kind is only logged.
void BestDealContentPack::ShowReward(const Reward& reward) {
    for (const auto& currency : reward.GetFilteredItems<RewardItemCurrency>()) {
        const auto& [kind, amount] = currency->Value;
        if (kind == CurrencyType::Diamonds)
            diamondsCount_->SetText(Tools::NumberToString(amount));
        else if (kind == CurrencyType::Energy)
            energyCount_->SetText(Tools::NumberToString(amount));
        else
            LogError(this, "BestDealContentPack.AssignStoreContent: {} is not implemented", currency->ToString());
    }
}

void BestDealContentPack::Describe() {
    Class<BestDealContentPack> c("Game.BestDealContentPack");
    c.bases<StoreContentPack>();
    c.parts<&BestDealContentPack::diamondsCount_, &BestDealContentPack::energyCount_>();
}

// --- Sold for a currency or an ad

void RewardContentPack::Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) {
    BasePack::Init(content, onPressed);
    const auto offer = As<IRewardContent>(content, *this, "RewardContentPack");
    if (!offer) return;
    // May have no value. The pack then isn't hidden for lack of stock and shows no count.
    const auto left = Container::Get<IBankManager>()->GetAmount(offer->AmountKey());
    // The amount matters only to a pack that has a text for it: with 0 left, a pack with
    // `remaining_` is hidden, one without stays visible as long as the offer is active.
    Host().SetActive(offer->IsActive() && !(remaining_ && left && *left < 1));
    if (textAmount_) {
        const auto currencies = offer->Reward().GetFilteredItems<RewardItemCurrency>();
        // Returns before the buttons are connected, so a pack that can't show its amount doesn't
        // react to taps either.
        if (currencies.empty())
            return LogError(this, "RewardContentPack: TryGetAmount. Can't get amount for {}", offer->Name());
        textAmount_->SetText(Tools::NumberToString(currencies.front()->Value.Value));
    }
    if (remaining_ && offer->Advertised() && left)
        remaining_->SetText(Format(Translated("WinShop", "REMAINING_ADS_PACKS"), *left));
    // A pack may have either button or both, and they do the same. The price is read again after
    // each result, because it may differ for the next purchase.
    for (const Ref<Button>& button : {button_, Ref<Button>(currencyButton_)})
        if (button) OnPress(*button, {*this, [this](bool) { UpdatePrice(); }});
    UpdatePrice();
}

void RewardContentPack::UpdatePrice() {
    // The cast would throw for another kind of content, but Init has already returned in that
    // case.
    const auto& offer = dynamic_cast<const IRewardContent&>(*content_);
    // An offer for an ad has no price to show.
    if (!currencyButton_ || offer.Advertised()) return;
    const CurrencyValue price = offer.GetPrice();
    currencyButton_->SetValue(price.Value, price.Currency);
}

void RewardContentPack::Describe() {
    Class<RewardContentPack> c("Game.RewardContentPack");
    c.bases<BasePack>();
    // These three parts may be missing, so the code above checks each of them before use.
    c.field("button", &RewardContentPack::button_).optional().hidden();
    c.field("currencyButton", &RewardContentPack::currencyButton_).optional().hidden();
    c.field("remaining", &RewardContentPack::remaining_).optional().hidden();
}

// --- Items for the merge board

void MergeGameContentPack::Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) {
    BasePack::Init(content, onPressed);
    infoButton_->OnClick.Add(*this, &MergeGameContentPack::ShowInfo);
    // OnPress has just enabled the button again, so a quick second tap could buy another piece.
    // Show runs after a failure as well, as the quantity may have changed.
    OnPress(*button_, {*this, [this](bool isBought) {
        if (isBought) button_->IgnoreSecondTap();
        Show();
    }});
    Show();
}

// Changes the content without calling Init again, which would add a second handler to each button,
// so that one tap would buy twice.
void MergeGameContentPack::SetPack(const std::shared_ptr<IContent>& content, bool isAnimated) {
    content_ = content;
    if (isAnimated) canvasGroup_->Play("arrive");
    Show();
}

// Everything follows from the quantity. With 3 left, the pack shows the price and the count; with
// 1, the price alone; with 0, it is half transparent, disabled and carries the sold sign. Call it
// after each change of content_ or of its quantity.
void MergeGameContentPack::Show() {
    const auto item = As<IMergeGameContent>(content_, *this, "MergeGameContentPack");
    if (!item) return;
    const bool isLeft = item->Quantity() > 0;
    const auto board = Container::Get<MergeGames::IMergeGameResourceManager>();
    icon_->SetSprite(board->GetResKey(item->Key(), MergeGames::ResKeyType::Item));
    canvasGroup_->Host().Get<Group>()->SetAlpha(isLeft ? 1 : 0.5f);
    btnCaption_->SetText(isLeft ? Tools::NumberToString(item->Price()) : Translated("WinShop", "BTN_SOLD"));
    btnIcon_->SetActive(isLeft);
    button_->SetInteractable(isLeft);
    stock_->SetActive(item->Quantity() > 1);
    textAmount_->SetText(Tools::CountToString(item->Quantity()));
    soldSign_->Host().SetActive(!isLeft);
    if (shiny_) shiny_->SetActive(isLeft);
}

// Opens the merge board's window for the item, which also sells it.
void MergeGameContentPack::ShowInfo() const {
    Open("WinItemInformation", {std::dynamic_pointer_cast<IMergeGameContent>(content_)});
}

void MergeGameContentPack::Describe() {
    Class<MergeGameContentPack> c("Game.MergeGameContentPack");
    c.bases<BasePack>();
    using P = MergeGameContentPack;
    c.parts<&P::infoButton_, &P::button_, &P::icon_, &P::canvasGroup_, &P::btnCaption_, &P::btnIcon_, &P::stock_,
            &P::soldSign_>();
    c.field("shiny", &P::shiny_).optional().hidden();
}

// --- Groups

void BaseContentGroup::Init(const std::vector<std::shared_ptr<IContent>>& contents, const PackPressed& onPressed) {
    // Surplus products are logged and dropped: of 5 products for 4 places, the first 4 are shown.
    if (contents.size() > items_.size()) {
        const std::string type = EnumerationText(typeOf<ProductGroupType>, static_cast<int>(productGroupType_));
        LogError("The shop has {} {} products, but only {} places", contents.size(), type, items_.size());
    }
    for (size_t i = 0; i < items_.size(); i++) {
        // Must come before Init, which may hide the pack again if its product isn't sold.
        items_[i]->Host().SetActive(i < contents.size());
        if (i < contents.size()) items_[i]->Init(contents[i], onPressed);
    }
    // Asks which packs are visible, not how many contents there were, so it has to run after the
    // loop in which the packs have decided that for themselves.
    const auto hasPacks = [this](const Object& part) {
        return std::ranges::any_of(
            items_, [&](const auto& pack) { return pack->Host().IsActive() && pack->Host().IsWithin(part); });
    };
    for (const Ref<Object>& shelf : shelves_) shelf->SetActive(hasPacks(*shelf));
    Host().SetActive(hasPacks(Host()));  // the store may offer none of them
}

void BaseContentGroup::Describe() {
    Class<BaseContentGroup> c("Game.BaseContentGroup");
    c.bases<Component>();
    c.field("productGroupType", &BaseContentGroup::productGroupType_);
    c.parts<&BaseContentGroup::items_>();
    c.field("shelves", &BaseContentGroup::shelves_).optional().hidden();
}

void MergeGameShopGroup::Init(const std::vector<std::shared_ptr<IContent>>& contents, const PackPressed& onPressed) {
    // Null if the shop has no such group, for example because its script couldn't be loaded.
    // Nothing is connected then.
    shop_ = Container::Get<IBankManager>()->GetProductGroup<IMergeGameItemsShopGroup>(ProductType());
    if (!shop_) return;
    BaseContentGroup::Init(contents, onPressed);
    // The state that UpdateView compares with to tell new items from a mere change of quantity.
    shown_ = contents;
    btnReset_->Label()->SetText(Tools::NumberToString(shop_->ResetPriceDiamonds()));
    // The packs aren't redrawn here. That is left to UpdateView, which hears of new items through
    // the event below.
    btnReset_->OnClick.Add(*this, [this] {
        if (shop_->BuyNewItems()) btnReset_->IgnoreSecondTap();
    });
    shop_->OnItemsForSaleChanged.Add(*this, &MergeGameShopGroup::UpdateView);
    const auto timer = shop_->ResetTimer();
    timer->SubtimerEvent().AddListener({*this, &MergeGameShopGroup::ShowTime});
    // Shows the time at once, without waiting for the timer's next event.
    ShowTime(timer->GetTimeRemains());
}

void MergeGameShopGroup::ShowTime(TimeSpan remaining) {
    clock_->SetActive(shop_->ResetTimer()->IsActive());
    const std::string time = TimeTools::TimeToString(remaining, TimeFormat::TextShort);
    timerText_->SetText(Format(Translated("WinShop", "NEW_IN"), time));
}

// New items appear one after the other.
void MergeGameShopGroup::UpdateView() {
    const auto contents = shop_->Items();
    // Compares pointers, not keys or quantities. A sale that only lowers an item's quantity leaves
    // the pointers equal, so there is no sound or animation; a new object counts as new even if it
    // has the same key.
    const bool areNew = contents != shown_;
    shown_ = contents;
    if (areNew) audio::Play("common:new_wares");
    for (size_t i = 0; i < items_.size(); i++) {
        items_[i]->Host().SetActive(i < contents.size());
        // The cast throws if a place holds another kind of pack, so this group's places must all
        // be MergeGameContentPack.
        if (i < contents.size()) dynamic_cast<MergeGameContentPack&>(*items_[i]).SetPack(contents[i], areNew);
    }
    ShowTime(shop_->ResetTimer()->GetTimeRemains());
}

void MergeGameShopGroup::Describe() {
    Class<MergeGameShopGroup> c("Game.MergeGameShopGroup");
    c.bases<BaseContentGroup>();
    c.parts<&MergeGameShopGroup::btnReset_, &MergeGameShopGroup::clock_, &MergeGameShopGroup::timerText_>();
}

}  // namespace Game
