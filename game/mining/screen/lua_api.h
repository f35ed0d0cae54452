// The functions that the mine calls in its script, merge_miner.lua.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scripting/script_hooks.h"
#include "game/mining/view/ui_board_cell.h"
#include "game/mining/view/ui_rect_blocker.h"

namespace Game::MergeMiner {

// What a tutorial step lets the player do with the board.
enum class TutorialMode {
    Undefined = 0,    // no change
    None = 1,         // no restriction
    DisableDrag = 2,  // no scrolling
    DragBoard = 3,    // only scrolling; the step ends once the board has moved up by three rows
    EndDragBoard = 4
};

class LuaApi : public ScriptHooks {
  public:
    LuaApi() : ScriptHooks(Lookup::EachCall) {}  // scripts add and remove functions during a tutorial step

    // --- Decisions of the script
    TutorialMode GetTutorialMode(const std::string& tutorial, bool isShown);

    // --- Notifications. `item` is null if the bar shows none.
    void CheckTutorial() { Call("extern_CheckTutorial"); }
    void TryShowTutorial() { Call("extern_TryShowTutorial"); }
    void UpdateCellInfo(const UiBoardCell& cell) { Call("extern_UpdateCellInfo", &cell); }
    void OnFinishUpdateCellInfoAnimation(const Ref<UiBoardItem>& item, bool forced) {
        Call("extern_OnFinishUpdateCellInfoAnimation", item, forced);
    }
    void OnClickActionDrop(const UiBoardCell& emitter) { Call("extern_OnClickActionDrop", &emitter); }
    void OnDragBegin(const UiBoardCell& cell) { Call("extern_OnDragBegin_", &cell); }
    void OnEventKeysChanged() { Call("extern_OnEventKeysChanged"); }
    void OnBlockerUnlockStateChanged(const Ref<UiRectBlocker>& fog, bool canOpen) {
        Call("extern_OnBlockerUnlockStateChanged", fog, canOpen);
    }
    void OnBlockerActivated(const Ref<UiRectBlocker>& fog) { Call("extern_OnBlockerActivated", fog); }
    void OnItemMerged(const std::string& key) { Call("extern_OnItemMerged", key); }
    void OnCellsUnlocked(const std::vector<Ref<UiBoardCell>>& cells) { Call("extern_OnCellsUnlocked", cells); }
    void OnUnlockItem(const UiBoardCell& cell) { Call("extern_OnUnlockItem", &cell.Item(), &cell); }
    void OnBarrierRemoved(const UiBoardCell& cell) { Call("extern_OnBarrierRemoved", &cell); }

    static void Describe();
};

}  // namespace Game::MergeMiner
