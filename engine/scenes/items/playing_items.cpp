/*
 * Ties video and particle items to the player or particle component on their own object. The
 * component is looked up on each call instead of being stored, so one that is added later is found
 * too. Describe() exposes both kinds to scripts.
 */
#include "engine/scenes/items/playing_items.h"

#include "platform/types/describe.h"

namespace DeduzUrazod {

Ref<TheoraVideoPlayerAbstract> SceneItemVideo::VideoComponent() const {
    return Host().Get<TheoraVideoPlayerAbstract>();
}

// Without a player, the object's own rectangle serves as the area.
Rect SceneItemVideo::Area() const {
    const Ref<TheoraVideoPlayerAbstract> player = VideoComponent();
    return player ? player->Area() : Host().Rectangle();
}

Ref<TavroParticle> SceneItemParticle::Particle() const { return Host().Get<TavroParticle>(); }

void SceneItemVideo::Describe() {
    Class<SceneItemVideo> c("DeduzUrazod.Scene.SceneItems.SceneItemVideo");
    c.bases<ColoredSceneItem, IAnimationHandlerRegistar>();
    c.property("VideoComponent", &SceneItemVideo::VideoComponent);
    c.property("Effects", +[](const SceneItemVideo& item) { return &EffectsOf<ShaderEffects>(item); });
}

void SceneItemParticle::Describe() {
    Class<SceneItemParticle> c("DeduzUrazod.Scene.SceneItems.SceneItemParticle");
    c.bases<SceneItemAbstract, IAnimationHandlerRegistar>();
    c.property("Particle", &SceneItemParticle::Particle);
    c.property("Effects", +[](const SceneItemParticle& item) {
        // Null if the object has no particle component, so scripts must check.
        const Ref<TavroParticle> particle = item.Particle();
        return particle ? particle->Effects() : nullptr;
    });
}

}  // namespace DeduzUrazod
