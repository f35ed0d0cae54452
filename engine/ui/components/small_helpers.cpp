/*
 * Implements four independent helpers that share no state: one mirrors the vertices of a graphic,
 * one spreads a single progress value over several bars, one exposes a group's reaction to touches
 * to scripts, and one shifts an object's offsets by the unsafe margins of the screen. The last
 * follows changes of the safe area by itself; the others act when their setters or the graphic
 * call them.
 */
#include "engine/ui/components/small_helpers.h"

#include "engine/core/app_global.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

void FlipImage::SetFlipType(FlipTypeEnum type) {
    flipType_ = type;
    // The vertices are mirrored in Modify, so the graphic must learn that its mesh is out of date.
    // Without a graphic, the type is just stored.
    if (auto* graphic = Host().Get<Graphic>()) graphic->Changed();
}

void FlipImage::Modify(gfx::Mesh& mesh) {
    const Rect area = Host().Rectangle();
    for (auto& vertex : mesh.vertices) {
        // Reflects about the middle of the rectangle: with edges at 10 and 110, a vertex at 30
        // moves to 10 + 110 - 30 = 90.
        if (FlipsX()) vertex.x = area.x + area.XMax() - vertex.x;
        if (FlipsY()) vertex.y = area.y + area.YMax() - vertex.y;
    }
}

void FlipImage::Describe() {
    Enumeration<FlipTypeEnum> type("DeduzUrazod.UI.FlipTypeEnum");
    type.value("None", FlipTypeEnum::None);
    type.value("Horizontal", FlipTypeEnum::Horizontal);
    type.value("Vertical", FlipTypeEnum::Vertical);
    type.value("HorizontalVertical", FlipTypeEnum::HorizontalVertical);
    Class<FlipImage> c("DeduzUrazod.UI.FlipImage");
    c.bases<Component>();
    c.property("FlipType", &FlipImage::FlipType, &FlipImage::SetFlipType);
    c.field("flipType", &FlipImage::flipType_).hidden();
}

void PiecesProgress::SetCount(int pieces) {
    // A rejected count leaves the bars and the old count unchanged. Without any bars, each count
    // is rejected.
    if (pieces < 1 || pieces > MaximumCount()) {
        return LogError(this, "PiecesProgress: Argument 'objCount' out range! ({})", pieces);
    }
    count_ = pieces;
    for (int i = 0; i < MaximumCount(); i++) pieces_[static_cast<size_t>(i)]->Host().SetActive(i < count_);
    // The fraction is kept and spread over the new number of bars: at 0.5, two bars show one full,
    // and four bars show two full. AbsoluteValue changes accordingly.
    SetNormalizedValue(value_);
}

void PiecesProgress::SetNormalizedValue(float value) {
    value_ = std::clamp(value, 0.0f, 1.0f);
    const float steps = value_ * static_cast<float>(count_);
    for (int i = 0; i < count_; i++) {
        // Each bar shows what remains after those before it: 0.625 of 4 bars is 2.5 steps, which
        // gives 1, 1, 0.5 and 0.
        pieces_[static_cast<size_t>(i)]->SetValue(std::clamp(steps - static_cast<float>(i), 0.0f, 1.0f));
    }
}

void PiecesProgress::Describe() {
    Class<PiecesProgress> c("DeduzUrazod.UI.PiecesProgress");
    c.bases<Component>();
    c.property("ObjCount", &PiecesProgress::Count);
    c.property("MaxObjCount", &PiecesProgress::MaximumCount);
    c.method("SetObjCount", &PiecesProgress::SetCount);
    c.property("NormalizedValue", &PiecesProgress::NormalizedValue, &PiecesProgress::SetNormalizedValue);
    c.property("AbsoluteValue", &PiecesProgress::AbsoluteValue, &PiecesProgress::SetAbsoluteValue);
    c.field("pieces", &PiecesProgress::pieces_).hidden();
}

void UiInputEventsBlocker::Describe() {
    Class<UiInputEventsBlocker> c("DeduzUrazod.UI.UiInputEventsBlocker");
    c.bases<Component>();
    c.property("EventsEnabled", &UiInputEventsBlocker::EventsEnabled, &UiInputEventsBlocker::SetEventsEnabled);
    c.field("rootCanvasGroup", &UiInputEventsBlocker::rootCanvasGroup_).hidden();
}

void OffTheEdge::OnCreated() {
    MoveIn();
    AppGlobal::OnSafeAreaChanged().Add(*this, &OffTheEdge::MoveIn);
}

void OffTheEdge::MoveIn() {
    // The safe area is in fractions of the screen. Without one, the whole screen is used and both
    // margins become zero.
    const Rect safe = AppGlobal::SafeArea().value_or(Rect{0, 0, 1, 1});
    const Vector2 canvas = TheScreen().CanvasSize();
    // The margins in canvas units: on a canvas 1000 high, a safe area from 0.05 to 0.9 gives 50 at
    // the low edge and 100 at the high edge.
    const Vector2 low = Vector2(safe.x, safe.y) * canvas,
                  high = (Vector2(1, 1) - Vector2(safe.XMax(), safe.YMax())) * canvas;
    const auto inwards = [&](Vector2 anchor) {
        // Only anchors exactly at an edge are moved, up from 0 and down from 1; an anchor in
        // between stays.
        const auto along = [](float at, float low, float high) { return at == 0 ? low : at == 1 ? -high : 0; };
        return Vector2(along(anchor.x, low.x, high.x), along(anchor.y, low.y, high.y));
    };
    const Placement& placement = Host().GetPlacement();
    const Vector2 min = inwards(placement.anchorMin), max = inwards(placement.anchorMax);
    // Takes back the previous shift while adding the new one, so repeated calls don't add up and
    // offsets set by others survive. If the margin falls from 50 to 30, the corner moves by -20.
    // With anchors at 0 and 1 and margins of 50 and 100, the object shrinks by 150.
    Host().SetOffsets(Host().OffsetMin() + min - std::exchange(min_, min),
                      Host().OffsetMax() + max - std::exchange(max_, max));
}

void OffTheEdge::Describe() {
    Class<OffTheEdge> c("DeduzUrazod.UI.OffTheEdge");
    c.bases<Component>();
}

}  // namespace DeduzUrazod::UI
