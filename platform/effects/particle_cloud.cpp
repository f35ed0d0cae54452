/*
 * Moves particles step by step and emits new ones. Each Advance first moves and removes the
 * existing particles, then lets Emit add those that are due by now. Emit compares the number
 * emitted so far with the number due at the elapsed time, so emission keeps its pace at varying
 * frame rates. Add derives a particle's properties from its number and the settings, without
 * random numbers, so equal settings and steps give equal effects.
 */
#include "platform/effects/particle_cloud.h"

namespace pond {

namespace {

// Returns a number from 0 to 1. It belongs to an additive recurrence, a low-discrepancy sequence: multiples of an
// irrational number are spread evenly, however many there are. Each property uses a different one: otherwise they would
// correlate, and the fastest particles always fly to the left.
float TurnOf(int number, int use) {
    constexpr double steps[] = {0.618033989, 0.414213562, 0.732050808, 0.236067977,
                                0.645751311, 0.316624790, 0.605551275, 0.123105626};
    double turns = number * steps[use];
    return static_cast<float>(turns - std::floor(turns));
}

}  // namespace

void ParticleCloud::Start() {
    particles_.clear();
    time_ = 0;
    emitted_ = 0;
    number_ = 0;
    isEmitting_ = true;
}

void ParticleCloud::Advance(const ParticleSettings& settings, float seconds) {
    for (Particle& particle : particles_) {
        particle.age += seconds;
        particle.speed.y += settings.gravity * seconds;
        // The exponential makes the damping independent of the step: two steps of half the length
        // multiply to the same factor.
        particle.speed = particle.speed * std::exp(-settings.drag * seconds);
        particle.position = particle.position + particle.speed * seconds;
        particle.turn += particle.spin * seconds;
    }
    std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });
    Emit(settings, seconds);
}

void ParticleCloud::Emit(const ParticleSettings& settings, float seconds) {
    if (!isEmitting_) return;
    time_ += seconds;
    const auto since = static_cast<float>(time_ - settings.delay);
    if (since < 0) return;
    const bool isEndless = settings.rate > 0 && settings.seconds <= 0;
    const float byRate = settings.rate * (isEndless ? since : std::min(since, settings.seconds));
    constexpr ptrdiff_t maxParticles = 5000;  // whatever a script sets
    // Caps the living particles: with 4990 alive, at most 10 are added in this step.
    const auto room = static_cast<float>(emitted_ + maxParticles - std::ssize(particles_));
    for (; emitted_ < settings.count && emitted_ < room; emitted_++) Add(settings, 0);
    // Each particle gets the age it has reached since its exact due time: with a rate of 10 and no
    // burst, 0.25 s after the start, the ages are 0.25, 0.15 and 0.05 s.
    for (; emitted_ < settings.count + byRate && emitted_ < room; emitted_++) {
        Add(settings, since - static_cast<float>(emitted_ - settings.count) / settings.rate);
    }
    if (isEndless || since < settings.seconds) return;
    if (!settings.loop) {
        isEmitting_ = false;
    } else if (particles_.empty()) {
        // number_ runs on, so that a repetition gets other values than the one before.
        time_ = 0;
        emitted_ = 0;
    }
}

void ParticleCloud::Add(const ParticleSettings& settings, float age) {
    int use = 0;
    // Each call takes the next column of TurnOf: the seven ranges use 0 to 6, and the initial turn
    // uses 7, the last one there is.
    auto next = [&](Vector2 range) { return Lerp(range.x, range.y, TurnOf(number_, use++)); };
    float angle = next(settings.angle) * Pi / 180;
    Vector2 speed = Vector2(std::cos(angle), std::sin(angle)) * next(settings.speed);
    Vector2 position(next({-settings.area.x / 2, settings.area.x / 2}),
                     next({-settings.area.y / 2, settings.area.y / 2}));
    const float life = next(settings.life), size = next(settings.size), spin = next(settings.spin);
    // Counted even if the particle has already outlived its life after a long step, so that later
    // particles keep their values.
    const int number = number_++;
    if (age >= life) return;
    particles_.push_back({.position = position + speed * age,
                          .speed = speed,
                          .age = age,
                          .life = life,
                          .size = size,
                          .turn = spin == 0 ? 0 : 360 * TurnOf(number, use) + spin * age,
                          .spin = spin,
                          .number = number});
}

}  // namespace pond
