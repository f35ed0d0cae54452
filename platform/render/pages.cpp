#include "platform/render/pages.h"

namespace gfx {

// Places lie at multiples of this, so that neighbours don't shine through when a picture is drawn at a quarter.
constexpr int grid = 4;
constexpr int edge = 2;

static int WithEdges(int length) { return (length + 2 * edge + grid - 1) / grid * grid; }

Pages::Place Pages::Add(const Pixels& pixels) {
    const Place whole = Find(WithEdges(pixels.width), WithEdges(pixels.height));
    Pixels copy(whole.width, whole.height);
    for (int y = 0; y < copy.height; ++y) {
        for (int x = 0; x < copy.width; ++x) {
            copy.At(x, y) =
                pixels.At(std::clamp(x - edge, 0, pixels.width - 1), std::clamp(y - edge, 0, pixels.height - 1));
        }
    }
    texture_->Upload(whole.layer, whole.x, whole.y, copy);
    return {whole.layer, whole.x + edge, whole.y + edge, pixels.width, pixels.height};
}

void Pages::Free(const Place& place) {
    free_.push_back({place.layer, place.x - edge, place.y - edge, WithEdges(place.width), WithEdges(place.height)});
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
