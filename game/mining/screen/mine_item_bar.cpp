/*
 * Fills the bar for one item with its picture, name, level and a hint chosen by the item's kind,
 * and remembers its key so that a later press of the info button can report which item was meant.
 */
#include "game/mining/screen/mine_item_bar.h"

#include "platform/base/format.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::MergeMiner {
namespace {

// The first match wins, so a locked emitter gets the hint for locked items. An item of the last
// level that fits no other case gets null, which Show() turns into an empty text.
const char* HintFor(const BoardItemModel& item) {
    if (item.Locked) return "ITEM_HINT_LOCKED";
    if (item.IsAnyEmitter()) return "ITEM_HINT_EMITTER";
    if (item.IsCurrency()) return item.IsLastLevel() ? "ITEM_HINT_CURRENCY_MAX" : "ITEM_HINT_CURRENCY";
    if (item.IsBuilding()) return "ITEM_HINT_PRODUCING";
    if (item.TaskMark) return "ITEM_HINT_TASK_MAX";
    if (item.IsBarrier()) return "ITEM_HINT_BARRIER";
    if (item.HasStoredItems()) return item.IsLastLevel() ? "ITEM_HINT_HAS_ITEMS_MAX" : "ITEM_HINT_HAS_ITEMS";
    return item.IsLastLevel() ? nullptr : "ITEM_HINT_MERGE";
}

}  // namespace

void MineItemBar::OnCreated() {
    btnItemInfo_->OnClick.Add(*this, [this] { OnInfoRequested.Raise(key_); });
}

void MineItemBar::Show(const BoardItemModel& item) {
    // An inactive item, or one without a chain, hides the bar and leaves key_ as it was.
    if (!item.IsActive() || !item.Chain) return Hide();
    key_ = item.Key;
    itemInfoIcon_->SetSprite(resources_->GetResKey(item.Key));
    itemInfoName_->SetText(resources_->GetItemLocalizedName(item));
    const bool isEmitter = item.IsAnyEmitter();
    // An emitter counts as fully levelled: even with Level 3 it gets the text for the maximum,
    // with the number 1.
    const char* level = isEmitter || item.IsLastLevel() ? "ITEM_LEVEL_MAX" : "ITEM_LEVEL";
    itemInfoLevel_->SetText(Format(Translated("merge_miner", level), isEmitter ? 1 : item.Level));
    const char* hint = HintFor(item);
    itemInfoHint_->SetText(hint ? Translated("merge_miner", hint) : "");
    SetVisible(true);
}

void MineItemBar::Describe() {
    using B = MineItemBar;
    Class<B> c("Game.MergeGames.MergeMiner.MineItemBar");
    c.bases<InfoBar>();
    c.parts<&B::itemInfoIcon_, &B::itemInfoLevel_, &B::itemInfoName_, &B::itemInfoHint_, &B::btnItemInfo_>();
}

}  // namespace Game::MergeMiner
