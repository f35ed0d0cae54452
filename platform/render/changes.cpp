#include "platform/render/changes.h"

#include <cstring>

namespace pond::gfx {
namespace {

constexpr size_t maxAreas = 6;   // the visible quads are drawn once for each area
constexpr size_t farthest = 64;  // most quads that are detected as inserted or removed together
constexpr int maxSearches = 24;  // where most quads move, searching on isn't worth it

bool AreSame(std::span<const Vertex> vertices, size_t quad, std::span<const Vertex> others, size_t other) {
    return std::memcmp(&vertices[quad * 4], &others[other * 4], 4 * sizeof(Vertex)) == 0;
}

std::span<const Vertex> Of(std::span<const Vertex> vertices, const Batch& batch) {
    return vertices.subspan(static_cast<size_t>(batch.firstQuad) * 4, static_cast<size_t>(batch.quads) * 4);
}

// The numbers of quads removed and inserted here, after which both frames match again.
struct Shift {
    size_t gone = 0, came = 0;
};
Shift FindShift(std::span<const Vertex> before, size_t old, std::span<const Vertex> now, size_t fresh) {
    for (size_t i = 1; i <= farthest; ++i) {
        if ((old + i) * 4 < before.size() && AreSame(before, old + i, now, fresh)) return {i, 0};
        if ((fresh + i) * 4 < now.size() && AreSame(before, old, now, fresh + i)) return {0, i};
    }
    return {1, 1};
}

}  // namespace

Area Area::With(const Area& other) const {
    return {std::min(left, other.left), std::min(bottom, other.bottom), std::max(right, other.right),
            std::max(top, other.top)};
}

bool Area::Contains(const Area& other) const {
    return left <= other.left && bottom <= other.bottom && right >= other.right && top >= other.top;
}

void Changes::TextureWritten(const Texture& texture, int layer, int x, int y, int width, int height) {
    const auto share = [](int part, int whole) { return static_cast<float>(part) / static_cast<float>(whole); };
    written_.push_back({&texture, layer, share(x, texture.Width()), share(y, texture.Height()),
                        share(x + width, texture.Width()), share(y + height, texture.Height())});
}

const std::vector<Area>& Changes::Next(std::span<const Vertex> vertices, std::span<const Batch> batches) {
    areas_.clear();
    steady_ = written_.empty() ? CountSteady(vertices, batches) : 0;
    if (std::ranges::equal(batches_, batches, [](auto& a, auto& b) { return a.DrawsLike(b); })) {
        for (size_t i = 0; i < batches.size(); ++i) Compare(Of(vertices_, batches_[i]), Of(vertices, batches[i]));
        if (!written_.empty()) {
            for (const Batch& batch : batches) AddWritten(Of(vertices, batch), batch);
        }
    } else {
        areas_.push_back(Everything);
    }
    written_.clear();
    vertices_.assign(vertices.begin(), vertices.end());
    batches_.assign(batches.begin(), batches.end());
    return areas_;
}

// The count never ends between a mask and what it hides.
int Changes::CountSteady(std::span<const Vertex> vertices, std::span<const Batch> batches) const {
    size_t same = 0, steady = 0;
    for (size_t i = 0; i < std::min(batches_.size(), batches.size()); ++i) {
        const Batch &before = batches_[i], &now = batches[i];
        if (!now.DrawsLike(before)) break;
        const auto end = static_cast<size_t>(now.firstQuad + std::min(before.quads, now.quads));
        while (same < end && AreSame(vertices_, same, vertices, same)) ++same;
        if (now.masks == 0 && now.mask == 0) steady = same;
        if (same < end || before.quads != now.quads) break;
    }
    return static_cast<int>(steady);
}

// Quads that both frames show in the same order are unchanged; the areas of all others are added.
void Changes::Compare(std::span<const Vertex> before, std::span<const Vertex> now) {
    size_t old = 0, fresh = 0;
    int searches = 0;
    while (old * 4 < before.size() && fresh * 4 < now.size()) {
        if (AreSame(before, old, now, fresh)) {
            ++old;
            ++fresh;
            continue;
        }
        const Shift shift = ++searches < maxSearches ? FindShift(before, old, now, fresh) : Shift{1, 1};
        AddQuads(before.subspan(old * 4, shift.gone * 4));
        AddQuads(now.subspan(fresh * 4, shift.came * 4));
        old += shift.gone;
        fresh += shift.came;
    }
    AddQuads(before.subspan(old * 4));
    AddQuads(now.subspan(fresh * 4));
}

void Changes::AddQuads(std::span<const Vertex> vertices) {
    for (size_t i = 0; i < vertices.size(); i += 4) {
        const auto corner = [&](size_t n) {
            const Vertex& vertex = vertices[i + n];
            return Area{vertex.x, vertex.y, vertex.x, vertex.y};
        };
        Add(corner(0).With(corner(1)).With(corner(2)).With(corner(3)));
    }
}

void Changes::AddWritten(std::span<const Vertex> vertices, const Batch& batch) {
    for (size_t i = 0; i < vertices.size(); i += 4) {
        const auto quad = vertices.subspan(i, 4);
        const auto [left, right] = std::ranges::minmax(quad, {}, &Vertex::u);
        const auto [top, bottom] = std::ranges::minmax(quad, {}, &Vertex::v);
        const bool isWritten = std::ranges::any_of(written_, [&](const Written& part) {
            return part.texture == batch.texture && part.layer == quad[0].layer && left.u < part.right &&
                   right.u > part.left && top.v < part.bottom && bottom.v > part.top;
        });
        if (isWritten) AddQuads(quad);
    }
}

// Merges areas that are cheaper to draw together, and the two nearest ones if there are too many.
void Changes::Add(Area area) {
    if (std::ranges::any_of(areas_, [&](const Area& existing) { return existing.Contains(area); })) return;
    while (!areas_.empty()) {
        const auto growth = [&](const Area& other) { return area.With(other).Size() - area.Size() - other.Size(); };
        const auto nearest = std::ranges::min_element(areas_, {}, growth);
        if (growth(*nearest) > 0 && areas_.size() < maxAreas) break;
        area = area.With(*nearest);
        *nearest = areas_.back();
        areas_.pop_back();
    }
    areas_.push_back(area);
}

}  // namespace pond::gfx
