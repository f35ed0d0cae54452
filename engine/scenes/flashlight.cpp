#include "engine/scenes/flashlight.h"

#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {
namespace {

struct Ring {
    float radius;  // a share of the light's
    float dark;    // 0: the scene is seen
};
constexpr std::array rings{Ring{0.6f, 0}, Ring{0.75f, 0.15f}, Ring{0.9f, 0.6f}, Ring{1, 0.88f}, Ring{1.12f, 1}};

uint32_t Faded(uint32_t color, float part) {
    uint32_t faded = 0;
    for (int shift = 0; shift < 32; shift += 8)
        faded |= static_cast<uint32_t>(static_cast<float>(color >> shift & 255) * part) << shift;
    return faded;
}

// Where the picture is plain: in the middle of its middle part.
gfx::Vertex Plain(const gfx::Mesh& mesh) {
    const gfx::Vertex* quad = &mesh.vertices[mesh.vertices.size() / 8 * 4];
    gfx::Vertex plain = quad[0];
    plain.u = (quad[0].u + quad[2].u) / 2;
    plain.v = (quad[0].v + quad[2].v) / 2;
    return plain;
}

}  // namespace

void FlashlightEffect::Modify(gfx::Mesh& mesh) {
    if (mesh.vertices.empty()) return;
    constexpr int sides = 48;
    const gfx::Vertex plain = Plain(mesh);
    const auto texture = mesh.runs.front().texture;
    const Vector2 middle = position_ - Host().WorldPosition();
    // From wherever it is, beyond the screen and the place.
    const float farAway = std::max(TheScreen().CanvasSize().Length(), Host().Size().Length()) * 1.05f;
    const auto corner = [&](int side, float radius, float dark) {
        const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(side % sides) / sides;
        gfx::Vertex vertex = plain;
        vertex.x = middle.x + radius * std::cos(angle);
        vertex.y = middle.y + radius * std::sin(angle);
        vertex.color = Faded(plain.color, dark);
        return vertex;
    };
    mesh.vertices.clear();
    mesh.runs.clear();
    for (size_t i = 0; i < rings.size(); ++i) {
        const auto [inner, innerDark] = rings[i];
        const Ring outer = i + 1 < rings.size() ? rings[i + 1] : Ring{std::max(farAway / radius_, 2.0f), 1};
        for (int side = 0; side < sides; ++side) {
            gfx::Vertex* quad = mesh.AddQuad(texture);
            quad[0] = corner(side, inner * radius_, innerDark);
            quad[1] = corner(side, outer.radius * radius_, outer.dark);
            quad[2] = corner(side + 1, outer.radius * radius_, outer.dark);
            quad[3] = corner(side + 1, inner * radius_, innerDark);
        }
    }
}

void FlashlightEffect::Changed() const {
    if (auto* picture = Host().Get<Graphic>()) picture->Changed();
}
void FlashlightEffect::SetPosition(Vector2 position) {
    if (std::exchange(position_, position) != position) Changed();
}
void FlashlightEffect::SetRadius(float radius) {
    radius = std::max(radius, 1.0f);
    if (std::exchange(radius_, radius) != radius) Changed();
}

void FlashlightEffect::Describe() {
    Class<FlashlightEffect> c("DeduzUrazod.CameraTools.FlashlightEffect");
    c.bases<Component>();
    c.property("Position", &FlashlightEffect::Position, &FlashlightEffect::SetPosition);
    c.property("Radius", &FlashlightEffect::Radius, &FlashlightEffect::SetRadius);
    c.parts("radius", &FlashlightEffect::radius_);
}

}  // namespace DeduzUrazod
