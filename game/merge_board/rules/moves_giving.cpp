/*
 * Handles taps that make items give something, unlocking by timer or payment, and selling with
 * undo. Activate sends a tap to the emitter, the box or the currency item. Moves that cost energy
 * or diamonds run inside Paid, which ties the payment to the move's success, while cashing in and
 * sales book their amount as `earned` in the Change itself. A sale leaves a copy in sold_ and its
 * cell in soldFrom_, which UndoSale uses later.
 */
#include "engine/logging/logger.h"
#include "game/merge_board/rules/moves_change.h"

// Taps on emitters, boxes and bubbles, paid unlocking, and sales.
namespace Game::MergeGames {
namespace {
const VortaLog log = LogManager::GetLogger("MergeGameScene");
}

using What = BoardEvent::What;

BoardEvents BoardMoves::Paid(CurrencyValue price, const char* source, const std::function<BoardEvents()>& move) {
    // A free move runs directly and doesn't involve the payment code.
    if (price.Value < 1) return move();
    BoardEvents events;
    // The lambda fills the local list, so Pay must run it before returning. If the move isn't run
    // or gives no events, the caller gets an empty list, and in the latter case `false` tells the
    // storage to take nothing.
    storage_.Pay(price, source, [&] {
        events = move();
        return !events.empty();
    });
    return events;
}

// Logs an error for a box or currency item without settings. Other items simply do nothing when tapped.
static void LogMissingSettings(const MergeGameSettings& settings, const BoardItemState& item) {
    const auto& chain = settings.ChainsInfo.Find(item.Type);
    if (!chain) return;
    if (chain->Type == ChainType::Box && !item.Box) log.Error("OnClickItem. Box settings is null");
    if (chain->Type == ChainType::Currency) log.Error("OnClickItem. Incorrect currency item \"{}\"", item.Key);
}

BoardEvents BoardMoves::Activate(int cell, int64_t now) {
    const BoardItemState& item = board_[cell].Item;
    if (!item.IsActive() || item.InBubble() || item.IsLocked() || board_[cell].IsCovered) return {};
    // The emitter comes first, so an item with both an emitter and an open box gives from the
    // emitter.
    if (item.Emitter) return GiveFromEmitter(cell, now);
    if (item.Box.IsOpen()) return GiveFromBox(cell);
    if (!item.Settings || !item.Settings->Currency) {
        LogMissingSettings(board_.Settings(), item);
        return BoardEvents();
    }
    Change change;
    // The amount is copied before Remove empties the cell, because `item` refers to that cell.
    change.earned = *item.Settings->Currency;
    change.source = "merge_game_currency_item";
    Remove(cell, change, What::Cashed);
    return change.Store(*this);
}

// No energy is charged if the emitter gives nothing.
BoardEvents BoardMoves::GiveFromEmitter(int cell, int64_t now) {
    const EmitterState& emitter = board_[cell].Item.Emitter;
    if (emitter.IsRecharging()) return {{What::Recharging, cell}};
    const int freeCell = board_.GetFreeCellAround(cell);
    if (freeCell < 0) return {{What::NoPlace, cell}};
    // An emitter of type ConstAllAtOnce costs nothing; others cost 1 energy, or 2 with the boost.
    // Recharging and lack of space are ruled out before this, so the player isn't asked to pay for
    // them.
    const int price = emitter.Type() == EmitterType::ConstAllAtOnce ? 0 : companion_.IsEnergyBoosted() ? 2 : 1;
    return Paid({CurrencyType::Energy, price}, "", [&]() -> BoardEvents {
        Change change;
        // Copied because giving an item changes the emitter, and the event needs its earlier
        // state.
        const BoardItemState before = board_[cell].Item;
        // The empty result makes Paid report failure, which cancels the payment.
        if (!SpawnFromEmitter(cell, freeCell, now, change)) return {};
        change.Add({.what = What::Gave, .cell = cell, .item = before});
        AdvanceEmitter(cell, now, change);  // an emitter without recharge starts its next cycle immediately
        return change.Store(*this);
    });
}

bool BoardMoves::SpawnFromEmitter(int cell, int to, int64_t now, Change& change) {
    EmitterState& emitter = board_[cell].Item.Emitter;
    const auto given = emitter.TryDropItem(board_.Settings(), now, companion_.IsEnergyBoosted());
    if (given) Spawn(to, cell, *given, change);
    return given.has_value();
}

// Removes the box once it is empty or has nothing left to give. A script that chooses the item may fill the last free
// cell meanwhile.
BoardEvents BoardMoves::GiveFromBox(int cell) {
    if (!board_.HasFreeCells(1)) return {{What::NoPlace, cell}};
    Change change;
    // Starts at 0, so a box that gives nothing and leaves this untouched is removed below.
    int remaining = 0;
    const BoardItemState before = board_[cell].Item;
    if (const auto given = board_[cell].Item.Box.TryDropItem(boxes_, before.Level, remaining)) {
        // The item is placed while the box still occupies its cell, so it lands in another cell or
        // on the stack, even if the box is removed afterwards.
        SpawnAround(cell, *given, change);
        change.Add({.what = What::Gave, .cell = cell, .item = before});
    }
    if (remaining == 0) Remove(cell, change);
    return change.Store(*this);
}

// --- Locks, recharges and bubbles

// A box in a web must stay closed: once open, it couldn't be merged and would never be freed.
BoardEvents BoardMoves::OpenChest(int cell) {
    BoardItemState& item = board_[cell].Item;
    if (!item.Box.IsClosed() || item.IsLocked() || board_[cell].IsCovered) return {};
    item.Box.Open();
    Change change;
    change.Add({What::ChestOpened, cell});
    return change.Store(*this);
}

BoardEvents BoardMoves::UnlockBox(int cell, int64_t now, int64_t inventoryBusyUntil) {
    BoardItemState& item = board_[cell].Item;
    // The two locks differ: Box.IsLocked() concerns the box's own timer lock, item.IsLocked() the
    // web around the item. Only a locked box outside a web can start its timer.
    if (!item.Box.IsLocked() || item.IsLocked() || board_[cell].IsCovered) return {};
    // A box counts as being unlocked while its end lies ahead: at time 100, one ending at 160
    // blocks another start, and one ending at 100 doesn't.
    const auto isBeingUnlocked = [&](const BoardCell& other) { return other.Item.Box.GetUnlockTime() > now; };
    if (inventoryBusyUntil > now || std::ranges::any_of(board_, isBeingUnlocked)) return {{What::BoxLimit, cell}};
    item.Box.Unlock(now);
    Change change;
    change.Add({What::Changed, cell});
    return change.Store(*this);
}

int BoardMoves::GetUnlockPrice(int cell, int64_t now) const {
    const BoardItemState& item = board_[cell].Item;
    if (!item.Settings || item.IsLocked()) return 0;
    // A bubble is priced before any timer is looked at. One that isn't opened by diamonds gives 0,
    // as does an item without a running timer.
    if (item.InBubble()) {
        const bool isForDiamonds = item.Bubble.Type == BubbleType::UnlockByDiamonds;
        return isForDiamonds && item.Settings->Bubble ? item.Settings->Bubble->Cost : 0;
    }
    const auto time = item.GetTimer(now);
    if (!time) return 0;
    if (item.Emitter.IsRecharging()) return companion_.GetEmitterUnlockPrice(*item.Settings->Emitter, time->Seconds);
    return companion_.GetBoxUnlockPrice(*item.Settings->Box, time->Seconds);
}

BoardEvents BoardMoves::Unlock(int cell, int64_t now) {
    const CurrencyValue price{CurrencyType::Diamonds, GetUnlockPrice(cell, now)};
    // Needed because Paid runs a move with a price below 1 for free: without this return, an item
    // that can't be unlocked would reach the box branch below.
    if (price.Value < 1) return {};
    BoardItemState& item = board_[cell].Item;
    // The lambdas here refer to the item on the board and not to a copy, so the paid change takes
    // effect there.
    if (item.InBubble()) return Paid(price, "bubble_purchased", [&] { return OpenBubble(cell); });
    if (item.Emitter.IsRecharging()) {
        return Paid(price, "emitter_unlock", [&] {
            Change change;
            // If no new cycle starts, no event is added for the emitter.
            if (item.Emitter.StartNextCycle()) AddChanged(cell, change);
            return change.Store(*this);
        });
    }
    return Paid(price, "box_unlock", [&] {
        Change change;
        item.Box.FinishUnlocking();
        change.Add({What::ChestOpened, cell});
        return change.Store(*this);
    });
}

BoardEvents BoardMoves::OpenBubble(int cell) {
    if (!board_[cell].Item.InBubble()) {
        log.Error("RemoveBubbleInternal: Item is not in bubble");
        return BoardEvents();
    }
    board_[cell].Item.Bubble = {};
    Change change;
    change.Add({What::BubbleBurst, cell});
    return change.Store(*this);
}

// --- Sales

BoardEvents BoardMoves::Sell(int cell) {
    const BoardItemState& item = board_[cell].Item;
    if (item.SellCost() <= 0 || board_[cell].IsCovered) return {};
    Change change;
    change.earned = {CurrencyType::Gold, item.SellCost()};
    change.source = "sell_boarditem";
    // Saved before Remove empties the cell that `item` refers to. The mark for orders is cleared
    // in this copy only, so the event still shows the item as it was, and an undone sale brings it
    // back unmarked.
    sold_ = item;
    soldFrom_ = cell;
    sold_.TaskMark = false;
    Remove(cell, change, What::Sold);
    return change.Store(*this);
}

// The player pays the gold back. If they can't, the item stays sold and the sale can be undone later.
BoardEvents BoardMoves::UndoSale() {
    if (!sold_.IsActive() || !board_[soldFrom_].IsFree()) return {};
    const int price = sold_.SellCost();
    if (!storage_.HasMoney({CurrencyType::Gold, price})) return {{What::NoMoney, soldFrom_}};
    Change change;
    // Reverses the booking of the sale: an item sold for 15 gold gives 15 there and -15 here.
    change.earned = {CurrencyType::Gold, -price};
    change.source = "undo_sell_boarditem";
    // Also clears sold_, so the same sale can't be undone twice.
    board_[soldFrom_].Item = std::exchange(sold_, {});
    change.Add({What::Returned, soldFrom_});
    return change.Store(*this);
}

}  // namespace Game::MergeGames
