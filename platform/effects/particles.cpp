/*
 * Draws a simulated particle cloud as a mesh of textured rectangles. OnUpdate advances the cloud
 * by the game step and reports a change, and Build turns the current particles into four corners
 * each. The object is its own ParticleSettings, so count, rate and the other values are set
 * directly on it, and the simulation reads them at each step.
 */
#include "platform/effects/particles.h"

#include "platform/base/frame.h"
#include "platform/render/sprites.h"
#include "platform/types/describe.h"

namespace pond {

void Particles::OnUpdate() {
    if (!IsAlive() || isHeld_) return;
    const bool wereSeen = !cloud_.Particles().empty();
    cloud_.Advance(*this, ThisFrame().gameStep);
    // Also reports the step in which the last particle disappears; otherwise its picture would
    // stay.
    if (wereSeen || !cloud_.Particles().empty()) Changed();
}

void Particles::Build(gfx::Mesh& mesh) {
    for (const std::string& name : sprites_) {
        if (auto sprite = gfx::FindSprite(name)) loadedSprites_.push_back(std::move(sprite));
    }
    if (loadedSprites_.empty()) return;
    for (const auto& particle : cloud_.Particles()) {
        // Chosen by the particle's number, not its place in the list, so that it keeps its sprite
        // when older ones vanish. With 3 sprites, number 5 takes index 2.
        Add(mesh, loadedSprites_[static_cast<size_t>(particle.number) % loadedSprites_.size()], particle);
    }
    loadedSprites_.clear();  // the mesh holds those that it needs
}

void Particles::Add(gfx::Mesh& mesh, const std::shared_ptr<const gfx::Sprite>& sprite,
                    const ParticleCloud::Particle& particle) const {
    // Below 1, since the cloud drops particles as soon as their age reaches their life.
    const float part = particle.age / particle.life;
    Color color = GetColor();
    if (!colors_.empty()) color = color * colors_[static_cast<size_t>(particle.number) % colors_.size()];
    color.a *= ValueAt(alpha, part, 1);
    // The sprite's longer side gets the particle's size.
    const float size = particle.size * ValueAt(scale, part, 1) / std::max(sprite->size.x, sprite->size.y);
    const float turn = particle.turn * Pi / 180;
    // Scales and turns around the origin, then moves to the particle. Without scale keys, size 16
    // and a sprite of 32 x 8 give the factor 0.5, so 16 x 4 is drawn.
    const Matrix2D matrix{.a = std::cos(turn) * size,
                          .b = std::sin(turn) * size,
                          .c = -std::sin(turn) * size,
                          .d = std::cos(turn) * size,
                          .tx = particle.position.x,
                          .ty = particle.position.y};
    const auto& [width, height] = sprite->size;
    const auto& [left, top, right, bottom] = sprite->margin;
    // The margins widen the rectangle, but the middle of the unwidened one stays at the origin,
    // and the particle turns around it: width 10 with margins 1 and 3 spans -6 to 8.
    mesh.AddRect(sprite, {-width / 2 - left, -height / 2 - bottom, left + width + right, bottom + height + top},
                 sprite->area, gfx::Premultiplied(color));
    // These are the four corners that AddRect has just appended; those of earlier particles are
    // already in place.
    for (gfx::Vertex& corner : std::span(mesh.vertices).last(4)) {
        const Vector2 point = matrix.Apply({corner.x, corner.y});
        corner.x = point.x;
        corner.y = point.y;
    }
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

}  // namespace pond
