// Effects by which a picture or text is drawn differently: templates and scripts switch them by their names, which
// effect_kinds.h lists. Everything that looks alike shares one material.
//
//     picture{ "photo", ShaderEffectsUI{ effectsList = { { name = "HSXA", jsonSettings = '{"sat":-60}' } } } }
//     photo.Effects:Set("Grayscale", true)                                        -- in a script
//     EffectsOf(photo).Set<EffectHSXA>(true)->Change(&EffectHSXA::sat, -60);      // in C++
#pragma once
#include "platform/ui/graphic.h"

namespace DeduzUrazod {

class ShaderEffects;

// One effect of one picture. It may be held longer than the picture stands.
class ShaderEffect {
  public:
    virtual ~ShaderEffect() = default;
    const std::string& Name() const { return name_; }
    bool Enabled() const { return isOn_; }
    void SetActive(bool on);
    std::string GetSerializedSettings() const;
    template <class T, class V>
    void Change(V T::* setting, std::type_identity_t<V> value) {
        if (std::exchange(static_cast<T*>(this)->*setting, value) != value) Changed();
    }

    virtual void Write(gfx::Material&) const {}
    virtual void Modify(gfx::Mesh&) const {}
    virtual void OnSwitched(Graphic&) const {}

  private:
    friend class ShaderEffects;
    void Changed();

    std::string name_;
    Ref<ShaderEffects> owner_;
    bool isOn_ = false;
};

struct ShaderEffectEntry {
    bool enabled = true;
    std::string name, jsonSettings;  // no settings: the effect's own
};

struct ShaderEffectsState {
    bool Enabled = true;
    std::vector<ShaderEffectEntry> EffectsInOrder;
};

class ShaderEffects : public Component, public MeshModifier {
  public:
    using Shared = std::shared_ptr<ShaderEffect>;

    // Letters' case doesn't matter. Null when the picture doesn't have it.
    Shared Get(std::string_view name);
    // Adds it if need be. Null, with an error line, when there is no such effect.
    Shared Set(const std::string& name, bool enable);
    template <class T>
    std::shared_ptr<T> Set(bool enable) {
        return std::static_pointer_cast<T>(Set(T::name, enable));
    }
    // These alone are listed from now on. True when one of them failed.
    bool SetList(const std::vector<std::string>& names, bool enable);
    bool Remove(std::string_view name);  // as it is written in the list
    void RemoveAll();
    // Switches each as the list has it.
    void Apply();
    std::shared_ptr<ShaderEffectsState> GetState();
    void SetState(const ShaderEffectsState& state);
    void Modify(gfx::Mesh& mesh) override;
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override { Show(false); }
    // In a scene, what was switched off comes back when the picture changes: its list still has it.
    virtual bool IsListFollowing() const { return false; }

  private:
    friend class ShaderEffect;
    Shared Make(const ShaderEffectEntry& entry);
    void MakeListed();
    void Switched(const ShaderEffect& effect);
    void Show(bool isActive);

    std::vector<ShaderEffectEntry> effectsList_;
    std::vector<Shared> effects_;
    bool isMaterialOurs_ = false;
};

class ShaderEffectsUI final : public ShaderEffects {
  public:
    static void Describe();

  protected:
    bool IsListFollowing() const override { return true; }
};

// The effects of a picture, which gets them if it has none: in a scene, ask for EffectsOf<ShaderEffects>.
template <class T = ShaderEffectsUI>
ShaderEffects& EffectsOf(const Component& picture) {
    auto* effects = picture.Host().Get<ShaderEffects>();
    return effects ? *effects : picture.Host().Add<T>();
}

}  // namespace DeduzUrazod
