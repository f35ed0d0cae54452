/*
 * Turns pointer events into what a control shows and does. The pointer handlers set flags, from
 * which UpdateState() derives one state together with the control's own switch and the groups
 * above; ShowState() runs when that state changes. Buttons check a click against a record of the
 * last tap that they all share, and animate their scale from the state. Toggles and sliders pass
 * the player's input through the same setters that code uses, so OnChanged is raised alike for
 * both.
 */
#include "platform/ui/controls.h"

#include "platform/audio/audio.h"
#include "platform/base/frame.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace pond {

// --- Control

bool Control::IsUsableNow() const { return interactable_ && IsActive() && IsUsable(Host()); }

void Control::SetInteractable(bool interactable) {
    if (interactable_ == interactable) return;
    interactable_ = interactable;
    UpdateState();
}

void Control::OnPointerEnter(PointerEvent&) {
    isInside_ = true;
    UpdateState();
}

void Control::OnPointerExit(PointerEvent&) {
    isInside_ = false;
    UpdateState();
}

void Control::OnPointerDown(PointerEvent&) {
    // Stays set when the finger slides off, so that sliding back shows the control as pressed
    // again.
    isDown_ = true;
    if (IsUsableNow() && !soundClick_.empty()) audio::Play(soundClick_);
    UpdateState();
}

void Control::OnPointerUp(PointerEvent&) {
    isDown_ = false;
    UpdateState();
}

void Control::OnDisabled() {
    // Forgets the finger, so that the control does not come back highlighted or pressed when it is
    // enabled again.
    isInside_ = isDown_ = false;
    UpdateState();
}

void Control::UpdateState() {
    // The first match wins: a disabled control ignores the finger, and one that is held with the
    // finger beside it looks normal.
    const State state = !interactable_ || !IsUsable(Host()) ? State::Disabled
                        : isDown_ && isInside_              ? State::Pressed
                        : isInside_                         ? State::Highlighted
                                                            : State::Normal;
    // The new state is stored first, so GetState() already returns it inside ShowState().
    if (std::exchange(state_, state) != state) ShowState(state);
}

const std::string& Control::SpriteOf(State state) const {
    // Gives the returned reference something to refer to for states without a sprite.
    static const std::string none;
    return state == State::Disabled      ? disabledSprite_
           : state == State::Pressed     ? pressedSprite_
           : state == State::Highlighted ? highlightedSprite_
                                         : none;
}

void Control::SetSpriteOf(State state, std::string sprite) {
    const std::string own = Picture() ? Picture()->Sprite() : "";
    // Copies the group with its colon: "down" beside a picture "kit:button" becomes "kit:down". If
    // the picture has no group, find() returns npos, npos + 1 is 0, and nothing is inserted.
    if (!sprite.empty() && !sprite.contains(':')) sprite.insert(0, own, 0, own.find(':') + 1);
    (state == State::Disabled  ? disabledSprite_
     : state == State::Pressed ? pressedSprite_
                               : highlightedSprite_) = std::move(sprite);
    if (state == state_) ShowState(state);
}

// The picture may have been given another sprite of its own meanwhile.
void Control::ShowState(State state) {
    const std::string& sprite = SpriteOf(state);
    Image* picture = Picture();
    if (!picture || (sprite.empty() && shownSprite_.empty())) return;
    // What the picture shows is its own sprite unless it was put there by this method. With own
    // sprite A and pressed sprite B, a press saves A and shows B, and the release brings A back.
    // If other code set C meanwhile, C is saved and stays.
    if (shownSprite_.empty() || picture->Sprite() != shownSprite_) ownSprite_ = picture->Sprite();
    shownSprite_ = sprite;
    picture->SetSprite(sprite.empty() ? ownSprite_ : sprite);
}

// --- Button

namespace {

// Seconds for the whole way down and back up.
constexpr float pressTime = 0.07f, releaseTime = 0.035f;

std::string WordsOn(const Object& button) {
    std::string words;
    // Hidden labels do not count. The newline keeps the texts apart, so "1" and "23" differ from
    // "12" and "3".
    for (const Text* text : button.GetAllInChildren<Text>(Search::ActiveOnly)) words += text->GetText() + "\n";
    return words;
}

struct Tap {
    double time = -1;  // when it ended
    Ref<Object> button;
    std::string words;
};
// One record for all buttons: a tap on another button in between makes the next one a first tap
// again.
Tap lastTap;

// The second tap of a double tap was meant for what the button showed at the first one, not for another price.
bool IsMeant(const Object& button, const PointerEvent& event) {
    const bool isSecond = event.clickTime - lastTap.time < doubleTapSeconds && lastTap.button.Get() == &button;
    return !isSecond || lastTap.words == WordsOn(button);
}

}  // namespace

// Skips the checks for usability and double taps, and leaves lastTap as it is.
void Button::Click() { OnClick.Raise(); }

void Button::IgnoreSecondTap() {
    if (lastTap.button.Get() == &Host()) lastTap.words = "sold";  // no match: a button's texts end with a newline
}

void Button::OnPointerClick(PointerEvent& event) {
    if (!IsUsableNow() || !(takesEveryTap_ || IsMeant(Host(), event))) return;
    // Must come before Click(): handlers may change the texts, or call IgnoreSecondTap(), which
    // this would overwrite. Ignored taps are not recorded, so they do not extend the time in which
    // a tap counts as the second.
    lastTap = {ThisFrame().real, &Host(), WordsOn(Host())};
    Click();
}

void Button::OnEnabled() {
    Control::OnEnabled();
    if (!target_) target_ = &Host();
}

void Button::OnUpdate() {
    const float seconds = ThisFrame().realStep;
    // Once begun, the shrinking goes on to the end even if the finger has left. After a tap of
    // 0.02 seconds the button still shrinks for the full 0.07 and then grows back.
    isShrinking_ = GetState() == State::Pressed || (isShrinking_ && shrunk_ < 1);
    if (isShrinking_)
        Shrink(std::min(1.0f, shrunk_ + seconds / pressTime));
    else
        Shrink(std::max(0.0f, shrunk_ - seconds / releaseTime));
}

// Multiplies the object's scale by the change alone, so that other code can scale it at the same time.
void Button::Shrink(float part) {
    if (part == shrunk_) return;
    // The factors of all steps multiply to the scale for the current part: at 0.96, going to 0.5
    // gives 0.98, and going on to 1 gives 0.96 / 0.98. The pressed scale must not be 0, since
    // growing back divides by it.
    if (target_) target_->SetScale(target_->Scale() * (Lerp(1, pressedScale_, part) / Lerp(1, pressedScale_, shrunk_)));
    shrunk_ = part;
}

void Button::OnDisabled() {
    Control::OnDisabled();
    isShrinking_ = false;
    // Takes back the whole effect at once, so that no part of it is left in the target's scale.
    Shrink(0);
}

// A shrunk button is searched as if it had its full size, so that a finger at the edge of its picture or labels still
// holds it. If only a part shrinks, the finger may be anywhere on the button.
void Button::HitTest(PointerSearch& search) const {
    if (shrunk_ <= 0) return;
    const bool isWhole = target_.Get() == &Host();
    if (isWhole) {
        // At scale 0.96, a finger 96 units from the origin is at 100 in local coordinates; this
        // makes it 96 again, as on the unshrunk button. The world point is moved to match.
        search.local = search.local * Lerp(1, pressedScale_, shrunk_);
        search.world = Host().ToWorld(search.local);
    }
    const auto* graphic = Host().Get<Graphic>();
    // Without a graphic that takes the pointer, the rectangle of a whole button is no hit by
    // itself.
    if (isWhole && !(graphic && graphic->TakesPointer())) return;
    constexpr float rounding = 0.01f;  // which could otherwise put a finger at the very edge beside the button
    const Rect own = Host().Rectangle();
    const Rect held{own.x - rounding, own.y - rounding, own.width + 2 * rounding, own.height + 2 * rounding};
    search.isHit |= held.Contains(search.local);
}

// --- Toggle

void Toggle::OnCreated() { SetOnQuietly(on_); }

void Toggle::SetOnQuietly(bool on) {
    // Mirrors the knob, from x = -20 to 20, so the template must place it to suit the initial
    // value. OnCreated() passes the value unchanged, which leaves the knob alone and only updates
    // what is shown.
    if (std::exchange(on_, on) != on && knob_) {
        const Vector2 at = knob_->AnchoredPosition();
        knob_->SetAnchoredPosition({-at.x, at.y});
    }
    if (shown_) shown_->SetActive(on);
}

void Toggle::SetOn(bool on) {
    if (on_ == on) return;
    SetOnQuietly(on);
    OnChanged.Raise(on);
}

void Toggle::OnPointerClick(PointerEvent&) {
    if (IsUsableNow()) SetOn(!on_);
}

// --- Slider

void Slider::OnCreated() { Show(); }

void Slider::OnSizeChanged() { Show(); }

void Slider::SetValue(float value) {
    // The inner max keeps the bounds in order, as clamp() requires; a maximum below the minimum
    // pins the value to the minimum.
    value = std::clamp(value, minimum_, std::max(minimum_, maximum_));
    if (std::exchange(value_, value) == value) return;
    Show();
    OnChanged.Raise(value);
}

void Slider::SetMaximum(float maximum) {
    if (std::exchange(maximum_, maximum) == maximum) return;
    SetValue(value_);
    // Needed even if the value stays, as its place on the track moves: 5 is half of 10 but a
    // quarter of 20.
    Show();
}

void Slider::OnPointerDown(PointerEvent& event) {
    Control::OnPointerDown(event);
    Follow(event);
}

void Slider::OnDrag(PointerEvent& event) { Follow(event); }

// Centres the knob on the finger.
void Slider::Follow(const PointerEvent& event) {
    if (!knob_ || !IsUsableNow()) return;
    const Rect track = Host().Rectangle();
    const float half = knob_->Size().x / 2, room = track.width - half * 2;
    // The track is no wider than the knob, and the division below would fail.
    if (room <= 0) return;
    // With a track from -100 to 100 and a knob 40 wide, the room is 160. A finger at 20 gives (20
    // + 100 - 20) / 160 = 0.625.
    const float part = (event.PositionIn(Host()).x - track.x - half) / room;
    SetValue(minimum_ + (maximum_ - minimum_) * std::clamp(part, 0.0f, 1.0f));
}

// The reverse of Follow(): 0.625 on that track puts the knob's middle 120 from the left edge, at
// 20. An empty range counts as 0.
void Slider::Show() {
    const float part = maximum_ > minimum_ ? (value_ - minimum_) / (maximum_ - minimum_) : 0;
    const Rect track = Host().Rectangle();
    if (knob_) {
        const float half = knob_->Size().x / 2, room = track.width - half * 2;
        const float middle = half + room * part;
        knob_->SetLocalPosition({track.x + middle, knob_->LocalPosition().y});
        if (fill_) StretchFill(middle);
    } else if (fill_) {
        StretchFill(track.width * part);
    }
}

// The fill begins where the template has it. Without a knob, it ends equally far from the right edge.
void Slider::StretchFill(float end) {
    const float left = fill_->OffsetMin().x;  // its anchors are on the left
    // With a fill that begins at 4 on a track of 200 and no knob, the full value ends it at 196.
    // The max keeps its width from becoming negative near 0.
    fill_->SetOffsets({left, fill_->OffsetMin().y}, {std::max(left, end - (knob_ ? 0 : left)), fill_->OffsetMax().y});
}

// --- For templates

template <Control::State state>
void DescribeSprite(Class<Control>& c, const char* name) {
    // The state is a template argument because these lambdas become plain function pointers and so
    // cannot capture it.
    c.property(name, +[](const Control& control) { return control.SpriteOf(state); },
               +[](Control& control, const std::string& sprite) { control.SetSpriteOf(state, sprite); });
}

void Control::Describe() {
    Class<Control> c("Game.Control");
    c.bases<Component>();
    c.property("Interactable", &Control::IsInteractable, &Control::SetInteractable);
    DescribeSprite<State::Highlighted>(c, "HighlightedSpriteName");
    DescribeSprite<State::Pressed>(c, "PressedSpriteName");
    DescribeSprite<State::Disabled>(c, "DisabledSpriteName");
    c.field("soundClick", &Control::soundClick_);
    c.parts<&Control::interactable_, &Control::highlightedSprite_, &Control::pressedSprite_,
            &Control::disabledSprite_>();
}

void Button::Describe() {
    Class<Button> c("Game.Button");
    c.bases<Control>();
    c.field("label", &Button::label_).optional().hidden();
    c.field("pressedScale", &Button::pressedScale_).hidden();
    c.field("target", &Button::target_).optional().hidden();
    c.field("OnClick", &Button::OnClick);
    c.method("Click", &Button::Click);
}

void Toggle::Describe() {
    Class<Toggle> c("Game.Toggle");
    c.bases<Control>();
    c.field("OnChanged", &Toggle::OnChanged);
    // The property goes through SetOn() and raises OnChanged, whereas the field below is the bare
    // member that OnCreated() shows.
    c.property("IsOn", &Toggle::IsOn, &Toggle::SetOn);
    c.field("on", &Toggle::on_).hidden();
    c.field("shown", &Toggle::shown_).optional().hidden();
    c.field("knob", &Toggle::knob_).optional().hidden();
}

void Slider::Describe() {
    Class<Slider> c("Game.Slider");
    c.bases<Control>();
    c.field("OnChanged", &Slider::OnChanged);
    c.property("Value", &Slider::Value, &Slider::SetValue);
    c.property("Maximum", &Slider::Maximum, &Slider::SetMaximum);
    c.parts<&Slider::value_, &Slider::minimum_, &Slider::maximum_>();
    c.field("fill", &Slider::fill_).optional().hidden();
    c.field("knob", &Slider::knob_).optional().hidden();
}

}  // namespace pond
