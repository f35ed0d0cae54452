/*
 * Creates effects as copies of templates and follows each one until it ends. Make() finds the
 * original, copies it under a parent and records the copy; CreateParticle() and PlayParticle()
 * build on it and differ in who destroys the result. TavroParticle has no end event to wait for:
 * `isCompletionDue_` says that an end is still to be reported, and OnUpdate() polls IsAlive()
 * until it can do so. Pausing, cancelling and finishing all clear that flag, which keeps an end
 * from being reported twice.
 */
#include "engine/scenes/particles_group.h"

#include "engine/scenes/location_scene.h"
#include "engine/scenes/particles_manager.h"
#include "engine/scenes/scene_tools.h"
#include "platform/base/log.h"
#include "platform/effects/skeleton.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "platform/ui/canvas.h"

namespace DeduzUrazod {

// --- TavroParticle

bool TavroParticle::IsAlive() const {
    // One living part is enough: a burst whose particles are gone still counts as alive while a
    // skeleton below it plays.
    return std::ranges::any_of(Host().GetAllInChildren<Particles>(), &Particles::IsAlive) ||
           std::ranges::any_of(Host().GetAllInChildren<Skeleton>(), [](auto* s) { return !s->Playing().empty(); });
}

bool TavroParticle::IsEndless() const {
    // A single endless part makes the whole effect endless, and then Play() and OnEnabled() leave
    // `isCompletionDue_` false, so OnUpdate() won't report an end.
    return std::ranges::any_of(Host().GetAllInChildren<Particles>(), &Particles::IsEndless) ||
           std::ranges::any_of(Host().GetAllInChildren<Skeleton>(), &Skeleton::IsLooping);
}

ShaderEffects* TavroParticle::Effects() const {
    const Particles* particles = Particle();
    return particles ? &EffectsOf<ShaderEffects>(*particles) : nullptr;
}

std::string TavroParticle::ShownSprite() const {
    const Particles* particles = Particle();
    return particles && !particles->Sprites().empty() ? particles->Sprites().front() : "";
}

void TavroParticle::Change(const std::string& sprite) {
    Particles* particles = Particle();
    // An empty name removes the sprites altogether instead of setting one without a name.
    if (particles && sprite != ShownSprite())  // there may be others beside the first one
        particles->SetSprites(sprite.empty() ? std::vector<std::string>() : std::vector{sprite});
}

void TavroParticle::Hold(bool held) {
    for (auto* particles : Host().GetAllInChildren<Particles>()) particles->SetHeld(held);
    // Releasing sets the time scale to 1, whatever it was before, so a skeleton with another speed
    // loses it here.
    for (auto* skeleton : Host().GetAllInChildren<Skeleton>()) skeleton->SetTimeScale(held ? 0 : 1);
}

void TavroParticle::OnCreated() {
    // Play() shows the object again, since it restarts inactive ones.
    if (!playOnAwake_) Host().SetActive(false);
}

void TavroParticle::Restart() {
    Host().SetActive(false);  // components restart when they are enabled
    Host().SetActive(true);
    // The effect may have been paused before, and a held effect would stand still after its
    // restart.
    Hold(false);
}

void TavroParticle::Play() {
    // An effect that is still running goes on from where it is; one that is hidden or has ended
    // starts again.
    if (!Host().IsActive() || !IsAlive()) Restart();
    Hold(false);
    // Needed even without a restart, because Pause() has cleared the flag.
    isCompletionDue_ = !IsEndless();
}

void TavroParticle::Pause() {
    // Remembered for Resume(), which could not tell otherwise whether the effect ended before the
    // pause.
    wasIdle_ = !IsAlive();
    // Keeps OnUpdate() from reporting an end during the pause.
    isCompletionDue_ = false;
    Hold(true);
}

// Particles that had ended before the pause aren't restarted.
void TavroParticle::Resume() {
    // The flag is used up here, so it applies to one pause only.
    if (std::exchange(wasIdle_, false))
        Hold(false);
    else
        Play();
}

void TavroParticle::Cancel(bool callOnComplete) {
    for (auto* particles : Host().GetAllInChildren<Particles>()) particles->StopEmitting();
    for (auto* skeleton : Host().GetAllInChildren<Skeleton>()) skeleton->Stop();
    // The flag is cleared first, even if the caller wants no callback. OnUpdate() therefore stays
    // silent when the remaining particles die out later.
    if (std::exchange(isCompletionDue_, false) && callOnComplete) OnComplete();
}

void TavroParticle::OnUpdate() {
    if (!isCompletionDue_ || IsAlive()) return;
    isCompletionDue_ = false;
    // Hidden before the callback, not after it: a callback that plays the effect again would
    // otherwise have it hidden at once.
    if (!playOnAwake_) Host().SetActive(false);
    OnComplete();
}

// --- ParticlesGroup

// Effects of a scene that is seen through a camera lie in its last canvas: above all items, except those with a sorting
// of their own. These have a canvas, too, but an effect shouldn't disappear together with an item.
Object& ParticlesGroup::DefaultParent() const {
    if (Canvas::RootAbove(Host())) return Host();
    const auto canvases = Host().GetAllInChildren<Canvas>();
    // Searches from the end for a canvas that is its own root, which leaves out the nested
    // canvases of items. Without a match, the group's own object is the parent.
    const auto last = std::ranges::find_if(canvases.rbegin(), canvases.rend(), [](const Canvas* canvas) {
        return canvas->IsInScene() && Canvas::RootAbove(canvas->Host()) == canvas;
    });
    return last == canvases.rend() ? Host() : (*last)->Host();
}

TavroParticle* ParticlesGroup::Make(const Value& prefab, Object* parent, const std::optional<std::string>& camera) {
    std::shared_ptr<Template> file;
    Ref<TavroParticle> listed;
    if (prefab.Is<std::string>()) {
        const auto name = prefab.To<std::string>(), path = "effects/" + name;
        // The manager's container comes first, so a prefab in it hides a file of the same name.
        if (const Ref<ParticlesManager> manager = ParticlesManager::Instance()) listed = manager->FindPrefab(name);
        if (!listed && Template::Exists(path)) file = Template::Load(path);
        if (!listed && !file) {
            LogError(this, "ParticlesGroup: Particle prefab named \"{}\" not found.", name);
            return nullptr;
        }
    } else {
        listed = prefab.To<Ref<TavroParticle>>();
    }
    // `file` holds the loaded template until the copy has been made.
    const Object& original = file ? file->Root() : listed->Host();
    Object& copy = Object::Copy(original, parent ? parent : &DefaultParent());
    // Without a value, the copy keeps the layers of its original.
    if (camera) {
        if (camera->empty())
            SceneTools::SetActiveCameraLayer(copy);
        else
            SceneTools::SetLayerForCamera(copy, *camera);
    }
    // Templates needn't contain a TavroParticle; one is added to the copy so that it can be
    // followed like the others.
    auto* particle = copy.Get<TavroParticle>();
    if (!particle) particle = &copy.Add<TavroParticle>();
    // Effects that ended by themselves leave null references behind. They are dropped whenever a
    // new one is made, so the list doesn't grow with each burst.
    std::erase_if(particles_, [](const auto& particle) { return !particle; });
    particles_.emplace_back(particle);
    return particle;
}

TavroParticle* ParticlesGroup::CreateParticle(const Value& prefab, Object* parent,
                                              const std::optional<std::string>& camera, bool registerAnimation) {
    TavroParticle* particle = Make(prefab, parent, camera);
    if (particle && Movements && registerAnimation) Movements->Register(Ref<IAnimationEntity>(particle));
    return particle;
}

TavroParticle* ParticlesGroup::PlayParticle(const Value& prefab, Vector2 position, Object* parent,
                                            const std::optional<std::string>& camera) {
    TavroParticle* particle = Make(prefab, parent, camera);
    if (!particle) return nullptr;
    // Set after the copy has its parent, so the position holds wherever that parent is.
    particle->Host().SetWorldPosition(position);
    // Registered without a callback, as there is no end at which to destroy it.
    if (particle->IsEndless()) {
        if (Movements) Movements->Register(Ref<IAnimationEntity>(particle));
        return particle;
    }
    // Holds a reference that is checked when the end comes, since DestroyParticle() or
    // DestroyAll() may have been faster.
    const auto destroy = [object = Ref<Object>(&particle->Host())] {
        if (object) Destroy(*object);
    };
    if (Movements)
        Movements->Register(Ref<IAnimationEntity>(particle), [destroy](bool) { destroy(); });
    else
        particle->OnComplete = destroy;
    return particle;
}

void ParticlesGroup::DestroyParticle(TavroParticle& particle) {
    // Only effects recorded in this group are destroyed; one from another group is reported and
    // left alone.
    if (std::erase(particles_, &particle) == 0) return LogError(&particle, "ParticlesGroup: Can't remove particle.");
    Destroy(particle.Host());
}

void ParticlesGroup::DestroyAll() {
    // The list is emptied before the loop, so that nothing that runs during destruction can change
    // it while it is being walked.
    for (const Ref<TavroParticle>& particle : std::exchange(particles_, {})) {
        if (particle) Destroy(particle->Host());
    }
}

void ParticlesPrefabsContainer::Describe() {
    Class<ParticlesPrefabsContainer> c("DeduzUrazod.ParticlesPrefabsContainer");
    c.bases<Component>();
    DescribeFields(c);
}

void ParticlesGroup::Describe() {
    TavroParticle::Describe();
    ParticlesPrefabsContainer::Describe();
    Class<ParticlesGroup> c("DeduzUrazod.ParticlesGroup");
    c.bases<Component>();
    c.property("Name", +[](ParticlesGroup& group) { return group.Host().Name(); });
    c.property("AnimationHandler", +[](ParticlesGroup& group) { return group.Movements; },
               +[](ParticlesGroup& group, Ref<AnimationHandler> movements) { group.Movements = movements; });
    using Camera = std::optional<std::string>;
    c.method("CreateParticle", +[](ParticlesGroup& group, const Value& prefab, Object* parent, const Camera& camera,
                                   std::optional<bool> isRegistered) {
        // Scripts that leave out the flag get a registered animation.
        return group.CreateParticle(prefab, parent, camera, isRegistered.value_or(true));
    }).optional();
    c.method("PlayParticle", &ParticlesGroup::PlayParticle).optional();
    // The optional flag is ignored: the particle's animation always ends with it.
    c.method("DestroyParticle", +[](ParticlesGroup& group, const Value& particle, std::optional<bool>) {
        if (const auto found = particle.To<Ref<TavroParticle>>()) return group.DestroyParticle(*found);
        LogError(&group, "ParticlesGroup: Can't remove particle.");  // it has ended by itself
    });
    c.method("DestroyAll", &ParticlesGroup::DestroyAll);
}

void TavroParticle::Describe() {
    Class<TavroParticle> c("DeduzUrazod.TavroParticle");
    c.bases<Component, IAnimationEntity, ITavroGraph>();
    c.parts<&TavroParticle::playOnAwake_>();
    c.method("Restart", &TavroParticle::Restart);
    c.method("Play", &TavroParticle::Play);
    c.property("Particle", &TavroParticle::Particle);
    c.property("Effects", &TavroParticle::Effects);
}

}  // namespace DeduzUrazod
