/*
 * Adapts the platform's column and row layouts by overriding one step of each. The column changes
 * the sizes it reports for its items, while the row places its items itself along the horizontal
 * axis and leaves the vertical one to its base.
 */
#include "game/hud/layout_groups.h"

#include "platform/types/describe.h"

namespace Game::UI {

// Both axes share one scale, so the proportions stay. With 200 available, an item of 400 by 300
// becomes 200 by 150. If the padding leaves no width, items keep their size.
float AspectRatioVerticalLayoutGroup::SizeOf(const Object& item, Axis axis) const {
    const float width = Column::SizeOf(item, Axis::Horizontal), height = Column::SizeOf(item, Axis::Vertical);
    const float available = Host().Size().x - Padding().Along(Axis::Horizontal);
    const float scale = width > available && available > 0 ? available / width : 1;
    return (axis == Axis::Horizontal ? width : height) * scale;
}

void AspectRatioVerticalLayoutGroup::Describe() {
    Class<AspectRatioVerticalLayoutGroup> c("Game.UI.AspectRatioVerticalLayoutGroup");
    c.bases<Column>();
}

void ProgressHorizontalLayoutGroup::SetWeights(std::vector<int> weights) {
    weights_ = std::move(weights);
    Changed();
}

void ProgressHorizontalLayoutGroup::PlaceItems(Axis axis, const std::vector<Object*>& items, float available) {
    if (axis == Axis::Vertical) return Row::PlaceItems(axis, items, available);
    // Items beyond the end of weights_ count as 1.
    const auto weightOf = [this](size_t i) { return i < weights_.size() ? static_cast<float>(weights_[i]) : 1.0f; };
    float remaining = available - Gap() * std::max(0, static_cast<int>(items.size()) - 1), total = 0, position = 0;
    for (size_t i = 0; i < items.size(); ++i) {
        remaining -= SizeOf(*items[i], axis);
        total += weightOf(i);
    }
    for (size_t i = 0; i < items.size(); ++i) {
        Object& item = *items[IsReversed() ? items.size() - 1 - i : i];
        // Of 300 with gaps of 10, three items of 20 leave 220. Weights 1, 2 and 1 add 55, 110 and
        // 55, giving widths of 75, 130 and 75. If nothing remains, items keep their own sizes.
        const float size = SizeOf(item, axis) + (total > 0 ? std::max(0.0f, remaining) * weightOf(i) / total : 0);
        Place(item, axis, position, size);
        position += size + Gap();
    }
}

void ProgressHorizontalLayoutGroup::Describe() {
    Class<ProgressHorizontalLayoutGroup> c("Game.UI.ProgressHorizontalLayoutGroup");
    c.bases<Row>();
    c.method("SetWeights", &ProgressHorizontalLayoutGroup::SetWeights);
}

}  // namespace Game::UI
