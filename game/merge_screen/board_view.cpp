#include "game/merge_screen/board_view.h"

#include "engine/core/container.h"
#include "game/economy/energy_boost.h"
#include "game/hud/counters.h"
#include "game/hud/currency_counter.h"
#include "game/merge_board/view/effects.h"
#include "platform/audio/audio.h"
#include "platform/base/format.h"
#include "platform/base/frame.h"
#include "platform/outside/outside.h"
#include "platform/text/translations.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace Game::MergeGames {
namespace {

constexpr float leftBehindAlpha = 0.3f;  // of what shows from where an item was taken

// Steps above G that are always in tune with the music.
float PitchOfStep(int step) {
    constexpr std::array semitones{0, 2, 5, 7, 12, 14};
    return std::exp2(static_cast<float>(semitones[std::min<size_t>(step, semitones.size() - 1)]) / 12);
}

int64_t Now() { return TheOutside().UtcNow().UnixSeconds(); }

std::shared_ptr<UI::ICurrencyUIHandlersManager> Counters() {
    return DeduzUrazod::Container::Get<UI::ICurrencyUIHandlersManager>();
}

int LevelsOf(const MergeGameSettings& settings, const BoardItem& item) {
    const auto& chain = settings.ChainsInfo.Find(item.Type);
    return chain ? chain->Count : 1;
}

int SellCost(const MergeGameSettings& settings, const std::string& chain, int level) {
    const auto& item = settings.ChainItems.Find(DataMapper::ToKey(chain, level));
    return item ? item->SellCost : 0;
}

}  // namespace

void BoardView::PlaySound(const std::string& name, float volume, float pitch) {
    audio::Play("merge_game:" + name, volume, 0, pitch);
}

void BoardView::PlayTouch(const std::string& name) { PlaySound(name, 0.5f, TheOutside().random.Range(0.96f, 1.04f)); }

void BoardView::Feel(TapticFeedback feedback) {
    std::shared_ptr<ITapticHelper> taptic;
    if (DeduzUrazod::Container::TryGet(taptic)) taptic->Play(feedback);
}

void BoardView::Setup(BoardSession& session, LuaApi& script, IItemEventsHandler& fingers) {
    session_ = &session;
    script_ = &script;
    board_ = session.GetBoard();
    CreateCells(fingers);
    itemsAnimator_->Setup(*board_, cells_, *skeletonAnimContainer_);
    itemsAnimator_->OnBusy.Add(*this, &BoardView::OnBusy);
    itemInfoPanel_->Setup(board_->Settings());
    itemInfoPanel_->OnFilled.Add(*this, [this] { script_->OnUpdateCellInfo(info_ ? &*info_ : nullptr); });
    itemInfoPanel_->OnMoved.Add(*this, &BoardView::OnInfoMoved);
    for (int cell = 0; cell < board_->CellsCount(); cell++) itemsAnimator_->Show(cell);
    hintController_->Setup(*board_, cells_);
    RebuildLayout(*cellsContainer_);
    rectBlockers_->Setup(*board_, cells_);
    ShowBoost();
    std::shared_ptr<IEnergyBoost> boost;
    if (DeduzUrazod::Container::TryGet(boost)) boost->OnChangeActivity.Add(*this, [this](bool) { ShowBoost(); });
}

void BoardView::ShowBoost() {
    for (const Cell* cell : cells_) cell->Item().SetBoosted(script_->IsEnergyBoosted());
}

void BoardView::CreateCells(IItemEventsHandler& fingers) {
    for (const Ref<Object>& grid : {cellBacksContainer_, cellsContainer_}) {
        grid->Get<Grid>()->SetColumns(board_->Size().x);
    }
    for (int i = 0; i < board_->CellsCount(); i++) {
        Object::Copy(*cellBackPrefab_, cellBacksContainer_.Get()).SetName(fmt::format("{:03}", i));
        Cell& cell = Object::Copy(*cellPrefab_, cellsContainer_.Get());
        cell.Initialize(board_, i, fingers);
        cell.Item().Setup(board_->Settings(), *skeletonAnimContainer_);
        cells_.push_back(&cell);
    }
}

void BoardView::ShowTimers(int64_t now) {
    for (const BoardCell& cell : *board_) {
        const auto time = cell.Item.GetTimer(now);
        if (time) cells_[cell.Index]->Item().ShowTimer(time->Fill);
        if (time && cell.Index == selected_) ShowTime(cell.Item, time->Seconds);
    }
}

void BoardView::SettleAll() {
    ReturnHeldAtOnce();
    itemsAnimator_->SettleAll();
}

void BoardView::Warn(const Object& place, const std::string& textId, int number) {
    if (TryShowTextPopup(place, textId, number)) PlaySound("warning", 1);
    Feel(TapticFeedback::Warning);
}

bool BoardView::TryShowTextPopup(const Object& place, const std::string& textId, int number) {
    return cellPopups_->TryShow(place, Format(Translated("merge_game", textId), number));
}

void BoardView::WarnAt(int cell, const char* text) { Warn(cells_[cell]->Host(), text); }

void BoardView::HoldMoney() { Counters()->SuspendUpdate(); }

// --- The chosen cell

void BoardView::Select(int cell, bool frameOnly) {
    session_->Moves().ForgetSale();
    selected_ = cell;
    selection_->SetActive(true);
    itemsAnimator_->Select(*selection_, cell, frameOnly);
    ShowInfo((*board_)[cell].Item);
}

void BoardView::TakeFrameAway() {
    selected_ = -1;
    selection_->SetActive(false);
}

void BoardView::Unselect() {
    TakeFrameAway();
    info_.reset();
    itemInfoPanel_->Hide();
}

void BoardView::Refuse(int cell) {
    itemsAnimator_->Select(*selection_, cell, false);
    itemInfoPanel_->Beckon();
    PlayTouch("select_item");
}

void BoardView::ShowInfo(const BoardItemState& item) {
    info_ = item;
    itemInfoPanel_->Show(item);
    if (const auto time = item.GetTimer(Now())) ShowTime(item, time->Seconds);
}

// Only what lies on the board can be paid for, not what is in the player's hand.
void BoardView::ShowTime(const BoardItemState& item, int seconds) {
    const int price = selected_ >= 0 ? session_->Moves().GetUnlockPrice(selected_, Now()) : 0;
    itemInfoPanel_->ShowTime(item, seconds, price, item.InBubble() && script_->Bubbles().CanOpenBubbleByAds(price));
}

void BoardView::ShowInfoOf(int cell) {
    if (cell == selected_) ShowInfo((*board_)[cell].Item);
}

void BoardView::ShowSold(const BoardItemState& item) {
    info_.reset();
    itemInfoPanel_->ShowSold(item);
}

void BoardView::OnInfoMoved(bool forced) {
    script_->OnFinishUpdateCellInfoAnimation(info_ ? &*info_ : nullptr, forced);
}

// The player may have chosen something else in the meantime.
void BoardView::SelectUnlessOther(int cell, int selectedBefore) {
    if (!held_.IsHeld() && selected_ == selectedBefore) Select(cell, true);
}

// --- The item under the finger

void BoardView::Lift(int cell, const PointerEvent& pointer) {
    const BoardItemState& item = (*board_)[cell].Item;
    TakeFrameAway();
    hintController_->Stop();
    ShowInfo(item);
    held_.Take(cell, itemsAnimator_->TakeCopy(item, cells_[cell]->Center()), pointer);
    const auto& chain = board_->Settings().ChainsInfo.Find(item.Type);
    if (chain && chain->IsBooster) DimUseless();
    cells_[cell]->Item().SetAlpha(leftBehindAlpha);
    PlayTouch("lift_item");
    script_->OnDragBegin(cell);
}

// Only what a wand or scissors can be used on stays bright.
void BoardView::DimUseless() {
    for (const BoardCell& cell : *board_) {
        if (cell.HasItem() && !cell.HasAnimation && !session_->Moves().WouldMerge(held_.Cell(), cell.Index))
            cells_[cell.Index]->Item().SetAlpha(0.2f);
    }
}

// A cell that would take the item lights up, its twin much more.
bool BoardView::Follow(const PointerEvent& pointer, const Object* bagButton) {
    held_.Follow(pointer);
    const Cell* under = pointer.over ? pointer.over->GetInParents<Cell>() : nullptr;
    const bool merges = under && session_->Moves().WouldMerge(held_.Cell(), under->Index());
    const bool isFree = under && (*board_)[under->Index()].IsFree();
    itemsAnimator_->Highlight(merges || isFree ? under->Index() : -1, merges);
    std::optional<Vector2> goal;
    if (merges) goal = under->Center();
    if (bagButton) goal = bagButton->WorldPosition();
    return held_.LeanTo(goal);
}

ItemOnCursor::Dropped BoardView::LetGo() {
    itemsAnimator_->Highlight(-1);
    for (Cell* cell : cells_) cell->Item().SetAlpha(1);
    return dropped_ = held_.LetGo();
}

void BoardView::ReturnHeldAtOnce() {
    if (!held_.IsHeld()) return;
    LetGo();
    itemsAnimator_->Show(dropped_.cell);
    Select(dropped_.cell, true);
    Landed();
}

// --- What came of it

void BoardView::Show(const BoardEvents& events, Vector2 arrivesFrom) {
    int blockers = 0;
    for (const BoardEvent& event : events) {
        if (!ShowHeld(event)) ShowOne(event, blockers, arrivesFrom);
    }
    if (!events.empty()) Landed();
}

// Events of the item in the player's hand leave it there, unless it is gone.
bool BoardView::ShowHeld(const BoardEvent& event) {
    using What = BoardEvent::What;
    if (!held_.IsHeld() || event.cell != held_.Cell()) return false;
    if (event.what != What::Changed && event.what != What::ChestOpened) {
        ReturnHeldAtOnce();
        return false;
    }
    const BoardItemState& item = (*board_)[event.cell].Item;
    held_.Show(item);
    cells_[event.cell]->Item().Show(item);
    cells_[event.cell]->Item().SetAlpha(leftBehindAlpha);
    return true;
}

void BoardView::ShowOne(const BoardEvent& event, int& blockers, Vector2 arrivesFrom) {
    using What = BoardEvent::What;
    const int cell = event.cell;
    switch (event.what) {
        case What::Moved: ShowMove(cell).LetRun(); break;
        case What::MadeRoom: ShowRoomMade(cell, event.from).LetRun(); break;
        case What::Merged: ShowMerge(cell, event.item, event.webTorn).LetRun(); break;
        case What::Spawned:
            ShowSpawn(cell, event.from, event.item.EmitterType() != EmitterType::None || event.item.IsBox()).LetRun();
            break;
        case What::Returned: ShowReturned(cell).LetRun(); break;
        case What::Arrived: ShowArrival(cell, event.item, arrivesFrom).LetRun(); break;
        case What::Removed: ShowRemoved(cell, event.item).LetRun(); break;
        case What::Cashed: ShowCashed(cell, event.item); break;
        case What::Sold:
            ShowRemoved(cell, event.item).LetRun();
            ThrowCoins(cell, event.item);
            break;
        case What::PutAway:
        case What::Ordered: itemsAnimator_->Show(cell); break;  // whoever took it shows where it flies
        case What::BlockerOpened: ShowBlocker(cell, blockers++).LetRun(); break;
        case What::RectOpened:
            rectBlockers_->ShowOpened(cell).LetRun();
            PlaySound("remove_blocker1", 1);
            break;
        case What::ChestOpened: ShowChest(cell).LetRun(); break;
        case What::BubbleBurst: ShowBubbleBurst(cell).LetRun(); break;
        case What::Gave: Feel(TapticFeedback::Vibrate); [[fallthrough]];
        case What::Changed: ShowChanged(cell); break;
        case What::NoPlace: WarnAt(cell, "NO_PLACE_ON_BOARD"); break;
        case What::Recharging: WarnAt(cell, "EMITTER_RECHARGING"); break;
        case What::MaxLevel: WarnAt(cell, "MERGE_MAX_LEVEL_ITEMS"); break;
        case What::BoxLimit: WarnAt(cell, "ONE_BOX_UNLOCK_LIMIT"); break;
        case What::NoMoney: WarnAt(cell, "GOLD_IS_SPENT"); break;
    }
}

// Hints leave alone what guests wish for, so these look first.
void BoardView::Landed(bool isMerge) {
    OnLanded.Raise(isMerge);
    if (!held_.IsHeld()) hintController_->Refresh();
}

void BoardView::ShowWishes(const std::set<std::string>& wishes) {
    for (const BoardCell& cell : *board_) cells_[cell.Index]->Item().SetTaskMark(cell.Item.TaskMark);
    nextAim_->Show(*board_, session_->Resources(), wishes);
}

void BoardView::OnBusy(bool isBusy, bool forced) {
    if (isBusy) return script_->OnAnimationStarted();
    script_->OnAnimationFinished();
    if (!forced) script_->CheckTutorial();
}

Task<> BoardView::ShowMove(int cell) {
    const int selected = selected_;
    const bool forced = co_await itemsAnimator_->Move(cell, dropped_.place, dropped_.scale);
    if (!forced) PlayTouch("select_item");
    SelectUnlessOther(cell, selected);
    Landed();
}

Task<> BoardView::ShowRoomMade(int cell, int from) {
    co_await itemsAnimator_->Move(cell, cells_[from]->Center());
    Landed();
}

// The frame comes when the flash is over.
Task<> BoardView::ShowMerge(int cell, BoardItemState item, bool webTorn) {
    const int selected = selected_;
    PlaySound(fmt::format("merge_items{}", (*board_)[cell].Item.Level), 0.9f);
    Feel(TapticFeedback::Medium);
    if (webTorn) {
        PlaySound("remove_web", 0.6f);
        itemsAnimator_->BreakWeb(cell);
    }
    const bool forced = co_await itemsAnimator_->Merge(cell, item, dropped_.place, dropped_.scale);
    Landed(!forced);
    script_->OnMergeAnimCompleted(cell);
    if (!forced) co_await Seconds(0.15);
    SelectUnlessOther(cell, selected);
}

// `isGiven`: by an emitter or a box. Bubbles drift to their place, everything else is thrown.
Task<> BoardView::ShowSpawn(int cell, int from, bool isGiven) {
    constexpr float untilTwinsMet = 0.15f;
    if ((*board_)[cell].Item.InBubble()) {
        co_await Seconds(untilTwinsMet);
        const bool forced = co_await itemsAnimator_->Move(cell, cells_[from]->Center());
        if (!forced) PlaySound("spawn_item_in_bubble", 1);
        co_return Landed();
    }
    if (isGiven) {
        PlaySpawnSound();
        itemsAnimator_->Duck(from);
    }
    co_await itemsAnimator_->DropFromBox(cell, from);
    if (isGiven) script_->OnDropItemFromBox(cell);
    Landed();
}

Task<> BoardView::ShowReturned(int cell) {
    PlaySound("spawn_item", 1);
    co_await itemsAnimator_->DropFast(cell);
    Landed();
}

// Quick taps climb a scale; what comes out at once makes one sound.
void BoardView::PlaySpawnSound() {
    constexpr double pause = 0.7;
    const double now = ThisFrame().game;
    if (now == lastSpawn_) return;
    spawnsInARow_ = now - std::exchange(lastSpawn_, now) < pause ? spawnsInARow_ + 1 : 0;
    PlaySound("spawn_item", TheOutside().random.Range(0.7f, 1.0f), PitchOfStep(spawnsInARow_));
}

// The suitcase opens by itself as soon as it is there.
Task<> BoardView::ShowArrival(int cell, BoardItemState item, Vector2 from) {
    const bool opens = item.BoxCanOpenAutomaticaly();
    const bool forced = co_await itemsAnimator_->ThrowFrom(cell, from, std::move(item));
    Landed();
    if (opens && !forced) ShowChest(cell).LetRun();
}

Task<> BoardView::ShowRemoved(int cell, BoardItemState item) {
    if (cell == selected_) Unselect();
    co_await itemsAnimator_->RemoveItem(cell, item);
}

// It becomes what it is worth, and that flies to its counter.
void BoardView::ShowCashed(int cell, const BoardItemState& item) {
    audio::Play("preload:collect_reward");
    if (cell == selected_) Unselect();
    itemsAnimator_->Settle(cell);
    itemsAnimator_->Show(cell);
    const auto& worth = item.Settings->Currency;
    Counters()->AnimateCharging(worth ? worth->Currency : CurrencyType::Gold,
                                UI::CalcObjectsQuantity(item.Level, 1, LevelsOf(board_->Settings(), item)),
                                cells_[cell]->Center());
}

void BoardView::ShowMoney() { Counters()->ResumeUpdate(); }

void BoardView::ShowTicket(int cell) {
    Counters()->ThrowPopupInfo(cells_[cell]->Center(), Format(Translated("common", "ADD_SCORE_TMPLT"), 1),
                               "common:boardgame_icon");
}

void BoardView::StopCoins() { Counters()->CancelAnimation(coins_); }

void BoardView::ThrowCoins(int cell, const BoardItemState& sold) {
    PlaySound("sell_item", 1);
    const MergeGameSettings& settings = board_->Settings();
    const int least = SellCost(settings, sold.Type, 1);
    const int most = SellCost(settings, sold.Type, LevelsOf(settings, sold));
    coins_ = Counters()->AnimateCharging(CurrencyType::Gold, UI::CalcObjectsQuantity(sold.SellCost(), least, most),
                                         cells_[cell]->Center());
}

Task<> BoardView::ShowBlocker(int cell, int place) {
    const bool forced = co_await itemsAnimator_->RemoveBlocker(cell, place);
    if (!forced) PlaySound("remove_blocker1", 0.4f, PitchOfStep(place));
    Landed();
}

Task<> BoardView::ShowChest(int cell) {
    PlaySound("open_chest", 1);
    Feel(TapticFeedback::Failure);
    ShowInfoOf(cell);
    co_await itemsAnimator_->OpenChest(cell);
}

Task<> BoardView::ShowBubbleBurst(int cell) {
    PlaySound("unlock_bubble", 1);
    ShowInfoOf(cell);
    co_await itemsAnimator_->BurstBubble(cell);
    Landed();
}

void BoardView::ShowChanged(int cell) {
    itemsAnimator_->Show(cell);
    ShowInfoOf(cell);
    if ((*board_)[cell].Item.EmitterLocked()) PlaySound("lock_emitter", 1);
}

void BoardView::Describe() {
    Class<BoardView> c("Game.MergeGames.MergeGame.BoardView");
    c.bases<Component>();
    c.parts("cellBacksContainer", &BoardView::cellBacksContainer_, "cellsContainer", &BoardView::cellsContainer_,
            "selection", &BoardView::selection_, "cellBackPrefab", &BoardView::cellBackPrefab_, "cellPrefab",
            &BoardView::cellPrefab_, "itemInfoPanel", &BoardView::itemInfoPanel_, "cellPopups", &BoardView::cellPopups_,
            "itemsAnimator", &BoardView::itemsAnimator_, "hintController", &BoardView::hintController_,
            "skeletonAnimContainer", &BoardView::skeletonAnimContainer_, "nextAim", &BoardView::nextAim_,
            "rectBlockers", &BoardView::rectBlockers_);
}

}  // namespace Game::MergeGames
