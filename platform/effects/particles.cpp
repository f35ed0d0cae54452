#include "platform/effects/particles.h"

#include "platform/base/describe.h"
#include "platform/base/frame.h"

void Particles::OnUpdate() {
    if (!IsAlive()) return;
    cloud_.Advance(*this, ThisFrame().gameStep);
    Changed();
}

Particles::Look Particles::LookOf(const ParticleCloud::Particle& particle) const {
    static const std::string white;
    const auto number = static_cast<size_t>(particle.number);
    const float part = particle.age / particle.life;
    Color color = GetColor();
    if (!colors_.empty()) color = color * colors_[number % colors_.size()];
    color.a *= ValueAt(alpha, part, 1);
    return {.sprite = sprites_.empty() ? white : sprites_[number % sprites_.size()],
            .color = color,
            .place = particle.place,
            .size = particle.size * ValueAt(scale, part, 1),
            .turn = particle.turn};
}

void ParticleSettings::Describe() {
    Class<ParticleSettings> c("Game.ParticleSettings");
    c.field("count", &ParticleSettings::count);
    c.field("rate", &ParticleSettings::rate);
    c.field("delay", &ParticleSettings::delay);
    c.field("seconds", &ParticleSettings::seconds);
    c.field("loop", &ParticleSettings::loop);
    c.field("life", &ParticleSettings::life);
    c.field("speed", &ParticleSettings::speed);
    c.field("angle", &ParticleSettings::angle);
    c.field("size", &ParticleSettings::size);
    c.field("spin", &ParticleSettings::spin);
    c.field("area", &ParticleSettings::area);
    c.field("gravity", &ParticleSettings::gravity);
    c.field("drag", &ParticleSettings::drag);
    c.field("scale", &ParticleSettings::scale);
    c.field("alpha", &ParticleSettings::alpha);
}

void Particles::Describe() {
    Class<Particles> c("Game.Particles");
    c.bases<Graphic, ParticleSettings>();
    c.field("sprites", &Particles::sprites_);
    c.field("colors", &Particles::colors_);
    c.method("Restart", &Particles::Restart);
    c.method("StopEmitting", &Particles::StopEmitting);
    c.property("IsAlive", &Particles::IsAlive);
}
