// Scene items that play by themselves: videos, particle effects and skeletons. The scene pauses them while a window is
// open over it, and ends them when the player leaves.
#pragma once
#include "engine/scenes/animation_handler.h"
#include "engine/scenes/items/scene_item.h"
#include "engine/scenes/particles_group.h"
#include "engine/scenes/video_player.h"

namespace DeduzUrazod {

// Added to the object of a video player; its area is that of the video.
class SceneItemVideo final : public ColoredSceneItem, public IAnimationHandlerRegistar {
  public:
    SceneItemType Type() const override { return SceneItemType::Video; }
    Ref<TheoraVideoPlayerAbstract> VideoComponent() const;
    void Register(AnimationHandler& handler) override { RegisterWith(handler, VideoComponent()); }
    static void Describe();

  protected:
    Rect Area() const override;
};

// Added to the object of a TavroParticle.
class SceneItemParticle final : public SceneItemAbstract, public IAnimationHandlerRegistar {
  public:
    SceneItemType Type() const override { return SceneItemType::ParticleSystem; }
    Ref<TavroParticle> Particle() const;
    void Register(AnimationHandler& handler) override { RegisterWith(handler, Particle()); }
    static void Describe();
};

}  // namespace DeduzUrazod
