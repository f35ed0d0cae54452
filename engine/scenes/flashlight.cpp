/*
 * Builds a mesh that is dark everywhere except in a soft circle. Modify replaces the mesh of a
 * picture on the same object, in coordinates relative to it, while Cover builds a mesh for the
 * camera's world rectangle. Both pass a mesh with at least one quad to CutHole, which takes colour
 * and texture from it and then replaces its geometry. Setters go through Changed, so that a new
 * position or radius becomes visible.
 */
#include "engine/scenes/flashlight.h"

#include <ranges>
#include <tuple>

#include "engine/scenes/camera_manager.h"
#include "platform/objects/redraw.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

struct Ring {
    float radius;  // relative to the radius of the light
    float dark;    // opacity of the cover; 0 leaves the scene visible
};
// Each ring blends from the opacity of the one before it to its own, so the radii must ascend.
// With a radius of 200, nothing is drawn within 120, and full darkness begins at 224. The last
// opacity must be 1 to match the square around it.
constexpr std::array rings{Ring{0.6f, 0}, Ring{0.75f, 0.15f}, Ring{0.9f, 0.6f}, Ring{1, 0.88f}, Ring{1.12f, 1}};

using Outline = std::array<gfx::Vertex, 48>;

// With 48 sides a step is 7.5 degrees, and side 6 points exactly to a corner at 45 degrees. The
// number of sides must stay a multiple of 8, or the square would lose its corners.
Vector2 Direction(size_t side) {
    const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(side) / std::tuple_size_v<Outline>;
    return {std::cos(angle), std::sin(angle)};
}

// Projects a unit vector onto the square around the unit circle. Corners are matched exactly, despite rounding errors.
Vector2 OntoSquare(Vector2 direction) {
    constexpr float nearly = 1e-3f;
    const float x = std::abs(direction.x), y = std::abs(direction.y), larger = std::max(x, y);
    // The larger component becomes 1 and the other keeps its proportion: (0.866, 0.5) gives (1,
    // 0.577). At 45 degrees both are snapped to 1.
    return {larger - x < nearly ? std::copysign(1.0f, direction.x) : direction.x / larger,
            larger - y < nearly ? std::copysign(1.0f, direction.y) : direction.y / larger};
}

// Scales all four bytes, alpha included, as premultiplied colours need: half of 0x80402010 is
// 0x40201008. `part` must be within 0 and 1, or a byte would spill into the next.
uint32_t Faded(uint32_t color, float part) {
    uint32_t faded = 0;
    for (int shift = 0; shift < 32; shift += 8)
        faded |= static_cast<uint32_t>(static_cast<float>(color >> shift & 255) * part) << shift;
    return faded;
}

// Returns a vertex with the plain colour of the picture, taken from the centre of its middle quad.
gfx::Vertex Plain(const gfx::Mesh& mesh) {
    // A quad has four vertices, so this is the first vertex of the middle one: 36 vertices, or
    // nine quads, give index 16, and a single quad gives 0.
    const gfx::Vertex* quad = &mesh.vertices[mesh.vertices.size() / 8 * 4];
    gfx::Vertex plain = quad[0];
    plain.u = (quad[0].u + quad[2].u) / 2;
    plain.v = (quad[0].v + quad[2].v) / 2;
    return plain;
}

}  // namespace

void FlashlightEffect::Modify(gfx::Mesh& mesh) {
    // An empty mesh has no quad from which Plain could take the colour.
    if (!mesh.vertices.empty()) CutHole(mesh, Position() - Host().WorldPosition(), Host().Rectangle());
}

const gfx::Mesh* FlashlightEffect::Cover() {
    if (!picture_) {
        gfx::Pixels white(1, 1);
        white.At(0, 0) = 0xFFFFFFFF;
        picture_ = gfx::MakeSprite(white);
    }
    cover_.Clear();
    // This rectangle merely carries the texture and the darkness into CutHole, which discards its
    // shape.
    cover_.AddRect(picture_, {0, 0, 1, 1}, picture_->area, gfx::Premultiplied(darkness_));
    CutHole(cover_, Position(), CameraManager::GetCameraWorldRect(*Host().Get<Camera>()));
    return &cover_;
}

// Builds rings with a soft edge, a square around them, and four rectangles up to the edges of the area. Long slanted
// edges instead would let single pixels through where the renderer clips them.
void FlashlightEffect::CutHole(gfx::Mesh& mesh, Vector2 middle, const Rect& all) const {
    // Colour and texture must be read before the mesh is cleared below.
    const gfx::Vertex plain = Plain(mesh);
    const auto texture = mesh.runs.front().texture;
    const auto at = [&](float x, float y, float dark) {
        gfx::Vertex vertex = plain;
        vertex.x = x;
        vertex.y = y;
        vertex.color = Faded(plain.color, dark);
        return vertex;
    };
    const auto around = [&](float radius, float dark, bool isSquare) {
        Outline outline;
        for (size_t side = 0; side < outline.size(); ++side) {
            Vector2 direction = Direction(side);
            if (isSquare) direction = OntoSquare(direction);
            outline[side] = at(middle.x + direction.x * radius, middle.y + direction.y * radius, dark);
        }
        return outline;
    };
    mesh.vertices.clear();
    mesh.runs.clear();
    const auto fill = [&](const Outline& inner, const Outline& outer) {
        for (size_t side = 0; side < inner.size(); ++side) {
            // Wraps around, so that the last quad closes the ring.
            const size_t next = (side + 1) % inner.size();
            std::ranges::copy(std::array{inner[side], outer[side], outer[next], inner[next]}, mesh.AddQuad(texture));
        }
    };
    Outline inner = around(rings[0].radius * radius_, rings[0].dark, false);
    for (const Ring& ring : rings | std::views::drop(1)) {
        const Outline outer = around(ring.radius * radius_, ring.dark, false);
        fill(inner, outer);
        // Neighbouring rings share their vertices, which leaves no gap between them.
        inner = outer;
    }
    // Half the side of the square. It must exceed the outermost ring: for a radius of 200 it is
    // 300, against 224.
    const float half = 1.5f * radius_;
    fill(inner, around(half, 1, true));
    const auto cover = [&](float left, float bottom, float right, float top) {
        // Skips a strip where the square reaches beyond the area. If the area starts at x = 0 and
        // the light is at x = 200 with a half side of 300, the left strip would end at -100.
        if (left >= right || bottom >= top) return;
        std::ranges::copy(std::array{at(left, bottom, 1), at(left, top, 1), at(right, top, 1), at(right, bottom, 1)},
                          mesh.AddQuad(texture));
    };
    // The lower and upper strips take the full width, the other two just the height of the square.
    // Overlapping strips would show as darker patches, since the cover can be translucent.
    cover(all.x, all.y, all.XMax(), middle.y - half);
    cover(all.x, middle.y + half, all.XMax(), all.YMax());
    cover(all.x, middle.y - half, middle.x - half, middle.y + half);
    cover(middle.x + half, middle.y - half, all.XMax(), middle.y + half);
}

void FlashlightEffect::Changed() const {
    auto* picture = Host().Get<Graphic>();
    // A picture has the hole in its own mesh and must be told. A camera's cover is rebuilt by each
    // call of Cover, so drawing again is enough.
    if (picture)
        picture->Changed();
    else
        Redraw();
}
Vector2 FlashlightEffect::Position() const { return position_.value_or(Host().ToWorld(Host().Rectangle().Center())); }
void FlashlightEffect::SetPosition(Vector2 position) {
    // The first position set counts as a change even if it equals the default, because the
    // optional was empty.
    if (std::exchange(position_, position) != position) Changed();
}
void FlashlightEffect::SetRadius(float radius) {
    // Limited before the comparison, so that setting 0 at a radius of 1 changes nothing.
    radius = std::max(radius, 1.0f);
    if (std::exchange(radius_, radius) != radius) Changed();
}

void FlashlightEffect::Describe() {
    Class<FlashlightEffect> c("DeduzUrazod.CameraTools.FlashlightEffect");
    c.bases<CameraEffectAbstract>();
    c.property("Position", &FlashlightEffect::Position, &FlashlightEffect::SetPosition);
    c.property("Radius", &FlashlightEffect::Radius, &FlashlightEffect::SetRadius);
    c.parts<&FlashlightEffect::radius_, &FlashlightEffect::darkness_>();
}

}  // namespace DeduzUrazod
