// Lets scripts play effects outside of their own scene.
//
//     ParticlesManager.Instance:GetGroup("confetti", true):PlayParticle("boardgame_prize", Vector2(0, 200))
#pragma once
#include <map>
#include <string>

#include "engine/scenes/particles_group.h"
#include "platform/base/texts.h"

namespace DeduzUrazod {

// Finds groups by name: that of each loaded scene, which has the scene's name, and others that scripts make for effects
// above all screens and windows.
class ParticlesManager final : public Component {
  public:
    static Ref<ParticlesManager> Instance();
    // All return null if there is no group, and log an error.
    ParticlesGroup* CreateGroup(const std::string& name);
    ParticlesGroup* GetGroup(const std::string& name, bool createEmpty);
    void RemoveGroup(const std::string& name);
    void DestroyObject();                                          // removes all groups but those of scenes
    Ref<TavroParticle> FindPrefab(const std::string& name) const;  // in its container; null if missing
    static void Describe();

  protected:
    void OnCreated() override;

  private:
    ParticlesGroup* Find(const std::string& name) const;

    Ref<ParticlesPrefabsContainer> prefabsContainer_;
    std::map<std::string, Ref<ParticlesGroup>, LessIgnoringCase> groups_;  // without those of scenes
};

}  // namespace DeduzUrazod
