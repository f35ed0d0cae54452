/*
 * Keeps a table of groups made by scripts and resolves names for them and for the groups of loaded
 * scenes. Creating, getting and removing all go through Find(), so they agree on which names are
 * taken. Only the groups in `groups_` belong to the manager; those of scenes are looked up anew
 * each time and are never destroyed here.
 */
#include "engine/scenes/particles_manager.h"

#include "engine/core/container.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/scenes_manager.h"
#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// Null until the first manager has been created, so callers of Instance() have to check.
Ref<ParticlesManager>& TheManager() {
    static Ref<ParticlesManager> manager;
    return manager;
}

}  // namespace

Ref<ParticlesManager> ParticlesManager::Instance() { return TheManager(); }

void ParticlesManager::OnCreated() {
    if (TheManager()) LogError(this, "Only one instance of ParticlesManager allowed!");
    // A second manager is reported, but still takes the place of the first.
    TheManager() = this;
}

ParticlesGroup* ParticlesManager::Find(const std::string& name) const {
    // The manager's own groups come before those of scenes. Both comparisons ignore case, so
    // "Confetti" finds "confetti".
    if (const auto own = groups_.find(name); own != groups_.end()) return own->second.Get();
    const auto scenes = Container::Get<IScenesManager>();
    for (const std::string& loaded : scenes->LoadedScenes()) {
        const Ref<SceneBase> scene = EqualIgnoringCase(loaded, name) ? scenes->GetSceneObject(loaded) : nullptr;
        // Scenes of other types have no group and are passed over.
        if (const auto* found = dynamic_cast<const LocationScene*>(scene.Get())) return &found->Particles();
    }
    return nullptr;
}

ParticlesGroup* ParticlesManager::CreateGroup(const std::string& name) {
    if (name.empty()) {
        LogError(this, "ParticlesManager: Can't create particle group with empty name.");
        return nullptr;
    }
    // This covers loaded scenes, too: a group with a scene's name would hide that of the scene,
    // because Find() looks in `groups_` first.
    if (Find(name)) {
        LogError(
            this,
            "ParticlesManager: Can't create a new particle group because there already exists a group named \"{}\".",
            name);
        return nullptr;
    }
    // The group gets an object of its own below the manager's, which RemoveGroup() can destroy as
    // a whole.
    auto& group = Object::Make(name, &Host()).Add<ParticlesGroup>();
    groups_[name] = &group;
    return &group;
}

ParticlesGroup* ParticlesManager::GetGroup(const std::string& name, bool createEmpty) {
    if (ParticlesGroup* group = Find(name)) return group;
    if (createEmpty) return CreateGroup(name);
    LogError(this, "ParticlesManager: Can't find a group of particles named \"{}\".", name);
    return nullptr;
}

void ParticlesManager::RemoveGroup(const std::string& name) {
    ParticlesGroup* group = Find(name);
    if (!group) {
        return LogError(this, "ParticlesManager: Can't delete a particle group named \"{}\", it does not exist.", name);
    }
    group->DestroyAll();
    // Nothing is erased for a scene's group, so it loses its effects but stays usable.
    if (groups_.erase(name)) Destroy(group->Host());
}

void ParticlesManager::DestroyObject() {
    // Takes the table away first, so that it is already empty while the groups are being
    // destroyed.
    for (const auto& [name, group] : std::exchange(groups_, {})) {
        if (group) Destroy(group->Host());
    }
}

Ref<TavroParticle> ParticlesManager::FindPrefab(const std::string& name) const {
    Ref<TavroParticle> prefab;
    if (prefabsContainer_) prefabsContainer_->TryGetByName(name, prefab);
    return prefab;
}

void ParticlesManager::Describe() {
    Class<ParticlesManager> c("DeduzUrazod.ParticlesManager");
    c.bases<Component>();
    c.staticProperty("Instance", &ParticlesManager::Instance);
    c.method("CreateGroup", &ParticlesManager::CreateGroup).optional();
    c.method("GetGroup", +[](ParticlesManager& all, const std::string& name, std::optional<bool> createEmpty) {
        return all.GetGroup(name, createEmpty.value_or(false));
    });
    c.method("RemoveGroup", &ParticlesManager::RemoveGroup);
    c.method("DestroyObject", &ParticlesManager::DestroyObject);
    c.field("prefabsContainer", &ParticlesManager::prefabsContainer_).optional().hidden();
}

}  // namespace DeduzUrazod
