// What a first step shows: a hand that points, a guest who speaks. The tutorial's script makes these, sets their
// properties and lets them look for their targets by ApplySettings.
#pragma once
#include "engine/scenes/animation_handler.h"
#include "platform/base/math.h"

namespace DeduzUrazod {
class LocaleGroup;
class LocationScene;
}  // namespace DeduzUrazod

namespace Game {

class IAnimation : public Owner {
  public:
    virtual bool ApplySettings() = 0;  // false: it can't be shown now
    virtual void Start() = 0;
    virtual void Place() {}        // anew, when what it belongs to has moved
    virtual void StepAside() = 0;  // the player does something else: nothing may hide that
    virtual void Leave() = 0;
    Object* Scene() const;
    Rect AreaOfTargets(const Object& in) const;  // around all of them, in its space

    std::string TemplatePath, SceneName;
    std::string ApplySettingsLuaFuncName;  // of the scene's script; gets this, and may add targets
    std::vector<Ref<Object>> Targets;      // what is meant
    static void Describe();

  protected:
    explicit IAnimation(Ref<DeduzUrazod::AnimationHandler> handler) : handler_(std::move(handler)) {}
    bool FindScene();
    bool CallScene(const std::string& function);  // an empty name is none
    // A copy of a template, over everything in the scene but below the windows. Null, with an error line, without one.
    Object* AddView(const std::string& path, int order, Object& parent) const;
    void Fade(Ref<Object> view, float to) const;  // it goes when it can't be seen any more
    DeduzUrazod::AnimationHandler& Movements() const { return *handler_; }

    Ref<DeduzUrazod::LocationScene> scene_;

  private:
    Ref<DeduzUrazod::AnimationHandler> handler_;
};

// Things in the trees of scenes, by their names.
struct TutorialHelper {
    // "Panel/Button#1": the second object called Button below Panel. Names are parted by "/" or "."; what stands between
    // them doesn't matter. Null when there is none.
    static Object* SearchTargetObject(const Object& scene, std::string_view path);
    static void Describe();
};

}  // namespace Game
