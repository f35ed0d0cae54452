// Effects of a scene by the names of their templates in effects/: sparkles, bursts, what glows for a while.
//
//     this.ParticlesGroup:PlayParticle("celebration", Vector2(0, 200))    -- goes when it is over
#pragma once
#include "engine/core/animation_entity.h"
#include "platform/objects/object.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

// The skeletons and particles at and below its object, as one movement.
class TavroParticle final : public Component, public UpdateHandler, public IAnimationEntity {
  public:
    void Restart();
    void Play();  // goes on, or begins anew when it was over
    void Pause() override;
    void Resume() override;
    void Cancel(bool callOnComplete) override;  // what flies already lives on
    bool IsAlive() const;
    bool IsEndless() const;
    static void Describe();

  protected:
    void OnEnabled() override { isAwaited_ = !IsEndless(); }
    void OnUpdate() override;

  private:
    void Hold(bool held);
    bool isAwaited_ = false;  // its end hasn't been told yet
    bool wasIdle_ = false;    // when it was paused
};

class ParticlesGroup final : public Component {
  public:
    // `prefab` is the name of a template, or particles that are copied.
    // Stays until it is destroyed. Without a parent it lies on the scene. `camera` sees it; "" is the active one. Null,
    // with an error line, when there is no such template.
    TavroParticle* CreateParticle(const Value& prefab, Object* parent = nullptr,
                                  const std::optional<std::string>& camera = {}, bool registerAnimation = true);
    // At a place of the world, until it is over or the player leaves the scene.
    TavroParticle* PlayParticle(const Value& prefab, Vector2 position, Object* parent = nullptr,
                                const std::optional<std::string>& camera = {});
    void DestroyParticle(TavroParticle& particle);
    void DestroyAll();
    static void Describe();

  private:
    TavroParticle* Make(const Value& prefab, Object* parent, const std::optional<std::string>& camera);
    std::vector<Ref<TavroParticle>> made_;
};

}  // namespace DeduzUrazod
