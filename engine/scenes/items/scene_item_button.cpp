/*
 * Shows a picture's state by activating one of up to three other objects in place of its own
 * image. Pointer events and OnUpdate both ask IsUnder whether the pointer is over the button, then
 * go through SetState, which alone swaps the pictures. OnPointerDown remembers where a press
 * began, so that OnUpdate can tell a press that returns from one dragged in from outside. A fixed
 * state makes these handlers return at once until ResetFixedState.
 */
#include "engine/scenes/items/scene_item_button.h"

#include "engine/core/app_global.h"
#include "engine/scenes/items/polygons.h"
#include "engine/scenes/touch/input_manager.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

using InputSystem::InputManager;

void SceneItemButton::OrderedInit() {
    SceneItemSprite::OrderedInit();
    // Without this component IsUnder returns false, so touches can't highlight or press the
    // button.
    if (!Host().Root().Get<PolygonsController>())
        LogError(this, "SceneItemButton: Scene '{}' require 'PolygonsController' component!", Host().Root().Name());
    // Matches the pictures to the initial state Normal, since SetState returns early for an
    // unchanged state and wouldn't hide them.
    for (const Ref<Object>& picture : {highlighted_, pressed_, disabled_}) {
        if (picture) picture->SetActive(false);
    }
}

// --- Appearance

Ref<Object> SceneItemButton::PictureOf(State state) const {
    switch (state) {
        case State::Highlighted: return highlighted_;
        // Without a picture of its own, a press keeps showing the highlighted one.
        case State::Pressed: return pressed_ ? pressed_ : highlighted_;
        case State::Disabled: return disabled_;
        default: return {};
    }
}

void SceneItemButton::SetState(State state) {
    if (state == state_) return;
    // Both states can share one object, as Highlighted and Pressed do when pressed_ is null.
    // Deactivating before activating keeps it visible; the reverse order would leave it hidden.
    const Ref<Object> before = PictureOf(std::exchange(state_, state)), now = PictureOf(state);
    if (before) before->SetActive(false);
    if (now) now->SetActive(true);
    // The own image returns when the new state has no picture, for example Disabled with disabled_
    // null.
    if (auto* own = Host().Get<Image>()) own->SetEnabled(!now);
}

// Only the touch handlers check isFixed_, so a later SetState still changes the state.
void SceneItemButton::SetFixedState(State state) {
    isFixed_ = true;
    SetState(state);
}

// Clearing isInside_ lets the next OnUpdate treat a pointer already over the button as just
// entered, which highlights it again.
void SceneItemButton::ResetFixedState() {
    isFixed_ = isInside_ = isPressed_ = beganInside_ = false;
    SetState(State::Normal);
}

// --- Touches

bool SceneItemButton::IsUnder(Vector2 point) const {
    const auto* polygons = Host().Root().Get<PolygonsController>();
    const auto* cache = Host().Root().Get<PolygonsCache>();
    const PolygonData* own = cache ? cache->Find(ItemId()) : nullptr;
    // The rectangle test comes before the polygon test, so points outside the bounds skip the
    // latter.
    return scene_ && scene_->InFocus() && AppGlobal::InputEnabled() && polygons && own && own->rect.Contains(point) &&
           polygons->IsIntersectWithTouch(point, ItemId());
}

void SceneItemButton::OnEnabled() {
    SceneItemSprite::OnEnabled();
    InputSystem::GestureEvents& events = InputManager::Events().scene;
    events.pointerDown.Add(*this, &SceneItemButton::OnPointerDown);
    events.pointerUp.Add(*this, &SceneItemButton::OnPointerUp);
}

void SceneItemButton::OnDisabled() {
    InputSystem::GestureEvents& events = InputManager::Events().scene;
    events.pointerDown.Remove(*this, &SceneItemButton::OnPointerDown);
    events.pointerUp.Remove(*this, &SceneItemButton::OnPointerUp);
    SceneItemSprite::OnDisabled();
}

void SceneItemButton::OnPointerDown(Vector2 point) {
    if (isFixed_) return;
    isPressed_ = true;
    beganInside_ = IsUnder(point);
    if (beganInside_) SetState(State::Pressed);
}

void SceneItemButton::OnPointerUp(Vector2 point) {
    if (isFixed_) return;
    isPressed_ = false;
    // A release elsewhere changes nothing here; OnUpdate sets Normal once it sees that the pointer
    // has left.
    if (IsUnder(point)) SetState(State::Highlighted);
}

void SceneItemButton::OnUpdate() {
    const Ref<InputManager> input = InputManager::Instance();
    if (isFixed_ || !input) return;
    const bool isInside = IsUnder(input->PointerPosition());
    // Acts only when the pointer enters or leaves, so a state set by a script stays while the
    // pointer rests. A press that began inside, left and came back gives Pressed, Normal, Pressed;
    // one that began outside shows nothing until its release.
    if (std::exchange(isInside_, isInside) == isInside) return;
    if (!isInside)
        SetState(State::Normal);
    else if (!isPressed_ || beganInside_)
        SetState(isPressed_ ? State::Pressed : State::Highlighted);
}

void SceneItemButton::Describe() {
    Enumeration<State> state("DeduzUrazod.Scene.SceneItems.SceneItemButton.State");
    state.value("Normal", State::Normal);
    state.value("Highlighted", State::Highlighted);
    state.value("Pressed", State::Pressed);
    state.value("Disabled", State::Disabled);

    Class<SceneItemButton> c("DeduzUrazod.Scene.SceneItems.SceneItemButton");
    c.bases<SceneItemSprite>();
    c.property("CurState", &SceneItemButton::CurState, &SceneItemButton::SetState);
    c.method("SetState", &SceneItemButton::SetState);
    c.method("SetFixedState", &SceneItemButton::SetFixedState);
    c.method("ResetFixedState", &SceneItemButton::ResetFixedState);
    // The pictures may be null, which PictureOf's caller checks.
    c.field("highlighted", &SceneItemButton::highlighted_).hidden().optional();
    c.field("pressed", &SceneItemButton::pressed_).hidden().optional();
    c.field("disabled", &SceneItemButton::disabled_).hidden().optional();
}

}  // namespace DeduzUrazod
