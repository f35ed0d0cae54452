/*
 * Builds quads as vertices, with runs that say how many consecutive quads share a texture, and
 * cuts them along lines. Vertices and runs must stay in step: four vertices for each counted quad,
 * in the same order. Mesh::Cut() relies on this when it walks through both and sends each quad
 * through a Polygon, whose pieces come back through AddQuad().
 */
#include "platform/render/mesh.h"

namespace pond::gfx {

uint32_t Premultiplied(Color color) {
    // Rounds to the nearest byte: a red of 1 with an alpha of 0.5 gives 127.5 + 0.5, so 128. Red
    // lies in the lowest byte, alpha in the highest.
    const auto byte = [](float part) { return static_cast<uint32_t>(std::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    return byte(color.r * color.a) | byte(color.g * color.a) << 8 | byte(color.b * color.a) << 16 | byte(color.a) << 24;
}

void Mesh::Clear() {
    vertices.clear();
    runs.clear();
    pictures.clear();
}

// The result points to the four new vertices. It holds only until the vertices grow again, so fill
// the quad before adding another.
Vertex* Mesh::AddQuad(const std::shared_ptr<const Texture>& texture) {
    if (runs.empty() || runs.back().texture != texture) runs.push_back({texture, 0});
    ++runs.back().quads;
    vertices.resize(vertices.size() + 4);
    return &vertices[vertices.size() - 4];
}

void Mesh::Hold(const std::shared_ptr<const Sprite>& picture) {
    if (std::ranges::find(pictures, picture) == pictures.end()) pictures.push_back(picture);
}

void Mesh::AddRect(const std::shared_ptr<const Sprite>& picture, const Rect& rect, const Rect& uv, uint32_t color) {
    Hold(picture);
    Vertex* quad = AddQuad(picture->texture);
    // The corners go around the rectangle, as Polygon needs them. The ones at rect.y get the
    // largest v, so y and v run in opposite directions.
    const Vector2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    for (int i = 0; i < 4; ++i) {
        quad[i] = {.x = rect.x + rect.width * corners[i].x,
                   .y = rect.y + rect.height * corners[i].y,
                   .u = uv.x + uv.width * corners[i].x,
                   .v = uv.YMax() - uv.height * corners[i].y,
                   .color = color,
                   .layer = picture->layer};
    }
}

void Mesh::Append(const Mesh& other) {
    vertices.insert(vertices.end(), other.vertices.begin(), other.vertices.end());
    runs.insert(runs.end(), other.runs.begin(), other.runs.end());
    for (const auto& picture : other.pictures) Hold(picture);
}

void Mesh::Cut(Vector2 point, Vector2 towards) {
    Mesh whole = std::move(*this);
    Clear();
    pictures = std::move(whole.pictures);
    const Vertex* quad = whole.vertices.data();
    for (const Run& run : whole.runs) {
        for (int i = 0; i < run.quads; ++i, quad += 4) {
            Polygon piece(quad);
            piece.Cut(point, towards);
            piece.Emit([&] { return AddQuad(run.texture); });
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
    for (float Vertex::* part : {&Vertex::x, &Vertex::y, &Vertex::u, &Vertex::v}) {
        mixed.*part = Lerp(a.*part, b.*part, t);
    }
    if (a.color != b.color) mixed.color = Mix(a.color, b.color, t);
    return mixed;
}

}  // namespace

// Edges are cut from the inner corner outwards, so that neighbours meet at exactly the same point, without gaps.
void Polygon::Cut(Vector2 point, Vector2 towards) {
    const auto side = [&](const Vertex& corner) {
        return (corner.x - point.x) * towards.x + (corner.y - point.y) * towards.y;
    };
    const Polygon whole = *this;
    count = 0;
    for (int i = 0; i < whole.count; ++i) {
        const Vertex& corner = whole.corners[i];
        const Vertex& next = whole.corners[(i + 1) % whole.count];
        // Positive on the side that is kept, zero on the line. A corner on the line is kept
        // itself, so no cut point is added beside it. An edge from 1 to -3 is cut at 1 / (1 + 3) =
        // 0.25 of its way outwards.
        const float here = side(corner), there = side(next);
        if (here >= 0 && count < MaxCorners) corners[count++] = corner;
        if ((here < 0) == (there < 0) || here == 0 || there == 0 || count == MaxCorners) continue;
        corners[count++] =
            here > 0 ? Mix(corner, next, here / (here - there)) : Mix(next, corner, there / (there - here));
    }
}

}  // namespace pond::gfx
