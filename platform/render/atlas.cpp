#include "platform/render/atlas.h"

namespace pond::gfx {

// Slots are aligned to this, so that neighbours don't bleed into a picture that is drawn at a quarter of its size.
constexpr int grid = 4;
constexpr int edge = 2;

static int WithEdges(int length) { return (length + 2 * edge + grid - 1) / grid * grid; }

Atlas::Atlas(Device& device) : texture_(device.MakeTexture(Side, Side, TextureUse::Atlas)) { AddLayer(); }

Atlas::Slot Atlas::Add(const Pixels& pixels) {
    const Slot slot = Reserve(pixels.width, pixels.height);
    Write(slot, pixels, 0, RowsOf(pixels.height));
    return slot;
}

Atlas::Slot Atlas::Reserve(int width, int height) {
    const Slot whole = Find(WithEdges(width), WithEdges(height));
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

void Atlas::Write(const Slot& slot, const Pixels& pixels, int from, int to) {
    Pixels rows(WithEdges(pixels.width), to - from);
    for (int y = 0; y < rows.height; ++y) {
        const int row = std::clamp(from + y - edge, 0, pixels.height - 1);
        const uint32_t* const source = pixels.Rows(row, row + 1).data;
        uint32_t* const inner = std::fill_n(&rows.At(0, y), edge, source[0]);
        std::fill(std::copy_n(source, pixels.width, inner), &rows.At(0, y) + rows.width, source[pixels.width - 1]);
    }
    texture_->Upload(slot.layer, slot.x - edge, slot.y - edge + from, rows);
}

void Atlas::Free(const Slot& slot) {
    if (--used_[static_cast<size_t>(slot.layer)] > 0)
        return AddFree({slot.layer, slot.x - edge, slot.y - edge, WithEdges(slot.width), WithEdges(slot.height)});
    std::erase_if(free_, [&](const Slot& free) { return free.layer == slot.layer; });
    free_.push_back({slot.layer, 0, 0, Side, Side});
}

void Atlas::FreeLayers() {
    while (used_.size() > 1 && used_.back() == 0) used_.pop_back();
    const int layers = static_cast<int>(used_.size());
    std::erase_if(free_, [&](const Slot& free) { return free.layer >= layers; });
    texture_->KeepLayers(layers);
}

int Atlas::SpareLayer() const {
    const int last = static_cast<int>(used_.size()) - 1;
    int freeThere = 0, freeBefore = 0;
    for (const Slot& free : free_) (free.layer == last ? freeThere : freeBefore) += free.width * free.height;
    // Only part of the free area is usable, since much of it is narrow.
    return freeBefore * 2 / 3 > Side * Side - freeThere ? last : 0;
}

std::optional<Atlas::Slot> Atlas::ReserveBelow(int layer, int width, int height) {
    const auto whole = TakeFree(WithEdges(width), WithEdges(height), layer);
    if (!whole) return {};
    ++used_[static_cast<size_t>(whole->layer)];
    return Slot{whole->layer, whole->x + edge, whole->y + edge, width, height};
}

Atlas::Slot Atlas::Find(int width, int height) {
    const auto take = [&] { return TakeFree(width, height, static_cast<int>(used_.size())); };
    std::optional<Slot> slot = take();
    if (!slot && makeRoom && !texture_->HasRoomFor(static_cast<int>(used_.size()) + 1)) {
        makeRoom();
        slot = take();
    }
    if (!slot) {
        texture_->AddLayer();
        AddLayer();
        slot = take();
    }
    ++used_[static_cast<size_t>(slot->layer)];
    return *slot;
}

void Atlas::AddLayer() {
    free_.push_back({static_cast<int>(used_.size()), 0, 0, Side, Side});
    used_.push_back(0);
}

// Finds the free area that fits most closely: the one with the shortest side left over.
std::vector<Atlas::Slot>::iterator Atlas::FindFree(int width, int height, int layers) {
    const auto room = [&](const Slot& free) {
        const auto [shorter, longer] = std::minmax({free.width - width, free.height - height});
        return shorter < 0 || free.layer >= layers ? std::pair(Side, Side) : std::pair(shorter, longer);
    };
    const auto best = std::ranges::min_element(free_, {}, room);
    return best == free_.end() || room(*best).first == Side ? free_.end() : best;
}

// Takes a slot from the free area that fits most closely, and splits the rest of that area in two: guillotine packing.
std::optional<Atlas::Slot> Atlas::TakeFree(int width, int height, int layers) {
    const auto best = FindFree(width, height, layers);
    if (best == free_.end()) return {};
    const Slot free = *best;
    free_.erase(best);
    const bool isWide = free.width - width > free.height - height;  // the larger rest gets the full side
    AddFree({free.layer, free.x + width, free.y, free.width - width, isWide ? free.height : height});
    AddFree({free.layer, free.x, free.y + height, isWide ? width : free.width, free.height - height});
    return Slot{free.layer, free.x, free.y, width, height};
}

// Adds a free area and merges it with neighbours that share a whole side.
void Atlas::AddFree(Slot slot) {
    if (slot.width == 0 || slot.height == 0) return;
    const auto isNeighbour = [&](const Slot& free) {
        if (free.layer != slot.layer) return false;
        const bool isBeside = free.x + free.width == slot.x || slot.x + slot.width == free.x;
        const bool isAbove = free.y + free.height == slot.y || slot.y + slot.height == free.y;
        return (isBeside && free.y == slot.y && free.height == slot.height) ||
               (isAbove && free.x == slot.x && free.width == slot.width);
    };
    for (auto found = free_.begin(); (found = std::ranges::find_if(free_, isNeighbour)) != free_.end();) {
        const int right = std::max(slot.x + slot.width, found->x + found->width);
        const int below = std::max(slot.y + slot.height, found->y + found->height);
        slot.x = std::min(slot.x, found->x);
        slot.y = std::min(slot.y, found->y);
        slot.width = right - slot.x;
        slot.height = below - slot.y;
        free_.erase(found);
    }
    free_.push_back(slot);
}

}  // namespace pond::gfx
