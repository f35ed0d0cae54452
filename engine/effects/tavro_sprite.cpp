#include "engine/effects/tavro_sprite.h"

#include "engine/logging/logger.h"
#include "engine/resources/resource_key.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

std::string TavroAbstractSprite::GroupName() const {
    return Sprite().empty() ? group_ : CompositeKey(Sprite()).GroupName();
}
std::string TavroAbstractSprite::SpriteName() const {
    return Sprite().empty() ? "" : CompositeKey(Sprite()).ResourceName();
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
    SetSprite(name.empty() ? "" : group + CompositeKey::Delimiter + name);
    OnSpriteSet();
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
    Class<TavroAbstractSprite> c("DeduzUrazod.TavroAbstractSprite");
    c.bases<Image>();
    c.property("Sprite", &TavroAbstractSprite::SpriteName, &TavroAbstractSprite::SetSpriteName).optional();
    c.property("Group", &TavroAbstractSprite::GroupName);
    // Types and log levels are ignored: a picture finds its sprite by group and name alone.
    c.method("SetSprite",
             +[](TavroAbstractSprite& picture, const std::string& name, const std::optional<std::string>& group,
                 std::optional<ResourceType>, std::optional<LogLevel>) {
        if (CompositeKey::HasDelimiter(name))
            picture.SetSpriteName(name);
        else
            picture.Set(group.value_or(""), name);
    }).optional();
    c.method("SetResType", +[](TavroAbstractSprite&, ResourceType) {});
    c.method("ApplyMaterial", +[](TavroAbstractSprite& picture) {
        if (auto* effects = picture.Host().Get<ShaderEffects>()) effects->Apply();
    });
    c.method("ApplySprite", +[](TavroAbstractSprite& picture, std::optional<LogLevel>) { picture.OnSpriteSet(); });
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
}

void RadialFilledSprite::Describe() {
    Class<RadialFilledSprite> c("DeduzUrazod.RadialFilledSprite");
    c.bases<TavroSprite>();
    c.property("SpriteAlignment", &RadialFilledSprite::SpriteAlignment, &RadialFilledSprite::SetSpriteAlignment);
    c.parts<&RadialFilledSprite::spriteAlignment_>();
}

}  // namespace DeduzUrazod
