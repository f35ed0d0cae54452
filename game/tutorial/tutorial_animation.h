// A part of a tutorial step: a hand that points, or a guest who speaks. The tutorial's script creates these objects,
// sets their properties, and calls ApplySettings, which finds their targets.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scenes/animation_handler.h"
#include "platform/base/math.h"

namespace DeduzUrazod {
class LocaleGroup;
class LocationScene;
class SceneBase;
}  // namespace DeduzUrazod

namespace Game {

class IAnimation : public Owner {
  public:
    virtual bool ApplySettings() = 0;  // false if it can't be shown now
    virtual void Start() = 0;
    virtual void Place() {}      // called when the layout has changed
    virtual void StepAside() {}  // hides what could cover other parts of the screen
    virtual void Leave() = 0;
    Object* Scene() const;

    std::string TemplatePath, SceneName;
    std::string ApplySettingsLuaFuncName;  // in the scene's script; receives this object and may add targets
    std::vector<Ref<Object>> Targets;      // what the step points at
    static void Describe();

  protected:
    explicit IAnimation(Ref<AnimationHandler> handler) : handler_(std::move(handler)) {}
    bool FindScene();
    bool CallScene(const std::string& function);  // no-op for an empty name
    // Adds a copy of a template, above everything in the scene but below the windows. Returns null and logs an error if
    // there is no such template.
    Object* AddView(const std::string& path, int order, Object& parent) const;
    AnimationHandler& Movements() const { return *handler_; }

    Ref<LocationScene> scene_;

  private:
    Ref<AnimationHandler> handler_;
};

// Finds scenes and the objects in them by name. The scripts of the screens use these functions, too.
struct TutorialHelper {
    // These return null and log an error if there is no such scene, or no such object and `showLog` is true.
    static Ref<SceneBase> FindScene(const std::string& name);
    // "Panel/Button#1" is the second object called Button below Panel. Names are separated by "/" or "."; objects
    // between them can be left out.
    static Object* SearchTargetObject(const Object& scene, std::string_view path, bool showLog = true);
    static void Describe();
};

}  // namespace Game
