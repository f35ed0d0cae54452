#include "engine/effects/shader_effects.h"

#include <fmt/format.h>

#include "engine/effects/effect_kinds.h"
#include "platform/base/log.h"
#include "platform/base/texts.h"
#include "platform/types/describe.h"
#include "platform/types/json.h"

namespace DeduzUrazod {

namespace {

struct Kind {
    const char* name;
    const Type* type;
    std::shared_ptr<ShaderEffect> (*make)();
};
template <class T>
constexpr Kind KindOf() {
    return {T::name, &typeOf<T>, [] { return std::static_pointer_cast<ShaderEffect>(std::make_shared<T>()); }};
}
constexpr Kind kinds[] = {KindOf<EffectBlendMode>(), KindOf<EffectColorOverlay>(), KindOf<EffectGlow>(),
                          KindOf<EffectGrayscale>(), KindOf<EffectHighlight>(),    KindOf<EffectHSXA>(),
                          KindOf<EffectTile>(),      KindOf<EffectSoftMask>()};

const Kind* FindKind(std::string_view name) {
    const auto* found =
        std::ranges::find_if(kinds, [&](const Kind& kind) { return EqualIgnoringCase(kind.name, name); });
    return found == std::end(kinds) ? nullptr : found;
}

// Graphics that look alike share a material, which is freed with the last of them.
std::shared_ptr<const gfx::Material> SharedMaterial(const gfx::Material& material) {
    static auto& all = *new std::map<uint32_t, std::weak_ptr<const gfx::Material>>;
    if (auto shared = all[material.Checksum()].lock()) return shared;
    std::erase_if(all, [](const auto& entry) { return entry.second.expired(); });
    auto created = std::make_shared<const gfx::Material>(material);
    all[material.Checksum()] = created;
    return created;
}

}  // namespace

// --- One effect

void ShaderEffect::SetActive(bool on) {
    if (std::exchange(isOn_, on) != on && owner_) owner_->Switched(*this);
}

void ShaderEffect::Changed() {
    if (isOn_ && owner_) owner_->Show(owner_->IsActive());
}

std::string ShaderEffect::GetSerializedSettings() const {
    return ToJson(*FindKind(name_)->type, dynamic_cast<const void*>(this));
}

// --- Effects of a picture

ShaderEffects::Shared ShaderEffects::Make(const ShaderEffectEntry& entry) {
    const Kind* kind = FindKind(entry.name);
    if (!kind) {
        LogError(fmt::format("Can't find effect with name: '{}'! Effect will be ignored", entry.name), this);
        return nullptr;
    }
    Shared effect = kind->make();
    effect->name_ = kind->name;
    effect->owner_ = this;
    try {
        if (!entry.jsonSettings.empty())
            FillFromJson(*kind->type, dynamic_cast<void*>(effect.get()), Json::Parse(entry.jsonSettings));
    } catch (const std::exception& failure) {
        LogError(fmt::format("Settings of the effect '{}': {}", entry.name, failure.what()), this);
    }
    effects_.push_back(effect);
    return effect;
}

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
    if (!effect) effect = Make({enable, name, ""});
    if (!effect) return nullptr;
    // Without an entry in the list, the next change of the picture would lose the effect.
    const auto listed = [&](const ShaderEffectEntry& entry) { return EqualIgnoringCase(entry.name, name); };
    if (std::ranges::none_of(effectsList_, listed))
        effectsList_.push_back({enable, effect->Name(), effect->GetSerializedSettings()});
    effect->SetActive(enable);
    return effect;
}

bool ShaderEffects::SetList(const std::vector<std::string>& names, bool enable) {
    MakeListed();
    effectsList_.clear();
    bool hasFailed = false;
    for (const std::string& name : names) hasFailed |= Set(name, enable) == nullptr;
    return hasFailed;
}

bool ShaderEffects::Remove(std::string_view name) {
    const auto entry = std::ranges::find(effectsList_, name, &ShaderEffectEntry::name);
    if (entry == effectsList_.end()) {
        LogError(fmt::format("Can't remove effect '{}'. There is no effect with that name", name), this);
        return false;
    }
    if (const Shared effect = Get(name)) {
        effect->SetActive(false);
        std::erase(effects_, effect);
    }
    effectsList_.erase(entry);
    return true;
}

void ShaderEffects::RemoveAll() {
    for (const Shared& effect : std::vector(effects_)) effect->SetActive(false);
    effects_.clear();
    effectsList_.clear();
}

void ShaderEffects::Apply() {
    MakeListed();
    for (const ShaderEffectEntry& entry : std::vector(effectsList_)) {
        if (const Shared effect = Get(entry.name)) effect->SetActive(entry.enabled);
    }
}

std::shared_ptr<ShaderEffectsState> ShaderEffects::GetState() {
    MakeListed();
    auto state = std::make_shared<ShaderEffectsState>();
    state->Enabled = IsEnabled();
    for (const Shared& effect : effects_)
        state->EffectsInOrder.push_back({effect->Enabled(), effect->Name(), effect->GetSerializedSettings()});
    return state;
}

void ShaderEffects::SetState(const ShaderEffectsState& state) {
    RemoveAll();
    effectsList_ = state.EffectsInOrder;
    SetEnabled(state.Enabled);
    Apply();
}

// --- Drawing

void ShaderEffects::OnEnabled() {
    if (effects_.empty()) Apply();
    Show(true);
}

void ShaderEffects::Switched(const ShaderEffect& effect) {
    if (UpdatesList()) {
        for (ShaderEffectEntry& entry : effectsList_) {
            if (EqualIgnoringCase(entry.name, effect.Name())) entry.enabled = effect.Enabled();
        }
    }
    if (auto* graphic = Host().Get<Graphic>()) effect.OnSwitched(*graphic);
    Show(IsActive());
}

void ShaderEffects::Show(bool isActive) {
    auto* graphic = Host().Get<Graphic>();
    if (!graphic) return;
    gfx::Material look("UI/UI Base");
    const uint32_t plain = look.Checksum();
    for (const Shared& effect : effects_) {
        if (isActive && effect->Enabled()) effect->Write(look);
    }
    const bool isPlain = look.Checksum() == plain;
    if (!isPlain || hasOwnMaterial_) graphic->SetMaterial(isPlain ? nullptr : SharedMaterial(look));
    hasOwnMaterial_ = !isPlain;
    graphic->Changed();
}

void ShaderEffects::Modify(gfx::Mesh& mesh) {
    for (const Shared& effect : effects_) {
        if (effect->Enabled()) effect->Modify(mesh);
    }
}

void ShaderEffects::Describe() {
    Class<ShaderEffect> effect("DeduzUrazod.ShaderEffect");
    effect.property("Name", &ShaderEffect::Name);
    effect.property("Enabled", &ShaderEffect::Enabled);
    effect.method("SetActive", &ShaderEffect::SetActive);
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
            entries->push_back(std::make_shared<ShaderEffectEntry>(one));
        }
        return entries;
    });

    Class<ShaderEffects> c("DeduzUrazod.ShaderEffects");
    c.bases<Component>();
    c.parts<&ShaderEffects::effectsList_>();
    c.method("Get", &ShaderEffects::Get);
    c.method<Shared(const std::string&, bool)>("Set", &ShaderEffects::Set);
    c.method("SetList", &ShaderEffects::SetList);
    c.method("Remove", &ShaderEffects::Remove);
    c.method("RemoveAll", &ShaderEffects::RemoveAll);
    c.method("Apply", &ShaderEffects::Apply);
    c.method("GetState", &ShaderEffects::GetState);
    c.method("SetState", &ShaderEffects::SetState);
}

void ShaderEffectsUI::Describe() { Class<ShaderEffectsUI>("DeduzUrazod.ShaderEffectsUI").bases<ShaderEffects>(); }

}  // namespace DeduzUrazod
