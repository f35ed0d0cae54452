#include "game/merge_screen/item_info_panel.h"

#include "engine/core/container.h"
#include "engine/time/time_tools.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/merge_screen/item_origin.h"
#include "game/merge_screen/win_item_information.h"
#include "game/settings/tools.h"
#include "game/tutorial/tutorial.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

std::string Clock(int seconds) {
    return DeduzUrazod::TimeTools::TimeToString(TimeSpan::Seconds(seconds), DeduzUrazod::TimeFormat::DigitsHmsAuto);
}

std::string Words(const char* key) { return Translated("merge_game", key); }
std::string PictureOf(const ChainInfo& chain, int level) {
    return fmt::format("{}:{}", chain.ResGroup, chain.GetItemLocaleKey(level));
}

std::string NameOf(const ChainInfo& chain, int level) {
    return Translated("__mg_locale__", chain.GetItemLocaleKey(level));
}

std::string HintFor(const BoardItemState& item, const ChainInfo& chain) {
    const bool isLast = item.Level >= chain.Count;
    auto hint = [&](const std::string& key) { return Words((isLast ? key + "_MAX" : key).c_str()); };
    if (item.IsLocked()) return Words("ITEM_HINT_WEB");
    if (item.BoxIsOpen()) return Words("ITEM_HINT_BOX_OPEN");
    switch (chain.Type) {
        case ChainType::Box: return Words(item.BoxLocked() && !isLast ? "ITEM_HINT_BOX" : "ITEM_HINT_BOX_MAX");
        case ChainType::Currency: return hint("ITEM_HINT_CURRENCY");
        case ChainType::Joker: return Words("ITEM_HINT_JOCKER");
        case ChainType::Scissors: return Words("ITEM_HINT_SCISSORS");
        case ChainType::Item: break;
    }
    if (item.EmitterType() != EmitterType::None) return hint("ITEM_HINT_EMITTER");
    if (item.BubbleType() == BubbleType::UnlockByDiamonds) return Words("ITEM_HINT_BUBBLE");
    if (item.TaskMark) return hint("ITEM_HINT_TASK");
    return isLast ? std::string() : Format(Words("ITEM_HINT_MERGE"), NameOf(chain, item.Level + 1));
}

// Whether the player has completed this tutorial step.
bool HasLearned(const char* step) { return DeduzUrazod::Container::Get<ITutorial>()->IsCompleted(step); }

}  // namespace

void ItemInfoPanel::OnCreated() {
    btnItemInfo_->OnClick.Add(*this, [this] { DeduzUrazod::Open<WinItemInformation>(shown_); });
}

void ItemInfoPanel::Show(const BoardItemState& item) {
    if (Assign(item)) SetVisible(true);
}

// Returns false and hides the panel if there is nothing to show.
bool ItemInfoPanel::Assign(const BoardItemState& item) {
    shown_ = item;
    const ChainInfo* chain = settings_->ChainsInfo.Find(item.Type).get();
    if (item.Blocker)
        FillForBlocker(item.BlockLevel());
    else if (chain)
        Fill(item, *chain);
    else
        return Hide(), false;
    return true;
}

void ItemInfoPanel::Fill(const BoardItemState& item, const ChainInfo& chain) {
    const bool isLast = item.Level >= chain.Count;
    itemInfoIcon_->SetSprite(PictureOf(chain, item.Level));
    itemInfoName_->SetText(NameOf(chain, item.Level));
    ShowLevel(chain.Count > 1 ? Format(Words(isLast ? "ITEM_LEVEL_MAX" : "ITEM_LEVEL"), item.Level) : "");
    itemInfoHint_->SetText(HintFor(item, chain));
    const bool hasOrigin = FindOrigin(item, *settings_, {}).kind != ItemOrigin::Kind::None;
    btnItemInfo_->Host().SetActive(chain.Count > 1 || hasOrigin);  // the information window has more to show
    const bool hasNext = chain.Type == ChainType::Item && !isLast;
    nextItem_->SetActive(hasNext);
    if (hasNext) nextIcon_->SetSprite(PictureOf(chain, item.Level + 1));
    ShowButtons(item, false);
}

void ItemInfoPanel::ShowSold(const BoardItemState& item) {
    if (!Assign(item)) return;
    itemInfoHint_->SetText(Format(Words("ITEM_HINT_SOLD"), item.SellCost()));
    nextItem_->SetActive(false);
    ShowButtons(item, true);
    SetVisible(true);
}

void ItemInfoPanel::ShowTime(const BoardItemState& item, int seconds, int price, bool opensByAd) {
    itemInfoHint_->SetText(Format(Words(item.InBubble() ? "POP_BUBBLE_TIME" : "SPEED_UP_TIME"), Clock(seconds)));
    for (const Ref<Button>& button : {btnSpeedUp_, btnSpeedUpAds_})
        button->Label()->SetText(Words(item.InBubble() ? "OPEN" : "FASTER"));
    btnSpeedUp_->Host().SetActive(price > 0);
    btnSpeedUpAds_->Host().SetActive(price > 0 && opensByAd);
    if (price < 1) return;
    speedUpPrice_->SetText(Tools::NumberToString(price));
    buttonsSection_->SetActive(true);
    nextItem_->SetActive(false);
}

void ItemInfoPanel::FillForBlocker(int level) {
    btnItemInfo_->Host().SetActive(false);
    itemInfoIcon_->SetSprite("blocker_icons:blocker_1");
    itemInfoName_->SetText(Words("ITEM_NAME_BLOCKER"));
    ShowLevel({});
    itemInfoHint_->SetText(level == 1 ? Words("ITEM_HINT_BLOCKER") : Format(Words("ITEM_HINT_BLOCKER_LEVEL"), level));
    nextItem_->SetActive(false);
    ShowButtons({}, false);
}

void ItemInfoPanel::ShowButtons(const BoardItemState& item, bool isSold) {
    const bool canBeSold = item.SellCost() > 0 && !isSold && HasLearned("merge_game_complete_task");
    const bool opens = item.BoxClosed() && !item.IsLocked(), unlocks = item.BoxLocked() && !item.IsLocked();
    btnOpenChest_->Host().SetActive(opens);
    btnUnlockBox_->Host().SetActive(unlocks);
    btnSpeedUp_->Host().SetActive(false);
    btnSpeedUpAds_->Host().SetActive(false);
    btnSellItem_->Host().SetActive(canBeSold);
    btnUndoButton_->Host().SetActive(isSold);
    sellPrice_->SetText(Tools::NumberToString(item.SellCost()));
    if (unlocks) unlockTime_->SetText(Clock(item.Settings->Box->LockedTime));
    buttonsSection_->SetActive(opens || unlocks || canBeSold || isSold);
}

void ItemInfoPanel::ShowLevel(std::string level) {
    itemInfoLevel_->Host().Parent()->SetActive(!level.empty());
    itemInfoLevel_->SetText(std::move(level));
}

void ItemInfoPanel::PointToButtons() {
    for (const Ref<Button>& button : {btnOpenChest_, btnUnlockBox_}) {
        if (button->Host().IsActive()) Hop(&button->Host());
    }
}

void ItemInfoPanel::Hop(Ref<Object> button) {
    hops_.CancelAll();
    Tween hopping{.seconds = 0.5f, .target = button, .settles = true};
    hopping.step = [button](float t) { button->SetScale(1 + 0.16f * std::abs(std::sin(2 * Pi * t)) * (1 - t)); };
    hops_.Register(hopping);
}

void ItemInfoPanel::Describe() {
    Class<ItemInfoPanel> c("Game.MergeGames.MergeGame.ItemInfoPanel");
    c.bases<InfoBar>();
    c.parts<&ItemInfoPanel::itemInfoIcon_, &ItemInfoPanel::itemInfoName_, &ItemInfoPanel::itemInfoLevel_,
            &ItemInfoPanel::itemInfoHint_, &ItemInfoPanel::nextItem_, &ItemInfoPanel::nextIcon_,
            &ItemInfoPanel::buttonsSection_, &ItemInfoPanel::btnItemInfo_, &ItemInfoPanel::btnOpenChest_,
            &ItemInfoPanel::btnUnlockBox_, &ItemInfoPanel::btnSpeedUp_, &ItemInfoPanel::btnSpeedUpAds_,
            &ItemInfoPanel::speedUpPrice_, &ItemInfoPanel::btnSellItem_, &ItemInfoPanel::btnUndoButton_,
            &ItemInfoPanel::sellPrice_, &ItemInfoPanel::unlockTime_>();
}

}  // namespace Game::MergeGames
