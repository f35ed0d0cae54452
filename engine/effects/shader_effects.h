// Effects that change how a picture or text is drawn. Templates and scripts refer to them by the names in
// effect_kinds.h. Graphics with the same effects share one material.
//
//     picture{ "photo", ShaderEffectsUI{ effectsList = { { name = "HSXA", jsonSettings = '{"sat":-60}' } } } }
//     photo.Effects:Set("Grayscale", true)                                        -- in a script
//     EffectsOf(photo).Set<EffectHSXA>(true)->Change(&EffectHSXA::sat, -60);      // in C++
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/types/type_of.h"
#include "platform/ui/graphic.h"

namespace DeduzUrazod {

class ShaderEffects;

// An effect of one picture. It may outlive the picture.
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
    friend class ShaderEffectsManager;
    void Changed();

    std::string name_;
    const Type* type_ = nullptr;
    Ref<ShaderEffects> owner_;
    bool isOn_ = false;
};

// The classes of effects by name, which is case-insensitive. To add an effect, register a described class with a `name`.
// To replace one, derive from its class, use the same name and a higher priority.
class ShaderEffectsManager {
  public:
    using Create = std::shared_ptr<ShaderEffect> (*)();

    template <class T>
    static void Register(int priority = 0) {
        Register(T::name, typeOf<T>, [] { return std::shared_ptr<ShaderEffect>(std::make_shared<T>()); }, priority);
    }
    // Empty settings are the defaults. Logs an error about `picture` and returns null if there is no such effect.
    static std::shared_ptr<ShaderEffect> CreateEffect(const std::string& effectName, const std::string& jsonSettings,
                                                      const Owner* picture = nullptr);
    static const Type* GetTypeByEffectName(const std::string& effectName);  // null if missing, logged
    static const Type* TryGetTypeByEffectName(const std::string& effectName);
    static std::optional<std::string> GetNameByEffectType(const std::string& className);  // nullopt if missing, logged

  private:
    static void Register(const char* name, const Type& type, Create create, int priority);
};

struct ShaderEffectEntry {
    bool enabled = true;
    std::string name, jsonSettings;  // empty settings: the effect's defaults
};

struct ShaderEffectsState {
    bool Enabled = true;
    std::vector<ShaderEffectEntry> EffectsInOrder;
};

class ShaderEffects : public Component, public MeshModifier {
  public:
    using Shared = std::shared_ptr<ShaderEffect>;

    // `name` is case-insensitive. Returns null if the picture doesn't have the effect.
    Shared Get(std::string_view name);
    // Adds the effect if necessary. Logs an error and returns null if there is no such effect.
    Shared Set(const std::string& name, bool enable);
    template <class T>
    std::shared_ptr<T> Set(bool enable) {
        return std::static_pointer_cast<T>(Set(T::name, enable));
    }
    // Replaces the list with these effects. Returns true if one of them failed.
    bool SetList(const std::vector<std::string>& names, bool enable);
    bool Remove(std::string_view name);  // case-sensitive
    void RemoveAll();
    // Switches each effect on or off as specified in the list.
    void Apply();
    std::shared_ptr<ShaderEffectsState> GetState();
    void SetState(const ShaderEffectsState& state);
    void Modify(gfx::Mesh& mesh) override;
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnDisabled() override { Show(false); }
    // Whether switching an effect also changes its state in the list. If not, as in scenes, the next change of the
    // picture restores the state in the list.
    virtual bool UpdatesList() const { return false; }

  private:
    friend class ShaderEffect;
    Shared Make(const ShaderEffectEntry& entry);
    void MakeListed();
    void Switched(const ShaderEffect& effect);
    void Show(bool isActive);

    std::vector<ShaderEffectEntry> effectsList_;
    std::vector<Shared> effects_;
    bool hasOwnMaterial_ = false;
};

class ShaderEffectsUI final : public ShaderEffects {
  public:
    static void Describe();

  protected:
    bool UpdatesList() const override { return true; }
};

// Returns the effects of a picture, which are added if it has none. In scenes, use EffectsOf<ShaderEffects>.
template <class T = ShaderEffectsUI>
ShaderEffects& EffectsOf(const Component& picture) {
    auto* effects = picture.Host().Get<ShaderEffects>();
    return effects ? *effects : picture.Host().Add<T>();
}

}  // namespace DeduzUrazod
