#include "game/hud/layout_groups.h"

#include "platform/types/describe.h"

namespace Game::UI {

float AspectRatioVerticalLayoutGroup::SizeOf(const Object& item, Axis axis) const {
    const float width = Column::SizeOf(item, Axis::Horizontal), height = Column::SizeOf(item, Axis::Vertical);
    const float room = Host().Size().x - Padding().Along(Axis::Horizontal);
    const float scale = width > room && room > 0 ? room / width : 1;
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

void ProgressHorizontalLayoutGroup::PlaceItems(Axis axis, const std::vector<Object*>& items, float room) {
    if (axis == Axis::Vertical) return Row::PlaceItems(axis, items, room);
    const auto weightOf = [this](size_t i) { return i < weights_.size() ? static_cast<float>(weights_[i]) : 1.0f; };
    float left = room - Gap() * std::max(0, static_cast<int>(items.size()) - 1), all = 0, at = 0;
    for (size_t i = 0; i < items.size(); ++i) {
        left -= SizeOf(*items[i], axis);
        all += weightOf(i);
    }
    for (size_t i = 0; i < items.size(); ++i) {
        Object& item = *items[IsReversed() ? items.size() - 1 - i : i];
        const float size = SizeOf(item, axis) + (all > 0 ? std::max(0.0f, left) * weightOf(i) / all : 0);
        Place(item, axis, at, size);
        at += size + Gap();
    }
}

void ProgressHorizontalLayoutGroup::Describe() {
    Class<ProgressHorizontalLayoutGroup> c("Game.UI.ProgressHorizontalLayoutGroup");
    c.bases<Row>();
    c.method("SetWeights", &ProgressHorizontalLayoutGroup::SetWeights);
}

}  // namespace Game::UI
