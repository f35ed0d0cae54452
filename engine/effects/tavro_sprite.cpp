#include "engine/effects/tavro_sprite.h"

#include "engine/logging/logger.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

std::string TavroAbstractSprite::GroupName() const {
    return Sprite().empty() ? group_ : CompositeKey(Sprite()).GroupName();
}
std::string TavroAbstractSprite::SpriteName() const {
    return Sprite().empty() ? name_ : CompositeKey(Sprite()).ResourceName();
}

void TavroAbstractSprite::SetSpriteName(const std::string& name) {
    const CompositeKey whole = CompositeKey::HasDelimiter(name) ? CompositeKey(name) : CompositeKey();
    if (whole.Valid())
        Set(whole.GroupName(), whole.ResourceName());
    else
        Set(GroupName(), name);
}

void TavroAbstractSprite::Set(const std::string& group, const std::string& name) {
    group_ = group;
    name_.clear();
    SetSprite(name.empty() ? "" : group + CompositeKey::Delimiter + name);
    OnSpriteSet();
}

std::shared_ptr<LoadedSprite> TavroAbstractSprite::GetLoadedSprite() const {
    const auto picture = Picture();
    return picture ? std::make_shared<LoadedSprite>(GroupName(), SpriteName(), resType_, picture) : nullptr;
}

void TavroAbstractSprite::SetLoadedSprite(const std::shared_ptr<LoadedSprite>& sprite) {
    if (!sprite) return ResetSprite();
    resType_ = sprite->Type;
    Set(sprite->GroupName, sprite->Name);
    if (!sprite->Name.empty()) return;
    SetPicture(sprite->Picture);
    OnSpriteSet();
}

void TavroAbstractSprite::ApplyDefaultSprite() {
    group_ = GroupName();
    name_ = SpriteName();
    SetSprite("");
}

void TavroAbstractSprite::ApplySprite() {
    if (name_.empty())
        OnSpriteSet();
    else
        Set(std::string(group_), std::string(name_));
}

void TavroSprite::OnSpriteSet() {
    SetNativeSize();
    if (auto* effects = Host().Get<ShaderEffects>()) effects->Apply();
}

void RadialFilledSprite::SetSpriteAlignment(Alignment alignment) {
    spriteAlignment_ = alignment;
    Host().SetPivot({ShareOf(alignment, Axis::Horizontal), 1 - ShareOf(alignment, Axis::Vertical)});
}

void TavroAbstractSprite::Describe() {
    Class<LoadedSprite> loaded("DeduzUrazod.LoadedSprite");
    loaded.property("GroupName", &LoadedSprite::GroupName);
    loaded.property("Name", &LoadedSprite::Name);
    loaded.property("Type", &LoadedSprite::Type);
    Class<TavroAbstractSprite> c("DeduzUrazod.TavroAbstractSprite");
    c.bases<Image>();
    c.property("Sprite", &TavroAbstractSprite::SpriteName, &TavroAbstractSprite::SetSpriteName).optional();
    c.property("Group", &TavroAbstractSprite::GroupName);
    // Log levels are ignored.
    c.method("SetSprite",
             +[](TavroAbstractSprite& picture, const std::string& name, const std::optional<std::string>& group,
                 std::optional<ResourceType> type, std::optional<LogLevel>) {
        if (type) picture.resType_ = *type;
        if (CompositeKey::HasDelimiter(name))
            picture.SetSpriteName(name);
        else if (type == ResourceType::Sprite && !name.empty())
            picture.Set(name, {});  // the name is a whole key, here that of a group
        else
            picture.Set(group.value_or(""), name);
    }).optional();
    c.method("SetSprite", &TavroAbstractSprite::SetLoadedSprite).optional();
    c.property("LoadedSprite", &TavroAbstractSprite::GetLoadedSprite, &TavroAbstractSprite::SetLoadedSprite).optional();
    c.property("ResType", &TavroAbstractSprite::ResType);
    c.method("SetResType", &TavroAbstractSprite::SetResType);
    c.method("ApplyDefaultSprite", &TavroAbstractSprite::ApplyDefaultSprite);
    c.method("ApplyMaterial", +[](TavroAbstractSprite& picture) {
        if (auto* effects = picture.Host().Get<ShaderEffects>()) effects->Apply();
    });
    c.method("ApplySprite", +[](TavroAbstractSprite& picture, std::optional<LogLevel>) { picture.ApplySprite(); });
    c.method("SetSpriteName", &TavroAbstractSprite::SetSpriteName).optional();
    c.method("SetGroupName", &TavroAbstractSprite::SetGroupName).optional();
    c.method("ResetSprite", &TavroAbstractSprite::ResetSprite);
    c.property("HasEffectsInstance",
               +[](const TavroAbstractSprite& picture) { return picture.Host().Get<ShaderEffects>() != nullptr; });
    TavroSprite::Describe();
    RadialFilledSprite::Describe();
}

void TavroSprite::Describe() {
    Class<TavroSprite> c("DeduzUrazod.TavroSprite");
    c.bases<TavroAbstractSprite>();
    c.property("Effects", &TavroSprite::Effects);
    // Whether the picture is stored rotated, which ours never are. It is also true if there is none.
    c.property("IsRotated", +[](const TavroSprite& sprite) { return !sprite.Picture(); });
}

void RadialFilledSprite::Describe() {
    Class<RadialFilledSprite> c("DeduzUrazod.RadialFilledSprite");
    c.bases<TavroSprite>();
    c.property("SpriteAlignment", &RadialFilledSprite::SpriteAlignment, &RadialFilledSprite::SetSpriteAlignment);
    c.parts<&RadialFilledSprite::spriteAlignment_>();
}

}  // namespace DeduzUrazod
