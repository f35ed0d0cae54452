/*
 * Fills a window about one item: first its chain, level by level, then the footer about its
 * origin, then the sales. Initialize fetches the content manager before anything else, since
 * ShowChain and ShowOrigin read from it, and UpdateSales needs the entries that ShowChain has
 * built. These are in items_ in ascending order, so level n is at index n - 1, which both the
 * sales and the purchases rely on. Prices are set again each time the shop group reports a change.
 */
#include "game/merge_screen/win_item_information.h"

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/hud/reward_animators.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_screen/item_origin.h"
#include "game/settings/tools.h"
#include "game/shop/bank_manager.h"
#include "platform/base/log.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {

void ChainItemInfo::SetupSales(int price) {
    saleLabel_->SetActive(price > 0);
    btnPurchase_->Host().SetActive(price > 0);
    btnPurchase_->Label()->SetText(Tools::NumberToString(price));
}

void WinItemInformation::Initialize(const IMergeGameContent& offer) {
    // If no item can be created from the offer's key, the window isn't filled.
    if (const auto item = BoardItem::TryCreate(offer.Key(), *Container::Get<IMergeGameResourceManager>()))
        Initialize(*item);
}

void WinItemInformation::Initialize(const BoardItem& item) {
    content_ = Container::Get<IMergeGameResourceManager>();
    const auto chain = content_->Settings()->ChainsInfo.Find(item.Type);
    if (!chain) return;
    SetTitleText(Translated("__mg_locale__", chain->GetTitleLocaleKey()));
    itemLine_->SetText(Translated("item_lines", chain->GetItemLocaleKey(item.Level)));
    ShowChain(item, *chain);
    ShowOrigin(item, *chain);
    // Chain and origin are already visible here, so without the shop group only the sales are
    // missing: ShowChain has hidden every purchase button with price 0.
    if (!Container::Get<IBankManager>()->TryGetProductGroup(ProductGroupType::MergeGameItemsShop, shop_))
        return LogError("MergeGameItemsShop is not found");
    shop_->OnItemsForSaleChanged.Add(*this, &WinItemInformation::UpdateSales);
    // Shows the offers that exist already; the subscription covers later changes.
    UpdateSales();
}

void WinItemInformation::ShowChain(const BoardItem& item, const ChainInfo& chain) {
    chain_ = item.Type;
    for (int level = 1; level <= chain.Count; level++) {
        const std::string key = DataMapper::ToKey(item.Type, level);
        ChainItemInfo& info = Object::Copy(*itemInfoPrefab_, itemsContainer_.Get());
        const bool isKnown = content_->PropsStorage()->HasItem(key);
        info.Show(level, chain.Count, isKnown);
        // A level that the player hasn't discovered gets no picture from here.
        if (isKnown) info.SetPicture(content_->GetResKey(key, ResKeyType::Item));
        info.SetNow(level == item.Level);
        info.SetupSales(0);
        // The button remembers the level and not an offer, so Buy looks up what is for sale at the
        // time of the tap.
        info.PurchaseButton().OnClick.Add(*this, [this, level] { Buy(level); });
        items_.emplace_back(&info);
    }
}

void WinItemInformation::ShowOrigin(const BoardItem& item, const ChainInfo& chain) {
    using Kind = ItemOrigin::Kind;
    const auto settings = content_->Settings();
    const ItemOrigin origin =
        FindOrigin(item, *settings, content_->GetBoardAndInventoryItems(BoardItemsFetchMode::NotSimpleItems));
    // These two kinds share the list of items and differ in the caption. ComesThrough uses a row
    // of pictures instead, and Booster a description without a caption.
    const bool isList = origin.kind == Kind::Gives || origin.kind == Kind::ComesFrom;
    footerRt_->SetActive(origin.kind != Kind::None);
    footerCaption_->Host().SetActive(origin.kind != Kind::Booster);
    footerCaption_->SetText(GetString(origin.kind == Kind::Gives ? "GENERATION_CAPTION" : "CREATION_CAPTION"));
    emittersContainer_->SetActive(isList);
    emittersChainPanel_->SetActive(origin.kind == Kind::ComesThrough);
    boosterPanelRt_->SetActive(origin.kind == Kind::Booster);
    if (isList) AddToFooter(origin.items);
    if (origin.kind == Kind::ComesThrough) {
        // The row of pictures is not extended, so the shorter list sets the end: with 3 pictures
        // and 5 items, the first 3 items are shown.
        for (size_t i = 0; i < emittersChain_.size() && i < origin.items.size(); i++)
            emittersChain_[i]->SetSprite(content_->GetResKey(origin.items[i].Key, ResKeyType::Item));
    }
    if (origin.kind == Kind::Booster)
        boosterDesc_->SetText(GetString(chain.Type == ChainType::Joker ? "BOOSTER_JOKER" : "BOOSTER_SCISSORS"));
}

void WinItemInformation::AddToFooter(const std::vector<BoardItem>& items) {
    for (const BoardItem& item : items) {
        const Object& shown = Object::Copy(*emitterItemPrefab_, emittersContainer_.Get());
        // The prefab must have a child named iconImage that carries the Image.
        shown.Find("iconImage")->Get<Image>()->SetSprite(content_->GetResKey(item.Key, ResKeyType::Item));
    }
}

// --- Sales

void WinItemInformation::UpdateSales() {
    for (size_t i = 0; i < items_.size(); i++) {
        // Index 0 is level 1. A level without an offer gets price 0, which hides its label and
        // button, so this also takes back offers that have ended.
        const auto offer = shop_->FindContent(DataMapper::ToKey(chain_, static_cast<int>(i) + 1));
        items_[i]->SetupSales(offer ? offer->Price() : 0);
    }
}

// Bought items are put on the stack.
void WinItemInformation::Buy(int level) {
    const std::string key = DataMapper::ToKey(chain_, level);
    const auto offer = shop_->FindContent(key);
    const Ref<ChainItemInfo> info = items_[static_cast<size_t>(level - 1)];
    // The offer may have ended since the button was last updated.
    if (!offer) return;
    // Stays blocked until the result arrives, so that further taps can't start a second purchase
    // meanwhile. The callback releases it in both cases, or a failed purchase could not be tried
    // again.
    info->PurchaseButton().SetInteractable(false);
    const auto onBought = [this, info, key](bool isBought) {
        info->PurchaseButton().SetInteractable(true);
        if (isBought) {
            // The button has just become usable again, so a hasty further tap must not buy another
            // item.
            info->PurchaseButton().IgnoreSecondTap();
            UI::MergeItemAnimator::Throw(key, 1, info->Host().WorldPosition());
        } else if (Container::Get<IWindowsManager>()->GetWindow("WinShop")) {
            Close();  // it would cover the shop, which has opened because the player lacks diamonds
        }
    };
    shop_->Purchase(offer, {*this, onBought});
}

void ChainItemInfo::Describe() {
    Class<ChainItemInfo> c("Game.MergeGames.MergeGame.ChainItemInfo");
    c.bases<ChainLevel>();
    c.parts<&ChainItemInfo::now_, &ChainItemInfo::saleLabel_, &ChainItemInfo::btnPurchase_>();
}

void WinItemInformation::Describe() {
    Class<WinItemInformation> c("Game.Windows.WinItemInformation");
    c.bases<WindowAbstract>();
    // Initialize is overloaded, so each signature is spelled out to select the function that is
    // meant.
    c.method<void(const BoardItem&)>("Initialize", &WinItemInformation::Initialize);
    c.method<void(const IMergeGameContent&)>("Initialize", &WinItemInformation::Initialize);
    using W = WinItemInformation;
    c.parts<&W::itemsContainer_, &W::emittersContainer_, &W::emitterItemPrefab_, &W::footerRt_, &W::emittersChainPanel_,
            &W::boosterPanelRt_>();
    c.parts<&W::itemInfoPrefab_, &W::itemLine_, &W::footerCaption_, &W::boosterDesc_, &W::emittersChain_>();
}

}  // namespace Game::MergeGames
