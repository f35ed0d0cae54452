// Particles on a canvas. They start in the middle of the object when it is enabled, and are drawn in its place among
// the other graphics. Successive particles cycle through the sprites and colours.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/effects/particle_cloud.h"
#include "platform/ui/graphic.h"

namespace pond {

class Particles final : public Graphic, public UpdateHandler, public ParticleSettings {
  public:
    void Restart() { cloud_.Start(); }
    void StopEmitting() { cloud_.StopEmitting(); }  // existing particles continue
    void SetHeld(bool held) { isHeld_ = held; }     // pauses the movement
    bool IsAlive() const { return cloud_.IsAlive(); }
    const std::vector<std::string>& Sprites() const { return sprites_; }
    void SetSprites(std::vector<std::string> names) {
        sprites_ = std::move(names);
        Changed();
    }
    bool IsEndless() const { return loop || (rate > 0 && seconds == 0); }
    static void Describe();

  protected:
    void OnEnabled() override { Restart(); }
    void OnUpdate() override;
    void Build(gfx::Mesh& mesh) override;

  private:
    void Add(gfx::Mesh& mesh, const std::shared_ptr<const gfx::Sprite>& sprite,
             const ParticleCloud::Particle& particle) const;

    std::vector<std::string> sprites_;  // "group:name"
    std::vector<Color> colors_;
    std::vector<std::shared_ptr<const gfx::Sprite>> loadedSprites_;
    ParticleCloud cloud_;
    bool isHeld_ = false;
};

}  // namespace pond
