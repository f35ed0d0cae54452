/*
 * Packs pictures into the layers of a texture. A layer is filled with rows one below the other,
 * and a row from left to right. Reserve() looks for a freed place first, then for room in the
 * rows, and a layer is added when neither is found; Write() then fills the place in one or more
 * parts. The places handed out are without their edge, while the search and the free list count
 * with it.
 */
#include "platform/render/pages.h"

namespace gfx {

// Places lie at multiples of this, so that neighbours don't shine through when a picture is drawn at a quarter.
constexpr int grid = 4;
constexpr int edge = 2;

// Adds the edge on both sides and rounds up to the grid: 10 becomes 14, then 16.
static int WithEdges(int length) { return (length + 2 * edge + grid - 1) / grid * grid; }

Pages::Place Pages::Add(const Pixels& pixels) {
    const Place place = Reserve(pixels.width, pixels.height);
    Write(place, pixels, 0, RowsOf(pixels.height));
    return place;
}

Pages::Place Pages::Reserve(int width, int height) {
    const Place whole = Find(WithEdges(width), WithEdges(height));
    return {whole.layer, whole.x + edge, whole.y + edge, width, height};
}

int Pages::RowsOf(int height) { return WithEdges(height); }

void Pages::Write(const Place& place, const Pixels& pixels, int from, int to) {
    Pixels rows(WithEdges(pixels.width), to - from);
    for (int y = 0; y < rows.height; ++y) {
        // With a height of 10 there are 16 rows: the first three show the picture's row 0, the
        // last five its row 9.
        const int row = std::clamp(from + y - edge, 0, pixels.height - 1);
        for (int x = 0; x < rows.width; ++x) rows.At(x, y) = pixels.At(std::clamp(x - edge, 0, pixels.width - 1), row);
    }
    texture_->Upload(place.layer, place.x - edge, place.y - edge + from, rows);
}

void Pages::Free(const Place& place) {
    free_.push_back({place.layer, place.x - edge, place.y - edge, WithEdges(place.width), WithEdges(place.height)});
    Layer& layer = layers_[static_cast<size_t>(place.layer)];
    if (--layer.places > 0) return;
    layer = {};  // empty: there are other rows now
    std::erase_if(free_, [&](const Place& free) { return free.layer == place.layer; });
}

Pages::Place Pages::Find(int width, int height) {
    std::optional<Place> place = FindRoom(width, height);
    // makeRoom may call Free(), so the search is repeated before a layer is added.
    if (!place && makeRoom && !texture_->HasRoomFor(static_cast<int>(layers_.size()) + 1)) {
        makeRoom();
        place = FindRoom(width, height);
    }
    if (!place) {
        texture_->AddLayer();
        layers_.emplace_back();
        place = FindRoom(width, height);
    }
    ++layers_[static_cast<size_t>(place->layer)].places;
    return *place;
}

std::optional<Pages::Place> Pages::FindRoom(int width, int height) {
    auto fits = [&](const Place& place) {
        // A freed place may have up to a quarter more area: for 20 x 20, one of 20 x 24 is taken,
        // one of 24 x 24 is not.
        return place.width >= width && place.height >= height && place.width * place.height <= width * height * 5 / 4;
    };
    if (auto found = std::ranges::find_if(free_, fits); found != free_.end()) {
        const Place place = *found;
        free_.erase(found);
        return place;
    }
    for (size_t i = 0; i < layers_.size(); ++i) {
        if (auto place = FindIn(layers_[i], width, height)) {
            place->layer = static_cast<int>(i);
            return place;
        }
    }
    return {};
}

std::optional<Pages::Place> Pages::FindIn(Layer& layer, int width, int height) {
    for (Row& row : layer.rows) {
        // A row may be up to a quarter taller than needed: a height of 40 goes into rows of 40 to
        // 50.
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
