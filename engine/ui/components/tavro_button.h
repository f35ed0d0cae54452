// Buttons with more events than a click, and a different look for each state.
#pragma once
#include <optional>
#include <string>

#include "platform/base/animations.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod::UI {

class TavroButton : public Button {
  public:
    // Raised even if the button is disabled.
    Event<> onPointerDownEvent, onPointerUpEvent, onPointerClickEvent;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(PointerEvent& event) override;
    static void Describe();

  protected:
    void ShowState(State state) override;

  private:
    Image& Highlight();
    void FadeHighlight(State state);

    Ref<Object> shiftedTransform_;  // moved while the button is pressed
    Vector2 shiftAmount_;
    std::optional<Vector2> shiftedTo_;  // its position while it is shifted

    // Fades the highlighted picture in over the normal one within `transitionTime_` seconds, instead of replacing it.
    bool haButtonBehavior_ = false;
    float transitionTime_ = 0.2f;
    Ref<Image> highlight_;
    State before_ = State::Normal;
    Animations animations_{*this};
};

class TavroTextButton : public TavroButton {
  public:
    std::string GetText() const { return Label() ? Label()->GetText() : ""; }
    void SetText(const std::string& text);  // logs an error without a label
    Color TextColor(State state) const;     // white without a label
    void SetTextColor(State state, Color color);
    static void Describe();

  protected:
    void ShowState(State state) override;
    bool HasColorForEachState() const { return useDifferentTextColorsForStates_; }

  private:
    void ShowColor(State state);

    bool useDifferentTextColorsForStates_ = false;
    std::optional<Color> baseColor_;
    Color highlightedColor_, pressedColor_, disabledColor_;
    std::optional<Color> baseOutline_;
    Color disabledOutline_{0, 0, 0, 0};  // for letters with an outline; transparent: unchanged
};

// Added to a button: clicks repeatedly while the button is held.
class ButtonAutoClick final : public Component, public UpdateHandler {
  public:
    static void Describe();

  protected:
    void OnUpdate() override;

  private:
    float activateTime_ = 0.25f, autoClickPeriod_ = 0.1f;  // seconds
    float timer_ = 0;
    bool isHeld_ = false;
};

// Adds a sound to an object: for a button's click, for a toggle's change, or for touching anything else.
class EventSound final : public Component, public PointerPressHandler {
  public:
    void PlaySoundClick() const;
    void BindEvent() { isBound_ = true; }
    void UnBindEvent() { isBound_ = false; }  // silences a button or toggle until the object is enabled again
    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent&) override {}
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override { BindEvent(); }

  private:
    void OnEvent() const {
        if (isBound_) PlaySoundClick();
    }

    std::string soundClick_;
    bool isBound_ = false;
};

}  // namespace DeduzUrazod::UI
