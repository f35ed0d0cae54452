#include "engine/ui/components/tavro_button.h"

#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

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
    onPointerClickEvent.Raise();
    Button::OnPointerClick(event);
}

void TavroButton::ShowState(State state) {
    Button::ShowState(state);
    const bool isPressed = state == State::Pressed;
    if (!shiftedTransform_ || std::exchange(isShifted_, isPressed) == isPressed) return;
    const Vector2 by = isPressed ? shiftAmount_ : shiftAmount_ * -1;
    shiftedTransform_->SetLocalPosition(shiftedTransform_->LocalPosition() + by);
}

void TavroButton::Describe() {
    Class<TavroButton> c("DeduzUrazod.UI.TavroButton");
    c.bases<Button>();
    c.field("onPointerDownEvent", &TavroButton::onPointerDownEvent);
    c.field("onPointerUpEvent", &TavroButton::onPointerUpEvent);
    c.field("onPointerClickEvent", &TavroButton::onPointerClickEvent);
    c.field("shiftedTransform", &TavroButton::shiftedTransform_).optional().hidden();
    c.field("shiftAmount", &TavroButton::shiftAmount_).hidden();
}

void TavroTextButton::SetText(const std::string& text) {
    if (Label()) return Label()->SetText(text);
    LogError("A button without a label can't say '" + text + "'", this);
}

void TavroTextButton::ShowState(State state) {
    TavroButton::ShowState(state);
    if (!Label()) return;
    if (!baseOutline_) baseOutline_ = Label()->Outline();
    if (disabledOutline_.a > 0 && baseOutline_->a > 0)
        Label()->SetOutline(state == State::Disabled ? disabledOutline_ : *baseOutline_);
    if (!useDifferentTextColorsForStates_) return;
    if (!baseColor_) baseColor_ = Label()->GetColor();
    Label()->SetColor(state == State::Disabled  ? disabledColor_
                      : state == State::Pressed ? pressedColor_
                                                : *baseColor_);
}

void TavroTextButton::Describe() {
    Class<TavroTextButton> c("DeduzUrazod.UI.TavroTextButton");
    c.bases<TavroButton>();
    c.property("Text", &TavroTextButton::GetText, &TavroTextButton::SetText);
    c.parts("useDifferentTextColorsForStates", &TavroTextButton::useDifferentTextColorsForStates_, "pressedTextColor",
            &TavroTextButton::pressedColor_, "disabledTextColor", &TavroTextButton::disabledColor_, "disabledOutline",
            &TavroTextButton::disabledOutline_);
}

void ButtonAutoClick::OnUpdate() {
    auto& button = *Host().Get<Button>();
    if (button.GetState() != Control::State::Pressed) return void(isHeld_ = false);
    if (!std::exchange(isHeld_, true)) timer_ = activateTime_;
    timer_ -= ThisFrame().gameStep;
    if (timer_ > 0) return;
    timer_ = autoClickPeriod_ + std::fmod(timer_, autoClickPeriod_);  // one a frame at most, in step
    button.Click();
}

void ButtonAutoClick::Describe() {
    Class<ButtonAutoClick> c("DeduzUrazod.UI.ButtonAutoClick");
    c.bases<Component>();
    c.parts("activateTime", &ButtonAutoClick::activateTime_, "autoClickPeriod", &ButtonAutoClick::autoClickPeriod_);
}

}  // namespace DeduzUrazod::UI
