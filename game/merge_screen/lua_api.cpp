/*
 * Turns board events and questions from the game's rules into calls of script functions, and
 * converts the answers. Setup has to come first, since items and cells are looked up in what it
 * stores. An item in a cell is passed as a pointer into the board, so changes by the script take
 * effect there; an item outside the cells is passed as a copy.
 */
#include "game/merge_screen/lua_api.h"

#include "engine/core/container.h"
#include "game/economy/energy_boost.h"
#include "game/orders/players_emitters.h"

namespace Game::MergeGames {

void LuaApi::Setup(LuaScriptHelper& script, std::shared_ptr<Board> board, const std::vector<Ref<Cell>>& cells) {
    ScriptHooks::Setup(script);
    board_ = std::move(board);
    // Only the address is kept, so the vector must stay where it is.
    cells_ = &cells;
}

void LuaApi::OnUpdateCellInfo(const BoardItemState* item, int cell) {
    // Item shares ownership of the whole board, which therefore lives as long as a script holds
    // one of its items. CopyOf passes null on as null.
    Call("extern_OnUpdateCellInfo", cell < 0 ? CopyOf(item) : Item(cell));
}

void LuaApi::OnFinishUpdateCellInfoAnimation(const BoardItemState* item, int cell, bool forced) {
    Call("extern_OnFinishUpdateCellInfoAnimation", cell < 0 ? CopyOf(item) : Item(cell), forced);
}

void LuaApi::BeforeMerge(const BoardItemState& dragged, int cell) {
    Call("extern_OnMergeItems", CopyOf(&dragged), Item(cell));
}

bool LuaApi::IsNeedShowBubbleOnMerge(const BoardItemState& item) {
    // The script is only asked if bubbles can be shown at all.
    return bubbles_.CanShowBubbles() &&
           GetResult<bool>("extern_IsNeedShowBubbleOnMerge", item.Key, item.Settings->Bubble->Probability);
}

int LuaApi::GetEmitterUnlockPrice(const EmitterSettings& settings, int remainingSeconds) {
    // The price is based on the longest cycle: times of 60, 300 and 120 give 300, and no cycles
    // give 0.
    int maxTime = 0;
    for (const EmitterCycle& cycle : settings.Cycles) maxTime = std::max(maxTime, cycle.Time);
    return GetResult<int>("extern_GetEmitterUnlockPrice", settings.UnlockPrice, maxTime, int64_t{remainingSeconds});
}

int LuaApi::GetBoxUnlockPrice(const BoxSettings& settings, int remainingSeconds) {
    // A box without a waiting time is free, and the script isn't asked.
    if (settings.LockedTime == 0) return 0;
    return GetResult<int>("extern_GetBoxUnlockPrice", settings.UnlockPrice, settings.LockedTime,
                          int64_t{remainingSeconds});
}

bool LuaApi::IsEnergyBoosted() { return Container::Get<IEnergyBoost>()->IsOn(); }

// The script may choose from what the player's emitters give.
std::optional<BoardItem> LuaApi::GetItemFromItemsBox(int boxLevel) {
    const auto resources = Container::Get<IMergeGameResourceManager>();
    const auto key = GetResult<std::string>("extern_GetItemFromItemsBox", boxLevel, GetEmittersInfo(*resources));
    return key.empty() ? std::nullopt : BoardItem::TryCreate(key, *resources);
}

void LuaApi::OnBoardEvent(const BoardEvent& event) {
    using What = BoardEvent::What;
    // The script still finds an item that was sold or used up in its cell.
    const auto call = [&](const char* function, int index) {
        const Ref<Cell> cell = (*cells_)[index];
        const BoardItemState& item = (*board_)[index].Item;
        // The copy is lent to the cell for this one call and taken back right after it. A cell
        // that holds an active item or a blocker again keeps showing that to the script.
        if (cell && !item.IsActive() && !item.Blocker) cell->SetItemThatLeft(CopyOf(&event.item));
        Call(function, cell);
        if (cell) cell->SetItemThatLeft(nullptr);
    };
    switch (event.what) {
        case What::Merged: call("extern_OnMergeCompleted", event.cell); break;
        // Reports the cell that the item had to leave, not the one it moved to.
        case What::MadeRoom: call("extern_OnReplaceItem", event.from); break;
        case What::Gave:
            // Both emitters and other items raise Gave, but the script has a separate function for
            // each.
            if (event.item.Emitter)
                call("extern_OnEmitterClick", event.cell);
            else
                call("extern_OnCellDoubleClick", event.cell);
            break;
        case What::Cashed: call("extern_OnCellDoubleClick", event.cell); break;
        case What::Sold: call("extern_OnSellItem", event.cell); break;
        default: break;
    }
}

}  // namespace Game::MergeGames
