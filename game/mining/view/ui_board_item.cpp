/*
 * Turns the state of a mine item into pictures: an icon or a moving figure, the ground below it,
 * and marks for waits, tasks and stored items. Setup() has to precede Show(), which looks up its
 * pictures in the resources. Show() derives the whole look from the item it gets, so it can be
 * repeated after each change, while ShowTimer() only moves the fill on. Marks are copied from
 * their templates when first needed and then just switched on and off.
 */
#include "game/mining/view/ui_board_item.h"

#include "game/merge_board/view/artwork.h"
#include "game/merge_board/view/effects.h"
#include "platform/outside/environment.h"
#include "platform/types/describe.h"
#include "platform/ui/image.h"

namespace Game::MergeMiner {
namespace {

// An item of one cell is 100 - 4 = 96 wide, one of two cells 196. The picture of a small item
// measures 84.
constexpr float cell = 100, gap = 4, findSize = 84;
constexpr float enlargement = 1.15f;  // of the pictures of small items, but not of their positions
constexpr float heldAlpha = 0.4f;     // of items that are locked or being built

}  // namespace

// --- The remaining time

void UiBoardItemTimer::SetTimerFill(float value) {
    // Offsets in pixels become fractions of the height: 20 and 10 of 100 give 0.2 and 0.1. A value
    // of 0.5 then fills 0.2 + 0.7 * 0.5 = 0.55 of the picture.
    const float unit = offsetsInPixels_ ? fillImage_->Host().Size().y : 1;
    const float start = std::clamp(fillOffsetStart_ / unit, 0.0f, 1.0f),
                end = std::clamp(fillOffsetEnd_ / unit, 0.0f, 1.0f);
    fillImage_->SetFill(start + (1 - start - end) * value);
}

void UiBoardItemTimer::Describe() {
    using T = UiBoardItemTimer;
    Class<T> c("Game.MergeGames.MergeMiner.UiBoardItemTimer");
    c.bases<Component>();
    c.parts<&T::fillImage_, &T::fillOffsetStart_, &T::fillOffsetEnd_, &T::offsetsInPixels_>();
    c.method("SetTimerFill", &T::SetTimerFill);
}

// --- The item

void UiBoardItem::Setup(const ResourceManager& resources, const SkeletonAnimContainer& figures) {
    resources_ = &resources;
    ItemView::Setup(figures);
}

// Large items fill their cells; the others are smaller and lie on the ground.
void UiBoardItem::Show(const BoardItemModel& item) {
    // Set before the early return, so that IsFrozen() is also up to date for a hidden item.
    isFrozen_ = item.LockedByTutorial;
    if (!item.IsActive() || item.IsWall()) return Hide();
    const Point cells = item.SizeInCells();
    const bool isLarge = item.IsLarge(), waits = item.IsEmitterLocked() || item.IsBuilding();
    const Vector2 size(static_cast<float>(cells.x) * cell - gap, static_cast<float>(cells.y) * cell - gap);
    Host().SetSize(size);

    const bool moves = !iconView_ && !item.Locked && !waits && !isFrozen_ && (item.IsAnyEmitter() || item.IsBarrier());
    ShowFigure(moves ? resources_->GetResName(item, "_idle") : "");
    icon_->SetSprite(resources_->GetResKey(item.Key, picture_));
    icon_->Host().SetSize(isLarge ? size : Vector2(findSize, findSize));
    const Vector2 offset = MergeGames::OffsetAsDrawn(*icon_, item.Level, cells);
    // Dividing by the enlargement keeps it out of the position: an offset of 23 becomes 23 / 1.15
    // = 20.
    icon_->Host().SetAnchoredPosition(isLarge ? offset : Vector2(0, 2) + offset * (1 / enlargement));
    icon_->Host().SetScale(1);  // a hint may have ended while another view showed the item
    // An emitter that merely rests keeps its full alpha; the timer alone shows its wait.
    icon_->SetAlpha(item.Locked || item.IsBuilding() ? heldAlpha : 1);
    // Has to follow ShowFigure(), which decides whether there is a figure to replace the icon.
    icon_->Host().SetActive(!figure_);
    ground_->SetActive(!isLarge && !item.Locked);

    // The mark must exist before ShowFill() uses it, and the icon must be finished, because
    // ShowFill() copies its sprite, size and position.
    ShowMark(itemFill_, itemFillPrefab_, item.IsBuilding());
    if (item.IsBuilding()) ShowFill();
    ShowMark(taskMark_, taskMarkPrefab_, item.TaskMark && !iconView_);
    ShowMark(itemsMark_, itemsMarkPrefab_, item.HasStoredItems());
    ShowMark(timer_, timerPrefab_, waits);
    if (const auto timer = item.GetTimer(UnixNow())) ShowTimer(timer->Fill);
    if (taskMark_) taskMark_->MoveToEnd();  // above the timer
    SetAlpha(1);
    Host().SetActive(true);
}

// The picture that fills up lies exactly above the pale one.
void UiBoardItem::ShowFill() {
    Image& fill = itemFill_->Get<UiBoardItemTimer>()->FillImage();
    fill.SetSprite(icon_->Sprite());
    fill.Host().SetSize(icon_->Host().Size());
    fill.Host().SetAnchoredPosition(icon_->Host().AnchoredPosition());
}

// An item that never needs a mark never gets a copy of its template.
void UiBoardItem::ShowMark(Ref<Object>& mark, const Ref<Object>& prefab, bool isShown) {
    if (!mark && isShown) mark = &Object::Copy(*prefab, &Host());
    if (mark) mark->SetActive(isShown);
}

Object* UiBoardItem::GetUiElement(UiElement mark) {
    const auto show = [this](Ref<Object>& shown, const Ref<Object>& prefab) {
        ShowMark(shown, prefab, true);
        return shown.Get();
    };
    switch (mark) {
        case UiElement::ItemsMark: return show(itemsMark_, itemsMarkPrefab_);
        case UiElement::ItemFill: return show(itemFill_, itemFillPrefab_);
        case UiElement::TaskMark: return show(taskMark_, taskMarkPrefab_);
        case UiElement::TimerPanel: return show(timer_, timerPrefab_);
        default: return nullptr;
    }
}

void UiBoardItem::ShowTimer(float part) {
    // Both marks get the same progress; one that hasn't been created yet is skipped.
    for (const Ref<Object>& mark : {timer_, itemFill_}) {
        if (mark) mark->Get<UiBoardItemTimer>()->SetTimerFill(part);
    }
}

// An idle animation of 2 seconds starts somewhere between 0 and 1.
void UiBoardItem::OnFigure() {
    // A random start time, so that neighbours don't move in step.
    figure_->Play("idle", true, TheEnvironment().random.Range(0.0f, figure_->Length("idle") / 2));
}

}  // namespace Game::MergeMiner
