#include "game/events/board_game/rolling_die.h"

#include <algorithm>

namespace Game::GameEvents {

namespace {

constexpr float stepSeconds = 1 / 240.f;  // duration of a simulation step
constexpr float maxSeconds = 3;           // maximum duration of a throw
constexpr float gravity = 70;
constexpr float inertia = 1 / 6.f;         // of a cube with mass and edge 1
constexpr float cornerRadius = 0.16f;      // radius of the balls that stand for the corners
constexpr float maxSpin = 20;              // radians per second; a faster die would jump out of the tray
constexpr float minBounceSpeed = 1.5f;     // slower impacts don't bounce
constexpr float contactDistance = 0.003f;  // distance below which a corner touches the ground

struct Ground {
    float bounce, grip;
};
constexpr Ground felt{0.42f, 0.5f}, rim{0.45f, 0.2f};

Vector3 Cross(Vector3 a, Vector3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
float Length(Vector3 a) { return std::sqrt(Dot(a, a)); }

Vector3 Rotated(Vector3 v, Vector3 degrees) {
    const auto turn = [](float& a, float& b, float angle) {
        const float sine = std::sin(angle * Pi / 180), cosine = std::cos(angle * Pi / 180);
        const float first = a * cosine - b * sine;
        b = a * sine + b * cosine;
        a = first;
    };
    turn(v.y, v.z, degrees.x);
    turn(v.z, v.x, degrees.y);
    turn(v.x, v.y, degrees.z);
    return v;
}

// Outward normals of faces 1 to 6. Opposite faces add up to 7.
constexpr Vector3 sides[] = {{0, 0, 1}, {0, -1, 0}, {-1, 0, 0}, {1, 0, 0}, {0, 1, 0}, {0, 0, -1}};

}  // namespace

std::array<int, 6> NumbersWith(int shown, int upper) {
    const Vector3 from = sides[shown - 1], to = sides[upper - 1];
    const auto turned = [&](Vector3 side) {
        if (from == to) return side;
        if (shown + upper != 7) {  // a quarter turn
            const Vector3 axis = Cross(from, to);
            return axis * Dot(axis, side) + Cross(axis, side);
        }
        const Vector3 axis{from.y, from.z, from.x};  // a half turn
        return axis * (2 * Dot(axis, side)) - side;
    };
    std::array<int, 6> numbers;
    for (int number = 1; number <= 6; ++number) {
        const Vector3 side = turned(sides[number - 1]);
        numbers[std::ranges::find(sides, side) - sides] = number;
    }
    return numbers;
}

// A contact between a corner and the felt or the rim.
struct RollingDie::Contact {
    Vector3 arm, normal;  // from the centre of the die; away from the surface
    float bounce = 0, grip = 0;
    float push = 0;  // accumulated impulses: along the normal, and across it
    Vector3 friction;
};

RollingDie::RollingDie(const RollInfo& thrown)
    : position_(Start),
      speed_(thrown.force),
      spin_(thrown.torque * (1 / inertia)),
      axes_{Rotated({1, 0, 0}, thrown.rotation), Rotated({0, 1, 0}, thrown.rotation),
            Rotated({0, 0, 1}, thrown.rotation)},
      rests_(false) {
    if (const float spin = Length(spin_); spin > maxSpin) spin_ = spin_ * (maxSpin / spin);
}

void RollingDie::Advance(float seconds) {
    for (left_ += seconds; left_ >= stepSeconds && !rests_; left_ -= stepSeconds) Step();
}

int RollingDie::UpperFace() const {
    const float up[] = {axes_[2].z, -axes_[1].z, -axes_[0].z, axes_[0].z, axes_[1].z, -axes_[2].z};
    return static_cast<int>(std::ranges::max_element(up) - up) + 1;
}

Vector3 RollingDie::VelocityAt(Vector3 arm) const { return speed_ + Cross(spin_, arm); }

void RollingDie::ApplyImpulse(Vector3 impulse, Vector3 arm) {
    speed_ = speed_ + impulse;
    spin_ = spin_ + Cross(arm, impulse) * (1 / inertia);
}

int RollingDie::FindContacts(Contacts& found) {
    int count = 0;
    float maxDepth = 0;
    Vector3 inwards;
    bool isInside = true;
    const auto add = [&](Vector3 arm, Vector3 normal, const Ground& ground) {
        const float speed = Dot(VelocityAt(arm), normal);
        found[count++] = {arm, normal, speed < -minBounceSpeed ? -speed * ground.bounce : 0, ground.grip, 0, {}};
    };
    for (int i = 0; i < 8; ++i) {
        const auto half = [&](int bit) { return i & bit ? 0.5f - cornerRadius : cornerRadius - 0.5f; };
        const Vector3 arm = axes_[0] * half(1) + axes_[1] * half(2) + axes_[2] * half(4);
        const Vector3 corner = position_ + arm;
        if (corner.z < cornerRadius + contactDistance) {
            add(arm - Vector3{0, 0, cornerRadius}, {0, 0, 1}, felt);
            maxDepth = std::max(maxDepth, cornerRadius - corner.z);
        }
        const float distance = std::sqrt(corner.x * corner.x + corner.y * corner.y),
                    over = distance + cornerRadius - TrayRadius;
        if (over <= 0) continue;
        isInside = false;
        if (!isInTray_) continue;
        const Vector3 normal{-corner.x / distance, -corner.y / distance, 0};
        add(arm - normal * cornerRadius, normal, rim);
        if (over > Length(inwards)) inwards = normal * over;
    }
    isInTray_ = isInTray_ || isInside;  // until then it flies over the rim
    position_ = position_ + Vector3{0, 0, maxDepth * 0.3f} + inwards * 0.3f;
    return count;
}

// Applies the impulse that stops the corner from moving into the surface, and as much friction as the surface's grip
// allows.
void RollingDie::Resolve(Contact& contact) {
    const auto weight = [&](Vector3 direction) {
        const Vector3 turns = Cross(contact.arm, direction);
        return 1 / (1 + Dot(turns, turns) / inertia);
    };
    const float missing = contact.bounce - Dot(VelocityAt(contact.arm), contact.normal);
    const float push = std::max(0.f, contact.push + missing * weight(contact.normal));
    ApplyImpulse(contact.normal * (push - contact.push), contact.arm);
    contact.push = push;

    const Vector3 speed = VelocityAt(contact.arm), across = speed - contact.normal * Dot(speed, contact.normal);
    const float slides = Length(across);
    if (slides < 1e-5f) return;
    Vector3 friction = contact.friction - across * weight(across * (1 / slides));
    const float maxFriction = contact.grip * contact.push, size = Length(friction);
    if (size > maxFriction) friction = friction * (maxFriction / size);
    ApplyImpulse(friction - contact.friction, contact.arm);
    contact.friction = friction;
}

void RollingDie::Rotate() {
    for (Vector3& axis : axes_) axis = axis + Cross(spin_, axis + Cross(spin_, axis) * (stepSeconds / 2)) * stepSeconds;
    axes_[0] = axes_[0] * (1 / Length(axes_[0]));
    axes_[1] = axes_[1] - axes_[0] * Dot(axes_[0], axes_[1]);
    axes_[1] = axes_[1] * (1 / Length(axes_[1]));
    axes_[2] = Cross(axes_[0], axes_[1]);
}

void RollingDie::Step() {
    speed_.z -= gravity * stepSeconds;
    Contacts contacts;
    const int count = FindContacts(contacts);
    for (int round = 0; round < 10; ++round)
        for (int i = 0; i < count; ++i) Resolve(contacts[i]);
    if (count > 0) spin_ = spin_ * (1 - 3.5f * stepSeconds);  // the soft felt slows the spin
    position_ = position_ + speed_ * stepSeconds;
    Rotate();
    time_ += stepSeconds;
    quiet_ = count >= 3 && Length(speed_) < 0.2f && Length(spin_) < 0.5f ? quiet_ + stepSeconds : 0;
    rests_ = quiet_ > 0.06f || time_ >= maxSeconds;
}

}  // namespace Game::GameEvents
