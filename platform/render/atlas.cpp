#include "platform/render/atlas.h"

namespace pond::gfx {

// Places are aligned to this, so that neighbours don't bleed into a picture that is drawn at a quarter of its size.
constexpr int grid = 4;
constexpr int edge = 2;

static int WithEdges(int length) { return (length + 2 * edge + grid - 1) / grid * grid; }

Atlas::Atlas(Device& device) : texture_(device.MakeTexture(Side, Side, TextureUse::Atlas)) { AddLayer(); }

Atlas::Place Atlas::Add(const Pixels& pixels) {
    const Place place = Reserve(pixels.width, pixels.height);
    Write(place, pixels, 0, RowsOf(pixels.height));
    return place;
}

Atlas::Place Atlas::Reserve(int width, int height) {
    const Place whole = Find(WithEdges(width), WithEdges(height));
    return {whole.layer, whole.x + edge, whole.y + edge, width, height};
}

SpriteState Atlas::Prepare(int width, int height) {
    const int layers = static_cast<int>(used_.size());
    const auto isFree = [&] { return FindFree(WithEdges(width), WithEdges(height), layers) != free_.end(); };
    if (!isGrowing_) {
        if (isFree() || texture_->HasRoomFor(layers + 1)) return SpriteState::Ready;
        if (makeRoom) makeRoom();
        if (isFree()) return SpriteState::Ready;
        isGrowing_ = true;
        return SpriteState::Decoding;
    }
    isGrowing_ = !texture_->MakeRoom();
    return isGrowing_ ? SpriteState::Arriving : SpriteState::Ready;
}

int Atlas::RowsOf(int height) { return WithEdges(height); }

void Atlas::Write(const Place& place, const Pixels& pixels, int from, int to) {
    Pixels rows(WithEdges(pixels.width), to - from);
    for (int y = 0; y < rows.height; ++y) {
        const int row = std::clamp(from + y - edge, 0, pixels.height - 1);
        const uint32_t* const source = pixels.Rows(row, row + 1).data;
        uint32_t* const inner = std::fill_n(&rows.At(0, y), edge, source[0]);
        std::fill(std::copy_n(source, pixels.width, inner), &rows.At(0, y) + rows.width, source[pixels.width - 1]);
    }
    texture_->Upload(place.layer, place.x - edge, place.y - edge + from, rows);
}

void Atlas::Free(const Place& place) {
    if (--used_[static_cast<size_t>(place.layer)] > 0)
        return AddFree({place.layer, place.x - edge, place.y - edge, WithEdges(place.width), WithEdges(place.height)});
    std::erase_if(free_, [&](const Place& free) { return free.layer == place.layer; });
    free_.push_back({place.layer, 0, 0, Side, Side});
}

void Atlas::FreeLayers() {
    while (used_.size() > 1 && used_.back() == 0) used_.pop_back();
    const int layers = static_cast<int>(used_.size());
    std::erase_if(free_, [&](const Place& free) { return free.layer >= layers; });
    texture_->KeepLayers(layers);
}

int Atlas::SpareLayer() const {
    const int last = static_cast<int>(used_.size()) - 1;
    int freeThere = 0, freeBefore = 0;
    for (const Place& free : free_) (free.layer == last ? freeThere : freeBefore) += free.width * free.height;
    // Only part of the free area is usable, since much of it is narrow.
    return freeBefore * 2 / 3 > Side * Side - freeThere ? last : 0;
}

std::optional<Atlas::Place> Atlas::ReserveBelow(int layer, int width, int height) {
    const auto whole = TakeFree(WithEdges(width), WithEdges(height), layer);
    if (!whole) return {};
    ++used_[static_cast<size_t>(whole->layer)];
    return Place{whole->layer, whole->x + edge, whole->y + edge, width, height};
}

Atlas::Place Atlas::Find(int width, int height) {
    const auto take = [&] { return TakeFree(width, height, static_cast<int>(used_.size())); };
    std::optional<Place> place = take();
    if (!place && makeRoom && !texture_->HasRoomFor(static_cast<int>(used_.size()) + 1)) {
        makeRoom();
        place = take();
    }
    if (!place) {
        texture_->AddLayer();
        AddLayer();
        place = take();
    }
    ++used_[static_cast<size_t>(place->layer)];
    return *place;
}

void Atlas::AddLayer() {
    free_.push_back({static_cast<int>(used_.size()), 0, 0, Side, Side});
    used_.push_back(0);
}

// Finds the free area that fits most closely: the one with the shortest side left over.
std::vector<Atlas::Place>::iterator Atlas::FindFree(int width, int height, int layers) {
    const auto room = [&](const Place& free) {
        const auto [least, most] = std::minmax({free.width - width, free.height - height});
        return least < 0 || free.layer >= layers ? std::pair(Side, Side) : std::pair(least, most);
    };
    const auto best = std::ranges::min_element(free_, {}, room);
    return best == free_.end() || room(*best).first == Side ? free_.end() : best;
}

// Takes a place from the free area that fits most closely, and splits the rest of that area in two: guillotine packing.
std::optional<Atlas::Place> Atlas::TakeFree(int width, int height, int layers) {
    const auto best = FindFree(width, height, layers);
    if (best == free_.end()) return {};
    const Place free = *best;
    free_.erase(best);
    const bool isWide = free.width - width > free.height - height;  // the larger rest gets the full side
    AddFree({free.layer, free.x + width, free.y, free.width - width, isWide ? free.height : height});
    AddFree({free.layer, free.x, free.y + height, isWide ? width : free.width, free.height - height});
    return Place{free.layer, free.x, free.y, width, height};
}

// Adds a free area and merges it with neighbours that share a whole side.
void Atlas::AddFree(Place place) {
    if (place.width == 0 || place.height == 0) return;
    const auto isNeighbour = [&](const Place& free) {
        if (free.layer != place.layer) return false;
        const bool isBeside = free.x + free.width == place.x || place.x + place.width == free.x;
        const bool isAbove = free.y + free.height == place.y || place.y + place.height == free.y;
        return (isBeside && free.y == place.y && free.height == place.height) ||
               (isAbove && free.x == place.x && free.width == place.width);
    };
    for (auto found = free_.begin(); (found = std::ranges::find_if(free_, isNeighbour)) != free_.end();) {
        const int right = std::max(place.x + place.width, found->x + found->width);
        const int below = std::max(place.y + place.height, found->y + found->height);
        place.x = std::min(place.x, found->x);
        place.y = std::min(place.y, found->y);
        place.width = right - place.x;
        place.height = below - place.y;
        free_.erase(found);
    }
    free_.push_back(place);
}

}  // namespace pond::gfx
