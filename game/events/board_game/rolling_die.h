// Simulates a die in a round tray: it flies in over the rim, bounces, rolls and comes to rest. The same throw always
// ends the same way; tools/dice/main.cpp searches for throws that end well.
//     RollingDie die(thrown);
//     while (!die.Rests()) die.Advance(seconds);  // once per frame; draw the die at Position() with its Axes()
// Lengths are in edges of the die. x points right, y up and z towards the player; (0, 0, 0) is the centre of the felt.
#pragma once
#include <array>

#include "platform/base/math.h"

namespace Game::GameEvents {

// A throw, as it is recorded.
struct RollInfo {
    Vector3 rotation;       // degrees about x, then y, then z
    Vector3 torque, force;  // impulses on a die of mass 1
    int value = 0;          // the face that ends on top; 0 if unknown
};

// Returns the numbers of faces 1 to 6 after rotating the whole die so that face `shown` lies where `upper` was.
std::array<int, 6> NumbersWith(int shown, int upper);

class RollingDie {
  public:
    static constexpr Vector3 Start{1.5f, -3.9f, 2.4f};  // beside the tray, in the player's hand
    static constexpr float TrayRadius = 1.86f;

    RollingDie() = default;  // at rest with face 1 on top
    explicit RollingDie(const RollInfo& thrown);
    void Advance(float seconds);

    bool Rests() const { return rests_; }
    float Time() const { return time_; }
    Vector3 Position() const { return position_; }
    const std::array<Vector3, 3>& Axes() const { return axes_; }  // directions of its own x, y and z
    int UpperFace() const;                                        // 1 to 6

  private:
    struct Contact;
    using Contacts = std::array<Contact, 16>;

    void Step();
    int FindContacts(Contacts& found);
    void Resolve(Contact& contact);
    void Rotate();
    Vector3 VelocityAt(Vector3 arm) const;
    void ApplyImpulse(Vector3 impulse, Vector3 arm);

    Vector3 position_{-0.24f, -0.17f, 0.5f}, speed_, spin_;
    std::array<Vector3, 3> axes_{Vector3{0.96f, -0.28f, 0}, {0.28f, 0.96f, 0}, {0, 0, 1}};
    float time_ = 0, left_ = 0, quiet_ = 0;
    bool isInTray_ = false, rests_ = true;
};

}  // namespace Game::GameEvents
