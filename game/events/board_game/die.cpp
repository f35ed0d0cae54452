/*
 * Rolls a single die along a given throw and draws it as a shaded mesh. Roll starts the motion and
 * numbers the faces so that the one on which a recorded throw ends carries the required value; the
 * motion itself stays as recorded. OnUpdate advances it until the die rests. Build projects the
 * current position and axes straight down and adds shadow, body and pips in that order, each on
 * top of the last. The numbering and the drawing share one order of faces, which must also be that
 * of RollingDie::UpperFace.
 */
#include "game/events/board_game/die.h"

#include <algorithm>
#include <span>

#include "platform/base/frame.h"
#include "platform/base/log.h"
#include "platform/base/task.h"
#include "platform/render/mesh.h"
#include "platform/types/describe.h"

namespace Game::GameEvents {

namespace {

using Axes = std::array<Vector3, 3>;
using SpritePtr = std::shared_ptr<const gfx::Sprite>;

// Takes one byte per channel: 0xFF8A5E becomes 255, 138 and 94, each divided by 255.
constexpr Color Hex(uint32_t rgb, float alpha = 1) {
    return {(rgb >> 16) / 255.f, (rgb >> 8 & 255) / 255.f, (rgb & 255) / 255.f, alpha};
}

// Colours of the body, from shadow to highlight. The light comes from the top right.
constexpr Color ivory[] = {Hex(0x8A76A6), Hex(0xB4A2C2), Hex(0xD8CAD4), Hex(0xF5EADF), Hex(0xFFFAEC), Hex(0xFFFFFF)};
// Its length is almost 1 (the squares add up to 0.996), so the dot product with a normal is close
// to the cosine of the angle between them.
constexpr Vector3 lightDirection{0.42f, 0.62f, 0.66f};
constexpr float rounding = 0.36f;  // radius of the rounded edges, in half edges

// Outward normals of faces 1 to 6, and the two axes that span each face.
struct Face {
    Vector3 normal, across, along;
};
// z points to the viewer. Opposite faces add up to 7: 1 and 6 lie along z, 2 and 5 along y, 3 and
// 4 along x.
constexpr Face cubeFaces[] = {{{0, 0, 1}, {1, 0, 0}, {0, 1, 0}},  {{0, -1, 0}, {1, 0, 0}, {0, 0, 1}},
                              {{-1, 0, 0}, {0, 1, 0}, {0, 0, 1}}, {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}},
                              {{0, 1, 0}, {1, 0, 0}, {0, 0, 1}},  {{0, 0, -1}, {1, 0, 0}, {0, 1, 0}}};

// Possible positions of pips, and the indices of those that each number uses.
constexpr Vector2 pipPositions[] = {{-1, 1}, {1, 1}, {-1, 0}, {0, 0}, {1, 0}, {-1, -1}, {1, -1}};
constexpr std::string_view pipsOfNumber[] = {"3", "16", "136", "0156", "01356", "012456"};
constexpr float pipSpacing = 0.44f;

// The axes are the die's own x, y and z directions as seen in the tray, so this turns a vector
// from the die's space into the tray's.
Vector3 Rotated(const Axes& axes, Vector3 v) { return axes[0] * v.x + axes[1] * v.y + axes[2] * v.z; }

Color Tone(float brightness) {
    // Stopping short of 1 keeps index + 1 within the six colours: full brightness gives 4.995, a
    // blend of the last two. A brightness of 0.5 gives 2.5, halfway between the third and the
    // fourth.
    const float position = std::clamp(brightness, 0.f, 0.999f) * (std::size(ivory) - 1);
    const auto index = static_cast<size_t>(position);
    return Lerp(ivory[index], ivory[index + 1], position - static_cast<float>(index));
}

// Draws in the object's local space. Lengths on the die are in half edges.
class Drawing {
  public:
    Drawing(gfx::Mesh& mesh, const Axes& axes, Vector2 middle, float half)
        : mesh_(mesh), axes_(axes), middle_(middle), half_(half) {}

    void Body(const SpritePtr& white, float scale, float alpha) {
        // Cuts each face into 5 by 5 patches at -1, -0.82, -0.64, 0.64, 0.82 and 1. The wide
        // middle is flat; two narrow strips on each side follow the rounding.
        constexpr float marks[] = {-1, rounding / 2 - 1, rounding - 1, 1 - rounding, 1 - rounding / 2, 1};
        for (const Face& face : cubeFaces) {
            for (int i = 0; i < 25; ++i) {
                const float left = marks[i % 5], right = marks[i % 5 + 1], low = marks[i / 5], high = marks[i / 5 + 1];
                // Patches whose middle faces away are left out. The body is convex, so the
                // remaining ones hardly overlap and need no sorting.
                if (At(face, (left + right) / 2, (low + high) / 2).normal.z < 0) continue;
                const std::span corners = Quad(white, {});
                const Vector2 offsets[] = {{left, low}, {left, high}, {right, high}, {right, low}};
                for (int k = 0; k < 4; ++k) Set(corners[k], At(face, offsets[k].x, offsets[k].y), scale, alpha);
            }
        }
    }

    // Draws each pip as a hollow: a light rim below, dark above, a soft shine at the lower left. The pip of the 1 is
    // larger and coral.
    void Number(const SpritePtr& disc, const Face& face, int number) {
        const Vector3 normal = Rotated(axes_, face.normal);
        // A face seen almost edge-on would show its pips only as slivers.
        if (normal.z < 0.04f) return;
        const bool isOne = number == 1;
        const float radius = isOne ? 0.25f : 0.165f;
        const Color dark = Hex(isOne ? 0xC2371A : 0x3A2A5E), bright = Hex(isOne ? 0xFF8A5E : 0x7A67A8, 0.75f);
        for (const char key : pipsOfNumber[number - 1]) {
            // Each digit is an index into pipPositions: '5' stands for (-1, -1), which ends up at
            // (-0.44, -0.44) on the face.
            const Vector2 center = pipPositions[key - '0'] * pipSpacing;
            // Sizes and shifts are in pip radii. The shift is applied after the rotation, so rim
            // and shine keep their side on the screen however the die turns. Later layers cover
            // earlier ones.
            const auto put = [&](float size, Vector2 moved, Color color) {
                Pip(disc, face, center, radius * size, moved * radius, color);
            };
            put(1.12f, {-0.08f, -0.12f}, Hex(0xFFFFFF, 0.15f + 0.75f * std::max(0.f, Dot(normal, lightDirection))));
            put(1, {}, dark);
            put(0.74f, {-0.14f, -0.16f}, bright);
            put(0.62f, {-0.02f, -0.02f}, dark * Color{1, 1, 1, 0.6f});
        }
    }

    // The higher the die, the farther away and the paler its shadow.
    void Shadow(const SpritePtr& glow, float high) {
        // At rest, `high` is 0: the shadow lies 0.14 and 0.17 edges off the middle with an opacity
        // of 0.95. One edge up, it is 0.59 and 0.72 off with 0.7. From a height of 2.4 the opacity
        // stays at 0.35.
        const float edge = half_ * 2, size = 2.2f * edge;
        const Vector2 center = middle_ + Vector2{-0.14f - high * 0.45f, -0.17f - high * 0.55f} * edge;
        mesh_.AddRect(glow, {center.x - size / 2, center.y - size / 2, size, size}, glow->area,
                      gfx::Premultiplied(Hex(0x0E3A2C, std::max(0.35f, 0.95f - high * 0.25f))));
    }

  private:
    struct Point {
        Vector3 position, normal;
    };

    // Returns a point on the surface of the rounded cube; `across` and `along` run from -1 to 1.
    Point At(const Face& face, float across, float along) const {
        // Clamps a point of the sharp cube to an inner box, then goes out from there by the
        // radius. The middle of a face stays at 1; a corner at (1, 1, 1) moves in to about 0.85 on
        // each axis. `out` can't be zero, since the coordinate along the face's normal is always
        // 0.36 outside the box.
        const Vector3 corner = face.normal + face.across * across + face.along * along;
        const auto inner = [](float value) { return std::clamp(value, rounding - 1, 1 - rounding); };
        const Vector3 within{inner(corner.x), inner(corner.y), inner(corner.z)}, out = corner - within;
        const Vector3 normal = out * (1 / std::sqrt(Dot(out, out)));
        return {Rotated(axes_, within + normal * rounding), Rotated(axes_, normal)};
    }

    std::span<gfx::Vertex> Quad(const SpritePtr& sprite, Color color) {
        // The rectangle is empty because the callers place the corners themselves. They must do so
        // before adding another quad, which may move the vertices in memory.
        mesh_.AddRect(sprite, {}, sprite->area, gfx::Premultiplied(color));
        return std::span(mesh_.vertices).last(4);
    }

    void Move(gfx::Vertex& corner, Vector2 position) const {
        corner.x = middle_.x + position.x * half_;
        corner.y = middle_.y + position.y * half_;
    }

    // Shades a little darker towards the lower left, so that flat faces look rounded.
    void Set(gfx::Vertex& corner, const Point& point, float scale, float alpha) const {
        // The scale enlarges the outline but not the position used for shading, so the soft outer
        // bodies get the same tones as the solid one. The middle of a face turned to the viewer
        // has a brightness of 0.28 + 0.68 * 0.66, about 0.73.
        Move(corner, point.position.XY() * scale);
        Color color =
            Tone(0.28f + 0.68f * Dot(point.normal, lightDirection) + 0.055f * (point.position.x + point.position.y));
        color.a = alpha;
        corner.color = gfx::Premultiplied(color);
    }

    void Pip(const SpritePtr& disc, const Face& face, Vector2 center, float radius, Vector2 moved, Color color) {
        const std::span corners = Quad(disc, color);
        // The corners go in the same order as in Body: lower left, upper left, upper right, lower
        // right.
        const Vector2 directions[] = {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}};
        for (int i = 0; i < 4; ++i) {
            const Vector2 at = center + directions[i] * radius;
            Move(corners[i], Rotated(axes_, face.normal + face.across * at.x + face.along * at.y).XY() + moved);
        }
    }

    gfx::Mesh& mesh_;
    const Axes& axes_;
    Vector2 middle_;
    float half_;
};

}  // namespace

void Die::Roll(std::optional<int> requiredValue, const RollInfo& thrown) {
    const auto isFace = [](int value) { return value >= 1 && value <= 6; };
    // Both numbers are needed: the one to show, and the face that the recording leaves on top. If
    // a recording ends on face 2 and a 4 is required, face 2 is numbered 4. If either is out of
    // range, the die still rolls, but with the default numbering.
    if (requiredValue && !(isFace(*requiredValue) && isFace(thrown.value))) {
        LogError("Die: Side index error! ");
        requiredValue.reset();
    }
    thrown_ = thrown;
    rolling_ = RollingDie(thrown);
    numbers_ = requiredValue ? NumbersWith(*requiredValue, thrown.value) : NumbersWith(1, 1);
    Changed();
}

void Die::OnUpdate() {
    // A resting die isn't rebuilt, since nothing about it changes until the next Roll.
    if (Rests()) return;
    rolling_.Advance(ThisFrame().gameStep);
    Changed();
}

// The die grows a little with its height, since it is nearer to the player then. The two larger, translucent bodies
// below it soften the outline.
void Die::Build(gfx::Mesh& mesh) {
    const auto white = gfx::FindSprite("kit:white"), disc = gfx::FindSprite("kit:dot"),
               glow = gfx::FindSprite("kit:glow");
    if (!white || !disc || !glow) return;
    const Rect bounds = Host().Rectangle();
    // The position is the die's middle, in edges, so a die lying flat has its middle at 0.5 and a
    // height of 0.
    const float high = rolling_.Position().z - 0.5f;
    Drawing drawing(mesh, rolling_.Axes(), bounds.Center() + rolling_.Position().XY() * bounds.width,
                    bounds.width / 2 * (1 + 0.06f * high));
    drawing.Shadow(glow, high);
    drawing.Body(white, 1.04f, 0.3f);
    drawing.Body(white, 1.02f, 0.5f);
    drawing.Body(white, 1, 1);
    for (int face = 0; face < 6; ++face) drawing.Number(disc, cubeFaces[face], numbers_[face]);
}

static Task<> CallAtRest(Die& die, Action<> onComplete) {
    while (!die.Rests()) co_await NextFrame();
    if (onComplete) onComplete();
}

void Die::Describe() {
    Class<RollInfo> thrown("Game.GameEvents.RollInfo");
    thrown.constructor<>();
    thrown.field("rotation", &RollInfo::rotation).json("rotation");
    thrown.field("torque", &RollInfo::torque).json("torque");
    thrown.field("force", &RollInfo::force).json("force");
    thrown.field("value", &RollInfo::value).json("value");
    Class<Die> c("Game.GameEvents.Die");
    c.bases<Graphic>();
    // Die::Roll stores its own copy of the throw before the waiting starts, so the script's object
    // isn't needed afterwards.
    c.method("Roll", +[](Die& die, std::optional<int> requiredValue, const RollInfo& thrown, Action<> onComplete) {
        die.Roll(requiredValue, thrown);
        return CallAtRest(die, std::move(onComplete));
    });
    c.property("Value", &Die::Value);
    c.property("RealValue", &Die::RealValue);
    // Is true at rest and nothing while rolling, never false.
    c.property("Valid", +[](const Die& die) { return die.Rests() ? std::optional(true) : std::nullopt; });
}

void DieSound::Describe() {
    Class<DieSound> c("Game.GameEvents.DieSound");
    c.bases<Component>();
    c.field("minImpactVelocity", &DieSound::minImpactVelocity_);
    c.field("maxImpactVelocity", &DieSound::maxImpactVelocity_);
}

}  // namespace Game::GameEvents
