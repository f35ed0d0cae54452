// Small UI components: mirrored pictures, progress in several bars, pages that ignore touches, distance from the notch.
#pragma once
#include <algorithm>
#include <vector>

#include "platform/ui/canvas.h"
#include "platform/ui/controls.h"

namespace DeduzUrazod::UI {

enum class FlipTypeEnum { None, Horizontal, Vertical, HorizontalVertical };

// Added to a picture or text: mirrors it about its centre, without its children.
class FlipImage final : public Component, public MeshModifier {
  public:
    FlipTypeEnum FlipType() const { return flipType_; }
    void SetFlipType(FlipTypeEnum type);
    bool FlipsX() const {
        return flipType_ == FlipTypeEnum::Horizontal || flipType_ == FlipTypeEnum::HorizontalVertical;
    }
    bool FlipsY() const { return flipType_ == FlipTypeEnum::Vertical || flipType_ == FlipTypeEnum::HorizontalVertical; }
    void Modify(gfx::Mesh& mesh) override;
    static void Describe();

  private:
    FlipTypeEnum flipType_ = FlipTypeEnum::Horizontal;
};

// Shows progress in several steps, each with a bar of its own. The bars fill one after the other.
class PiecesProgress final : public Component {
  public:
    int Count() const { return count_; }
    int MaximumCount() const { return static_cast<int>(pieces_.size()); }
    void SetCount(int pieces);  // hides the remaining bars
    float NormalizedValue() const { return value_; }
    void SetNormalizedValue(float value);
    float AbsoluteValue() const { return value_ * static_cast<float>(count_); }  // in steps
    void SetAbsoluteValue(float steps) { SetNormalizedValue(steps / static_cast<float>(std::max(count_, 1))); }
    static void Describe();

  private:
    std::vector<Ref<Slider>> pieces_;
    int count_ = 0;
    float value_ = 0;
};

// Lets touches pass through everything below its group, as if it weren't there.
class UiInputEventsBlocker final : public Component {
  public:
    bool EventsEnabled() const { return rootCanvasGroup_->TakesPointer(); }
    void SetEventsEnabled(bool enabled) { rootCanvasGroup_->SetTakesPointer(enabled); }
    static void Describe();

  private:
    Ref<Group> rootCanvasGroup_;
};

// Moves an object at an edge of the screen inwards by the notch or system bar there. Between two edges, it shrinks.
class OffTheEdge final : public Component {
  public:
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    void MoveIn();

    Vector2 min_, max_;  // current offsets of its corners
};

}  // namespace DeduzUrazod::UI
