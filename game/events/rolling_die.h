// A die in a round tray: it flies in over the rim, bounces, rolls and comes to rest. The same throw ends the same way each
// time; tools/dice/main.cpp looks for those that end well.
//     RollingDie die(thrown);
//     while (!die.Rests()) die.Advance(seconds);  // a frame each; draw it at Place() with its Axes()
// Lengths are its edge. x points right, y up, z towards the player, and the middle of the felt is (0, 0, 0).
#pragma once
#include <array>

#include "platform/base/math.h"

namespace Game::GameEvents {

// A line in the list of recorded throws.
struct DieThrow {
    Vector3 rotation;       // degrees about x, then y, then z
    Vector3 torque, force;  // impulses on a die that weighs 1
    int value = 0;          // the face that ends on top
};

// What faces 1 to 6 show when the die is turned as a whole so that `shown` comes to lie where `upper` was.
std::array<int, 6> NumbersWith(int shown, int upper);

class RollingDie {
  public:
    static constexpr Vector3 Start{1.5f, -3.9f, 2.4f};  // beside the tray, in the player's hand
    static constexpr float TrayRadius = 1.86f;

    RollingDie() = default;  // lies there with face 1 on top
    explicit RollingDie(const DieThrow& thrown);
    void Advance(float seconds);

    bool Rests() const { return rests_; }
    float Time() const { return time_; }
    Vector3 Place() const { return place_; }
    const std::array<Vector3, 3>& Axes() const { return axes_; }  // where its own x, y and z point
    int UpperFace() const;                                        // 1 to 6
    float Tilt() const;                                           // of that face: 0 when it lies flat

  private:
    struct Contact;
    using Contacts = std::array<Contact, 16>;

    void Step();
    int FindContacts(Contacts& found);
    void Push(Contact& contact);
    void Turn();
    Vector3 VelocityAt(Vector3 arm) const;
    void Hit(Vector3 impulse, Vector3 arm);

    Vector3 place_{-0.24f, -0.17f, 0.5f}, speed_, spin_;
    std::array<Vector3, 3> axes_{Vector3{0.96f, -0.28f, 0}, {0.28f, 0.96f, 0}, {0, 0, 1}};
    float time_ = 0, left_ = 0, quiet_ = 0;
    bool isInTray_ = false, rests_ = true;
};

}  // namespace Game::GameEvents
