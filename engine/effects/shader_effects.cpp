/*
 * Keeps a registry of effect classes by name and, for each picture, turns a list of entries into
 * live effects that shape its material and mesh. `effectsList_` holds what is wanted and
 * `effects_` the objects made from it; lookups first create the objects that are still missing.
 * Switching an effect calls back to its owner, which builds the material anew from the effects
 * that are on and gives it to the graphic. Materials with equal checksums are shared between
 * pictures, so they are const once created.
 */
#include "engine/effects/shader_effects.h"

#include "engine/effects/effect_kinds.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace DeduzUrazod {

namespace {

// What the registry knows about a class of effects. `type` is never null, as both ways to fill it
// take the address of an existing Type.
struct Kind {
    std::string name;
    const Type* type;
    ShaderEffectsManager::Create create;
    // The built-in kinds keep 0, so a replacement needs at least 1.
    int priority = 0;
};
template <class T>
Kind KindOf() {
    return {T::name, &typeOf<T>, [] { return std::shared_ptr<ShaderEffect>(std::make_shared<T>()); }};
}
// The list is created on first use and never destroyed, so it can be used while other static
// objects are being created or destroyed.
std::vector<Kind>& Kinds() {
    static auto& all = *new std::vector{KindOf<EffectBlendMode>(), KindOf<EffectColorOverlay>(), KindOf<EffectGlow>(),
                                        KindOf<EffectGrayscale>(), KindOf<EffectHighlight>(),    KindOf<EffectHSXA>(),
                                        KindOf<EffectTile>(),      KindOf<EffectSoftMask>()};
    return all;
}
// The pointer leads into the vector, so it only holds until the next Register(), whose push_back
// may move all kinds.
Kind* FindKind(std::string_view name) {
    const auto found =
        std::ranges::find_if(Kinds(), [&](const Kind& kind) { return EqualIgnoringCase(kind.name, name); });
    return found == Kinds().end() ? nullptr : &*found;
}

const Kind* FindKindOrLog(const std::string& name, const Owner* picture = nullptr) {
    const Kind* kind = FindKind(name);
    if (!kind) LogError(picture, "Can't find effect with name: '{}'! Effect will be ignored", name);
    return kind;
}

// Graphics that look alike share a material, which is freed with the last of them.
std::shared_ptr<const gfx::Material> SharedMaterial(const gfx::Material& material) {
    static auto& all = *new std::map<uint32_t, std::weak_ptr<const gfx::Material>>;
    // The weak pointers don't keep a material alive: lock() returns null once the last graphic has
    // let go of it.
    if (auto shared = all[material.Checksum()].lock()) return shared;
    // The lookup above has added an empty entry if there was none. It is erased here with those of
    // freed materials, which keeps the map from growing, and the new material is then entered
    // again.
    std::erase_if(all, [](const auto& entry) { return entry.second.expired(); });
    auto created = std::make_shared<const gfx::Material>(material);
    all[material.Checksum()] = created;
    return created;
}

}  // namespace

// --- Kinds of effects

void ShaderEffectsManager::Register(const char* name, const Type& type, Create create, int priority) {
    // A class with a higher priority takes over the name, whatever the order of registration.
    // Example: with "Glow" known at 0, another class at 1 replaces it, one at 0 only causes the
    // warning, and one at -1 is ignored silently.
    Kind* known = FindKind(name);
    if (!known) {
        Kinds().push_back({name, &type, create, priority});
    } else if (priority > known->priority) {
        *known = {name, &type, create, priority};
    } else if (priority == known->priority && known->type != &type) {
        LogWarning("Effect {} classes {} and {} have the same priority {}", name, TypeName(type),
                   TypeName(*known->type), priority);
    }
}

const Type* ShaderEffectsManager::TryGetTypeByEffectName(const std::string& effectName) {
    const Kind* kind = FindKind(effectName);
    return kind ? kind->type : nullptr;
}

const Type* ShaderEffectsManager::GetTypeByEffectName(const std::string& effectName) {
    const Kind* kind = FindKindOrLog(effectName);
    return kind ? kind->type : nullptr;
}

std::optional<std::string> ShaderEffectsManager::GetNameByEffectType(const std::string& className) {
    // Compares the addresses of types, so a class that merely derives from a registered one isn't
    // found.
    const auto kind = std::ranges::find(Kinds(), FindType(className), &Kind::type);
    if (kind != Kinds().end()) return kind->name;
    LogError("Can't find effect with type: '{}'! Effect will be ignored.", className);
    return {};
}

std::shared_ptr<ShaderEffect> ShaderEffectsManager::CreateEffect(const std::string& effectName,
                                                                 const std::string& jsonSettings,
                                                                 const Owner* picture) {
    const Kind* kind = FindKindOrLog(effectName, picture);
    if (!kind) return nullptr;
    std::shared_ptr<ShaderEffect> effect = kind->create();
    // The registered spelling, not the requested one: "grayscale" and "GRAYSCALE" give an effect
    // with the same name.
    effect->name_ = kind->name;
    effect->type_ = kind->type;
    // Bad settings don't cost the picture its effect: the error is logged, and the effect is
    // returned all the same.
    try {
        if (!jsonSettings.empty())
            FillFromJson(*kind->type, dynamic_cast<void*>(effect.get()), Json::Parse(jsonSettings));
    } catch (const std::exception& failure) {
        LogError(picture, "Settings of the effect '{}': {}", effectName, failure.what());
    }
    return effect;
}

// --- One effect

void ShaderEffect::SetActive(bool on) {
    // The flag changes before the owner hears of it, since Switched() and Show() read it from the
    // effect. Repeating the current state does nothing, which also ends the recursion if a
    // callback sets the same state again. An effect without an owner only remembers its flag.
    if (std::exchange(isOn_, on) != on && owner_) owner_->Switched(*this);
}

void ShaderEffect::Changed() {
    // An effect that is off needs no redraw: Show() writes its current settings when it is
    // switched on.
    if (isOn_ && owner_) owner_->Show(owner_->IsActive());
}

// Like CreateEffect(), passes the address of the complete object, because the type describes the
// derived class and not this base.
std::string ShaderEffect::GetSerializedSettings() const { return ToJson(*type_, dynamic_cast<const void*>(this)); }

// --- Effects of a picture

ShaderEffects::Shared ShaderEffects::Make(const ShaderEffectEntry& entry) {
    // Creates an effect and ties it to this picture, but leaves it off and doesn't touch the list.
    // The caller switches it on afterwards, when `owner_` is set and the change can reach the
    // graphic.
    if (!Host().Get<Graphic>()) {
        LogError(this, "Can't add '{}' effect to GameObject '{}'. Resource type is unknown", entry.name, Host().Name());
        return nullptr;
    }
    const Shared effect = ShaderEffectsManager::CreateEffect(entry.name, entry.jsonSettings, this);
    if (!effect) return nullptr;
    effect->owner_ = this;
    effects_.push_back(effect);
    return effect;
}

// Creates the effects that are listed but don't exist yet, and gives only these the state of their
// entry. Existing effects keep theirs, even if the list says otherwise; Apply() is what enforces
// the list. An entry that fails stays listed but disabled, and is tried again at the next call.
void ShaderEffects::MakeListed() {
    for (ShaderEffectEntry& entry : effectsList_) {
        const bool exists =
            std::ranges::any_of(effects_, [&](const Shared& e) { return EqualIgnoringCase(e->Name(), entry.name); });
        if (exists) continue;
        if (const Shared effect = Make(entry))
            effect->SetActive(entry.enabled);
        else
            entry.enabled = false;
    }
}

ShaderEffects::Shared ShaderEffects::Get(std::string_view name) {
    MakeListed();
    const auto found =
        std::ranges::find_if(effects_, [&](const Shared& e) { return EqualIgnoringCase(e->Name(), name); });
    return found == effects_.end() ? nullptr : *found;
}

ShaderEffects::Shared ShaderEffects::Set(const std::string& name, bool enable) {
    Shared effect = Get(name);
    // Without settings, a newly added effect starts with its defaults.
    if (!effect) effect = Make({enable, name, ""});
    if (!effect) return nullptr;
    // Without an entry in the list, the next change of the picture would lose the effect.
    const auto listed = [&](const ShaderEffectEntry& entry) { return EqualIgnoringCase(entry.name, name); };
    // The entry must exist before SetActive(), so that Switched() can find it. An entry that was
    // listed already keeps its own flag here; only Switched() may update it, if UpdatesList()
    // allows that.
    if (std::ranges::none_of(effectsList_, listed))
        effectsList_.push_back({enable, effect->Name(), effect->GetSerializedSettings()});
    effect->SetActive(enable);
    return effect;
}

bool ShaderEffects::SetList(const std::vector<std::string>& names, bool enable) {
    // Before the list is cleared, its entries become effects, so that their settings survive.
    // Example: if HSXA is listed with "sat" at -60, SetList({"HSXA"}, true) finds that effect and
    // lists it again with -60.
    MakeListed();
    effectsList_.clear();
    bool hasFailed = false;
    // `|=` doesn't stop at a failure, so the names after it are still set.
    for (const std::string& name : names) hasFailed |= Set(name, enable) == nullptr;
    return hasFailed;
}

bool ShaderEffects::Remove(std::string_view name) {
    const auto entry = std::ranges::find(effectsList_, name, &ShaderEffectEntry::name);
    if (entry == effectsList_.end()) {
        LogError(this, "Can't remove effect '{}'. There is no effect with that name", name);
        return false;
    }
    if (const Shared effect = Get(name)) {
        // Switched off while it still belongs to the picture, so that OnSwitched() runs and the
        // material is rebuilt without it. If the effect could never be created, only the entry
        // goes.
        effect->SetActive(false);
        std::erase(effects_, effect);
    }
    effectsList_.erase(entry);
    return true;
}

void ShaderEffects::RemoveAll() {
    // Loops over a copy, which stays valid even if switching an effect changes `effects_`.
    for (const Shared& effect : std::vector(effects_)) effect->SetActive(false);
    effects_.clear();
    effectsList_.clear();
}

void ShaderEffects::Apply() {
    MakeListed();
    // Loops over a copy, as Get() and the switching can write to the entries of the list itself.
    for (const ShaderEffectEntry& entry : std::vector(effectsList_)) {
        if (const Shared effect = Get(entry.name)) effect->SetActive(entry.enabled);
    }
}

std::shared_ptr<ShaderEffectsState> ShaderEffects::GetState() {
    MakeListed();
    auto state = std::make_shared<ShaderEffectsState>();
    state->Enabled = IsEnabled();
    // Taken from the effects and not from the list, so it has their current switches and settings.
    // Entries whose effect couldn't be created are left out.
    for (const Shared& effect : effects_)
        state->EffectsInOrder.push_back({effect->Enabled(), effect->Name(), effect->GetSerializedSettings()});
    return state;
}

void ShaderEffects::SetState(const ShaderEffectsState& state) {
    // The old effects must go first: an effect of the same name would otherwise be kept with its
    // old settings, since MakeListed() skips names that exist.
    RemoveAll();
    effectsList_ = state.EffectsInOrder;
    SetEnabled(state.Enabled);
    Apply();
}

// --- Drawing

void ShaderEffects::OnEnabled() {
    // Only the first time, or after RemoveAll(). Later, effects that were switched while the
    // component was disabled keep their state.
    if (effects_.empty()) Apply();
    // Needed even after Apply(): effects that were on already don't report a switch, but
    // OnDisabled() has taken their material away.
    Show(true);
}

void ShaderEffects::Switched(const ShaderEffect& effect) {
    if (UpdatesList()) {
        for (ShaderEffectEntry& entry : effectsList_) {
            if (EqualIgnoringCase(entry.name, effect.Name())) entry.enabled = effect.Enabled();
        }
    }
    // Before Show(), so that what the effect does to the graphic is in place when it is redrawn.
    if (auto* graphic = Host().Get<Graphic>()) effect.OnSwitched(*graphic);
    Show(IsActive());
}

// Rebuilds the look from the base material, so nothing remains of effects that are off. They write
// in the order in which they were added, and a later one can overwrite an earlier one.
void ShaderEffects::Show(bool isActive) {
    auto* graphic = Host().Get<Graphic>();
    if (!graphic) return;
    gfx::Material look("UI/UI Base");
    const uint32_t plain = look.Checksum();
    for (const Shared& effect : effects_) {
        if (isActive && effect->Enabled()) effect->Write(look);
    }
    // Effects that only change the mesh leave the checksum as it was. The graphic then gets null
    // if it had a material from here; if not, its material isn't touched, as it may have been set
    // elsewhere.
    const bool isPlain = look.Checksum() == plain;
    if (!isPlain || hasOwnMaterial_) graphic->SetMaterial(isPlain ? nullptr : SharedMaterial(look));
    hasOwnMaterial_ = !isPlain;
    // Also without a new material, since Modify() may now give another mesh.
    graphic->Changed();
}

void ShaderEffects::Modify(gfx::Mesh& mesh) {
    for (const Shared& effect : effects_) {
        if (effect->Enabled()) effect->Modify(mesh);
    }
}

// Scripts know classes by their names.
template <const Type* (*find)(const std::string&)>
static std::optional<std::string> ClassNameOf(const std::string& effectName) {
    const Type* type = find(effectName);
    return type ? std::optional(TypeName(*type)) : std::nullopt;
}

void ShaderEffects::Describe() {
    using Manager = ShaderEffectsManager;
    Class<Manager> manager("DeduzUrazod.ShaderEffectsManager");
    manager.staticMethod("GetTypeByEffectName", &ClassNameOf<&Manager::GetTypeByEffectName>);
    manager.staticMethod("GetNameByEffectType", &Manager::GetNameByEffectType);
    manager.staticMethod("TryGetTypeByEffectName", &ClassNameOf<&Manager::TryGetTypeByEffectName>);

    Class<ShaderEffect> effect("DeduzUrazod.ShaderEffect");
    effect.property("Name", &ShaderEffect::Name);
    effect.property("Enabled", &ShaderEffect::Enabled);
    effect.method("SetActive", &ShaderEffect::SetActive);
    // For scripts that have written to settings directly, which doesn't redraw anything by itself,
    // unlike Change().
    effect.method("ApplyAllSettings", &ShaderEffect::Changed);
    effect.method("GetSerializedSettings", &ShaderEffect::GetSerializedSettings);

    Class<ShaderEffectEntry> entry("DeduzUrazod.ShaderEffectEntry");
    entry.field("enabled", &ShaderEffectEntry::enabled);
    entry.field("name", &ShaderEffectEntry::name);
    entry.field("jsonSettings", &ShaderEffectEntry::jsonSettings);
    entry.property("Enabled", &ShaderEffectEntry::enabled);
    entry.property("Name", &ShaderEffectEntry::name);
    entry.property("JsonSettings", &ShaderEffectEntry::jsonSettings);
    Class<ShaderEffectsState> state("DeduzUrazod.ShaderEffectsState");
    state.field("Enabled", &ShaderEffectsState::Enabled);
    // Scripts can only read entries that are shared. Without any, the list is nil.
    state.property("EffectsInOrder", +[](const ShaderEffectsState& self) {
        std::optional<std::vector<std::shared_ptr<ShaderEffectEntry>>> entries;
        for (const ShaderEffectEntry& one : self.EffectsInOrder) {
            if (!entries) entries.emplace();
            // A copy, so changes to it don't reach the state.
            entries->push_back(std::make_shared<ShaderEffectEntry>(one));
        }
        return entries;
    });

    Class<ShaderEffects> c("DeduzUrazod.ShaderEffects");
    c.bases<Component>();
    // The list that templates fill. The effects are created from it later, when the component is
    // enabled or first asked for one.
    c.parts<&ShaderEffects::effectsList_>();
    c.method("Get", &ShaderEffects::Get);
    // The signature picks this overload over the template of the same name.
    c.method<Shared(const std::string&, bool)>("Set", &ShaderEffects::Set);
    c.method("SetList", &ShaderEffects::SetList);
    c.method("Remove", &ShaderEffects::Remove);
    c.method("RemoveAll", &ShaderEffects::RemoveAll);
    c.method("Apply", &ShaderEffects::Apply);
    c.method("GetState", &ShaderEffects::GetState);
    c.method("SetState", &ShaderEffects::SetState);
}

void ShaderEffectsUI::Describe() {
    Class<ShaderEffectsUI> c("DeduzUrazod.ShaderEffectsUI");
    c.bases<ShaderEffects>();
    c.property("TargetGraphic", +[](const ShaderEffectsUI& effects) { return effects.Host().Get<Graphic>(); });
}

}  // namespace DeduzUrazod
