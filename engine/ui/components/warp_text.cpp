/*
 * Bends a laid-out text by moving the vertices of its mesh. A letter is raised by the curve's
 * height at its middle and turned to the curve's slope there, so it keeps its shape. Modify()
 * reads the letter positions from the Text on the same object and changes only the mesh.
 */
#include "engine/ui/components/warp_text.h"

#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

void WarpText::Modify(gfx::Mesh& mesh) {
    auto* text = Host().Get<Text>();
    if (!text || text->Letters().empty()) return;
    float from = Host().Rectangle().x, width = Host().Rectangle().width;
    if (xCurveScaling_ == XScalingType::TextBounds) {
        const auto& letters = text->Letters();
        from = std::ranges::min(letters, {}, [](const auto& letter) { return letter.rect.x; }).rect.x;
        width = std::ranges::max(letters, {}, [](const auto& letter) { return letter.rect.XMax(); }).rect.XMax() - from;
    }
    // A positive width keeps the division below valid and gives `ahead` a length above zero.
    if (width <= 0) return;
    for (const lettering::Letter& letter : text->Letters()) {
        const Vector2 foot{letter.rect.Center().x, letter.rect.y};
        constexpr float step = 0.01f;
        const float part = (foot.x - from) / width, height = HeightAt(part);
        // With a width of 200 the step is 2 units, so a rise of 2 over it turns the letter by 45
        // degrees.
        const Vector2 ahead{step * width, HeightAt(part + step) - height}, direction = ahead / ahead.Length();
        for (const int quad : letter.quads) {
            if (quad < 0) continue;
            for (gfx::Vertex& corner : std::span(mesh.vertices).subspan(static_cast<size_t>(quad) * 4, 4)) {
                const Vector2 offset = Vector2(corner.x, corner.y) - foot;
                corner.x = foot.x + offset.x * direction.x - offset.y * direction.y;
                corner.y = foot.y + offset.x * direction.y + offset.y * direction.x + height;
            }
        }
    }
}

void WarpText::Describe() {
    Enumeration<XScalingType> scaling("DeduzUrazod.UI.XScalingType");
    scaling.value("RectTransform", XScalingType::RectTransform);
    scaling.value("TextBounds", XScalingType::TextBounds);
    Class<WarpText> c("DeduzUrazod.UI.TMP_WarpText");
    c.bases<Component>();
    c.parts<&WarpText::vertexCurve_, &WarpText::xCurveScaling_, &WarpText::yCurveScaling_>();
}

}  // namespace DeduzUrazod::UI
