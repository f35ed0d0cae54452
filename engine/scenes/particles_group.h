// Plays effects in a scene, such as bursts and sparkles, by the names of their templates in effects/.
//
//     this.ParticlesGroup:PlayParticle("boardgame_prize", Vector2(0, 200))    -- destroyed when it ends
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/animation_entity.h"
#include "engine/effects/tavro_sprite.h"
#include "engine/resources/prefabs_container.h"
#include "platform/effects/particles.h"
#include "platform/objects/object.h"
#include "platform/types/types.h"

namespace DeduzUrazod {

class AnimationHandler;

// Plays all skeletons and particles at or below its object as one animation.
class TavroParticle final : public Component, public UpdateHandler, public IAnimationEntity, public ITavroGraph {
  public:
    void Restart();
    void Play();  // resumes, or restarts if it had ended
    void Pause() override;
    void Resume() override;
    void Cancel(bool callOnComplete) override;  // existing particles finish their lifetime
    bool IsAlive() const;
    bool IsEndless() const;
    // The first Particles, which show the sprite, and their effects. Null if there are none.
    Particles* Particle() const { return Host().GetInChildren<Particles>(); }
    ShaderEffects* Effects() const;
    ResourceType ResType() const override { return ResourceType::ParticleSprite; }
    static void Describe();

  protected:
    void OnCreated() override;
    void OnEnabled() override { isCompletionDue_ = !IsEndless(); }
    void OnUpdate() override;
    std::string ShownSprite() const override;
    std::shared_ptr<const gfx::Sprite> ShownPicture() const override { return gfx::FindSprite(ShownSprite()); }
    void Change(const std::string& sprite) override;
    ShaderEffects* FindEffects() const override { return Host().GetInChildren<ShaderEffects>(); }

  private:
    void Hold(bool held);
    bool playOnAwake_ = true;       // if not, the object is hidden except while it plays: call Play()
    bool isCompletionDue_ = false;  // OnComplete is still to be called
    bool wasIdle_ = false;          // it had already ended when it was paused
};

// Effects that a template contains itself, for the ParticlesManager. All others are files.
class ParticlesPrefabsContainer final : public PrefabsContainerTemplate<TavroParticle> {
  public:
    static void Describe();
};

class ParticlesGroup final : public Component {
  public:
    // Pauses and cancels the effects together with its other animations. In a scene, that of the scene; may be null.
    Ref<AnimationHandler> Movements;

    // `prefab` is the name of a template, or a TavroParticle to copy. The effect exists until it is destroyed. Without
    // a parent, it becomes a child of the scene. `camera` names the camera that shows it; "" means the active one. Logs
    // an error and returns null if there is no such template.
    TavroParticle* CreateParticle(const Value& prefab, Object* parent = nullptr,
                                  const std::optional<std::string>& camera = {}, bool registerAnimation = true);
    // Plays the effect at a world position, and destroys it when it ends or when the player leaves the scene. An endless
    // one isn't destroyed, and plays again when the player returns.
    TavroParticle* PlayParticle(const Value& prefab, Vector2 position, Object* parent = nullptr,
                                const std::optional<std::string>& camera = {});
    void DestroyParticle(TavroParticle& particle);
    void DestroyAll();
    static void Describe();

  private:
    Object& DefaultParent() const;
    TavroParticle* Make(const Value& prefab, Object* parent, const std::optional<std::string>& camera);
    std::vector<Ref<TavroParticle>> particles_;
};

}  // namespace DeduzUrazod
