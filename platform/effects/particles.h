// Particles on a canvas: they begin at the middle of the object when it is switched on, and are drawn in its place among
// the others. Pictures and colours take turns.
#pragma once
#include "platform/effects/particle_cloud.h"
#include "platform/ui/graphic.h"

class Particles final : public Graphic, public ParticleSettings {
  public:
    void Restart() { cloud_.Start(); }
    void StopEmitting() { cloud_.StopEmitting(); }  // those that fly go on
    bool IsAlive() const { return cloud_.IsAlive(); }

    // How one is to be drawn now: a square of this size about its middle, in the object's space.
    struct Look {
        const std::string& sprite;
        Color color;
        Vector2 place;
        float size, turn;
    };
    template <class F>
    void ForEach(F&& draw) const {
        for (const auto& particle : cloud_.Particles()) draw(LookOf(particle));
    }
    static void Describe();

  protected:
    void OnEnabled() override { Restart(); }
    void OnUpdate() override;

  private:
    Look LookOf(const ParticleCloud::Particle& particle) const;

    std::vector<std::string> sprites_;  // "group:name"
    std::vector<Color> colors_;
    ParticleCloud cloud_;
};
