#include "game/hud/rewards_panel.h"

#include "engine/core/container.h"
#include "engine/time/time_tools.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/hud/counters.h"
#include "game/merge_board/items/merge_resources.h"
#include "platform/base/format.h"
#include "platform/base/log.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/controls.h"

namespace Game::UI {

namespace {

std::string Plus(int amount) { return Format(Translated("common", "ADD_SCORE_TMPLT"), Format("{0:N0}", amount)); }

RewardLook LookOfBoardItem(const RewardItemMergeGameItem& item) {
    using namespace MergeGames;
    std::shared_ptr<IMergeGameResourceManager> content;
    if (!DeduzUrazod::Container::TryGet(content)) return {};
    return {content->GetResKey(item.Key, ResKeyType::Item), Plus(item.Count)};
}

}  // namespace

RewardLook LookOf(const IRewardItem& item) {
    using DeduzUrazod::TimeTools;
    if (auto* currency = dynamic_cast<const RewardItemCurrency*>(&item))
        return {"icons:" + CurrencyIcon(currency->Value.Currency), Plus(currency->Value.Value)};
    if (auto* energy = dynamic_cast<const RewardItemInfEnergy*>(&item)) {
        const TimeSpan time = TimeSpan::Seconds(energy->Time);
        return {"icons:infinite_energy_icon", TimeTools::TimeToString(time, DeduzUrazod::TimeFormat::TextShort)};
    }
    if (auto* event = dynamic_cast<const RewardItemGameEventCurrency*>(&item))
        return {event->IconName(), Plus(event->Value)};
    if (auto* box = dynamic_cast<const RewardItemLootbox*>(&item)) return {"icons:gift", Plus(box->Quantity)};
    if (dynamic_cast<const RewardItemTrophy*>(&item)) return {"icons:trophy", ""};
    if (auto* found = dynamic_cast<const RewardItemMergeGameItem*>(&item)) return LookOfBoardItem(*found);
    return {};
}

// --- One thing

bool RewardObject::AssignRewardItem(const std::shared_ptr<IRewardItem>& item) {
    const RewardLook look = LookOf(*item);
    if (look.sprite.empty()) {
        LogError("RewardObject: Handler for reward item '" + item->ToString() + "' is not implemented!", this);
        return false;
    }
    item_ = item;
    iconImage_->SetSprite(look.sprite);
    iconText_->Host().SetActive(!look.text.empty());
    iconText_->SetText(look.text);
    return true;
}

void RewardObject::Describe() {
    Class<RewardObject> c("Game.UI.RewardObject");
    c.bases<Component>();
    c.parts("iconImage", &RewardObject::iconImage_, "iconText", &RewardObject::iconText_);
}

// --- A closed one

void RewardObjectChest::OnCreated() {
    Host().Get<Button>()->OnClick.Add(*this, [this] {
        const Vector2 above = Host().WorldPosition() + Host().Size() / 2;
        const auto windows = DeduzUrazod::Container::Get<DeduzUrazod::IWindowsManager>();
        windows->OpenWindowPopUp("WinRewardContent", {above, assignedReward_});
    });
}

void RewardObjectChest::AssignReward(const std::shared_ptr<Reward>& reward) {
    assignedReward_ = reward;
    Host().SetActive(reward && !reward->IsEmpty());
}

void RewardObjectChest::Describe() {
    Class<RewardObjectChest> c("Game.UI.RewardObjectChest");
    c.bases<Component>();
}

// --- All of them

void RewardsPanel::AddReward(const Reward& reward) {
    for (const auto& item : reward.GetSortedItems()) AddRewardItem(item);
}

void RewardsPanel::AddRewardItem(const std::shared_ptr<IRewardItem>& item) {
    RewardObject& object = Object::Copy(*rewardPrefab_, &Host());
    if (!object.AssignRewardItem(item)) return Destroy(object.Host());
    objects_.emplace_back(&object);
    if (auto* grid = Host().Get<Grid>()) grid->SetColumns(objects_.size() == 4 ? 2 : 3);  // no lonely one below three
}

void RewardsPanel::Clear() {
    for (const Ref<RewardObject>& object : std::exchange(objects_, {})) {
        if (object) Destroy(object->Host());
    }
}

// A copy of each picture flies, the cards stay.
Task<bool> RewardsPanel::AnimateCharging() {
    const auto counters = DeduzUrazod::Container::Get<ICurrencyUIHandlersManager>();
    std::vector<Task<bool>> flights;
    bool flies = false;
    for (const Ref<RewardObject>& object : objects_) {
        const auto currency = std::dynamic_pointer_cast<RewardItemCurrency>(object->RewardItem());
        if (!currency && object->RewardItem()->ItemType() != RewardItemType::MergeGameItem) continue;
        Object& copy = Object::Copy(object->Icon(), &object->Icon());
        copy.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        copy.SetSize(object->Icon().Size());
        copy.SetAnchoredPosition({0, 0});
        const auto landed = std::make_shared<Answer<bool>>();
        flights.push_back(landed->Wait());
        const auto land = [landed](bool forced) { landed->Give(forced); };
        const int flight = currency ? counters->AnimateCharging(currency->Value.Currency, copy, land)
                                    : counters->AnimateToStack(copy, land);
        if (flight == 0) Destroy(copy);
        flies |= flight != 0;
    }
    if (!flies) counters->ResumeUpdate();
    bool isForced = false;
    for (Task<bool>& flight : flights) {
        const bool forced = co_await flight;
        isForced |= forced;
    }
    co_return isForced;
}

void RewardsPanel::Describe() {
    Class<RewardsPanel> c("Game.UI.RewardsPanel");
    c.bases<Component>();
    c.field("rewardPrefab", &RewardsPanel::rewardPrefab_).hidden();
}

}  // namespace Game::UI
