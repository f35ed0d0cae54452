// Controls: buttons, toggles, sliders.
#pragma once
#include <string>

#include "platform/base/event.h"
#include "platform/ui/image.h"
#include "platform/ui/pointers.h"
#include "platform/ui/text.h"

namespace pond {

// The base of everything that can be pressed. It tracks the state, plays a sound when pressed, and shows a sprite for
// each state that has one. Derived classes can override ShowState.
class Control : public Visual, public PointerEnterHandler, public PointerPressHandler, public HoldsPointer {
  public:
    enum class State { Normal, Highlighted, Pressed, Selected, Disabled };

    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable);
    bool IsUsableNow() const;  // also depends on the groups above
    State GetState() const { return state_; }
    Image* Picture() const { return Host().Get<Image>(); }
    // The sprite that replaces its own while it is highlighted, pressed or disabled; empty if none does.
    const std::string& SpriteOf(State state) const;
    void SetSpriteOf(State state, std::string sprite);  // "group:name", or a name in the group of its picture

    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    bool HoldsPointerNow() const override { return IsUsableNow(); }
    void OnGroupChanged() override { UpdateState(); }
    static void Describe();

  protected:
    virtual void ShowState(State state);
    void OnEnabled() override { UpdateState(); }
    void OnDisabled() override;
    void UpdateState();

  private:
    State state_ = State::Normal;
    std::string soundClick_;
    std::string highlightedSprite_, pressedSprite_, disabledSprite_;  // empty: its own sprite
    std::string ownSprite_, shownSprite_;                             // set while one of these replaces it
    bool interactable_ = true;
    bool isInside_ = false, isDown_ = false;
};

// Shrinks a little while it is pressed, or only a part of it does. The second tap of a double tap only counts if the
// button still shows the same texts, so it never buys or sells what the first tap brought under the finger.
class Button : public Control, public PointerClickHandler, public UpdateHandler {
  public:
    Event<> OnClick;
    Text* Label() const { return label_.Get(); }
    void Click();  // as if the player had tapped it
    // Call this after a press that sold something or opened a screen: the second tap of a double tap is then ignored,
    // even if the button still shows the same texts.
    void IgnoreSecondTap();
    // Counts every tap of a double tap, whatever the button shows by then: for things that are taken one by one.
    void TakeEveryTap() { takesEveryTap_ = true; }
    void OnPointerClick(PointerEvent& event) override;
    void HitTest(PointerSearch& search) const override;
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

  private:
    void Shrink(float part);

    Ref<Text> label_;
    Ref<Object> target_;          // what shrinks, by default the button itself
    float pressedScale_ = 0.96f;  // scale while pressed; 1 disables the effect
    float shrunk_ = 0;            // 1 while it is pressed
    bool isShrinking_ = false;    // a quick tap also shrinks it completely
    bool takesEveryTap_ = false;
};

class Toggle : public Control, public PointerClickHandler {
  public:
    Event<bool> OnChanged;
    bool IsOn() const { return on_; }
    void SetOn(bool on);
    void SetOnQuietly(bool on);  // without raising OnChanged
    void OnPointerClick(PointerEvent& event) override;
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    bool on_ = false;
    Ref<Object> shown_;  // only visible while it is on
    Ref<Object> knob_;   // moves between left and right
};

class Slider : public Control, public DragHandler {
  public:
    Event<float> OnChanged;
    float Value() const { return value_; }
    void SetValue(float value);
    float Maximum() const { return maximum_; }
    void SetMaximum(float maximum);
    void OnPointerDown(PointerEvent& event) override;
    void OnDragBegin(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent&) override {}
    static void Describe();

  protected:
    void OnCreated() override;
    void OnSizeChanged() override;

  private:
    void Follow(const PointerEvent& event);
    void Show();
    void StretchFill(float end);

    float value_ = 0, minimum_ = 0, maximum_ = 1;
    Ref<Object> fill_, knob_;
};

}  // namespace pond
