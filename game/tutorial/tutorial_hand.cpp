/*
 * Shows a hand that taps one point or drags between two. ApplySettings turns the paths and the
 * script's additions into Targets and refuses if a point can't be reached; Start then creates the
 * view and launches an endless coroutine for the chosen animation. Both coroutines go through
 * Play, which checks on each step whether the points can still be reached and hides the hand while
 * they can't. Leave only destroys the view, and the loops have no other signal to stop.
 */
#include "game/tutorial/tutorial_hand.h"

#include "engine/scenes/location_scene.h"
#include "game/tutorial/tutorial_popup.h"
#include "platform/types/describe.h"
#include "platform/ui/camera.h"
#include "platform/ui/pointers.h"

namespace Game {
namespace {

constexpr float smallScale = 0.8f;  // while pressed
constexpr int handOrder = 96;

// Whether a touch on the target reaches it, something in it, or something that it is a part of.
bool TakesTouches(const Object& target) {
    // The walk starts at the parent; the target and what is in it are left to the search below,
    // which skips inactive graphics.
    for (const Object* whole = target.Parent(); whole; whole = whole->Parent()) {
        if (const auto* graphic = whole->Get<Graphic>(); graphic && graphic->TakesPointer()) return true;
    }
    return std::ranges::any_of(target.GetAllInChildren<Graphic>(Search::ActiveOnly), &Graphic::TakesPointer);
}

}  // namespace

void TutorialHand::SetPosition(int index, int x, int y) {
    // Throws std::out_of_range unless the index is 0 or 1; a negative one becomes huge in the
    // cast. Point adds the offset before it converts to world coordinates, so it is in the
    // target's own units.
    offsets_.at(static_cast<size_t>(index)) = {static_cast<float>(x), static_cast<float>(y)};
}

bool TutorialHand::ApplySettings() {
    Targets.clear();
    if (!FindScene()) return false;
    // For "Board/Cell;Shop" the first path has 10 characters and 11 are removed, which leaves
    // "Shop". That has no separator, so the whole rest is the path, and min limits the removal to
    // its 4 characters.
    for (std::string_view rest = SceneTargets; !rest.empty();) {
        const std::string_view path = rest.substr(0, rest.find(';'));
        rest.remove_prefix(std::min(path.size() + 1, rest.size()));
        Object* target = TutorialHelper::SearchTargetObject(scene_->Host(), path);
        if (!target) return false;
        Targets.emplace_back(target);
    }
    // The order matters: the script may add the first target, and IsReachable needs at least one,
    // since it computes Targets.size() - 1.
    return CallScene(ApplySettingsLuaFuncName) && !Targets.empty() && IsReachable();
}

void TutorialHand::Start() {
    if (Targets.empty()) return;
    Object* view = AddView(TemplatePath, handOrder, scene_->Host());
    if (!view) return;
    view_ = view->Get<TutorialHandView>();
    // Starts transparent, and FadeIn raises the alpha. With an unknown AnimationType neither loop
    // runs, so the hand stays invisible.
    view_->canvasGroup->SetAlpha(0);
    view->SetRotation(static_cast<float>(Angle));
    view->SetWorldPosition(Point(0));
    if (AnimationType == "click_hand")
        Tap().RunDetached();
    else if (AnimationType.starts_with("drag_"))
        Drag().RunDetached();
}

void TutorialHand::Leave() {
    if (view_) Destroy(view_->Host());
}

// --- Animations

Vector2 TutorialHand::Point(size_t index) const {
    // A single target serves for both points, each with its own offset: with offsets (0, 0) and
    // (120, 0) the hand drags from its middle to 120 units beside it. The target must still exist.
    const Object& target = *Targets[std::min(index, Targets.size() - 1)];
    return target.ToWorld(target.Rectangle().Center() + offsets_[index]);
}

// Returns false if a place that the hand shows is off the screen, or if something else takes the touch there: the player
// may have scrolled a target under the bar below the board. Neither the step's own text counts, since it gives way to a
// touch, nor what lies behind a target that ignores touches, such as a counter.
bool TutorialHand::IsReachable() const {
    const Rect screen{0, 0, TheScreen().Pixels().x, TheScreen().Pixels().y};
    const size_t pointCount = AnimationType == "click_hand" ? 1 : 2;
    for (size_t i = 0; i < pointCount; i++) {
        const Ref<Object>& target = Targets[std::min(i, Targets.size() - 1)];
        const auto view = target ? ToScreen(*target) : std::nullopt;
        // This has to come before Point, which dereferences the target.
        if (!view) return false;
        const Vector2 pixel = TheScreen().ToPixels(view->Apply(Point(i)));
        std::vector<Object*> hits = ThePointers().HitsAt(pixel);
        std::erase_if(hits, [](const Object* hit) { return hit->GetInParents<TutorialPopupView>() != nullptr; });
        // Either may contain the other: the hit can be an icon in the target, or the target a
        // label in a larger button.
        const bool isHit = !hits.empty() && (hits[0]->IsWithin(*target) || target->IsWithin(*hits[0]));
        // A point off the screen always fails. A missed hit only fails if the target takes
        // touches.
        if (!screen.Contains(pixel) || (!isHit && TakesTouches(*target))) return false;
    }
    return true;
}

Task<bool> TutorialHand::Play(float seconds, std::function<void(float)> step) {
    return Movements().Play(
        {.seconds = seconds, .ease = Ease::InOutSine, .target = view_, .step = [this, step = std::move(step)](float t) {
        step(t);
        // Checked again on each step, so the hand vanishes while a target is scrolled away and
        // returns with it. The focus is only switched off here; Drag switches it on in its next
        // round.
        const bool isReachable = IsReachable();
        view_->hand->SetActive(isReachable);
        if (!isReachable) view_->focus->SetActive(false);
    }});
}

Task<bool> TutorialHand::FadeIn() {
    return Play(0.3f, [group = view_->canvasGroup](float t) { group->SetAlpha(t); });
}

Task<> TutorialHand::Tap() {
    FadeIn().RunDetached();
    // Each pass is half a tap. Pressing takes the scale from 1 to 0.8, releasing takes it back,
    // and each lasts AnimationTime, so a value of 1 gives a cycle of 2 seconds.
    for (bool isDown = true;; isDown = !isDown) {
        const bool isOver = co_await Play(AnimationTime, [this, isDown](float t) {
            view_->Host().SetScale(Lerp(smallScale, 1, isDown ? 1 - t : t));
            if (TrackStartPosition && Targets[0]) view_->Host().SetWorldPosition(Point(0));
        });
        if (isOver) co_return;
    }
}

Task<> TutorialHand::Drag() {
    const Vector2 from = Point(0), to = Point(1);
    const bool isFixed = AnimationType == "drag_board";
    // "drag_board" keeps the two points from the start of the animation. Otherwise they are
    // computed anew on each step and so follow moving targets; if one is gone, the hand stays
    // where it is.
    const auto move = [this, from, to, isFixed](float progress) {
        if (isFixed)
            view_->Host().SetWorldPosition(Lerp(from, to, progress));
        else if (Targets.front() && Targets.back())
            view_->Host().SetWorldPosition(Lerp(Point(0), Point(1), progress));
    };
    const auto grasp = [this](float t) { view_->Host().SetScale(Lerp(1, smallScale, t)); };
    const auto leave = [group = view_->canvasGroup](float t) { group->SetAlpha(1 - t); };
    while (true) {
        move(0);
        FadeIn().RunDetached();
        // Never shorter than the fade of 0.3 seconds that runs beside it, so the hand is fully
        // visible before it moves. An AnimationTime of 1 gives 0.5 seconds, 0.4 gives 0.3.
        if (co_await Play(std::max(AnimationTime / 2, 0.3f), grasp)) co_return;
        view_->focus->SetActive(true);
        if (co_await Play(AnimationTime, move)) co_return;
        view_->focus->SetActive(false);
        if (co_await Play(AnimationTime, [grasp](float t) { grasp(1 - t); })) co_return;
        if (co_await Play(0.3f, leave)) co_return;
        co_await Seconds(2);
        // The pause isn't tied to the view and returns no result, so the view may have been
        // destroyed meanwhile.
        if (!view_) co_return;
    }
}

void TutorialHand::Describe() {
    Class<TutorialHandView> view("Game.TutorialHandView");
    view.bases<Component>();
    view.parts("focus", &TutorialHandView::focus, "hand", &TutorialHandView::hand, "canvasGroup",
               &TutorialHandView::canvasGroup);
    Class<TutorialHand> c("Game.TutorialHand");
    c.bases<IAnimation>();
    c.constructor<Ref<AnimationHandler>>();
    // The script must set these fields and the offsets before ApplySettings, which already uses
    // them to test the points.
    c.field("Angle", &TutorialHand::Angle);
    c.field("AnimationType", &TutorialHand::AnimationType);
    c.field("AnimationTime", &TutorialHand::AnimationTime);
    c.field("SceneTargets", &TutorialHand::SceneTargets);
    c.field("TrackStartPosition", &TutorialHand::TrackStartPosition);
    c.method("SetPosition", &TutorialHand::SetPosition);
}

}  // namespace Game
