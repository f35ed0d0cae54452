// Small things that fly about: where each is, without drawing it. Plain values, so a whole effect can be run through in
// a test.
#pragma once
#include "platform/base/math.h"
#include "platform/effects/key_frames.h"

// Ranges go from x to y. Their values take turns instead of falling by chance, which would make clumps.
struct ParticleSettings {
    int count = 0;          // at once
    float rate = 0;         // or so many a second
    float delay = 0;        // before the first
    float seconds = 0;      // so long by rate, 0: without end
    bool loop = false;      // all over again, when the last ones are gone
    Vector2 life{1, 1};     // seconds
    Vector2 speed;          // units a second
    Vector2 angle{0, 360};  // of the speed: 0 is right, 90 up
    Vector2 size{16, 16};
    Vector2 spin;                        // degrees a second; what spins begins at any angle
    Vector2 area;                        // they begin anywhere in a rectangle of this size
    float gravity = 0;                   // units a second, each second; below 0 is down
    float drag = 0;                      // the share of the speed that is lost in a second, at first
    std::vector<KeyFrame> scale, alpha;  // over a life from 0 to 1
    static void Describe();
};

class ParticleCloud {
  public:
    struct Particle {
        Vector2 place, speed;
        float age, life;
        float size, turn, spin;
        int number;  // counted from the first one of all
    };

    void Start();
    void Advance(const ParticleSettings& settings, float seconds);
    void StopEmitting() { isEmitting_ = false; }
    bool IsAlive() const { return isEmitting_ || !particles_.empty(); }
    std::span<const Particle> Particles() const { return particles_; }  // oldest first

  private:
    void Emit(const ParticleSettings& settings, float seconds);
    void Add(const ParticleSettings& settings, float age);

    std::vector<Particle> particles_;
    double time_ = 0;  // since the start, or since it began all over again
    int emitted_ = 0;  // in that time
    int number_ = 0;   // in all
    bool isEmitting_ = true;
};
