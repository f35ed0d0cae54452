#include "game/hud/rewards_panel.h"

#include "engine/core/container.h"
#include "engine/core/multiple_events_handler.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/economy/currency_words.h"
#include "game/hud/counters.h"
#include "game/merge_board/items/merge_resources.h"
#include "platform/app/app.h"
#include "platform/audio/audio.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/controls.h"
#include "platform/ui/layout.h"

namespace Game::UI {
namespace {

size_t IndexOf(CurrencyType currency) {
    return static_cast<size_t>(std::ranges::find(AllCurrencies, currency) - AllCurrencies);
}

// Returns false if the currency has no colour.
bool SetColorOf(CurrencyType currency, const std::vector<Color>& colors, Text& text) {
    const size_t index = IndexOf(currency);
    if (index >= colors.size()) return false;
    text.SetColor(colors[index]);
    return true;
}

}  // namespace

// --- Single items

bool RewardObject::Refuse(const IRewardItem& item) {
    item_ = nullptr;
    LogError(this, "{}: Handler for reward item '{}' is not implemented!", ClassName(typeid(*this)), item.ToString());
    return false;
}

std::string RewardObject::PictureOf(const IRewardItem& item) const {
    using namespace MergeGames;
    const auto* boardItem = dynamic_cast<const RewardItemMergeGameItem*>(&item);
    if (boardItem && prefersRewardIcons_) {
        const auto items = Container::Get<IMergeGameResourceManager>();
        const std::string icon = items->GetResKey(boardItem->Key, ResKeyType::ItemRewardIcon);
        if (app::TheContent().Picture(icon)) return icon;
    }
    return item.Look().sprite;
}

bool RewardObject::AssignRewardItem(const std::shared_ptr<IRewardItem>& item) {
    const RewardLook look = item->Look();
    if (look.sprite.empty()) return Refuse(*item);
    item_ = item;
    if (iconImage_) iconImage_->SetSprite(PictureOf(*item));
    if (iconText_) {
        iconText_->Host().SetActive(!look.text.empty() && !(hideTextForSingleItem_ && look.count == 1));
        iconText_->SetText(look.text);
        SetColorOf(look.currency, colors_, *iconText_);
    } else if (item->ItemType() == RewardItemType::InfiniteEnergy) {
        LogError(this, "{}: Infinite Energy display is not correct!", ClassName(typeid(*this)));
    }
    return true;
}

void RewardObject::Describe() {
    Class<RewardObject> c("Game.UI.RewardObject");
    c.bases<Component>();
    c.method("AssignRewardItem", &RewardObject::AssignRewardItem);
    c.property("RewardItem", &RewardObject::RewardItem);
    c.property("IconImage", +[](const RewardObject& object) { return object.iconImage_; });
    c.property("IconText", +[](const RewardObject& object) { return object.iconText_; });
    c.field("iconImage", &RewardObject::iconImage_).optional().hidden();
    c.field("iconText", &RewardObject::iconText_).optional().hidden();
    c.parts<&RewardObject::style_, &RewardObject::hideTextForSingleItem_, &RewardObject::prefersRewardIcons_,
            &RewardObject::colors_>();
}

bool CurrencyRewardObject::AssignRewardItem(const std::shared_ptr<IRewardItem>& item) {
    const auto* currency = dynamic_cast<const RewardItemCurrency*>(item.get());
    if (!currency) return Refuse(*item);
    if (!RewardObject::AssignRewardItem(item)) return false;
    const size_t index = IndexOf(currency->Value.Currency);
    Text* shown = index < currencyTexts_.size() ? currencyTexts_[index].Get() : Label();
    if (Label()) Label()->Host().SetActive(false);
    for (const Ref<Text>& text : currencyTexts_) text->Host().SetActive(false);
    if (!shown) return true;
    shown->SetText(item->Look().text);
    shown->Host().SetActive(true);
    return true;
}

void CurrencyRewardObject::Describe() {
    Class<CurrencyRewardObject> c("Game.UI.CurrencyRewardObject");
    c.bases<RewardObject>();
    c.parts<&CurrencyRewardObject::currencyTexts_>();
}

// --- Gifts

void RewardObjectChest::OnCreated() {
    Host().Get<Button>()->OnClick.Add(*this, [this] {
        const auto windows = Container::Get<IWindowsManager>();
        windows->OpenWindowPopUp("WinRewardContent", {TheInput().PointerPosition(), assignedReward_});
    });
}

void RewardObjectChest::AssignReward(const std::shared_ptr<Reward>& reward, const std::string& sprite) {
    assignedReward_ = reward;
    if (!sprite.empty()) Host().Get<Image>()->SetSprite(sprite);
    Host().SetActive(reward && !reward->IsEmpty());
}

void RewardObjectChest::Describe() {
    Class<RewardObjectChest> c("Game.UI.RewardObjectChest");
    c.bases<Component>();
}

// --- Panels

void RewardsPanel::AddReward(const Reward& reward) {
    for (const auto& item : reward.GetSortedItems()) AddRewardItem(item);
    reward_ = reward;
}

void RewardsPanel::UpdateView() {
    if (!reward_) return LogError(this, "RewardsPanel: Reward is not assigned!");
    const Reward reward = *reward_;
    Clear();
    AddReward(reward);
}

void RewardsPanel::AddRewardItem(const std::shared_ptr<IRewardItem>& item) {
    RewardObject& object = Object::Copy(PrefabFor(*item), &Host());
    if (!object.AssignRewardItem(item)) return Destroy(object.Host());
    objects_.emplace_back(&object);
    if (auto* grid = Host().Get<Grid>()) grid->SetColumns(objects_.size() == 4 ? 2 : 3);  // no single card below three
}

void RewardsPanel::AddRewardAsChest(const std::shared_ptr<Reward>& reward, const std::string& sprite) {
    if (!rewardChestPrefab_) return LogError(this, "RewardsPanel: Prefab(s) is not assigned!");
    RewardObjectChest& chest = Object::Copy(*rewardChestPrefab_, &Host());
    chest.AssignReward(reward, sprite);
    chests_.emplace_back(&chest);
}

void RewardsPanel::ShrinkToFit() {
    const float width = Host().Size().x, needed = PreferredSizeOf(Host(), Axis::Horizontal);
    Host().SetScale(needed > width ? width / needed : 1);
}

void RewardsPanel::Clear() {
    for (const Ref<RewardObjectChest>& chest : std::exchange(chests_, {})) {
        if (chest) Destroy(chest->Host());
    }
    for (const Ref<RewardObject>& object : std::exchange(objects_, {})) {
        if (object) Destroy(object->Host());
    }
    reward_.reset();
}

// Copies of the pictures fly; the cards stay. The flights go on if the panel's window is closed.
void RewardsPanel::AnimateCharging(const Action<bool>& onComplete) {
    const auto counters = Container::Get<ICurrencyUIHandlersManager>();
    const auto isForced = std::make_shared<bool>(false);
    const MultipleEventsHandler landings([=] { onComplete(*isForced); });
    landings.Begin();
    bool flies = false;
    for (const Ref<RewardObject>& object : objects_) {
        const auto currency = std::dynamic_pointer_cast<RewardItemCurrency>(object->RewardItem());
        const auto item = std::dynamic_pointer_cast<RewardItemMergeGameItem>(object->RewardItem());
        Object* icon = object->Icon();
        if (!icon || (!currency && !item)) continue;
        Object& copy = Object::Copy(*icon, icon);
        copy.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        copy.SetSize(icon->Size());
        copy.SetAnchoredPosition({0, 0});
        const Action<bool> onLanded = landings.AddEvent<bool>([isForced, counters](bool forced) {
            counters->ResumeUpdate();
            *isForced |= forced;
        });
        const int flight = currency ? counters->AnimateCharging(currency->Value.Currency, copy, onLanded)
                                    : counters->AnimateToStack(copy, item->Count, onLanded);
        if (flight == 0) Destroy(copy);
        flies |= flight != 0;
    }
    if (!flies) counters->ResumeUpdate();
    landings.End();
}

Task<bool> RewardsPanel::AnimateCharging() {
    const auto landed = std::make_shared<Promise<bool>>();
    Task<bool> task = landed->Wait();
    AnimateCharging([landed](bool forced) { landed->Resolve(forced); });
    return task;
}

bool RewardsPanel::Take(const std::function<bool()>& give, const char* sound) {
    const auto counters = Container::Get<ICurrencyUIHandlersManager>();
    counters->SuspendUpdate();
    if (!give()) {
        counters->ResumeUpdate();
        return false;
    }
    if (!objects_.empty()) audio::Play(sound);
    AnimateCharging().RunDetached();
    return true;
}

void RewardsPanel::Describe() {
    Class<RewardsPanel> c("Game.UI.RewardsPanel");
    c.bases<Component>();
    c.method("AddReward", &RewardsPanel::AddReward);
    c.method("AddRewardItem", &RewardsPanel::AddRewardItem);
    c.method("AddRewardAsChest",
             +[](RewardsPanel& panel, const std::shared_ptr<Reward>& reward, const std::optional<std::string>& sprite) {
        panel.AddRewardAsChest(reward, sprite.value_or(""));
    });
    c.method("UpdateView", &RewardsPanel::UpdateView);
    c.method("Clear", &RewardsPanel::Clear);
    c.method<void(const Action<bool>&)>("AnimateCharging", &RewardsPanel::AnimateCharging);
    c.property("Objects", &RewardsPanel::Objects);
    c.field("rewardPrefab", &RewardsPanel::rewardPrefab_).hidden();
    c.field("rewardChestPrefab", &RewardsPanel::rewardChestPrefab_).optional().hidden();
}

const RewardObject& RewardsPanelWithStyles::PrefabFor(const IRewardItem& item) const {
    const auto it =
        std::ranges::find_if(stylePrefabs_, [&](const auto& prefab) { return prefab->Style() == item.ItemType(); });
    return it == stylePrefabs_.end() ? RewardsPanel::PrefabFor(item) : **it;
}

void RewardsPanelWithStyles::Describe() {
    Class<RewardsPanelWithStyles> c("Game.UI.RewardsPanelWithStyles");
    c.bases<RewardsPanel>();
    c.field("stylePrefabs", &RewardsPanelWithStyles::stylePrefabs_).hidden();
}

// --- Rewards as text

void TextRewardsPanel::AddReward(const Reward& reward) {
    const RewardItems items = reward.GetSortedItems();
    if (items.size() > 1) LogError(this, "TextRewardsPanel: Only single reward supported!");
    for (const auto& item : items) AddRewardItem(item);
}

void TextRewardsPanel::AddRewardItem(const std::shared_ptr<IRewardItem>& item) {
    const auto* currency = dynamic_cast<const RewardItemCurrency*>(item.get());
    if (!currency) return LogError(this, "TextRewardsPanel: Unsupported reward type '{}'!", item->ToString());
    Text& text = Object::Copy(*rewardPrefab_, &Host());
    text.SetText(InWords(currency->Value));
    if (!SetColorOf(currency->Value.Currency, colors_, text)) {
        const int number = static_cast<int>(currency->Value.Currency);
        LogError(this, "TextRewardObject: Color for '{}' is not defined!",
                 EnumerationText(typeOf<CurrencyType>, number));
    }
    texts_.emplace_back(&text);
}

void TextRewardsPanel::Clear() {
    for (const Ref<Text>& text : std::exchange(texts_, {})) {
        if (text) Destroy(text->Host());
    }
}

void TextRewardsPanel::Describe() {
    Class<TextRewardsPanel> c("Game.UI.TextRewardsPanel");
    c.bases<Component>();
    c.method("AddReward", &TextRewardsPanel::AddReward);
    c.method("AddRewardItem", &TextRewardsPanel::AddRewardItem);
    c.method("Clear", &TextRewardsPanel::Clear);
    c.method("AnimateCharging", +[](TextRewardsPanel& panel, const Action<bool>& onComplete) {
        LogError(&panel, "TextRewardsPanel: Unsupported method 'AnimateCharging'!");
        onComplete(false);
    });
    c.parts<&TextRewardsPanel::rewardPrefab_, &TextRewardsPanel::colors_>();
}

}  // namespace Game::UI
