/*
 * Collects input as it arrives and hands it to the game one frame at a time. Touches queue up as
 * reports per finger, keys as flags and text in typed_; BeginFrame() turns these into the state
 * that the getters return, then raises OnTouch. While an interceptor is set, touches go straight
 * to it and leave no reports behind.
 */
#include "platform/input/input.h"

#include "platform/base/frame.h"

namespace pond {

Input& TheInput() {
    static Input& input = *new Input;
    return input;
}

// --- Fingers

int Input::FreeNumber() const {
    int number = 0;
    while (std::ranges::find(fingers_, number, &Finger::number) != fingers_.end()) ++number;
    return number;
}

void Input::SetInputInterceptor(InputInterceptor* front) {
    if (front && !front_) {
        // Has to happen while front_ is still null, since HandleTouch() would otherwise swallow
        // the cancellations. Replacing one interceptor by another skips this, as the game's input
        // has already ended.
        for (const Finger& finger : fingers_) Cancel(finger.source);
        for (KeyState& key : keys_) key.released = true;
        pinchCenter_.reset();
    }
    front_ = front;
}

void Input::HandleTouch(int64_t source, TouchPhase phase, Vector2 position) {
    if (front_) {
        if (phase == TouchPhase::Began) front_->OnPress(position);
        if (phase == TouchPhase::Moved) front_->OnMove(position);
        if (phase == TouchPhase::Ended) front_->OnRelease(position);
        return;
    }
    auto finger = std::ranges::find(fingers_, source, &Finger::source);
    if (finger == fingers_.end()) {
        if (phase != TouchPhase::Began) return;  // the press went to an InputInterceptor
        const int number = FreeNumber();
        // Kept sorted by number, so touches_ lists finger 0 first.
        finger = fingers_.insert(std::ranges::upper_bound(fingers_, number, {}, &Finger::number),
                                 {.source = source, .number = number, .position = position});
    }
    auto& reports = finger->reports;
    // The end may be queued but not yet shown. A new press from the same source then joins the
    // queue, and the finger keeps its number.
    const bool hasEnded =
        !reports.empty() && (reports.back().phase == TouchPhase::Ended || reports.back().phase == TouchPhase::Canceled);
    if (hasEnded && phase != TouchPhase::Began) return;  // the mouse also moves while its button is up
    // Successive moves merge, so they can't pile up in the queue between two frames.
    if (phase == TouchPhase::Moved && !reports.empty() && reports.back().phase == TouchPhase::Moved)
        reports.back().position = position;
    else
        reports.push_back({phase, position, ThisFrame().real});
}

void Input::Press(int64_t source, Vector2 position) { HandleTouch(source, TouchPhase::Began, position); }
void Input::Move(int64_t source, Vector2 position) { HandleTouch(source, TouchPhase::Moved, position); }
void Input::Release(int64_t source, Vector2 position) { HandleTouch(source, TouchPhase::Ended, position); }
void Input::Cancel(int64_t source) { HandleTouch(source, TouchPhase::Canceled, {}); }

void Input::PressMouse(Vector2 position, bool pinch) {
    Press(0, position);
    if (!pinch) return;
    pinchCenter_ = position;
    Press(1, position);
}

void Input::MoveMouse(Vector2 position) {
    Move(0, position);
    // The second finger mirrors the mouse about the center: with the center at x = 100 and the
    // mouse at 130, it is at 200 - 130 = 70.
    if (pinchCenter_) Move(1, *pinchCenter_ * 2 - position);
}

void Input::ReleaseMouse(Vector2 position) {
    Release(0, position);
    if (pinchCenter_) Release(1, *pinchCenter_ * 2 - position);
    pinchCenter_.reset();
}

// Consumes as many reports as one frame can show. Returns false once the finger is gone.
bool Input::Advance(Finger& finger) {
    // Moves merge with the release that follows them, but a press or an end closes the frame. A
    // press, move and release between two frames show as Began, then as Ended with the move in its
    // delta.
    const Vector2 before = finger.position;
    TouchPhase phase = TouchPhase::Stationary;
    while (!finger.reports.empty()) {
        const Report report = finger.reports.front();
        const bool isPress = report.phase == TouchPhase::Began;
        if (isPress && phase != TouchPhase::Stationary) break;
        if (isPress) finger.came = report.time;
        finger.reports.pop_front();
        if (report.phase != TouchPhase::Canceled) finger.position = report.position;
        phase = report.phase;
        if (phase != TouchPhase::Moved) break;
    }
    if (phase == TouchPhase::Moved && finger.position == before) phase = TouchPhase::Stationary;
    const Vector2 delta = phase == TouchPhase::Began ? Vector2() : finger.position - before;
    touches_.push_back({finger.number, finger.position, delta, phase, finger.came});
    const bool isDown = phase != TouchPhase::Ended && phase != TouchPhase::Canceled;
    // An ended finger with a press still queued stays, to show that press in the next frame.
    return isDown || !finger.reports.empty();
}

const Touch* Input::Find(int finger) const {
    const auto found = std::ranges::find(touches_, finger, &Touch::finger);
    return found == touches_.end() ? nullptr : &*found;
}

// --- Keys and text

void Input::PressKey(Key key) {
    if (!front_)
        keys_[static_cast<size_t>(key)].pressed = true;
    else if (key == Key::Escape)
        front_->OnBack();
}

void Input::ReleaseKey(Key key) { keys_[static_cast<size_t>(key)].released = true; }

void Input::Type(std::string_view text) {
    if (!front_) typed_ += text;
}

void Input::Reset() {
    // isDown is kept, so repeats of a held key don't count as new presses in later frames.
    for (KeyState& key : keys_) key.wentDown = key.wasTyped = false;
    text_.clear();
}

void Input::ShowKeyboard(bool show) {
    if (keyboard_ == show) return;
    keyboard_ = show;
    OnKeyboard.Raise(show);
}

// --- The frame

void Input::BeginFrame() {
    touches_.clear();
    std::erase_if(fingers_, [this](Finger& finger) { return !Advance(finger); });
    if (const Touch* first = Find(0)) pointer_ = first->position;

    for (KeyState& key : keys_) {
        // A quick tap sets both pressed and released: this frame shows the key as down, and
        // released waits to lift it in the next. A repeat while isDown gives wasTyped without
        // wentDown.
        key.wasTyped = key.pressed;
        key.wentDown = key.pressed && !key.isDown;
        if (key.pressed)
            key.isDown = true;  // for at least this frame
        else if (key.released)
            key.isDown = key.released = false;
        key.pressed = false;
    }
    text_ = std::exchange(typed_, {});

    // Loops over a copy, since a handler that led to another BeginFrame() would change touches_
    // during the loop.
    const std::vector<Touch> touches = touches_;
    for (const Touch& touch : touches) {
        if (touch.phase != TouchPhase::Stationary) OnTouch.Raise(touch);
    }
}

}  // namespace pond
