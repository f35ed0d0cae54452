// The animation, sound and vibration for each event of the mine.
#include "engine/core/container.h"
#include "game/hud/counters.h"
#include "game/mining/screen/mine_view.h"
#include "platform/audio/audio.h"
#include "platform/base/cleanup.h"

namespace Game::MergeMiner {
namespace {

using What = MineEvent::What;

std::shared_ptr<UI::ICurrencyUIHandlersManager> Counters() { return Container::Get<UI::ICurrencyUIHandlersManager>(); }

bool Has(const MineEvents& events, What what) {
    return std::ranges::any_of(events, [what](const MineEvent& event) { return event.what == what; });
}

// Seconds from the tap on an emitter
constexpr float untilOpen = 0.3f, untilAllIsOut = 0.55f;

// Returns the seconds until new items come out: an emitter opens first, and a merged item meets its twin.
float UntilSpawned(const MineEvents& events) {
    // Opening takes precedence over merging. Without either, new items come out at once.
    if (Has(events, What::Gave)) return untilOpen;
    return Has(events, What::Merged) ? MineAnimator::MergeTime : 0;
}

// Stone barriers are pulled up, wooden ones break.
bool IsStone(const ResourceManager& resources, const BoardItem& barrier) {
    // Goes by the start of the resource name; any other name, even an empty one, counts as wood.
    const std::string name = resources.GetResName(barrier, "");
    return name.starts_with("grating") || name.starts_with("sun_door");
}

}  // namespace

// Has to be followed by Show(), which ends both holds. That works even if the move brought no
// events, so a failed move must still be passed on.
void MineView::HoldCounters(bool bringsMoney) {
    prizePanel_->Hold();
    holdsMoney_ = bringsMoney;
    if (bringsMoney) Counters()->SuspendUpdate(true);
}

// Animations of removed items start before FitCells(), which changes the size of their cells.
void MineView::Show(const MineEvents& events) {
    Positions positions;
    std::vector<int> unlocked;
    for (const MineEvent& event : events) {
        for (const int cell : {event.cell, event.from}) {
            // Centres are recorded before FitCells() resizes any views, so flights start where the
            // player last saw the item. A negative index means that the event has no such cell.
            if (cell >= 0) positions.emplace(cell, cells_[cell]->Center());
        }
        // Gathered first, because lifted fog needs the full list of cells that it unlocks,
        // wherever those events stand in the move.
        if (event.what == What::Unlocked) unlocked.push_back(event.cell);
    }
    for (const MineEvent& event : events) {
        if (event.what == What::EmitterGone) {
            ShowEmitterGone(event.cell, event.was, event.points).RunDetached();
        } else if (event.what == What::BarrierOpened) {
            ShowBarrier(event.cell, event.was).RunDetached();
        } else if (event.what == What::FogLifted) {
            ShowFogLifted(FindFog(event.blocker->Key), event.points, unlocked).RunDetached();
        }
    }
    FitCells();
    const float untilSpawned = UntilSpawned(events);
    for (const MineEvent& event : events) {
        if (!ShowHeld(event.cell, event.what == What::Changed || event.what == What::Built))
            ShowOne(event, positions, untilSpawned);
    }
    // If fog was lifted, ShowFogLifted() does both of these itself once the cloud has parted.
    // Doing them here would reveal the cells too early.
    if (!Has(events, What::FogLifted)) {
        ShowUnlocked(unlocked, false);
        ShowFog();
    }
    // After a collected item the counters are not resumed here, since ShowCollected() has handed
    // them its own charging animation.
    if (std::exchange(holdsMoney_, false) && !Has(events, What::Collected)) Counters()->ResumeUpdate();
    // Flights are counted before their animations first wait, so points that are still to take off
    // keep the prize panel held. Without any, nothing else would release it.
    if (prizePanel_->IsHeld() && keyFlights_ == 0) prizePanel_->Release();
    if (!events.empty()) Landed();
}

void MineView::ShowOne(const MineEvent& event, const Positions& positions, float untilSpawned) {
    const int cell = event.cell;
    switch (event.what) {
        case What::Moved: ShowMove(cell).RunDetached(); break;
        // at() throws if the cell is missing, so events of this kind must name a valid origin. The
        // same goes for spawned items.
        case What::MadeRoom: animator_->Move(cell, positions.at(event.from)).RunDetached(); break;
        case What::Merged: ShowMerge(cell, event.item).RunDetached(); break;
        case What::Gave: ShowGiving(cell, event.was).RunDetached(); break;
        case What::Spawned: animator_->ThrowFrom(cell, positions.at(event.from), untilSpawned).RunDetached(); break;
        case What::EmitterRests: ShowRest(cell).RunDetached(); break;
        // A built item sparkles and is then treated like one that woke: redrawn, reported to the
        // script, and followed by a tutorial check.
        case What::Built: animator_->Sparkle(cell); [[fallthrough]];
        case What::Woke:
            ShowChanged(cell);
            script_->OnUnlockItem(*cells_[cell]);
            script_->CheckTutorial();
            break;
        case What::Collected: ShowCollected(cell, event.was); break;
        case What::BarrierOpened: Unselect(); [[fallthrough]];
        case What::EmitterGone: animator_->Show(cell); break;  // the removed item is animated already
        case What::Given: animator_->RemoveItem(cell, event.was).RunDetached(); break;
        case What::Changed: ShowChanged(cell); break;
        case What::FogReached:
            // Skipped while the cards are hidden. SetTasksShown() makes up for it by reporting all
            // active fog when they return.
            if (areTasksShown_) script_->OnBlockerActivated(FindFog(event.blocker->Key));
            break;
        case What::FogReady:
            readyFogs_.push_back(event.blocker->Key);
            // The scroll waits for OnBusy(), so the board doesn't move away while the animations
            // of this move still run.
            hasNewReadyFog_ = true;
            [[fallthrough]];
        case What::FogNotReady:
            script_->OnBlockerUnlockStateChanged(FindFog(event.blocker->Key), event.what == What::FogReady);
            break;
        case What::NoPlace:
            cellActionPanel_->Hide();
            WarnAt(cell, "NO_PLACE_ON_BOARD");
            break;
        case What::MaxLevel: WarnAt(cell, "MERGE_MAX_LEVEL_ITEMS"); break;
        case What::ForTask: WarnAt(cell, "MERGE_TASK_ITEM"); break;
        case What::IsBuilding: WarnAt(cell, "MERGE_BUILD_ITEM"); break;
        case What::NoMoney:  // the shop opens by itself
        case What::Unlocked:
        case What::FogLifted:  // both are animated for all cells together
        case What::FogLost: break;
    }
}

void MineView::Landed() {
    // While hints are off, the base class's reaction to a landed item is left out.
    if (!hintsAreOff_) BoardViewBase::Landed();
}

void MineView::OnBusy(bool isBusy, bool forced) {
    if (isBusy) return;
    Landed();
    // After a forced end, neither the tutorial nor the scroll follows. hasNewReadyFog_ stays set,
    // so the scroll is made up for at the next normal end.
    if (forced) return;
    script_->CheckTutorial();
    if (std::exchange(hasNewReadyFog_, false)) ScrollToReadyFog();
}

Task<> MineView::ShowMove(int cell) {
    // Noted before the wait, so that SelectUnlessOther() can tell whether the player has chosen
    // something else during the animation.
    const int selected = selected_;
    const bool forced = co_await animator_->Move(cell, dropped_.position);
    if (!forced) PlayVariedSound("select_item");
    SelectUnlessOther(cell, selected);
}

// Selects the merged item, unless it has to be built first.
Task<> MineView::ShowMerge(int cell, BoardItemModel item) {
    // Comes before the selection is noted, so the comparison at the end starts from the cleared
    // selection.
    if ((*board_)[cell].Item.IsBuilding()) Unselect();
    const int selected = selected_;
    PlayMergeSound();
    PlayHaptic(TapticFeedback::Medium);
    script_->OnItemMerged((*board_)[cell].Item.Key);
    co_await animator_->Merge(cell, item, dropped_.position);
    // The board is read again, because the item may have changed while the animation ran.
    if (!(*board_)[cell].Item.IsBuilding()) SelectUnlessOther(cell, selected);
}

void MineView::ShowCollected(int cell, const BoardItemModel& was) {
    audio::Play("preload:collect_reward");
    // The board no longer has this item, so the selection is dropped and the rest works from
    // `was`, its state before the move.
    if (cell == selected_) Unselect();
    animator_->RemoveItem(cell, was).RunDetached();
    Counters()->AnimateCharging(was.Chain->Currency->Type, UI::CalcObjectsQuantity(was.Level, 1, was.Chain->Count),
                                cells_[cell]->Center());
}

void MineView::ShowChanged(int cell) {
    animator_->Show(cell);
    Refresh(cell);
}

// --- Emitters and barriers

// The script still finds an emitter in its cell that has just given its last item.
Task<> MineView::ShowGiving(int cell, BoardItemModel was) {
    spawnSound_.Play();
    PlayHaptic(TapticFeedback::Vibrate);
    // The board already holds the result of the move: an empty cell means that the emitter has
    // just given its last item.
    const bool isGone = !(*board_)[cell].HasItem();
    const Ref<UiBoardItem> item = &cells_[cell]->Item();
    // Lent to the view only for the script call below and taken back right after it. The reference
    // is tested again there, since the script may have removed the view.
    if (isGone) item->SetItemThatLeft(std::make_shared<BoardItemModel>(std::move(was)));
    script_->OnClickActionDrop(*cells_[cell]);
    if (item) item->SetItemThatLeft(nullptr);
    if (isGone) co_return;  // its removal is animated already
    cellActionPanel_->Hide();
    co_await animator_->Open(cell, untilOpen);
    // Brings back the buttons hidden above, with the emitter's new state, if it is still selected.
    Refresh(cell);
}

// Lets its last items out first.
Task<> MineView::ShowRest(int cell) {
    cellActionPanel_->Hide();
    co_await Seconds(untilAllIsOut);
    // The screen may have been closed during the wait, in which case the sound is left out.
    if (IsActive()) PlaySound("lock_emitter", 1);
    if (cell == selected_) Unselect();
}

// Lets its last items out, then makes it crumble, and sends its points to the prize sign.
Task<> MineView::ShowEmitterGone(int cell, BoardItemModel was, int keys) {
    // Taken before the first wait, because Show() calls FitCells() soon after and that changes the
    // cell.
    const Vector2 position = animator_->PositionOf(cell);
    if (keys > 0) keyFlights_++;
    // A flight counted above has to start, or keyFlights_ would never return to 0 and the prize
    // panel would stay held. StillExists() is asked because the view may be gone by the time this
    // runs.
    Cleanup opened([this, keys, position] {
        if (StillExists()) FlyKeys(keys, animator_->ToScreen(position));
    });
    if (cell == selected_) Unselect();
    const bool forced = co_await animator_->PlayRemoved(was, "_open", position, untilAllIsOut);
    if (!forced && was.IsLarge()) audio::Play("merge_miner:stones_fall");
    if (!forced && !was.IsLarge()) PlaySound("remove_blocker1", 0.4f);
    // The points leave between the two animations, once the last items are out and before the
    // emitter crumbles.
    opened.Run();
    co_await animator_->PlayRemoved(was, "_disappear", position);
}

// Selects the item that the barrier leaves in its place.
Task<> MineView::ShowBarrier(int cell, BoardItemModel was) {
    const Vector2 position = animator_->PositionOf(cell);
    const int selected = selected_;
    PlaySound("open_chest", 1);
    audio::Play(IsStone(session_->Resources(), was) ? "merge_miner:stone_moves" : "merge_miner:wood_breaks");
    PlayHaptic(TapticFeedback::Failure);
    animator_->Sparkle(cell);
    co_await animator_->PlayRemoved(was, "_open", position);
    SelectUnlessOther(cell, selected);
    // Told only after the animation and the selection, so the script finds the cell as the player
    // sees it.
    script_->OnBarrierRemoved(*cells_[cell]);
}

// --- Fog

void MineView::ShowUnlocked(const std::vector<int>& cells, bool atOnce) {
    if (cells.empty()) return;
    std::vector<Ref<UiBoardCell>> shown;
    for (const int cell : cells) shown.emplace_back(cells_[cell]);
    // The script gets all cells in one call, before any of them starts its animation. With
    // `atOnce`, that animation is skipped.
    script_->OnCellsUnlocked(shown);
    for (const int cell : cells) {
        if (!atOnce) animator_->Free(cell);
    }
}

// The items under the fog and those that it has unlocked stay as they are until it has parted.
Task<> MineView::ShowFogLifted(Ref<UiRectBlocker> fog, int keys, std::vector<int> unlocked) {
    // A set, because a cell can be both unlocked and under the fog and must wait only once.
    std::set<int> cells(unlocked.begin(), unlocked.end());
    for (const int cell : board_->CellsIn(fog->Info().Corner, fog->Info().Size)) {
        if ((*board_)[cell].HasItem()) cells.insert(cell);
    }
    std::vector<Task<bool>> waits;
    for (const int cell : cells) waits.push_back(animator_->Wait(cell, UiRectBlocker::PartingTime));
    PlaySound("remove_blocker1", 0.4f);
    audio::Play("merge_miner:fog_opens");
    PlayHaptic(TapticFeedback::Success);
    if (keys > 0) keyFlights_++;
    // The starting point is read from the fog before it is destroyed below. With no keys, nothing
    // was counted and FlyKeys() returns at once, so the two conditions have to match.
    FlyKeys(keys, fog->Host().ToWorld(fog->Host().Rectangle().Center()));
    co_await fog->Part();
    Destroy(fog->Host());
    bool forced = false;
    for (Task<bool>& wait : waits) {
        // Goes on after a forced wait, so that every wait is finished before the cells are shown.
        // A single forced one is enough to show them without animation.
        if (co_await wait) forced = true;
    }
    ShowUnlocked(unlocked, forced);
    ShowFog();
    // Turns to the next fog in the queue, if another one is ready.
    ScrollToReadyFog();
}

// --- Points

void MineView::FlyKeys(int keys, Vector2 from) {
    // The caller must already have added this flight to keyFlights_, which is lowered when the
    // flight is complete. If two emitters vanish in one move, the count goes from 2 to 1 to 0, and
    // the prize panel is released only after the second.
    if (keys < 1) return;
    Counters()->Fly({.original = emitterCoin_,
                     .pieces = keys,
                     .from = from,
                     .goal = emitterCoinsTarget_,
                     .onArrived = {*this, [this](int) { prizePanel_->Arrive(); }},
                     .onComplete = {*this, [this](bool) {
        if (--keyFlights_ == 0) prizePanel_->Release();
    }}});
}

}  // namespace Game::MergeMiner
