/*
 * Turns taps and drags on a displayed garden into restored stages. A tap on an open sign sets
 * activeStage_; UpdateStages(), MoveToSigns() and ShowDragHint() then rearrange the garden around
 * it, in that order. OnDragEnd() passes the dropped icon to FlyBack(), Restore() or
 * OpenGoldShop(). isAnimating_ is the lock that they share: while it is set, taps and
 * ExitFromDecorAction() have no effect, so a step that wants to deselect must clear it first.
 * Which stages are restored or open is asked of gardens_ and not kept here.
 */
#include "game/decor/ui_decor_location.h"

#include "engine/core/container.h"
#include "game/ads/ads.h"
#include "game/decor/decor_locations_manager.h"
#include "game/economy/player_game.h"
#include "game/hud/counters.h"
#include "game/hud/currency_counter.h"
#include "game/rewards/currency_helper.h"
#include "game/settings/taptic.h"
#include "platform/base/cleanup.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace Game {

namespace {
void PlayHaptic(TapticFeedback feedback) { Container::Get<ITapticHelper>()->Play(feedback); }
}  // namespace

void UiDecorLocation::OnCreated() {
    gardens_ = Container::Get<IDecorLocationsManager>();
    hintArrow_->SetActive(false);
    dragActionIcon_->Host().SetActive(false);
    for (int stage = 0; stage < std::ssize(stages_); stage++)
        stages_[stage]->ActionSpot().TheButton().OnClick.Add(*this, [this, stage] { OnClickActionSpot(stage); });
    Container::Get<IPlayerGame>()->OnCurrencyChanged.Add(*this, [this](CurrencyType type, int64_t, int64_t) {
        if (type != CurrencyType::Gold) return;
        // Stages that aren't active can be skipped: UpdateStages() sets up the sign of an open
        // stage again, highlight included, before it shows it.
        for (const auto& stage : stages_) {
            if (stage->Active()) stage->ActionSpot().UpdateHighlight();
        }
    });
    ApplyScale();
}

void UiDecorLocation::Setup(IGardenScreen* screen) {
    screen_ = screen;
    // Has to precede UpdateStages() and MoveToSigns(), which both read it. It also keeps the rule
    // that a stage is selected only while there is a screen.
    activeStage_ = -1;
    UpdateStages(!screen);
    MoveToSigns();
}

void UiDecorLocation::ApplyScale() {
    const float scale = CoverScale(Host().Size());
    for (size_t layer = 0; layer < layers_.size(); layer++) {
        if (layer != 2) layers_[layer]->SetScale(scale);
    }
    // Cancels the scale of the garden. On a screen of 2304 by 1712 the garden is scaled by 2 and
    // the signs by 0.5.
    for (const auto& stage : stages_) stage->ActionSpot().Host().SetScale(1 / scale);
    MoveToSigns();
    // The arrow's path was computed from positions that have just changed, so the hint starts
    // anew.
    if (activeStage_ >= 0 && hintArrow_->IsActive()) ShowDragHint();
}

// Moves the garden no further than necessary, and never beyond its pictures. If not everything fits, the topmost objects
// take precedence. Those that the sides of the screen or the bar at the bottom still hide are shifted into view.
void UiDecorLocation::MoveIntoView(const std::vector<Object*>& objects, float above, float below) {
    constexpr float half = 60;  // half the height of a sign
    constexpr float gap = 6;
    // Undoes the shifts of the previous call first; otherwise the positions measured below would
    // include them, and they would add up from call to call.
    for (const auto& [object, home] : std::exchange(shifted_, {})) object->SetAnchoredPosition(home);
    const Vector2 side = Host().Size() / 2;
    const float edge = side.y, middle = Host().WorldPosition().y, maxOffset = BeyondScreen(Host().Size());
    // These starting values make the movement below 0 if there are no objects.
    float lowest = edge, highest = -edge;
    for (const Object* object : objects) {
        const float y = object->WorldPosition().y - middle;
        lowest = std::min(lowest, y - half);
        highest = std::max(highest, y + half);
    }
    // Upward by what the lowest object lacks, but no further than the highest one allows. With
    // edge 800, above 120 and below 190, the free range is -610 to 680. A sign at -700 reaches
    // down to -760 and asks for 150; if another one reaches up to 660, only 20 is granted. An
    // object that is already too high makes the second term negative and moves the garden down.
    height_ += std::min(std::max(below - edge - lowest, 0.0f), edge - above - highest);
    height_ = std::clamp(height_, -maxOffset, maxOffset);
    for (size_t layer = 0; layer < layers_.size(); layer++) {
        if (layer != 2) layers_[layer]->SetAnchoredPosition({0, height_});
    }
    for (Object* object : objects) {
        const Rect bounds = object->RectangleIn(Host());
        // The first bound is positive if the object sticks out on the left, the second is negative
        // if it does on the right; otherwise 0 remains. With side.x 400 and a left edge at -420,
        // the object moves right by 26, to -394.
        const Vector2 hidden{std::clamp(0.0f, gap - side.x - bounds.x, side.x - gap - bounds.XMax()),
                             std::max(below - edge - bounds.y, 0.0f)};
        if (hidden == Vector2()) continue;
        shifted_.emplace_back(object, object->AnchoredPosition());
        object->SetWorldPosition(object->WorldPosition() + hidden);
    }
}

// Shows the signs that the player can tap, between the bars of the screen. Once one has been tapped, the bars are
// hidden, and it is shown together with the spot to which its icon has to be dragged.
void UiDecorLocation::MoveToSigns() {
    if (activeStage_ >= 0) {
        const UiDecorStage& opened = *stages_[activeStage_];
        return MoveIntoView({&opened.ActionSpot().Host(), &opened.RestoreSpot()}, 40, 40);
    }
    std::vector<Object*> signs;
    for (const auto& stage : stages_)
        if (stage->Active()) signs.push_back(&stage->ActionSpot().Host());
    MoveIntoView(signs, 120, 190);
}

// --- State of the stages

bool UiDecorLocation::IsCompleted(int stage) const {
    const auto& completed = gardens_->CompletedStages();
    return std::ranges::find(completed, stage) != completed.end();
}

// Only the first unfinished group is open. With groups of 2 and 3 stages and the first one
// finished, these are the stages 2 to 4, less those already restored. The check against both sizes
// lets UpdateStages() index Parts and stages_ without another one.
bool UiDecorLocation::IsOpen(int stage) const {
    int group = 0, first = 0;
    const auto location = gardens_->CurrentLocation();
    if (!location || stage < 0 || stage >= std::min(std::ssize(location->Parts), std::ssize(stages_))) return false;
    if (!gardens_->TryGetCurrentLocationStageGroupIndex(group, first)) return false;
    return stage >= first && stage < first + location->Groups[group] && !IsCompleted(stage);
}

// Derives the look of all stages from the stored progress and activeStage_, so it has to be called
// after either changes. While a stage is selected, the signs of the other open stages are hidden.
// Without a current garden everything is shown as restored.
void UiDecorLocation::UpdateStages(bool showAllStages) {
    const auto location = gardens_->CurrentLocation();
    for (int i = 0; i < std::ssize(stages_); i++) {
        if (!location || showAllStages) {
            stages_[i]->Setup({.isCompleted = true});
            continue;
        }
        const bool isOpen = IsOpen(i), isActive = i == activeStage_;
        if (isOpen) stages_[i]->ActionSpot().Setup(location->Parts[i]->UnlockGoldPrice);
        stages_[i]->Setup({.isCompleted = IsCompleted(i),
                           .hasActionSpot = isOpen && (activeStage_ < 0 || isActive),
                           .hasRestoreSpot = isOpen && isActive});
    }
}

// --- Selecting a stage

void UiDecorLocation::OnClickActionSpot(int stage) {
    // A tap on the selected sign deselects it again.
    if (stage == activeStage_) return ExitFromDecorAction();
    if (isAnimating_ || !screen_ || !IsOpen(stage)) return;
    // Asked before anything changes here, so that a refusal leaves the garden as it was.
    if (!screen_->SetRestoring(true)) return;
    activeStage_ = stage;
    UpdateStages();
    // The second tap of a double tap would otherwise deselect the stage at once.
    stages_[stage]->ActionSpot().TheButton().IgnoreSecondTap();
    MoveToSigns();
    ShowDragHint();
}

void UiDecorLocation::ShowDragHint() {
    // The callback of this animation hides the arrow, so the old one is cancelled before the arrow
    // is shown again.
    animations_.CancelGroup("way");
    UiDecorStage& stage = *stages_[activeStage_];
    const Ref<Object> spot = &stage.RestoreSpot(), arrow = hintArrow_;
    const Vector2 icon = stage.ActionSpot().Icon().WorldPosition(), end = spot->WorldPosition();
    const Vector2 offset = end - icon;
    const float length = std::hypot(offset.x, offset.y);
    // On a long way the arrow starts 60 units from the icon, so as not to cover it: at a length of
    // 200 the factor is 0.3. Up to 110 units it starts at the icon itself, which also avoids a
    // division by zero.
    const Vector2 start = icon + offset * (length > 110 ? 60 / length : 0);
    arrow->SetActive(true);
    arrow->SetRotation(std::atan2(offset.y, offset.x) * 180 / std::numbers::pi_v<float>);
    Tween showing{.seconds = 1, .ease = Ease::InOutSine, .target = arrow, .times = 0};
    showing.step = [arrow, start, end](float t) {
        arrow->SetWorldPosition(Lerp(start, end, t));
        arrow->Get<Image>()->SetAlpha(std::max(t, 0.6f));
    };
    animations_.Register(showing, {*this, [this](bool) { hintArrow_->SetActive(false); }}, "way");
    Tween opening{.seconds = 0.25f, .ease = Ease::InOutSine, .target = spot, .settles = true};
    opening.step = [spot](float t) { spot->SetScale(t); };
    animations_.Register(opening, {}, "place");
}

void UiDecorLocation::ExitFromDecorAction() {
    // The order matters: the screen is asked only if a stage is selected, which also means that
    // screen_ isn't null. If the screen refuses, the selection stays.
    if (isAnimating_ || activeStage_ < 0 || !screen_->SetRestoring(false)) return;
    animations_.CancelAll();
    activeStage_ = -1;
    UpdateStages();
    MoveToSigns();
}

void UiDecorLocation::OnPointerClick(PointerEvent&) { ExitFromDecorAction(); }

// --- Dragging the icon

// Queued windows don't wait for a finger that drags nothing, such as a thumb at the edge of the device.
void UiDecorLocation::OnDragBegin(PointerEvent& event) {
    const bool isPlacing = activeStage_ >= 0 && !isAnimating_;
    // Tests where the finger went down, not where it is now, since it may have left the sign by
    // the time the drag is recognized.
    if (!isPlacing || !stages_[activeStage_]->ActionSpot().CanDrag(event.WorldPressPosition())) {
        event.dragged = nullptr;
        event.isDragging = false;
        return;
    }
    const UiDecorActionSpot& spot = stages_[activeStage_]->ActionSpot();
    // From here on, OnDrag() and OnDragEnd() ignore other fingers, and isAnimating_ keeps a second
    // drag from starting and the stage from being deselected.
    iconPointer_ = event.pointer;
    isAnimating_ = true;
    spot.SetVisibleIcon(false);
    const Ref<Object> icon = &dragActionIcon_->Host();
    dragActionIcon_->SetSprite(spot.Icon().Get<Image>()->Sprite());
    icon->SetActive(true);
    icon->SetWorldPosition(event.WorldPosition());
    Tween growing{.seconds = 0.2f, .target = icon};
    growing.step = [icon](float t) { icon->SetScale(Lerp(1, 1.4f, t)); };
    animations_.Register(growing, {}, "icon");
    PlayHaptic(TapticFeedback::Selection);
}

void UiDecorLocation::OnDrag(PointerEvent& event) {
    if (event.pointer == iconPointer_) dragActionIcon_->Host().SetWorldPosition(event.WorldPosition());
}

void UiDecorLocation::OnDragEnd(PointerEvent& event) {
    if (event.pointer != iconPointer_) return;
    iconPointer_ = -1;
    // Cleared here because OpenGoldShop() deselects the stage, which the lock would prevent.
    // FlyBack() and Restore() set it again for themselves.
    isAnimating_ = false;
    const Object& ground = stages_[activeStage_]->RestoreSpot();
    if (event.wasCancelled || !ground.Rectangle().Contains(ground.ToLocal(event.WorldPosition()))) {
        FlyBack().RunDetached();
        return;
    }
    // Gold and progress are stored before anything is animated, so an interrupted animation costs
    // the player nothing.
    if (RestoreStage(activeStage_))
        Restore(activeStage_).RunDetached();
    else
        OpenGoldShop();
}

// Returns the icon to its sign and leaves the stage selected, so that the player can try again.
Task<> UiDecorLocation::FlyBack() {
    isAnimating_ = true;
    const Cleanup landed([this] { isAnimating_ = false; });
    const Ref<Object> icon = &dragActionIcon_->Host(), home = &stages_[activeStage_]->ActionSpot().Icon();
    const Vector2 from = icon->WorldPosition(), to = home->WorldPosition();
    Tween flying{.seconds = 0.25f, .ease = Ease::InOutSine, .target = icon, .settles = true};
    flying.step = [=](float t) { icon->SetWorldPosition(Lerp(from, to, t)); };
    // The icon may still be growing. That animation is stopped, and the shrinking begins at the
    // scale reached so far; otherwise both would set the scale.
    animations_.CancelGroup("icon");
    const auto shrink = [icon, scale = icon->Scale().x](float t) { icon->SetScale(Lerp(scale, 1, t)); };
    animations_.Register({.seconds = 0.2f, .target = icon, .step = shrink}, {}, "icon");
    co_await animations_.Play(flying);
    icon->SetActive(false);
    home->SetActive(true);
}

// --- Restoring

// The experience flies to its counter only once that is back on the screen.
Task<> UiDecorLocation::Restore(int stage) {
    isAnimating_ = true;
    Cleanup restored([this] { isAnimating_ = false; });
    screen_->SetHasAnimations(true);
    // Runs when the coroutine ends, after the wait for the interstitial at the bottom, so queued
    // windows stay closed until then. The screen may be gone by that time, hence the check.
    const Cleanup shown([screen = Ref<IGardenScreen>(screen_)] {
        if (screen) screen->SetHasAnimations(false);
    });
    screen_->OnDecorStageCompleted();
    animations_.CancelAll();
    dragActionIcon_->Host().SetActive(false);
    // The stage's sign is hidden next, but its icon must be visible again if the sign is reused.
    stages_[stage]->ActionSpot().SetVisibleIcon(true);
    stages_[stage]->Setup({.isCompleted = true});
    // Remembered now because ExitFromDecorAction() may move the garden, and the experience should
    // start where the pictures rose.
    const Vector2 spot = stages_[stage]->RestoreSpot().WorldPosition();
    const Task<bool> rising = stages_[stage]->RestoreAnimation(stageAnimPrefab_);
    PlayHaptic(TapticFeedback::Success);
    co_await rising;
    // Releases the lock early: ExitFromDecorAction() returns without doing anything while
    // isAnimating_ is set.
    restored.Run();
    ExitFromDecorAction();
    const auto counters = Container::Get<UI::ICurrencyUIHandlersManager>();
    counters->AnimateCharging(CurrencyType::XpPoints, 3, spot, [counters](bool) { counters->ResumeUpdate(); });
    // Turns the callback into something that can be awaited. The callback shares ownership, so the
    // promise exists for as long as either side needs it.
    const auto ended = std::make_shared<Promise<>>();
    Container::Get<IInterstitialShowController>()->TryShowInterstitial(InterstitialPlace::DecorWaypoint,
                                                                       [ended] { ended->Resolve(); });
    co_await ended->Wait();
}

// Puts the icon back on its sign and deselects the stage before the shop opens. The caller must
// have cleared isAnimating_.
void UiDecorLocation::OpenGoldShop() {
    dragActionIcon_->Host().SetActive(false);
    stages_[activeStage_]->ActionSpot().SetVisibleIcon(true);
    ExitFromDecorAction();
    Container::Get<ICurrencyHelper>()->OpenShop(CurrencyType::Gold);
}

// --- Replaying the animations

Task<> UiDecorLocation::PlayAllAnimations(Action<bool> onFinish) {
    bool isForced = false;
    for (const auto& stage : stages_) stage->Setup({});
    for (int stage = 0; stage < std::ssize(stages_) && !isForced; stage++) {
        // Tells CancelAnimation() which stage to stop; -1 means that no replay is running.
        animated_ = stage;
        stages_[stage]->Setup({.isCompleted = true});
        isForced = co_await stages_[stage]->RestoreAnimation(stageAnimPrefab_);
    }
    animated_ = -1;
    onFinish(isForced);
}

void UiDecorLocation::CancelAnimation() {
    if (animated_ >= 0) stages_[animated_]->CancelAnimation();
}

// Setup() isn't registered, so a garden that is used only through these methods has no screen, and
// its signs can't select a stage.
void UiDecorLocation::Describe() {
    Class<UiDecorLocation> c("Game.UiDecorLocation");
    c.bases<Component>();
    c.method("OnClickActionSpot", &UiDecorLocation::OnClickActionSpot);
    c.method("ExitFromDecorAction", &UiDecorLocation::ExitFromDecorAction);
    c.method("UpdateStages", &UiDecorLocation::UpdateStages);
    c.method("PlayAllAnimations", &UiDecorLocation::PlayAllAnimations);
    c.method("CancelAnimation", &UiDecorLocation::CancelAnimation);
    c.parts<&UiDecorLocation::layers_, &UiDecorLocation::stages_, &UiDecorLocation::stageAnimPrefab_,
            &UiDecorLocation::hintArrow_, &UiDecorLocation::dragActionIcon_>();
}

}  // namespace Game
