// Simulates particles without drawing them, so that tests can run through a whole effect.
#pragma once
#include <span>
#include <vector>

#include "platform/base/math.h"
#include "platform/effects/key_frames.h"

namespace pond {

// Ranges go from x to y. Their values are spread evenly instead of drawn at random, since random values form clusters.
struct ParticleSettings {
    int count = 0;          // emitted at once, at the beginning
    float rate = 0;         // emitted per second
    float delay = 0;        // seconds before the first
    float seconds = 0;      // duration of `rate`; 0 is endless
    bool loop = false;      // starts again when the last ones are gone
    Vector2 life{1, 1};     // seconds
    Vector2 speed;          // units per second
    Vector2 angle{0, 360};  // direction of the speed: 0 is right, 90 is up
    Vector2 size{16, 16};
    Vector2 spin;                        // degrees per second; spinning particles start at any angle
    Vector2 area;                        // size of the rectangle in which particles start
    float gravity = 0;                   // units per second, each second; negative is down
    float drag = 0;                      // the speed is multiplied by exp(-drag) each second
    std::vector<KeyFrame> scale, alpha;  // over a particle's life, from 0 to 1
    static void Describe();
};

class ParticleCloud {
  public:
    struct Particle {
        Vector2 position, speed;
        float age, life;
        float size, turn, spin;
        int number;  // counted since Start()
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
    double time_ = 0;  // since the start, or since the last repetition
    int emitted_ = 0;  // particles in that time
    int number_ = 0;   // particles since Start()
    bool isEmitting_ = true;
};

}  // namespace pond
