// Added to a text: places its letters along a curve, as on a badge or a ribbon.
#pragma once
#include <vector>

#include "platform/effects/key_frames.h"
#include "platform/ui/text.h"

namespace DeduzUrazod::UI {

class WarpText final : public Component, public MeshModifier {
  public:
    enum class XScalingType { RectTransform, TextBounds };
    void Modify(gfx::Mesh& mesh) override;
    static void Describe();

  protected:
    void OnEnabled() override { Redo(); }
    void OnDisabled() override { Redo(); }

  private:
    void Redo() const {
        if (auto* text = Host().Get<Text>()) text->Changed();
    }
    float HeightAt(float part) const { return ValueAt(vertexCurve_, part, 0) * yCurveScaling_; }

    // The curve's height over the width of the object or the text, from 0 to 1.
    std::vector<KeyFrame> vertexCurve_{{0, 0}, {0.5f, 0.25f, Ease::InOutSine}, {1, 0, Ease::InOutSine}};
    XScalingType xCurveScaling_ = XScalingType::RectTransform;
    float yCurveScaling_ = 100;
};

}  // namespace DeduzUrazod::UI
