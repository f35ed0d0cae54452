/*
 * Lets scripts and C++ reach the effects on a camera's picture through the name of the camera's
 * object. A CameraEffects enters itself in one shared map when it is created, unless the name is
 * taken, and leaves the map when destroyed. A lookup goes from the name to the instance, then
 * through the components of its object to an effect of the wanted type. Effects write their
 * settings into a material and ask for a redraw when switched.
 */
#include "engine/scenes/camera_effects.h"

#include "platform/base/log.h"
#include "platform/objects/redraw.h"
#include "platform/render/material.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

using ByName = std::map<std::string, Ref<CameraEffects>, std::less<>>;
// Allocated once and never deleted, so components destroyed at program exit can still reach it.
ByName& All() {
    static ByName& all = *new ByName;
    return all;
}

}  // namespace

void CameraEffectAbstract::OnEnabled() { Redraw(); }
void CameraEffectAbstract::OnDisabled() { Redraw(); }

// The colours of other effects are applied to the grey picture, so they become grey themselves.
void GrayscaleEffect::Change(gfx::Material& material) const {
    material.SetKeyword("EFFECT_GRAYSCALE");
    for (const char* property : {"_OverlayColor", "_EdgeColor"}) {
        const auto color = material.Get(property);
        if (!color) continue;
        const auto [r, g, b, a] = *color;
        // The weights add up to 1, so white stays white. For example, (1, 0.5, 0) gives 0.3 +
        // 0.295 = 0.595 in all three channels; alpha is kept.
        const float grey = 0.3f * r + 0.59f * g + 0.11f * b;
        material.Set(property, Color(grey, grey, grey, a));
    }
}

void CameraEffects::OnCreated() {
    const auto [known, isNew] = All().emplace(Host().Name(), this);
    // An entry with a null reference counts as free and is taken over. Otherwise the first
    // instance keeps the name.
    if (!isNew && known->second) return LogError(this, "CameraEffects: '{}' is already registered", Host().Name());
    known->second = this;
    for (Component* component : Host().Components()) {
        if (auto* effect = dynamic_cast<CameraEffectAbstract*>(component)) effect->SetEnabled(false);
    }
}

void CameraEffects::OnDestroyed() {
    const auto found = All().find(Host().Name());
    // An instance refused as a duplicate must not remove the entry of the one that holds the name.
    if (found != All().end() && found->second == this) All().erase(found);
}

Ref<CameraEffects> CameraEffects::GetInstance(const std::string& camName) {
    const auto found = All().find(camName);
    if (found != All().end() && found->second) return found->second;
    LogError("CameraEffects: There is no camera with name '{}'!", camName);
    return {};
}

Ref<CameraEffectAbstract> CameraEffects::GetEffect(const Type& type) const {
    for (Component* component : Host().Components()) {
        auto* effect = dynamic_cast<CameraEffectAbstract*>(component);
        // A base type matches too, giving the first supported effect derived from it. An
        // unsupported effect is reported like a missing one.
        if (effect && IsA(effect->GetType(), type) && effect->IsSupport()) return effect;
    }
    LogError(this, "There is no such effect: '{}' on camera '{}'", TypeName(type), Host().Name());
    return {};
}

// Scripts know classes by their names.
static Ref<CameraEffectAbstract> FindEffect(CameraEffects& effects, const std::string& name) {
    if (const Type* type = FindType(name)) return effects.GetEffect(*type);
    LogError("There is no such effect: '{}' on camera '{}'", name, effects.Host().Name());
    return {};
}

void CameraEffects::Describe() {
    Class<CameraEffectAbstract> effect("DeduzUrazod.CameraTools.CameraEffectAbstract");
    effect.bases<Component>();
    effect.method("IsSupport", &CameraEffectAbstract::IsSupport);
    Class<GrayscaleEffect>("DeduzUrazod.CameraTools.GrayscaleEffect").bases<CameraEffectAbstract>();

    Class<CameraEffects> c("DeduzUrazod.CameraTools.CameraEffects");
    c.bases<Component>();
    c.staticMethod("GetInstance", &CameraEffects::GetInstance);
    c.staticMethod("GetEffect", +[](const std::string& camName, const std::string& name) {
        // GetInstance has already logged a missing camera, so null is just passed on.
        const Ref<CameraEffects> effects = GetInstance(camName);
        return effects ? FindEffect(*effects, name) : nullptr;
    });
    c.method("GetEffect", &FindEffect);
}

}  // namespace DeduzUrazod
