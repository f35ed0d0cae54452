// Animations, sounds and haptic feedback for each event on the board.
#include "engine/core/container.h"
#include "game/hud/counters.h"
#include "game/merge_screen/board_view.h"
#include "game/settings/tools.h"
#include "platform/audio/audio.h"

namespace Game::MergeGames {
namespace {

// Looked up at each use, so the view keeps no pointer to the counters.
std::shared_ptr<UI::ICurrencyUIHandlersManager> Counters() { return Container::Get<UI::ICurrencyUIHandlersManager>(); }

// An item whose chain isn't in the settings counts as the only level of its chain.
int LevelsOf(const MergeGameSettings& settings, const BoardItem& item) {
    const auto& chain = settings.ChainsInfo.Find(item.Type);
    return chain ? chain->Count : 1;
}

// Returns 0 for a level that the settings don't have.
int SellCost(const MergeGameSettings& settings, const std::string& chain, int level) {
    const auto& item = settings.ChainItems.Find(DataMapper::ToKey(chain, level));
    return item ? item->SellCost : 0;
}

}  // namespace

// Starts the animations of all events without waiting for any of them, so those of one move
// overlap. The coroutines must therefore not keep references to `events`, which may be gone before
// they end.
void BoardView::Show(const BoardEvents& events, Vector2 arrivesFrom) {
    // Numbers the blockers that this one move opens, so that each animation knows its place among
    // them: 0, 1, 2 and so on.
    int blockers = 0;
    for (const BoardEvent& event : events) {
        const bool changesStateOnly =
            event.what == BoardEvent::What::Changed || event.what == BoardEvent::What::ChestOpened;
        // If ShowHeld returns true, it has dealt with the event, and no other animation starts for
        // it.
        if (!ShowHeld(event.cell, changesStateOnly)) ShowOne(event, blockers, arrivesFrom);
    }
    // Raised at once for the changed board, before the animations end. Most of them call Landed
    // again when their item has come to rest.
    if (!events.empty()) Landed();
}

void BoardView::ShowOne(const BoardEvent& event, int& blockers, Vector2 arrivesFrom) {
    using What = BoardEvent::What;
    const int cell = event.cell;
    switch (event.what) {
        case What::Moved: ShowMove(cell).RunDetached(); break;
        case What::MadeRoom: ShowRoomMade(cell, event.from).RunDetached(); break;
        case What::Merged:
        case What::Cut: ShowMerge(event).RunDetached(); break;
        case What::Spawned: ShowSpawn(cell, event.from, event.item.Emitter || event.item.Box).RunDetached(); break;
        case What::Returned: ShowReturned(cell).RunDetached(); break;
        case What::Arrived: ShowArrival(cell, event.item, arrivesFrom).RunDetached(); break;
        case What::Removed: ShowRemoved(cell, event.item).RunDetached(); break;
        case What::Cashed: ShowCashed(cell, event.item); break;
        case What::Sold:
            ShowRemoved(cell, event.item).RunDetached();
            ThrowCoins(cell, event.item);
            break;
        case What::PutAway:
        case What::Ordered: animator_->Show(cell); break;  // whoever took the item animates its flight
        case What::BlockerOpened: ShowBlocker(cell, blockers++).RunDetached(); break;
        case What::RectOpened:
            rectBlockers_->ShowOpened(cell, animator_).RunDetached();
            PlaySound("remove_blocker", 1);
            break;
        case What::ChestOpened: ShowChest(cell).RunDetached(); break;
        case What::BubbleBurst: ShowBubbleBurst(cell).RunDetached(); break;
        // Giving something looks like any other change of the cell, with a vibration added.
        case What::Gave: PlayHaptic(TapticFeedback::Vibrate); [[fallthrough]];
        case What::Changed: ShowChanged(cell); break;
        case What::NoPlace: WarnAt(cell, "NO_PLACE_ON_BOARD"); break;
        case What::Recharging: WarnAt(cell, "EMITTER_RECHARGING"); break;
        case What::MaxLevel: WarnAt(cell, "MERGE_MAX_LEVEL_ITEMS"); break;
        case What::BoxLimit: WarnAt(cell, "ONE_BOX_UNLOCK_LIMIT"); break;
        case What::NoMoney: WarnAt(cell, "GOLD_IS_SPENT"); break;
    }
}

// OnLanded comes first, because it marks the items that orders need, which hints leave out.
void BoardView::Landed() {
    OnLanded.Raise(false);
    BoardViewBase::Landed();
}

void BoardView::ShowTaskMarks() {
    for (const BoardCell& cell : *board_) {
        const Ref<Cell>& shown = cells_[cell.Index];
        if (shown && shown->HasView()) shown->Item().SetTaskMark(cell.Item.TaskMark);
    }
    // The marks on the cells are up to date now, but the info bar holds its own copy of the item.
    RefreshInfo();
}

// Updates the info bar if orders have changed whether they need the selected item, or if a closed cell has opened.
void BoardView::RefreshInfo() {
    // An item that is still being animated is left alone here.
    if (selected_ < 0 || !info_ || (*board_)[selected_].HasAnimation) return;
    const BoardItemState& item = (*board_)[selected_].Item;
    // An inactive item stays selected as long as it has a blocker, because the bar can tell of
    // that.
    if (!item.IsActive() && !item.Blocker) return Unselect();
    // Compares with the copy on display, so that the bar isn't filled again each time something
    // lands.
    if (item.TaskMark != info_->TaskMark || item.Blocker != info_->Blocker) ShowInfo(item);
}

void BoardView::OnBusy(bool isBusy, bool forced) {
    if (isBusy) return script_->OnAnimationStarted();
    script_->OnAnimationFinished();
    // The tutorial isn't checked after a forced end.
    if (!forced) script_->CheckTutorial();
}

Task<> BoardView::ShowMove(int cell) {
    // Remembered before the wait, during which the player may select something else.
    const int selected = selected_;
    const bool forced = co_await animator_->Move(cell, dropped_.position);
    if (!forced) PlayVariedSound("select_item");
    SelectUnlessOther(cell, selected);
    Landed();
}

Task<> BoardView::ShowRoomMade(int cell, int from) {
    // The item that was pushed aside glides over from the cell where it was. The selection stays
    // as it is, and there is no sound, since the player didn't move this item.
    co_await animator_->Move(cell, cells_[from]->Center());
    Landed();
}

// Takes a copy of the event, because the list that it comes from may be gone while the animation
// runs.
Task<> BoardView::ShowMerge(BoardEvent event) {
    const int cell = event.cell, selected = selected_;
    // Sound and vibration accompany the start of the merge, not its end, so they come before the
    // wait.
    PlayMergeSound();
    PlayHaptic(TapticFeedback::Medium);
    if (event.webTorn) {
        PlaySound("remove_web", 0.6f);
        animator_->BreakWeb(cell);
    }
    const bool forced = co_await animator_->Merge(cell, event.item, dropped_.position);
    // Calls the base class directly, since this class's own Landed would raise OnLanded a second
    // time, with false. A forced merge is reported like an ordinary landing.
    OnLanded.Raise(!forced);
    BoardViewBase::Landed();
    // Cuts share this animation, but the script isn't told of them here.
    if (event.what == BoardEvent::What::Merged) script_->OnMergeAnimCompleted(cell);
    SelectUnlessOther(cell, selected);
}

// `isGiven`: by an emitter or a box. Bubbles glide to their cell, all other items are thrown.
Task<> BoardView::ShowSpawn(int cell, int from, bool isGiven) {
    // A bubble is heard when it arrives, while items from an emitter or a box are heard when they
    // leave it.
    if ((*board_)[cell].Item.InBubble()) {
        const bool forced = co_await animator_->Move(cell, cells_[from]->Center(), ItemsAnimator::MergeTime);
        if (!forced) PlaySound("spawn_item_in_bubble", 1);
        co_return Landed();
    }
    if (isGiven) {
        spawnSound_.Play();
        cells_[from]->Item().Play("duck");
    }
    co_await animator_->DropFromBox(cell, from);
    // Told to the script before Landed, and only for items from an emitter or a box.
    if (isGiven) script_->OnDropItemFromBox(cell);
    Landed();
}

Task<> BoardView::ShowReturned(int cell) {
    PlaySound("spawn_item", 1);
    co_await animator_->DropFast(cell);
    Landed();
}

// The suitcase opens automatically when it has landed.
Task<> BoardView::ShowArrival(int cell, BoardItemState item, Vector2 from) {
    // Has to be read before the item is moved into Fly, after which its contents can't be relied
    // on.
    const bool opens = item.Box.OpensAutomatically();
    const bool forced = co_await animator_->Fly(cell, from, std::move(item));
    Landed();
    if (opens && !forced) ShowChest(cell).RunDetached();
}

Task<> BoardView::ShowRemoved(int cell, BoardItemState item) {
    // Unselects before the animation, so that the info bar doesn't go on telling of an item that
    // is gone.
    if (cell == selected_) Unselect();
    if (!item.IsActive()) co_return animator_->Show(cell);  // a script has emptied or closed the cell
    co_await animator_->RemoveItem(cell, item);
}

// Replaces the item by the money that it is worth, which flies to its counter.
void BoardView::ShowCashed(int cell, const BoardItemState& item) {
    audio::Play("preload:collect_reward");
    if (cell == selected_) Unselect();
    animator_->Settle(cell);
    animator_->Show(cell);
    // An item without a currency in its settings is shown as gold.
    const auto& worth = item.Settings->Currency;
    // The number of flying pictures depends on where the level lies in its chain: level 3 in a
    // chain of 8 passes 3, 1 and 8.
    Counters()->AnimateCharging(worth ? worth->Currency : CurrencyType::Gold,
                                UI::CalcObjectsQuantity(item.Level, 1, LevelsOf(board_->Settings(), item)),
                                cells_[cell]->Center());
}

void BoardView::SuspendCounters() { Counters()->SuspendUpdate(); }

void BoardView::ResumeCounters() { Counters()->ResumeUpdate(); }

void BoardView::ShowTicket(int cell) {
    Counters()->ThrowPopupInfo(cells_[cell]->Center(), Tools::GainToString(1), "icons:ticket");
}

void BoardView::StopCoins() { Counters()->CancelAnimation(coins_); }

void BoardView::ThrowCoins(int cell, const BoardItemState& sold) {
    PlaySound("sell_item", 1);
    const MergeGameSettings& settings = board_->Settings();
    // The price is set against those of the chain's first and last levels. If these cost 1 and 20,
    // an item sold for 5 passes 5, 1 and 20.
    const int minimumCost = SellCost(settings, sold.Type, 1);
    const int maximumCost = SellCost(settings, sold.Type, LevelsOf(settings, sold));
    // The next sale overwrites this id, so StopCoins reaches the latest coins only.
    coins_ = Counters()->AnimateCharging(
        CurrencyType::Gold, UI::CalcObjectsQuantity(sold.SellCost(), minimumCost, maximumCost), cells_[cell]->Center());
}

Task<> BoardView::ShowBlocker(int cell, int order) {
    co_await animator_->RemoveBlocker(cell, order);
    Landed();
}

Task<> BoardView::ShowChest(int cell) {
    PlaySound("open_chest", 1);
    PlayHaptic(TapticFeedback::Failure);
    // The bar is updated before the animation, because the chest's state has already changed on
    // the board. Landed isn't called here, as Show and ShowArrival do that themselves.
    ShowInfoOf(cell);
    co_await animator_->OpenChest(cell);
}

Task<> BoardView::ShowBubbleBurst(int cell) {
    ShowInfoOf(cell);
    co_await animator_->BurstBubble(cell);
    Landed();
}

void BoardView::ShowChanged(int cell) {
    animator_->Show(cell);
    ShowInfoOf(cell);
    // Asks the board for the present state, so an emitter that has just given its last item and
    // begun to recharge is heard, too.
    if ((*board_)[cell].Item.Emitter.IsRecharging()) PlaySound("lock_emitter", 1);
}

}  // namespace Game::MergeGames
