#include "game/merge_screen/merge_game_scene.h"

#include "engine/core/container.h"
#include "engine/ui/windows/windows_manager.h"
#include "game/hud/tell_and_quit.h"
#include "game/merge_board/view/effects.h"
#include "platform/audio/audio.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/outside/outside.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"

namespace Game::MergeGames {
namespace {

constexpr float leftBehindAlpha = 0.3f;  // of what shows from where an item was taken

void PlaySound(const std::string& name, float volume, float pitch = 1) {
    audio::Play("merge_game:" + name, volume, 0, pitch);
}

// Steps above G that are always in tune with the music.
float PitchOfStep(int step) {
    constexpr std::array semitones{0, 2, 5, 7, 12, 14};
    return std::exp2(static_cast<float>(semitones[std::min<size_t>(step, semitones.size() - 1)]) / 12);
}

int64_t Now() { return TheOutside().UtcNow().UnixSeconds(); }

}  // namespace

void MergeGameScene::OnCreated() {
    try {
        OpenBoard();
    } catch (const std::exception& error) {
        LogError(error.what());
        return Windows::OfferRescue("The garden can’t be opened. Restart your phone, then try again.");
    }
    CreateCells();
    itemsAnimator_->Setup(*board_, cells_, *skeletonAnimContainer_);
    itemInfoPanel_->Setup(board_->Settings());
    btnInventory_->OnClick.Add(*this, &MergeGameScene::OpenBag);
    itemInfoPanel_->OpenChestButton().OnClick.Add(*this, &MergeGameScene::OpenChest);
    itemInfoPanel_->UnlockBoxButton().OnClick.Add(*this, &MergeGameScene::UnlockBox);
    itemInfoPanel_->SellButton().OnClick.Add(*this, &MergeGameScene::Sell);
    itemInfoPanel_->UndoButton().OnClick.Add(*this, &MergeGameScene::UndoSale);
    topBar_->ShowMoney();
    moves_->PassTime(Now());  // what has happened while the game was closed
    for (int cell = 0; cell < board_->CellsCount(); cell++) itemsAnimator_->Show(cell);
    hintController_->Setup(*board_, cells_);
}

void MergeGameScene::OpenBoard() {
    using DeduzUrazod::Container;
    resources_ = Container::Get<IMergeGameResourceManager>();
    board_ = std::make_unique<Board>(resources_->Settings());
    storage_ = std::make_unique<BoardStorage>(Container::Get<IDbAccess>(), resources_->PropsStorage());
    storage_->Fill(*board_);
    moves_ = std::make_unique<BoardMoves>(*board_, *storage_, boxes_);
    bag_ = std::make_unique<BagMoves>(*board_, *storage_, resources_->Inventory());
}

void MergeGameScene::CreateCells() {
    for (int i = 0; i < board_->CellsCount(); i++) {
        Object::Copy(*cellBackPrefab_, cellBacksContainer_.Get()).SetName(fmt::format("{:03}", i));
        Cell& cell = Object::Copy(*cellPrefab_, cellsContainer_.Get());
        cell.Initialize(i, *this);
        cell.Item().Setup(board_->Settings(), *skeletonAnimContainer_);
        cells_.push_back(&cell);
    }
}

void MergeGameScene::OnFocus(bool focus) {
    if (focus) return;
    ReturnItemAtOnce();
    itemsAnimator_->SettleAll();
}

void MergeGameScene::OnDestroyed() {
    if (!TheOutside().device.development || !moves_) return;
    for (const int cell : storage_->FindDifferences(*board_)) {
        LogError(fmt::format("Cell {} was left with another item than is stored", cell));
    }
}

// Timers are counted in whole seconds.
void MergeGameScene::OnUpdate() {
    const int64_t now = Now();
    if (!moves_ || std::exchange(time_, now) == now) return;
    Show(moves_->PassTime(now));
    for (const BoardCell& cell : *board_) {
        const auto time = cell.Item.GetTimer(now);
        if (time) cells_[cell.Index]->Item().ShowTimer(time->Fill);
        if (time && cell.Index == selected_) itemInfoPanel_->ShowTime(cell.Item, time->Seconds);
    }
}

// --- Taps

void MergeGameScene::OnPressItem(Cell& cell, bool isDown) {
    if (!itemOnCursor_.IsHeld()) itemsAnimator_->Press(cell.Index(), isDown);
}

void MergeGameScene::OnClickItem(Cell& cell) {
    const int index = cell.Index();
    itemsAnimator_->Settle(index);
    const BoardItemState& item = (*board_)[index].Item;
    if (itemOnCursor_.IsHeld() || (!item.IsActive() && !item.Blocker) || board_->IsCellRectBlocked(index)) return;
    if (index == selected_) return Activate(index);
    Select(index, false);
    PlaySound("select_item", 0.5f);
}

void MergeGameScene::Select(int cell, bool frameOnly) {
    moves_->ForgetSale();
    selected_ = cell;
    selection_->SetActive(true);
    itemsAnimator_->Select(*selection_, cell, frameOnly);
    ShowInfo((*board_)[cell].Item);
}

void MergeGameScene::TakeFrameAway() {
    selected_ = -1;
    selection_->SetActive(false);
}

void MergeGameScene::Unselect() {
    TakeFrameAway();
    itemInfoPanel_->Hide();
}

// What has nothing to give wobbles, and says which button it waits for.
void MergeGameScene::Activate(int cell) {
    const BoardEvents events = moves_->Activate(cell, Now());
    if (!events.empty()) return Show(events);
    itemsAnimator_->Select(*selection_, cell, false);
    itemInfoPanel_->Beckon();
    PlaySound("select_item", 0.5f);
}

void MergeGameScene::OpenChest() {
    if (selected_ >= 0) Show(moves_->OpenChest(selected_));
}

void MergeGameScene::UnlockBox() {
    if (selected_ >= 0) Show(moves_->UnlockBox(selected_, Now(), resources_->Inventory().GetBoxUnlockTime()));
}

void MergeGameScene::Sell() {
    if (selected_ < 0) return;
    const BoardItemState item = (*board_)[selected_].Item;
    const BoardEvents events = moves_->Sell(selected_);
    if (events.empty()) return;
    TakeFrameAway();
    itemInfoPanel_->ShowSold(item);
    Show(events);
}

void MergeGameScene::UndoSale() {
    const BoardEvents events = moves_->UndoSale();
    if (events.empty()) return Unselect();
    Show(events);
    topBar_->ShowMoney();
    Select(events[0].cell, false);
    PlaySound("spawn_item", 1);
}

// --- Drags

void MergeGameScene::OnBeginDragItem(Cell& cell, const PointerEvent& pointer) {
    if (itemOnCursor_.IsHeld()) return;
    itemsAnimator_->Settle(cell.Index());
    const BoardItemState& item = (*board_)[cell.Index()].Item;
    if (!item.IsActive() || item.IsLocked()) return;
    TakeFrameAway();
    hintController_->Stop();
    ShowInfo(item);
    itemOnCursor_.Take(cell.Index(), itemsAnimator_->TakeCopy(item, cell.Center()), pointer);
    cell.Item().SetAlpha(leftBehindAlpha);
    PlaySound("lift_item", 0.5f);
}

void MergeGameScene::OnDragItem(Cell&, const PointerEvent& pointer) {
    if (!itemOnCursor_.IsHeldBy(pointer)) return;
    itemOnCursor_.Follow(pointer);
    const Cell* under = pointer.over ? pointer.over->GetInParents<Cell>() : nullptr;
    const bool merges = under && moves_->WouldMerge(itemOnCursor_.Cell(), under->Index());
    itemsAnimator_->Highlight(merges ? under->Index() : -1);
    std::optional<Vector2> goal;
    const bool isOverBag = pointer.over && pointer.over->IsWithin(btnInventory_->Host());
    if (merges) goal = under->Center();
    if (isOverBag) goal = btnInventory_->Host().WorldPosition();
    if (itemOnCursor_.LeanTo(goal) && isOverBag) itemsAnimator_->Gulp(BagIcon()).LetRun();
}

void MergeGameScene::OnEndDragItem(Cell&, const PointerEvent& pointer) {
    if (!itemOnCursor_.IsHeldBy(pointer)) return;
    const Object* over = pointer.wasTaken ? nullptr : pointer.over.Get();
    const Cell* under = over ? over->GetInParents<Cell>() : nullptr;
    itemsAnimator_->Highlight(-1);
    dropped_ = itemOnCursor_.LetGo();
    const int from = dropped_.cell, to = under ? under->Index() : from;
    if (over && over->IsWithin(btnInventory_->Host())) return PutIntoBag(from);
    itemsAnimator_->Settle(to);
    const BoardEvents events = moves_->Drop(from, to);
    itemsAnimator_->Show(from);
    Show(events);
}

// Without a flight.
void MergeGameScene::ReturnItemAtOnce() {
    if (!itemOnCursor_.IsHeld()) return;
    itemsAnimator_->Highlight(-1);
    dropped_ = itemOnCursor_.LetGo();
    itemsAnimator_->Show(dropped_.cell);
    Select(dropped_.cell, true);
    ShowHintLater();
}

// --- The bag

// Where nothing can be put away, the item flies back.
void MergeGameScene::PutIntoBag(int cell) {
    const BoardItemState item = (*board_)[cell].Item;
    if (item.InBubble() || !bag_->Put(cell)) {
        if (!item.InBubble()) Warn(btnInventory_->Host(), "NO_PLACE_IN_INVENTORY");
        return Show(moves_->Drop(cell, cell));
    }
    itemsAnimator_->Show(cell);
    itemsAnimator_->FlyInto(BagIcon(), item, dropped_.place, dropped_.scale).LetRun();
    Unselect();
    PlaySound("place_item_to_inventory", 1);
    ShowHintLater();
}

Ref<Object> MergeGameScene::BagIcon() const { return btnInventory_->Host().Find("icon"); }

void MergeGameScene::OpenBag() {
    winInventory_ = DeduzUrazod::Open<WinInventory>(board_->Settings(), *skeletonAnimContainer_, bag_->Slots(),
                                                    Action<int>(*this, &MergeGameScene::TakeFromBag));
}

void MergeGameScene::TakeFromBag(int slot) {
    if (bag_->Slots()[static_cast<size_t>(slot)].Key.empty()) return;
    const int cell = bag_->Take(slot);
    if (cell < 0) return Warn(winInventory_->PlaceOf(slot), "NO_PLACE_ON_BOARD");
    PlaySound("place_item_from_inventory", 1);
    itemsAnimator_->Move(cell, winInventory_->PlaceOf(slot).WorldPosition(), 1.25f).LetRun();
    winInventory_->Show(bag_->Slots());
    ShowHintLater();
}

// --- What came of it

void MergeGameScene::Show(const BoardEvents& events) {
    using What = BoardEvent::What;
    int blockers = 0;
    for (const BoardEvent& event : events) {
        const int cell = event.cell;
        if (cell == itemOnCursor_.Cell()) ReturnItemAtOnce();
        switch (event.what) {
            case What::Moved: ShowMove(cell, event.from).LetRun(); break;
            case What::Merged: ShowMerge(cell, event.item, event.webTorn).LetRun(); break;
            case What::Spawned: ShowSpawn(cell, event.from).LetRun(); break;
            case What::Removed: ShowRemoved(cell, event.item).LetRun(); break;
            case What::Cashed: ShowCashed(cell, event.item); break;
            case What::BlockerOpened: ShowBlocker(cell, blockers++).LetRun(); break;
            case What::ChestOpened: ShowChest(cell).LetRun(); break;
            case What::BubbleBurst: ShowBubbleBurst(cell).LetRun(); break;
            case What::Changed: ShowChanged(cell); break;
            case What::NoPlace: Warn(cells_[cell]->Host(), "NO_PLACE_ON_BOARD"); break;
            case What::Recharging: Warn(cells_[cell]->Host(), "EMITTER_RECHARGING"); break;
            case What::MaxLevel: Warn(cells_[cell]->Host(), "MERGE_MAX_LEVEL_ITEMS"); break;
            case What::BoxLimit: Warn(cells_[cell]->Host(), "ONE_BOX_UNLOCK_LIMIT"); break;
        }
    }
    if (!events.empty()) ShowHintLater();
}

void MergeGameScene::ShowHintLater() {
    if (!itemOnCursor_.IsHeld()) hintController_->Refresh();
}

// From the finger, or from a cell where it made room.
Task<> MergeGameScene::ShowMove(int cell, int from) {
    if (from == dropped_.cell) {
        const int selected = selected_;
        const bool forced = co_await itemsAnimator_->Move(cell, dropped_.place, dropped_.scale);
        if (!forced) PlaySound("select_item", 0.5f);
        SelectUnlessOther(cell, selected);
    } else {
        co_await itemsAnimator_->Move(cell, cells_[from]->Center());
    }
    ShowHintLater();
}

Task<> MergeGameScene::ShowMerge(int cell, BoardItemState item, bool webTorn) {
    const int selected = selected_;
    PlaySound(fmt::format("merge_items{}", (*board_)[cell].Item.Level), 0.9f);
    if (webTorn) {
        PlaySound("remove_web", 0.6f);
        itemsAnimator_->BreakWeb(cell);
    }
    onlookers_->Cheer(static_cast<float>(board_->IndexToPosition(cell).x) / static_cast<float>(board_->Size().x));
    co_await itemsAnimator_->Merge(cell, item, dropped_.place, dropped_.scale);
    SelectUnlessOther(cell, selected);
    ShowHintLater();
}

Task<> MergeGameScene::ShowSpawn(int cell, int from) {
    PlaySpawnSound();
    itemsAnimator_->Duck(from);
    co_await itemsAnimator_->DropFromBox(cell, from);
    ShowHintLater();
}

// Quick taps climb a scale.
void MergeGameScene::PlaySpawnSound() {
    constexpr double pause = 0.7;
    const double now = ThisFrame().game;
    spawnsInARow_ = now - std::exchange(lastSpawn_, now) < pause ? spawnsInARow_ + 1 : 0;
    PlaySound("spawn_item", TheOutside().random.Range(0.7f, 1.0f), PitchOfStep(spawnsInARow_));
}

Task<> MergeGameScene::ShowRemoved(int cell, BoardItemState item) {
    if (cell == selected_) Unselect();
    co_await itemsAnimator_->RemoveItem(cell, item);
}

// It flies to what it has become.
void MergeGameScene::ShowCashed(int cell, const BoardItemState& item) {
    const auto& worth = item.Settings->Currency;
    PlaySound("sell_item", 1);
    if (cell == selected_) Unselect();
    itemsAnimator_->Settle(cell);
    itemsAnimator_->Show(cell);
    Collect(cell, item, &topBar_->IconOf(worth ? worth->Currency : CurrencyType::Gold)).LetRun();
}

Task<> MergeGameScene::Collect(int cell, BoardItemState item, Ref<Object> counterIcon) {
    co_await itemsAnimator_->FlyInto(counterIcon, item, cells_[cell]->Center());
    topBar_->ShowMoney();
}

Task<> MergeGameScene::ShowBlocker(int cell, int place) {
    const bool forced = co_await itemsAnimator_->RemoveBlocker(cell, place);
    if (!forced) PlaySound("remove_blocker1", 0.4f, PitchOfStep(place));
    ShowHintLater();
}

Task<> MergeGameScene::ShowChest(int cell) {
    PlaySound("open_chest", 1);
    ShowInfoOf(cell);
    co_await itemsAnimator_->OpenChest(cell);
}

Task<> MergeGameScene::ShowBubbleBurst(int cell) {
    PlaySound("unlock_bubble", 1);
    ShowInfoOf(cell);
    co_await itemsAnimator_->BurstBubble(cell);
    ShowHintLater();
}

void MergeGameScene::ShowChanged(int cell) {
    itemsAnimator_->Show(cell);
    ShowInfoOf(cell);
    if ((*board_)[cell].Item.EmitterLocked()) PlaySound("lock_emitter", 1);
}

void MergeGameScene::ShowInfo(const BoardItemState& item) {
    itemInfoPanel_->Show(item);
    if (const auto time = item.GetTimer(Now())) itemInfoPanel_->ShowTime(item, time->Seconds);
}

void MergeGameScene::ShowInfoOf(int cell) {
    if (cell == selected_) ShowInfo((*board_)[cell].Item);
}

// The player may have chosen something else in the meantime.
void MergeGameScene::SelectUnlessOther(int cell, int selectedBefore) {
    if (!itemOnCursor_.IsHeld() && selected_ == selectedBefore) Select(cell, true);
}

void MergeGameScene::Warn(const Object& place, const char* text) {
    if (cellPopups_->TryShow(place, Translated("merge_game", text))) PlaySound("warning", 1);
}

void MergeGameScene::Describe() {
    Class<MergeGameScene> c("Game.MergeGames.MergeGame.MergeGameScene");
    c.bases<Component>();
    c.field("cellBacksContainer", &MergeGameScene::cellBacksContainer_).hidden();
    c.field("cellsContainer", &MergeGameScene::cellsContainer_).hidden();
    c.field("selection", &MergeGameScene::selection_).hidden();
    c.field("cellBackPrefab", &MergeGameScene::cellBackPrefab_).hidden();
    c.field("cellPrefab", &MergeGameScene::cellPrefab_).hidden();
    c.field("itemInfoPanel", &MergeGameScene::itemInfoPanel_).hidden();
    c.field("cellPopups", &MergeGameScene::cellPopups_).hidden();
    c.field("itemsAnimator", &MergeGameScene::itemsAnimator_).hidden();
    c.field("hintController", &MergeGameScene::hintController_).hidden();
    c.field("skeletonAnimContainer", &MergeGameScene::skeletonAnimContainer_).hidden();
    c.field("topBar", &MergeGameScene::topBar_).hidden();
    c.field("btnInventory", &MergeGameScene::btnInventory_).hidden();
    c.field("onlookers", &MergeGameScene::onlookers_).hidden();
}

}  // namespace Game::MergeGames
