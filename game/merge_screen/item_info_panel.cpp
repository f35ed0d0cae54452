/*
 * Fills the bar with the selected item's icon, name, level and hint, and switches its buttons to
 * fit the item's state. Show picks between a blocker, an ordinary item and hiding the bar, while
 * ShowUndo is the state after a sale. Whatever is shown goes through ShowButtons, which turns the
 * speed-up and undo buttons off. ShowTime and the undo button therefore have to be applied after
 * it, or they would be lost.
 */
#include "game/merge_screen/item_info_panel.h"

#include "engine/core/container.h"
#include "engine/time/time_tools.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/merge_board/items/merge_resources.h"
#include "game/merge_screen/win_item_information.h"
#include "game/settings/tools.h"
#include "game/tutorial/tutorial.h"
#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

std::string Duration(int seconds) {
    return TimeTools::TimeToString(TimeSpan::Seconds(seconds), TimeFormat::TextSingle);
}

std::string Words(const char* key) { return Translated("merge_game", key); }

// The chain's type decides first, and only ordinary items go on to the checks below. In a chain of
// 8, an item of level 8 takes the "_MAX" variant of a hint, one of level 7 the plain key.
std::string HintFor(const BoardItemState& item, const ChainInfo& chain) {
    const bool isLast = item.Level >= chain.Count;
    auto hint = [&](const std::string& key) { return Words((isLast ? key + "_MAX" : key).c_str()); };
    switch (chain.Type) {
        // Only a locked box below the top level gets the plain hint. A box in any other state gets
        // the "_MAX" one, whatever its level.
        case ChainType::Box: return Words(item.Box.IsLocked() && !isLast ? "ITEM_HINT_BOX" : "ITEM_HINT_BOX_MAX");
        // A tap doesn't take money out of a web.
        case ChainType::Currency: return item.IsLocked() ? Words("ITEM_HINT_WEB") : hint("ITEM_HINT_CURRENCY");
        case ChainType::Joker: return Words("ITEM_HINT_JOCKER");
        case ChainType::Scissors: return Words("ITEM_HINT_SCISSORS");
        case ChainType::Item: break;
    }
    // The order is a priority: an emitter in a web still gets the emitter's hint, and a marked
    // item in a web gets the web's.
    if (item.Emitter) return hint("ITEM_HINT_EMITTER");
    if (item.Bubble.Type == BubbleType::UnlockByDiamonds) return Words("ITEM_HINT_BUBBLE");
    if (item.IsLocked()) return Words("ITEM_HINT_WEB");
    if (item.TaskMark) return hint("ITEM_HINT_TASK");
    return isLast ? std::string() : Words("ITEM_HINT_MERGE");
}

// Whether the player has completed this tutorial step.
bool HasLearned(const char* step) { return Container::Get<ITutorial>()->IsCompleted(step); }

}  // namespace

void ItemInfoPanel::OnCreated() {
    // `shown_` is read at the click, so one handler serves whatever item Show was given last.
    btnItemInfo_->OnClick.Add(*this, [this] { Open<WinItemInformation>(shown_); });
}

void ItemInfoPanel::Show(const BoardItemState& item) {
    shown_ = item;
    const ChainInfo* chain = settings_->ChainsInfo.Find(item.Type).get();
    // Blockers come first because they are shown without their chain. An item that is no blocker
    // and whose chain isn't in the settings hides the bar.
    if (item.Blocker)
        FillForBlocker(item.BlockLevel());
    else if (chain)
        Fill(item, *chain);
    else
        return Hide();
    SetVisible(true);
}

void ItemInfoPanel::Fill(const BoardItemState& item, const ChainInfo& chain) {
    const bool isLast = item.Level >= chain.Count;
    const std::string name = chain.GetItemLocaleKey(item.Level);
    // With the group "food" and the name "cup_3" this gives "food:cup_3", or "food:cup_3_open" for
    // an open box.
    itemInfoIcon_->SetSprite(fmt::format("{}:{}{}", chain.ResGroup, name, item.Box.IsOpen() ? "_open" : ""));
    ShowTexts(Container::Get<IMergeGameResourceManager>()->GetItemLocalizedName(item.Key),
              Format(Words(isLast ? "ITEM_LEVEL_MAX" : "ITEM_LEVEL"), item.Level), HintFor(item, chain));
    btnItemInfo_->Host().SetActive(true);
    ShowButtons(item);
}

void ItemInfoPanel::FillForBlocker(int level) {
    itemInfoIcon_->SetSprite("blocker_icons:blocker_1");
    // The level line is always that of a maximum level 1. The blocker's real level only chooses
    // and fills the hint.
    ShowTexts(Words("ITEM_NAME_BLOCKER"), Format(Words("ITEM_LEVEL_MAX"), 1),
              level == 1 ? Words("ITEM_HINT_BLOCKER") : Format(Words("ITEM_HINT_BLOCKER_LEVEL"), level));
    btnItemInfo_->Host().SetActive(false);
    ShowButtons({});
}

void ItemInfoPanel::ShowUndo() {
    itemInfoIcon_->SetSprite("");
    ShowTexts({}, {}, {});
    btnItemInfo_->Host().SetActive(false);
    ShowButtons({});
    // Must follow ShowButtons, which has just turned this button off. OffersUndo reads the
    // button's active state, so this line also makes the offer known to others.
    btnUndoButton_->Host().SetActive(true);
    SetVisible(true);
}

void ItemInfoPanel::ShowTexts(std::string name, std::string level, std::string hint) {
    // Has to come before `level` is moved away below. Without a level the whole parent object is
    // hidden, not just the text.
    itemInfoLevel_->Host().Parent()->SetActive(!level.empty());
    itemInfoName_->SetText(std::move(name));
    itemInfoLevel_->SetText(std::move(level));
    itemInfoHint_->SetText(std::move(hint));
}

void ItemInfoPanel::ShowTime(const BoardItemState& item, int seconds, int price, bool opensByAd) {
    itemInfoHint_->SetText(Format(Words(item.InBubble() ? "POP_BUBBLE_TIME" : "SPEED_UP_TIME"), Duration(seconds)));
    for (const Ref<Button>& button : {btnSpeedUp_, btnSpeedUpAds_})
        button->Label()->SetText(Words(item.InBubble() ? "OPEN" : "FASTER"));
    btnSpeedUp_->Host().SetActive(price > 0);
    btnSpeedUpAds_->Host().SetActive(price > 0 && opensByAd);
    // With a price of 0 both buttons are already off. The section is left as ShowButtons set it,
    // since it may still be needed for opening or selling.
    if (price < 1) return;
    if (opensByAd) itemInfoLevel_->Host().Parent()->SetActive(false);  // two buttons would cover it
    speedUpPrice_->SetText(Tools::NumberToString(price));
    buttonsSection_->SetActive(true);
}

void ItemInfoPanel::ShowButtons(const BoardItemState& item) {
    // An item in a web can be neither opened nor unlocked, whatever the state of its box.
    const bool opens = item.Box.IsClosed() && !item.IsLocked(), unlocks = item.Box.IsLocked() && !item.IsLocked();
    const bool canBeSold = item.SellCost() > 0 && HasLearned("merge_game_complete_task");
    btnOpenChest_->Host().SetActive(opens);
    btnUnlockBox_->Host().SetActive(unlocks);
    btnSpeedUp_->Host().SetActive(false);
    btnSpeedUpAds_->Host().SetActive(false);
    btnSellItem_->Host().SetActive(canBeSold);
    btnUndoButton_->Host().SetActive(false);
    sellPrice_->SetText(Tools::NumberToString(item.SellCost()));
    // Only a locked box gets here, so the box settings are read for boxes alone.
    if (unlocks) unlockTime_->SetText(Duration(item.Settings->Box->LockedTime));
    // Speeding up isn't counted here: ShowTime turns the section on for that.
    buttonsSection_->SetActive(opens || canBeSold);
}

// Lists all the Ref fields of the panel. `settings_` and `shown_` are set by code and stay out.
void ItemInfoPanel::Describe() {
    Class<ItemInfoPanel> c("Game.MergeGames.MergeGame.ItemInfoPanel");
    c.bases<InfoBar>();
    c.parts<&ItemInfoPanel::itemInfoIcon_, &ItemInfoPanel::itemInfoName_, &ItemInfoPanel::itemInfoLevel_,
            &ItemInfoPanel::itemInfoHint_, &ItemInfoPanel::buttonsSection_, &ItemInfoPanel::btnItemInfo_,
            &ItemInfoPanel::btnOpenChest_, &ItemInfoPanel::btnUnlockBox_, &ItemInfoPanel::btnSpeedUp_,
            &ItemInfoPanel::btnSpeedUpAds_, &ItemInfoPanel::speedUpPrice_, &ItemInfoPanel::btnSellItem_,
            &ItemInfoPanel::btnUndoButton_, &ItemInfoPanel::sellPrice_, &ItemInfoPanel::unlockTime_>();
}

}  // namespace Game::MergeGames
