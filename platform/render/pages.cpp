#include "platform/render/pages.h"

namespace gfx {

// So that neighbours don't shine through when a picture is drawn at a quarter of its size.
constexpr int gap = 4;

static int WithGap(int length) { return (length + 2 * gap - 1) / gap * gap; }

Pages::Place Pages::Add(const Pixels& pixels) {
    Place place = Find(std::min(WithGap(pixels.width), Side), std::min(WithGap(pixels.height), Side));
    Pixels whole(place.width, place.height);  // also clears what stood there before
    for (int y = 0; y < pixels.height; ++y)
        std::copy_n(&pixels.data[static_cast<size_t>(y) * pixels.width], pixels.width, &whole.At(0, y));
    texture_->Upload(place.layer, place.x, place.y, whole);
    return place;
}

Pages::Place Pages::Find(int width, int height) {
    auto fits = [&](const Place& place) {
        return place.width >= width && place.height >= height && place.width * place.height <= width * height * 5 / 4;
    };
    if (auto found = std::ranges::find_if(free_, fits); found != free_.end()) {
        Place place = *found;
        free_.erase(found);
        return place;
    }
    for (size_t i = 0;; ++i) {
        if (i == layers_.size()) {
            texture_->AddLayer();
            layers_.emplace_back();
        }
        if (auto place = FindIn(layers_[i], width, height)) {
            place->layer = static_cast<int>(i);
            return *place;
        }
    }
}

std::optional<Pages::Place> Pages::FindIn(Layer& layer, int width, int height) {
    for (Row& row : layer.rows) {
        if (height > row.height || row.height > height + height / 4 || row.used + width > Side) continue;
        row.used += width;
        return Place{0, row.used - width, row.y, width, height};
    }
    if (layer.used + height > Side || width > Side) return {};
    layer.rows.push_back({layer.used, height, width});
    layer.used += height;
    return Place{0, 0, layer.used - height, width, height};
}

}  // namespace gfx
