/*
 * Extends a button with pointer events, a fading highlight, a part that shifts while pressed, text
 * colours for each state, repeated clicks and sounds. Most of the look goes through ShowState: the
 * text button calls the version of TavroButton first and then adjusts its label. That version
 * handles the highlight, lets the base class show the state, and finally shifts the part.
 * Auto-click and sound are separate components that look up the button on their own object.
 */
#include "engine/ui/components/tavro_button.h"

#include "platform/audio/audio.h"
#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"
#include "platform/ui/layout.h"

namespace DeduzUrazod::UI {

void TavroButton::OnPointerDown(PointerEvent& event) {
    Button::OnPointerDown(event);
    onPointerDownEvent.Raise();
}

void TavroButton::OnPointerUp(PointerEvent& event) {
    Button::OnPointerUp(event);
    onPointerUpEvent.Raise();
}

void TavroButton::OnPointerClick(PointerEvent& event) {
    // Raised before the base class handles the click, the other way round than for pressing and
    // releasing, so these handlers run first.
    onPointerClickEvent.Raise();
    Button::OnPointerClick(event);
}

// Makes the overlay on first use and returns the same one afterwards. Scripts that read
// HelperTavroImage can also be the first to create it.
Image& TavroButton::Highlight() {
    if (highlight_) return *highlight_;
    Object& object = Object::Make("_buttonHighlightHelper", &Host());
    // Puts it before the button's other children, such as a label.
    object.SetIndex(0);
    object.Add<LayoutItem>().SetFree(true);  // most buttons are rows, which would make room for it
    highlight_ = &object.Add<Image>();
    // Starts transparent, since the first fade begins at the current alpha.
    highlight_->SetAlpha(0);
    return *highlight_;
}

// The highlight changes at once when the button is pressed or released, and fades when a pointer enters or leaves.
void TavroButton::FadeHighlight(State state) {
    const State before = std::exchange(before_, state);
    Highlight().SetSprite(SpriteOf(State::Highlighted));
    highlight_->SetNativeSize();
    // The earlier state matters too: going from Pressed to Highlighted is a release, and must be
    // immediate as well.
    const bool isAtOnce = state == State::Pressed || before == State::Pressed;
    // Starting from the current alpha avoids a jump when a fade is interrupted: if the pointer
    // leaves at 0.6, it fades from 0.6 to 0.
    const float from = highlight_->GetColor().a, to = state == State::Highlighted ? 1.0f : 0.0f;
    // Otherwise an unfinished fade would go on writing the same alpha.
    animations_.CancelAll();
    animations_.Register({.seconds = isAtOnce ? 0 : transitionTime_,
                          .target = highlight_.Get(),
                          .step = [this, from, to](float part) { highlight_->SetAlpha(from + (to - from) * part); }});
}

void TavroButton::ShowState(State state) {
    if (haButtonBehavior_) FadeHighlight(state);
    // The overlay already shows the highlighted picture, so the base class keeps the normal one
    // beneath it.
    Button::ShowState(haButtonBehavior_ && state == State::Highlighted ? State::Normal : state);
    const bool isPressed = state == State::Pressed;
    // Nothing to do if the part is already where the state wants it. This also keeps a repeated
    // Pressed from shifting it twice.
    if (!shiftedTransform_ || shiftedTo_.has_value() == isPressed) return;
    const Vector2 at = shiftedTransform_->AnchoredPosition();
    if (isPressed) {
        // The target is remembered to recognise it on release: from (10, 20) with a shift of (0,
        // -4) the part goes to (10, 16), and only if it is still there does it return to (10, 20).
        shiftedTo_ = at + shiftAmount_;
        shiftedTransform_->SetAnchoredPosition(*shiftedTo_);
    } else if (std::exchange(shiftedTo_, {}) == at) {  // otherwise, a new layout has already moved it back
        shiftedTransform_->SetAnchoredPosition(at - shiftAmount_);
    }
}

void TavroButton::Describe() {
    Class<TavroButton> c("DeduzUrazod.UI.TavroButton");
    c.bases<Button>();
    for (const char* name : {"TavroImage", "TargetImage"})
        c.property(name, +[](const TavroButton& button) { return button.Picture(); });
    c.property("HelperTavroImage", &TavroButton::Highlight);
    for (const char* name : {"SetDirty", "ApplySprite"})
        c.method(name, +[](TavroButton&) {});  // sprites are always applied at once
    c.field("onPointerDownEvent", &TavroButton::onPointerDownEvent);
    c.field("onPointerUpEvent", &TavroButton::onPointerUpEvent);
    c.field("onPointerClickEvent", &TavroButton::onPointerClickEvent);
    c.field("shiftedTransform", &TavroButton::shiftedTransform_).optional();
    c.field("shiftAmount", &TavroButton::shiftAmount_);
    c.field("haButtonBehavior", &TavroButton::haButtonBehavior_);
    c.field("transitionTime", &TavroButton::transitionTime_);
}

void TavroTextButton::SetText(const std::string& text) {
    if (Label()) return Label()->SetText(text);
    LogError(this, "TavroTextButton: There is no label for the text '{}'", text);
}

void TavroTextButton::ShowState(State state) {
    TavroButton::ShowState(state);
    if (!Label()) return;
    // Remembered once, before the disabled outline can replace it, so that the other states can
    // restore it.
    if (!baseOutline_) baseOutline_ = Label()->Outline();
    // Needs both outlines to be visible: letters without an outline of their own don't get one
    // when disabled.
    if (disabledOutline_.a > 0 && baseOutline_->a > 0)
        Label()->SetOutline(state == State::Disabled ? disabledOutline_ : *baseOutline_);
    if (useDifferentTextColorsForStates_) ShowColor(state);
}

void TavroTextButton::ShowColor(State state) {
    // Taken from the label before a state's colour replaces it, unless SetTextColor has already
    // supplied one.
    if (!baseColor_) baseColor_ = Label()->GetColor();
    // A selected button keeps the colour that its label had before.
    if (state != State::Selected) Label()->SetColor(TextColor(state));
}

Color TavroTextButton::TextColor(State state) const {
    switch (state) {
        case State::Highlighted: return highlightedColor_;
        case State::Pressed: return pressedColor_;
        case State::Disabled: return disabledColor_;
        // Normal and Selected share the base colour. Until it is stored, the label's present
        // colour stands in for it.
        default: return baseColor_ ? *baseColor_ : Label() ? Label()->GetColor() : Color{};
    }
}

// States without a field of their own write the base colour. Once set here, it is no longer taken
// from the label.
void TavroTextButton::SetTextColor(State state, Color color) {
    (state == State::Highlighted ? highlightedColor_
     : state == State::Pressed   ? pressedColor_
     : state == State::Disabled  ? disabledColor_
                                 : baseColor_.emplace()) = color;
    // Colours for other states are only stored, and appear when the button enters that state.
    if (Label() && state == GetState()) Label()->SetColor(color);
}

namespace {

using State = Control::State;
// The state is a template parameter because the lambdas become plain function pointers, which
// can't capture a variable.
template <State state>
void DescribeColor(Class<TavroTextButton>& c, const char* name) {
    c.property(name, +[](const TavroTextButton& button) { return button.TextColor(state); },
               +[](TavroTextButton& button, Color color) { button.SetTextColor(state, color); });
}

}  // namespace

void TavroTextButton::Describe() {
    Class<TavroTextButton> c("DeduzUrazod.UI.TavroTextButton");
    c.bases<TavroButton>();
    c.property("Text", &TavroTextButton::GetText, &TavroTextButton::SetText);
    // Reads and sets what the label shows now; the colours stored for the states stay as they are.
    c.property("TextColor", +[](const TavroTextButton& b) { return b.Label() ? b.Label()->GetColor() : Color(); },
               +[](const TavroTextButton& b, Color color) {
        if (b.Label()) b.Label()->SetColor(color);
    });
    DescribeColor<State::Normal>(c, "BaseTextColor");
    DescribeColor<State::Highlighted>(c, "HighlightedTextColor");
    DescribeColor<State::Pressed>(c, "PressedTextColor");
    DescribeColor<State::Disabled>(c, "DisabledTextColor");
    c.field("useDifferentTextColorsForStates", &TavroTextButton::useDifferentTextColorsForStates_);
    c.parts<&TavroTextButton::disabledOutline_>();
    c.parts("highlightedTextColor", &TavroTextButton::highlightedColor_, "pressedTextColor",
            &TavroTextButton::pressedColor_, "disabledTextColor", &TavroTextButton::disabledColor_);
}

void ButtonAutoClick::OnUpdate() {
    auto& button = *Host().Get<Button>();
    if (button.GetState() != Control::State::Pressed) {
        // Letting go starts the longer first delay anew for the next press.
        isHeld_ = false;
        return;
    }
    // Only the first frame of a press sets the delay; the time of that same frame already counts
    // towards it.
    if (!std::exchange(isHeld_, true)) timer_ = activateTime_;
    timer_ -= ThisFrame().gameStep;
    if (timer_ > 0) return;
    // The time left over shortens the next wait: with a period of 0.1, a timer at -0.03 becomes
    // 0.07. At -0.25 it becomes 0.05, and the periods missed in between are dropped. The period
    // must be above zero.
    timer_ = autoClickPeriod_ + std::fmod(timer_, autoClickPeriod_);  // at most one click per frame, without drifting
    button.Click();
}

void ButtonAutoClick::Describe() {
    Class<ButtonAutoClick> c("DeduzUrazod.UI.ButtonAutoClick");
    c.bases<Component>();
    c.field("activateTime", &ButtonAutoClick::activateTime_);
    c.field("autoClickPeriod", &ButtonAutoClick::autoClickPeriod_);
}

void EventSound::OnCreated() {
    // Both go through OnEvent, so UnBindEvent can silence them. An object with a button and a
    // toggle reacts to both.
    if (auto* button = Host().Get<Button>()) button->OnClick.Add(*this, [this] { OnEvent(); });
    if (auto* toggle = Host().Get<Toggle>()) toggle->OnChanged.Add(*this, [this](bool) { OnEvent(); });
}

void EventSound::OnPointerDown(PointerEvent&) {
    // Buttons and toggles have their own events, so a touch must not play the sound a second time.
    // For other objects, this ignores UnBindEvent.
    if (!Host().Get<Button>() && !Host().Get<Toggle>()) PlaySoundClick();
}

void EventSound::PlaySoundClick() const {
    // An inactive object or an empty sound name plays nothing, also when a script calls this
    // directly.
    if (IsActive() && !soundClick_.empty()) audio::Play(soundClick_);
}

void EventSound::Describe() {
    Class<EventSound> c("DeduzUrazod.UI.EventSound");
    c.bases<Component>();
    c.field("soundClick", &EventSound::soundClick_);
    c.method("PlaySoundClick", &EventSound::PlaySoundClick);
    c.method("BindEvent", &EventSound::BindEvent);
    c.method("UnBindEvent", &EventSound::UnBindEvent);
}

}  // namespace DeduzUrazod::UI
