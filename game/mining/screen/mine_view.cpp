/*
 * Builds the mine's board on screen and keeps fog, selection, scrolling and timers in step with
 * the session. Setup() has to come first, since it stores the session and the script that the
 * other methods use and creates the cell views and fog cards. After that, the methods read the
 * board and pass its state on to the views, the panels and the script. A new selection goes from
 * OnSelected() through Refresh() to the item bar, the script and the action panel. Fog is tracked
 * by key, which links the board's blockers to their cards and queues fog to scroll to.
 */
#include "game/mining/screen/mine_view.h"

#include <ranges>

#include "engine/core/container.h"
#include "game/mining/rules/hint_pairs.h"
#include "game/tutorial/tutorial.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::MergeMiner {
namespace {

constexpr float signHeight = 250;  // upper part of the board that the prize sign and the bar above it cover

}  // namespace

void MineView::Setup(std::shared_ptr<MineSession> session, LuaApi& script, ICellTouchHandler& touches) {
    session_ = std::move(session);
    // Points at the board but shares ownership of the session, so whoever holds board_ keeps the
    // whole session alive.
    board_ = {session_, &session_->GetBoard()};
    script_ = &script;
    builder_ = std::make_unique<BoardBuilder>(session_->Level().Location->SkinIndex);
    SetSurroundings();
    // Needs builder_ and fills cells_, which the animator receives next.
    BuildBoard(touches);
    animator_->Setup(*board_, cells_, session_->Resources(), *figures_);
    animator_->OnBusy.Add(*this, &MineView::OnBusy);
    Begin("merge_miner");
    ShowFog(true);
    // Goes through the copy from the last blocker to the first, so readyFogs_ starts with the last
    // removable one.
    for (const Blocker& fog : std::vector(board_->Blockers()) | std::views::reverse) {  // a script may remove some
        if (fog.IsActive) script_->OnBlockerActivated(FindFog(fog.Info->Key));
        if (!fog.CanBeRemoved) continue;
        script_->OnBlockerUnlockStateChanged(FindFog(fog.Info->Key), true);
        readyFogs_.push_back(fog.Info->Key);
    }
    itemInfoPanel_->Setup(session_->Resources());
    itemInfoPanel_->OnMoved.Add(*this, [this](bool forced) {
        // Without a selection, the cell of the dragged item is used. If there is neither, the
        // script gets null.
        const int cell = selected_ >= 0 ? selected_ : held_.Cell();
        const bool isShown = info_ && cell >= 0;
        script_->OnFinishUpdateCellInfoAnimation(isShown ? &cells_[cell]->Item() : nullptr, forced);
    });
    itemInfoPanel_->OnInfoRequested.Add(*this, [this](const std::string& key) { OnInfoRequested.Raise(key); });
    cellActionPanel_->OnInfoRequested.Add(*this, [this](const std::string& key) { OnInfoRequested.Raise(key); });
    prizePanel_->OnShown.Add(*this, [this] { script_->OnEventKeysChanged(); });
    scroll_.Setup(*scrollView_, signHeight);
    UpdateLayouts();
    // The mine opens at its last cell with an item; an empty board has none and starts at position
    // 0.
    const int last = board_->GetLastNotEmptyCell();
    if (last < 0)
        scrollView_->SetPosition({0, 0});
    else
        scroll_.JumpTo(cells_[last]->Host());
    scrollView_->OnChanged.Add(*this, [this](Vector2) {
        PauseHiddenFog();
        // The buttons are placed next to the selected cell, so they have to be placed anew
        // whenever the board moves under them.
        if (selected_ >= 0 && cellActionPanel_->Host().IsActive()) ShowActions();
    });
    // The jump above came before the handler was added, so the first check is made by hand.
    PauseHiddenFog();
}

// Compares vertical ranges only. With a visible range of 0 to 1000, fog that ends at -50 is still
// in sight because its clouds reach up to 10, while fog that ends at -70 is not.
void MineView::PauseHiddenFog() {
    constexpr float edge = 60;  // how far clouds extend beyond their cells
    const Rect seen = scrollView_->Host().Rectangle();
    for (const auto& [key, fog] : fogs_) {
        // ShowFogLifted() destroys the card but leaves its key in the map, so an entry can be
        // null.
        if (!fog) continue;
        const Rect covered = fog->Host().RectangleIn(scrollView_->Host());
        fog->SetInSight(covered.YMax() + edge > seen.y && covered.y - edge < seen.YMax());
    }
}

// Sets the pictures around the board. Objects are named after their sprites, with an optional suffix: "gate_1" is
// "gate".
void MineView::SetSurroundings() {
    const int number = session_->Level().Location->SkinIndex + 1;
    for (const Ref<Image>& picture : placePictures_) {
        const std::string name = picture->Host().Name();
        // With skin index 0, "gate_1" becomes "merge_miner_1:gate". A name without an underscore
        // is used whole, because find() then returns npos.
        picture->SetSprite(fmt::format("merge_miner_{}:{}", number, name.substr(0, name.find('_'))));
    }
}

void MineView::BuildBoard(ICellTouchHandler& touches) {
    const Board& board = *board_;
    boardObject_->SetSize(builder_->BoardSize(board.Size()));
    builder_->Build(board.Location(), *itemFactory_, *ground_);
    for (int i = 0; i < board.CellsCount(); i++) {
        // A mask of 0 means that no wall touches the picture of this cell, and the plain cell is
        // copied.
        const int mask = WallMaskOf(board.Location(), i);
        UiBoardCell& cell = Object::Copy(mask ? *boardCellWithMask_ : *boardCell_, cellsContainer_.Get());
        if (mask) cell.SetMask(fmt::format("mine:wall_mask_{}", mask), builder_->PositionOfMask(mask));
        cell.Initialize(board_, i, touches);
        cell.Item().Setup(session_->Resources(), *figures_);
        // Added in board order, so cells_[i] shows board cell i. Nearly every lookup in this class
        // depends on that.
        cells_.push_back(&cell);
    }
    FitCells();
    // From the top down, so that each cloud covers the lower edge of the one above it.
    const std::vector<Blocker>& fog = board.Blockers();
    for (int i = static_cast<int>(fog.size()) - 1; i >= 0; i--) AddFog(fog[i].Info, i);
}

// Hides the views of cells that belong to a larger item and stretches the owner's view over them:
// an item of 2 by 2 is shown by one view, with three hidden. Has to run again whenever items
// change place or size.
void MineView::FitCells() {
    const Board& board = *board_;
    for (const Cell& cell : board) {
        Object& shown = cells_[cell.Index]->Host();
        shown.SetActive(cell.Owner < 0);
        builder_->Place(shown, board.IndexToPosition(cell.Index), cell.Item.SizeInCells());
    }
}

void MineView::AddFog(const std::shared_ptr<const LocationBlocker>& fog, int number) {
    constexpr int kinds = 3;
    // The kinds alternate: numbers 0, 1, 2 and 3 give the first, second, third and again the
    // first. This needs the three fog values to be consecutive in the enum.
    const auto kind = static_cast<UiElement>(static_cast<int>(UiElement::BoardFog1) + number % kinds);
    Object& cloud = *itemFactory_->Create(kind, 0, *fogClouds_);
    Object& shadow = *itemFactory_->Create(UiElement::BoardShadow, 0, *fogShadows_);
    UiRectBlocker& card = Object::Copy(*rectBlocker_, fogCards_.Get());
    for (Object* part : {&cloud, &shadow, &card.Host()}) builder_->Place(*part, fog->Corner, fog->Size);
    CloseGap(*fog, cloud);
    card.Setup(fog, session_->Resources(), cloud, shadow);
    card.OnComplete.Add(*this, [this, key = fog->Key] { OnClearFog.Raise(key); });
    card.OnInfoRequested.Add(*this, [this](const std::string& key) { OnInfoRequested.Raise(key); });
    fogs_[fog->Key] = &card;
}

// Makes the cloud overlap the fog below it.
void MineView::CloseGap(const LocationBlocker& fog, Object& cloud) const {
    constexpr float overlap = 7;
    const Board& board = *board_;
    // The row just below the fog: a corner at y = 2 and a height of 3 give row 5. If none of its
    // cells is blocked, there is no gap to close.
    const std::vector<int> below = board.CellsIn({fog.Corner.x, fog.Corner.y + fog.Size.y}, {fog.Size.x, 1});
    if (std::ranges::none_of(below, [&](int cell) { return board[cell].IsBlocked; })) return;
    // With a centred pivot, moving down by 3.5 and growing by 7 leaves the upper edge in place and
    // lowers the bottom one by 7.
    cloud.SetAnchoredPosition(cloud.AnchoredPosition() - Vector2(0, overlap / 2));
    cloud.SetHeight(cloud.Size().y + overlap);
}

// Null for an unknown key as well as for fog whose card was destroyed, so callers have to check.
Ref<UiRectBlocker> MineView::FindFog(const std::string& key) const {
    const auto found = fogs_.find(key);
    return found == fogs_.end() ? nullptr : found->second;
}

void MineView::ShowFog(bool atOnce) {
    bool isOneReady = false;
    // A copy, because IsActive is changed only for display: hidden cards look inactive while the
    // board keeps its real state.
    for (Blocker fog : board_->Blockers()) {
        fog.IsActive = fog.IsActive && areTasksShown_;
        if (const auto card = FindFog(fog.Info->Key)) isOneReady |= card->Show(fog, atOnce);
    }
    if (isOneReady && !atOnce && IsActive()) PlaySound("produce_task_item", 0.7f);
}

// When the cards return, the script is notified of all active fog, as if it had just come into reach.
void MineView::SetTasksShown(bool areShown) {
    // The new value is stored before ShowFog() reads it. A call that changes nothing ends here, so
    // the script isn't notified twice.
    if (std::exchange(areTasksShown_, areShown) == areShown) return;
    ShowFog();
    for (const Blocker& fog : std::vector(board_->Blockers()) | std::views::reverse) {
        if (areShown && fog.IsActive) script_->OnBlockerActivated(FindFog(fog.Info->Key));
    }
    script_->CheckTutorial();
}

void MineView::ScrollToReadyFog() {
    const bool isBusy = held_.IsHeld() || scroll_.IsScrolling();
    // While something else is going on, the queue is left untouched for a later call.
    if (readyFogs_.empty() || isBusy || Container::Get<ITutorial>()->IsActive()) return;
    const std::string key = readyFogs_.front();
    // Taken out before the check below, so fog that has since gone, become inactive or been hidden
    // is dropped instead of blocking the queue.
    readyFogs_.pop_front();
    const int fog = board_->FindBlocker(key);
    if (fog >= 0 && board_->Blockers()[fog].IsActive && areTasksShown_) scroll_.ScrollTo(FindFog(key)->Host());
}

void MineView::ShowTimers(int64_t now) {
    for (const Cell& cell : *board_) {
        // Redraws an item only when its frozen look differs from the board, since this runs for
        // every cell on each call.
        if (cells_[cell.Index]->Item().IsFrozen() != cell.Item.LockedByTutorial) animator_->Show(cell.Index);
        const auto time = cell.Item.GetTimer(now);
        if (time) cells_[cell.Index]->Item().ShowTimer(time->Fill);
        // The price is worked out for the same moment as the timer, so the button and the clock
        // agree.
        if (time && cell.Index == selected_) cellActionPanel_->ShowPrice(cell.Item.GetUnlockPrice(now));
    }
}

// --- Selection

void MineView::OnSelected() {
    constexpr float step = 100;
    if (selected_ < 0) return cellActionPanel_->Hide();
    const Point size = (*board_)[selected_].Item.SizeInCells();
    // The frame grows with the item: one of 2 by 1 cells gets a frame of 200 by 100.
    selection_->SetSize(Vector2(size) * step);
    Refresh(selected_);
}

void MineView::Refresh(int cell) {
    // Lets callers report any changed cell without checking the selection themselves.
    if (cell != selected_) return;
    ShowInfo((*board_)[cell].Item);
    script_->UpdateCellInfo(*cells_[cell]);
    ShowActions();
}

void MineView::ShowActions() {
    const Object& parent = *cellActionPanel_->Host().Parent();
    cellActionPanel_->Show((*board_)[selected_].Item, session_->Resources(), UnixNow(),
                           cells_[selected_]->Host().RectangleIn(parent), scroll_.TopIn(parent));
}

// Does nothing if the player has selected something else or used the item up in the meantime.
void MineView::SelectUnlessOther(int cell, int selectedBefore) {
    if (!held_.IsHeld() && selected_ == selectedBefore && (*board_)[cell].HasItem()) Select(cell);
}

// --- Dragging

void MineView::OnHeld() {
    if (held_.IsHeld()) {
        held_.Body().SetParent(hand_.Get(), Object::Keep::WorldPlacement);  // above everything
        hintController_->Disable();
    }
    // Applies the stored wish again, now that the held state has changed: scrolling stops when an
    // item is picked up and returns afterwards only if it was allowed.
    SetScrollable(isScrollable_);
}

void MineView::SetHints(bool areShown) {
    // Remembered because Landed() reads it and leaves hints alone while they are off.
    hintsAreOff_ = !areShown;
    if (areShown)
        hintController_->Refresh();
    else
        hintController_->Disable();
}

void MineView::SetScrollable(bool isScrollable) {
    // The wish is stored apart from the actual state, so a call made during a drag takes effect
    // once the item is let go.
    isScrollable_ = isScrollable;
    scrollView_->SetEnabled(isScrollable && !held_.IsHeld());
}

float MineView::HeightOf(int rows) const {
    // With a board 1500 high in a viewport of 1000, there is room for 500: rows 250 high give 0.5,
    // and rows 600 high give 0. A board that fits the viewport also gives 0, which avoids dividing
    // by zero.
    const float room = boardObject_->Size().y - scrollView_->Viewport().Size().y,
                height = builder_->HeightFromBelow(rows);
    return room > 0 && height <= room ? height / room : 0;
}

void MineView::Describe() {
    using V = MineView;
    Class<V> c("Game.MergeGames.MergeMiner.MineView");
    c.bases<Component>();
    c.parts<&V::scrollView_>();
    c.parts("board", &V::boardObject_);
    c.parts<&V::ground_, &V::cellsContainer_, &V::fogShadows_, &V::fogClouds_, &V::fogCards_, &V::hand_,
            &V::selection_>();
    c.parts<&V::emitterCoin_, &V::emitterCoinsTarget_, &V::placePictures_, &V::boardCell_, &V::boardCellWithMask_,
            &V::rectBlocker_, &V::itemFactory_, &V::figures_, &V::animator_>();
    c.parts<&V::hintController_, &V::cellPopups_, &V::itemInfoPanel_, &V::cellActionPanel_, &V::prizePanel_>();
}

}  // namespace Game::MergeMiner
