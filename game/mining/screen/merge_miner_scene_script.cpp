// The interface of the mine's script, merge_miner.lua: the screen as `this`, and these global functions.
#include "engine/core/container.h"
#include "game/events/game_events.h"
#include "game/mining/rules/script_functions.h"
#include "game/mining/screen/merge_miner_scene.h"
#include "game/tutorial/tutorial.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"

namespace Game::MergeMiner {

using Cells = TutorialFocus::Cells;

// Replaces each index by its owner's before the lookup, so a cell covered by a larger item yields
// the view that shows that item. The order of the input is kept, and two cells of one large item
// give the same view twice.
Cells MergeMinerScene::ToCells(const std::vector<int>& cells) const {
    Cells shown;
    for (const int cell : cells) shown.emplace_back(view_->Cells().at(session_->GetBoard().OwnerOf(cell)));
    return shown;
}

// Registers the script's functions as lambdas that capture this scene and a reference to the
// session's board. The script must therefore not call them once either is gone.
void MergeMinerScene::BindScript() {
    auto& script = Script();
    if (!script.LuaObject) return;  // it failed to load: the mine can be played without the tutorial
    const Board& board = session_->GetBoard();
    script.LuaObject->Set("Event", std::dynamic_pointer_cast<GameEvents::IGameEventInfo>(event_));
    script.LuaObject->Set("LevelIndex", session_->Level().LocationIndex);

    // Lets one focus work at a time: while "RewardBox" is busy, the searches of the other focuses
    // find nothing. A focus's own busy state doesn't count against it.
    const auto isFree = [this](const std::string& name) {
        return std::ranges::none_of(focuses_,
                                    [&](const auto& focus) { return focus.first != name && focus.second->IsBusy(); });
    };
    // Item events stay off while the board scrolls to a target and come back when it stops. The
    // tutorial is checked only if the target was reached.
    const auto onMove = [this](bool isMoving, bool isThere) {
        SetItemEventsEnabled(!isMoving);
        if (isThere) hooks_.CheckTutorial();
    };
    // Registers three functions for each name: "RewardBox" gives GetTutorialRewardBox,
    // FocusOnRewardBox and GetScrollRewardBoxState.
    const auto defineFocus = [&](const std::string& name, auto find) {
        // Everything is captured by value, because the search is called long after BindScript()
        // has returned.
        const auto search = [this, isFree, name, find] { return isFree(name) ? ToCells(find()) : Cells(); };
        focuses_[name] = std::make_unique<TutorialFocus>(view_->Scroll(), search);
        // The functions below keep this reference. It stays valid while other focuses are added,
        // since the object lives behind a unique_ptr, but defining the same name twice would
        // destroy it.
        TutorialFocus& focus = *focuses_[name];
        Define(script, ("GetTutorial" + name).c_str(), [&focus] { return OrNothing(focus.Find()); });
        Define(script, ("FocusOn" + name).c_str(), [&focus, onMove] { return focus.FocusOnTarget(onMove); });
        Define(script, ("GetScroll" + name + "State").c_str(), [&focus] { return focus.IsFocused(); });
    };
    defineFocus("EndlessEmitter", [&board] { return board.FindEmitters(true, 1); });
    defineFocus("RewardBox", [&board] { return board.FindEmitters(false, 1, "bE1"); });
    defineFocus("BarrierItem", [&board] { return board.FindBarrierItems(1); });
    defineFocus("UnlockItem", [&board] { return board.FindUnlockItemWithBarrier(); });

    Define(script, "GetTutorialEmitters",
           [this, &board](int count) { return OrNothing(ToCells(board.FindEmitters(false, count))); });
    Define(script, "FindItemsForLockExceptBarrierItems", [this, &board] {
        std::vector<int> cells = board.FindUnblockedCellsWithItems();
        // Relies on the "UnlockItem" focus being defined above: operator[] would insert a null
        // pointer for a missing name.
        for (const auto& cell : focuses_["UnlockItem"]->Find()) std::erase(cells, cell->Index());
        return ToCells(cells);
    });
    Define(script, "FindUnlockedItems", [this, &board](const std::string& key, int count, bool ignoreAnimation) {
        return OrNothing(ToCells(board.FindItems(key, count, ignoreAnimation)));
    });
    Define(script, "GetSelectedCell", [this] {
        // A negative selection means that nothing is selected, and the script then gets a null
        // reference.
        return view_->Selected() < 0 ? Ref<UiBoardCell>() : Ref<UiBoardCell>(view_->Cells()[view_->Selected()]);
    });
    Define(script, "SelectCell", [this](Ref<UiBoardCell> cell) { SelectCell(cell); });
    Define(script, "GetDragCells", [this, &board]() -> std::optional<Cells> {
        constexpr int column = 2, upper = 6, lower = 3;  // rows are counted from the bottom
        // Keeps both positions on the board. With 9 rows the cells are in rows 3 and 6 from the
        // top, with 6 rows in rows 0 and 3; a board of 5 rows or 2 columns gives nothing.
        if (board.Size().x <= column || board.Size().y < upper) return {};
        const int rows = board.Size().y;
        return ToCells({board.PositionToIndex({column, rows - upper}), board.PositionToIndex({column, rows - lower})});
    });
    Define(script, "SetVisibleBoardTasks", [this](bool areShown) { view_->SetTasksShown(areShown); });
    Define(script, "EnableBoardEvents", [this](bool isEnabled) {
        view_->SetHints(isEnabled);
        SetItemEventsEnabled(isEnabled);
    });
    Define(script, "GetRemovedBlockersCount", [this] { return static_cast<int>(event_->RemovedBlockers().size()); });
    // Also false for an unknown id, and while SetVisibleBoardTasks has hidden the cards, even if
    // the fog itself is active.
    Define(script, "IsBlockerActive", [this, &board](int id) {
        const int fog = board.FindBlockerById(id);
        return fog >= 0 && board.Blockers()[fog].IsActive && view_->AreTasksShown();
    });
}

// A null cell clears the selection, so the script can pass the result of a search that found
// nothing.
void MergeMinerScene::SelectCell(Ref<UiBoardCell> cell) {
    if (!cell) return view_->Unselect();
    view_->Select(cell->Index());
    view_->Animator().Wobble(cell->Index());
}

// --- Tutorial modes

void MergeMinerScene::FollowTutorial() {
    // The empty name asks for the mode that applies now, before any tutorial event has arrived.
    SetTutorialMode(hooks_.GetTutorialMode("", true));
    view_->Scroll().View().OnChanged.Add(*this, &MergeMinerScene::OnScrolled);
    const auto tutorial = Container::Get<ITutorial>();
    tutorial->OnShowHandler.Add(*this, [this](const std::string& name) { OnTutorialShown(name, true); });
    tutorial->OnCloseHandler.Add(*this, [this](const std::string& name) { OnTutorialShown(name, false); });
}

// Undefined leaves the current mode alone, and repeating a mode does nothing, so the goal of a
// running drag step isn't moved further away.
void MergeMinerScene::SetTutorialMode(TutorialMode mode) {
    constexpr int rows = 3;
    if (mode == TutorialMode::Undefined || mode == mode_) return;
    view_->SetScrollable(mode != TutorialMode::DisableDrag);
    if (mode == TutorialMode::EndDragBoard) {
        dragGoal_ = 0;
        // Waits a frame because this method can run inside a tutorial's own show or close handler.
        // By then mode_ is already None.
        CheckTutorialSoon().RunDetached();
        mode = TutorialMode::None;
    }
    if (mode == TutorialMode::DragBoard) {
        // A position of 0.25 and a step of 0.5 give a goal of 0.75. If the board can't scroll that
        // far, HeightOf() returns 0 and the goal becomes 0, which every scroll position from 0 up
        // meets.
        const float step = view_->HeightOf(rows);
        dragGoal_ = step > 0 ? view_->Scroll().View().Position().y + step : 0;
    }
    mode_ = mode;
}

void MergeMinerScene::OnScrolled(Vector2 position) {
    // Scrolling counts only during the drag step. The tutorial is hidden as soon as the position
    // reaches the goal set in SetTutorialMode().
    if (mode_ != TutorialMode::DragBoard || position.y < dragGoal_) return;
    Container::Get<ITutorial>()->Hide();
}

Task<> MergeMinerScene::CheckTutorialSoon() {
    co_await NextFrame();
    hooks_.CheckTutorial();
}

void MergeMinerScene::OnTutorialShown(const std::string& name, bool isShown) {
    if (!Active()) return;
    // Runs for showing and closing alike, whereas the focuses below are reset only on closing, so
    // that the next step can search again.
    SetTutorialMode(hooks_.GetTutorialMode(name, isShown));
    if (isShown) return;
    for (const auto& [id, focus] : focuses_) focus->Reset();
}

void MergeMinerScene::Describe() {
    using Scene = MergeMinerScene;
    Class<Scene> c("Game.MergeGames.MergeMiner.MergeMinerScene");
    c.bases<LocationScene>();
    c.parts<&Scene::view_>();
    c.property("ItemEventsEnabled", &Scene::ItemEventsEnabled, &Scene::SetItemEventsEnabled);
    // The session is tested first, so the property is simply false until there is one.
    c.property("HasItemOnCursor", +[](Scene& s) { return s.session_ && s.view_->Held().IsHeld(); });
    c.property("IsDragBoardTutorial", +[](Scene& s) { return s.mode_ == TutorialMode::DragBoard; });
    c.property("IsNoTutorial", +[](Scene& s) { return s.mode_ == TutorialMode::None; });
    c.method("TryShowTextPopup", +[](Scene& s, const Ref<Object>& object, const std::string& id) {
        return object && s.view_->Popups().TryShow(*object, id);
    });
    c.method("ShowItemInformation", &Scene::ShowItemInformation);
    c.method("PlaySound", +[](Scene&, const std::string& name, float volume) { MergeGames::PlaySound(name, volume); });
}

}  // namespace Game::MergeMiner
