#include "game/shop/shop_packs.h"

#include "engine/core/container.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/rewards/reward.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game {
namespace {

std::string Number(int value) { return Format("{0:N0}", value); }

std::string AmountOf(const Reward& reward) {
    const auto currencies = reward.GetFilteredItems<RewardItemCurrency>();
    return currencies.empty() ? std::string() : Number(currencies.front()->Value.Value);
}

}  // namespace

void BasePack::Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) {
    content_ = content;
    onPressed_ = onPressed;
    btnBuy_->OnClick.Add(*this, [this] {
        btnBuy_->SetInteractable(false);
        onPressed_(*this, content_, {*this, [this](bool isBought) {
            btnBuy_->SetInteractable(true);
            if (isBought) OnBought();
        }});
    });
}

void BasePack::Offer(const std::string& amount, const std::string& price) {
    amount_->SetText(amount);
    btnBuy_->Label()->SetText(price);
}

void BasePack::Describe() {
    Class<BasePack> c("Game.BasePack");
    c.bases<Component>();
    c.parts("amount", &BasePack::amount_, "btnBuy", &BasePack::btnBuy_);
}

void StoreContentPack::Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) {
    BasePack::Init(content, onPressed);
    const auto* product = dynamic_cast<const IStoreContent*>(content.get());
    if (!product) return LogError("StoreContentPack: Incorrect pack type", this);
    const auto inStore = product->StoreProduct();
    Host().SetActive(product->IsActive() && inStore);  // what can't be bought isn't there
    if (inStore) Offer(AmountOf(product->Reward()), inStore->LocalizedPrice());
}

void StoreContentPack::Describe() {
    Class<StoreContentPack> c("Game.StoreContentPack");
    c.bases<BasePack>();
}

void RewardContentPack::Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) {
    BasePack::Init(content, onPressed);
    const auto* offer = dynamic_cast<const IRewardContent*>(content.get());
    if (!offer) return LogError("RewardContentPack: Incorrect pack type", this);
    Host().SetActive(offer->IsActive());
    Offer(AmountOf(offer->Reward()),
          offer->Advertised() ? Translated("WinShop", "WATCH") : Number(offer->GetPrice().Value));
}

void RewardContentPack::Describe() {
    Class<RewardContentPack> c("Game.RewardContentPack");
    c.bases<BasePack>();
}

void MergeGameContentPack::Init(const std::shared_ptr<IContent>& content, const PackPressed& onPressed) {
    BasePack::Init(content, onPressed);
    Show();
}

void MergeGameContentPack::Show() {
    const auto* item = dynamic_cast<const IMergeGameContent*>(content_.get());
    if (!item) return LogError("MergeGameContentPack: Incorrect pack type", this);
    const auto resources = DeduzUrazod::Container::Get<MergeGames::IMergeGameResourceManager>();
    heap_->SetSprite(resources->GetResKey(item->Key(), MergeGames::ResKeyType::Item));
    const bool isLeft = item->Quantity() > 0;
    btnBuy_->SetInteractable(isLeft);
    Offer(isLeft ? Format(Translated("common", "X_NUMBER_TMPLT"), item->Quantity()) : std::string(),
          isLeft ? Number(item->Price()) : Translated("WinShop", "BTN_SOLD"));
}

void MergeGameContentPack::Describe() {
    Class<MergeGameContentPack> c("Game.MergeGameContentPack");
    c.bases<BasePack>();
    c.parts("heap", &MergeGameContentPack::heap_);
}

void BaseContentGroup::Init(const std::vector<std::shared_ptr<IContent>>& contents, const PackPressed& onPressed) {
    for (size_t i = 0; i < items_.size(); i++) {
        items_[i]->Host().SetActive(i < contents.size());
        if (i < contents.size()) items_[i]->Init(contents[i], onPressed);
    }
}

void BaseContentGroup::Describe() {
    Class<BaseContentGroup> c("Game.BaseContentGroup");
    c.bases<Component>();
    c.field("productGroupType", &BaseContentGroup::productGroupType_);
    c.parts("items", &BaseContentGroup::items_);
}

}  // namespace Game
