/*
 * Runs the mine's screen on one MineSession, which OnInit() creates. A tap or drag that passes
 * AcceptsTouches() becomes a call to the session's Moves(), and the events that it returns go to
 * MineView::Show(); the timers in OnSceneUpdate() take the same path. If the mine can't be opened,
 * session_ is null, which the lifecycle methods and AcceptsTouches() test before they use the
 * board or the view. FinishNow() and CheckObjectives() suspend, so they look at the state again
 * after they resume.
 */
#include "game/mining/screen/merge_miner_scene.h"

#include "engine/core/container.h"
#include "engine/database/database_error_handler.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/events/game_events.h"
#include "game/hud/quit_with_message.h"
#include "game/mining/rules/script_functions.h"
#include "game/mining/screen/win_merge_miner_confirm.h"
#include "game/mining/screen/win_merge_miner_item_information.h"
#include "game/tutorial/tutorial.h"
#include "platform/base/cleanup.h"
#include "platform/base/log.h"
#include "platform/outside/environment.h"

namespace Game::MergeMiner {
namespace {

constexpr const char* helpStep = "merge_miner_show_help";

std::shared_ptr<GameEvents::IGameEventMergeMinerInfo> FindEvent() {
    return Container::Get<GameEvents::IGameEventsManager>()->GetActiveEvent<GameEvents::IGameEventMergeMinerInfo>();
}

}  // namespace

std::string MergeMinerScene::GetLuaScriptPath() const { return std::string(ScriptsFolder) + "merge_miner.lua"; }

std::vector<ResourceLoadTask> MergeMinerScene::GetResourcesForLoading() {
    const auto event = FindEvent();
    const auto location = event ? event->Level()->Location : nullptr;
    if (!location) return {};
    // Sprite names count from 1: SkinIndex 0 loads merge_miner_1.
    return {ResourceLoadTask(ResourceType::UISprite, fmt::format("merge_miner_{}", location->SkinIndex + 1), this)};
}

void MergeMinerScene::OnInit() {
    event_ = FindEvent();
    if (!event_) return LogError("MergeMinerScene: Event is not active");
    try {
        // If this throws, neither the base scene nor the view is set up, and control goes straight
        // to the catch block.
        session_ = std::make_shared<MineSession>(event_);
        LocationScene::OnInit();
        ShowMine();
    } catch (const std::exception& error) {
        LogError(error.what());
        // ShowMine() may have failed halfway, with the session already created. Clearing it makes
        // later calls treat the mine as closed.
        session_ = nullptr;
        if (!event_->Level()->Location) return;  // the place stays empty, and the player can go back
        if (!DatabaseErrorHandler::Instance()->TryShowAlertDialog())
            Game::Windows::OfferDatabaseRescue("The mine can’t be opened. Restart your phone, then try again.");
    }
}

void MergeMinerScene::ShowMine() {
    // The hooks need their script before the view receives them, and FollowTutorial() comes last,
    // once the view is set up.
    hooks_.Setup(Script());
    BindScript();
    view_->Setup(session_, hooks_, *this);
    view_->OnClearFog.Add(*this, &MergeMinerScene::ClearFog);
    view_->OnInfoRequested.Add(*this, [this](const std::string& key) { ShowItemInformation(key); });
    view_->Actions().OnDrop.Add(*this, &MergeMinerScene::Dig);
    view_->Actions().OnUnlock.Add(*this, &MergeMinerScene::FinishNow);
    view_->Prizes().OnShown.Add(*this, [this] { CheckObjectives().RunDetached(); });
    view_->Prizes().Setup(event_);
    view_->Prizes().OnClick.Add(*this, &MergeMinerScene::ShowPrizes);
    Container::Get<IWindowsManager>()->OnCloseWindowEvent.Add(*this, [](const Ref<WindowAbstract>& window) {
        const auto tutorial = Container::Get<ITutorial>();
        if (window->Name() == "WinMergeMinerHelp" && tutorial->IsNameEqual(helpStep)) tutorial->Hide();
    });
    FollowTutorial();
}

// Once all prizes are reached, opens a window, a single time: after the last point has arrived and the chest has
// jumped, or on the player's return if they have left before that.
Task<> MergeMinerScene::CheckObjectives() {
    co_await Seconds(0.9);
    // Tested after the pause, since the player may have left meanwhile.
    // TakeAllObjectivesCompleted() comes last because it uses up the single chance: it must not
    // run while the window can't be shown.
    if (!Active() || view_->Prizes().IsHeld() || !event_->TakeAllObjectivesCompleted()) co_return;
    Container::Get<IWindowsManager>()->PushWindowInScenes(
        "WinMergeMinerNoGoals", {"merge_miner"}, {std::dynamic_pointer_cast<GameEvents::IGameEventInfo>(event_)});
}

// --- Lifecycle

void MergeMinerScene::OnActivate() {
    LocationScene::OnActivate();
    // Holds back the timers until AfterFadeOut(), so that rests and builds that are over don't end
    // behind the fade.
    isSeen_ = false;
    if (session_) hooks_.CheckTutorial();
}

void MergeMinerScene::AfterFadeOut() {
    LocationScene::AfterFadeOut();
    isSeen_ = true;
    if (!session_) return;
    view_->ScrollToReadyFog();
    CheckObjectives().RunDetached();
}

void MergeMinerScene::OnFocusGained() {
    LocationScene::OnFocusGained();
    if (session_) hooks_.CheckTutorial();
}

void MergeMinerScene::OnFocusLost() {
    LocationScene::OnFocusLost();
    if (session_) view_->SettleAll();
}

void MergeMinerScene::OnFocus(bool focus) {
    if (!focus && session_) view_->SettleAll();
}

void MergeMinerScene::OnDestroyed() {
    LocationScene::OnDestroyed();
    if (!session_) return;
    session_->Resources().UnloadAll();
    if (!TheEnvironment().device.development || !event_->IsOpen()) return;
    for (const int cell : session_->FindDifferences())
        LogError("Cell {} of the mine contained a different item than the database when the mine was closed", cell);
}

void MergeMinerScene::OnSceneUpdate() {
    LocationScene::OnSceneUpdate();
    if (!session_) return;
    if (InFocus()) hooks_.TryShowTutorial();
    view_->RunHints(InFocus());
    const int64_t now = UnixNow();
    // The player sees what was finished while the mine was closed.
    const MineEvents events = isSeen_ ? session_->Moves().AdvanceTimers(now) : MineEvents();
    if (!events.empty()) view_->Show(events);
    // Runs only in frames where the clock has moved on; the exchange stores the new time and
    // compares the old one in one step.
    if (std::exchange(time_, now) != now) view_->ShowTimers(now);
}

void MergeMinerScene::SetItemEventsEnabled(bool isEnabled) {
    acceptsTouches_ = isEnabled;
    // Only disabling with an item in the player's hand needs more than the flag: the item goes
    // back to its cell and the selection ends.
    if (isEnabled || !session_ || !view_->Held().IsHeld()) return;
    view_->CancelDrag();
    view_->Unselect();
}

bool MergeMinerScene::AcceptsTouches() const {
    // A held item blocks new touches, so a second finger can't start another move before the first
    // has ended.
    return session_ && acceptsTouches_ && InFocus() && mode_ != TutorialMode::DragBoard && !view_->Held().IsHeld();
}

bool MergeMinerScene::AcceptsTouches(int cell) const {
    return AcceptsTouches() && !session_->GetBoard()[cell].Item.LockedByTutorial;
}

// --- Taps

void MergeMinerScene::OnPressCell(int cell, bool isDown) {
    // The end of a press passes even if touches have been refused since it began; otherwise the
    // cell would stay pressed.
    if (session_ && (!isDown || AcceptsTouches(cell)) && session_->GetBoard()[cell].HasItem())
        view_->Animator().Press(cell, isDown);
}

void MergeMinerScene::OnClickCell(int cell) {
    if (!AcceptsTouches(cell)) return;
    const Cell& clicked = session_->GetBoard()[cell];
    if (clicked.HasAnimation) return;
    view_->Animator().Settle(cell);
    if (clicked.IsBlocked || !clicked.HasItem() || clicked.Item.IsWall()) return;
    // The first tap selects, the next one on the same cell acts. What can't be moved is selected
    // as well, only without the wobble.
    if (cell == view_->Selected()) return Activate(cell);
    view_->Select(cell);
    if (session_->Moves().CanInteract(cell)) view_->Animator().Wobble(cell);
    PlayVariedSound("select_item");
    PlayHaptic(TapticFeedback::Selection);
}

void MergeMinerScene::Activate(int cell) {
    view_->HoldCounters(session_->GetBoard()[cell].Item.IsCurrency());
    view_->Show(session_->Moves().Activate(cell, UnixNow()));
}

void MergeMinerScene::Dig() {
    if (AcceptsTouches() && view_->Selected() >= 0) Activate(view_->Selected());
}

// The wait isn't ended by the clock while the window is open: the player pays the price that they have seen, or nothing
// if the time has run out.
Task<> MergeMinerScene::FinishNow() {
    const int cell = view_->Selected();
    const int price = cell < 0 ? 0 : session_->Moves().GetUnlockPrice(cell, UnixNow());
    if (price < 1) co_return;
    session_->Moves().Pause(cell);
    // The guard owns a share of the session, so lifting the pause doesn't depend on this scene to
    // keep the session alive.
    Cleanup answered([session = session_] { session->Moves().Pause(-1); });
    const auto window = Open<GameEvents::WinMergeMinerConfirm>(price, event_);
    const bool agrees = co_await window->Result();
    answered.Run();
    // Asked again because time went on behind the window. With 5 diamonds shown and 3 due now,
    // Unlock() still receives 5; with 0 due, the player's consent is ignored.
    const bool isOver = session_->Moves().GetUnlockPrice(cell, UnixNow()) < 1;
    if (agrees && !isOver) view_->Show(session_->Moves().Unlock(cell, price));
}

// --- Drags

bool MergeMinerScene::MayDrag(int cell) {
    if (!AcceptsTouches(cell) || session_->GetBoard()[cell].HasAnimation) return false;
    view_->Animator().Settle(cell);
    return session_->Moves().CanDrag(cell);
}

void MergeMinerScene::OnBeginDragCell(int cell, const PointerEvent& pointer) {
    view_->Scroll().Stop();  // otherwise the target would move away
    view_->Unselect();       // the bar appears anew
    view_->Lift(cell, pointer);
    hooks_.OnDragBegin(*view_->Cells()[cell]);
}

void MergeMinerScene::OnEndDragCell(const PointerEvent& pointer) {
    // The end of another finger's touch must not drop the item.
    if (!view_->Held().IsHeldBy(pointer)) return;
    const int under = view_->CellUnder(pointer);
    // Released outside the cells, the item is dropped onto its own one: lifted from cell 12 with a
    // negative result under the pointer, it becomes Drop(12, 12).
    const int from = view_->ReleaseItem().cell, to = under < 0 ? from : under;
    const MineEvents events = session_->Moves().Drop(from, to, UnixNow());
    view_->Animator().Show(from);
    view_->Show(events);
}

// --- Fog

void MergeMinerScene::ClearFog(const std::string& key) {
    // Only the flag is tested here, not AcceptsTouches(): an item in the player's hand is no
    // obstacle, as it is put back first.
    if (!acceptsTouches_) return;
    view_->CancelDrag();  // the fog may require it
    view_->HoldCounters(false);
    const MineEvents events = session_->Moves().RemoveBlocker(session_->GetBoard().FindBlocker(key));
    if (!events.empty()) {
        PlaySound("complete_task", 1);
        view_->Unselect();
    }
    view_->Show(events);
}

// --- Windows

void MergeMinerScene::ShowItemInformation(const std::string& key) const {
    // A null session is treated like an unknown key: it is logged and no window opens.
    if (session_ && session_->Resources().ValidateItem(key))
        Open<WinMergeMinerItemInformation>(key, event_->Level());
    else
        LogError("ShowItemInformation. Unable create board item from key \"{}\"", key);
}

// If a tutorial step has led the player to the prizes, their help opens as well, a single time.
Task<> MergeMinerScene::ShowPrizes() {
    Open("WinMergeMiner", {std::dynamic_pointer_cast<GameEvents::IGameEventInfo>(event_)});
    co_await NextFrame();  // the tap that opens the prizes also completes the step, but only after this listener
    const auto tutorial = Container::Get<ITutorial>();
    if (!tutorial->IsCompleted("merge_miner_tap_on_progress_panel") || tutorial->IsCompleted(helpStep)) co_return;
    const auto help = Open("WinMergeMinerHelp");
    // The step counts as completed when the help is closed, not when it opens. If no window came
    // up, the step remains for the next visit to the prizes.
    if (help) help->OnClosed.Add(*this, [tutorial] { tutorial->SetCompleted(helpStep); });
}

}  // namespace Game::MergeMiner
