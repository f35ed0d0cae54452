#include "platform/render/mesh.h"

namespace gfx {

void Mesh::Clear() {
    vertices.clear();
    runs.clear();
}

Vertex* Mesh::AddQuad(const std::shared_ptr<const Texture>& texture, Kind kind) {
    if (runs.empty() || runs.back().texture != texture || runs.back().kind != kind) runs.push_back({texture, kind, 0});
    ++runs.back().quads;
    vertices.resize(vertices.size() + 4);
    Vertex* quad = &vertices[vertices.size() - 4];
    for (int i = 0; i < 4; ++i) quad[i].kind = kind;
    return quad;
}

void Mesh::AddRect(const std::shared_ptr<const Texture>& texture, const Rect& place, const Rect& uv, uint32_t color) {
    Vertex* quad = AddQuad(texture);
    const Vector2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (int i = 0; i < 4; ++i) {
        quad[i].place = Vector2(place.x, place.y) + place.Size() * corners[i];
        quad[i].uv = {uv.x + uv.width * corners[i].x, uv.YMax() - uv.height * corners[i].y};
        quad[i].color = color;
    }
}

void Mesh::Append(const Mesh& other) {
    vertices.insert(vertices.end(), other.vertices.begin(), other.vertices.end());
    runs.insert(runs.end(), other.runs.begin(), other.runs.end());
}

void Mesh::Cut(Vector2 point, Vector2 towards) {
    Mesh whole = std::move(*this);
    Clear();
    const Vertex* quad = whole.vertices.data();
    for (const Run& run : whole.runs) {
        for (size_t i = 0; i < run.quads; ++i, quad += 4) {
            Polygon piece(quad);
            piece.Cut(point, towards);
            piece.Emit([&] { return AddQuad(run.texture, run.kind); });
        }
    }
}

namespace {

uint32_t Mix(uint32_t a, uint32_t b, float t) {
    uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const float from = static_cast<float>(a >> shift & 255), to = static_cast<float>(b >> shift & 255);
        mixed |= static_cast<uint32_t>(Lerp(from, to, t) + 0.5f) << shift;
    }
    return mixed;
}

Vertex Mix(const Vertex& a, const Vertex& b, float t) {
    Vertex mixed = a;
    mixed.place = Lerp(a.place, b.place, t);
    mixed.uv = Lerp(a.uv, b.uv, t);
    if (a.color != b.color) mixed.color = Mix(a.color, b.color, t);
    if (a.outline != b.outline) mixed.outline = Mix(a.outline, b.outline, t);
    return mixed;
}

}  // namespace

void Polygon::Cut(Vector2 point, Vector2 towards) {
    const auto side = [&](const Vertex& corner) {
        const Vector2 from = corner.place - point;
        return from.x * towards.x + from.y * towards.y;
    };
    const Polygon whole = *this;
    count = 0;
    for (int i = 0; i < whole.count; ++i) {
        const Vertex& corner = whole.corners[i];
        const Vertex& next = whole.corners[(i + 1) % whole.count];
        const float here = side(corner), there = side(next);
        if (here >= 0 && count < Most) corners[count++] = corner;
        if ((here < 0) != (there < 0) && here != 0 && there != 0 && count < Most)
            corners[count++] = Mix(corner, next, here / (here - there));
    }
}

}  // namespace gfx
