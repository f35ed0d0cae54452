#include "engine/effects/tavro_sprite.h"

#include "engine/logging/logger.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
namespace {

// The alignments of a radially filled sprite, with the numbers that scripts know.
enum class ScriptAlignment {
    Center,
    TopLeft,
    TopCenter,
    TopRight,
    LeftCenter,
    RightCenter,
    BottomLeft,
    BottomCenter,
    BottomRight,
    Custom,
};
constexpr std::array alignments{
    Alignment::Center, Alignment::TopLeft,    Alignment::Top,    Alignment::TopRight,    Alignment::Left,
    Alignment::Right,  Alignment::BottomLeft, Alignment::Bottom, Alignment::BottomRight, Alignment::Center,
};

bool IsLogged(std::optional<LogLevel> level) { return level.value_or(LogLevel::Info) <= LogLevel::Warning; }

}  // namespace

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
    resType_ = sprite->ResType;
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

void TavroSprite::WarnOfEmptyNames() const {
    const bool isWholeKey = ResType() == ResourceType::Sprite;
    if (!SpriteName().empty() || (!GroupName().empty() && !isWholeKey)) return;
    LogWarning(fmt::format("Sprite name is empty in '{}' game object!", Host().Name()), this);
    if (GroupName().empty()) LogWarning(fmt::format("Group name is empty in '{}' game object!", Host().Name()), this);
}

void RadialFilledSprite::SetSpriteAlignment(Alignment alignment) {
    spriteAlignment_ = alignment;
    Host().SetPivot({ShareOf(alignment, Axis::Horizontal), 1 - ShareOf(alignment, Axis::Vertical)});
}

void TavroAbstractSprite::Describe() {
    Class<TavroAbstractSprite> c("DeduzUrazod.TavroAbstractSprite");
    c.bases<Image>();
    c.property("Sprite", &TavroAbstractSprite::SpriteName, +[](TavroAbstractSprite& picture, const std::string& name) {
        picture.SetSpriteName(name);
        picture.WarnOfEmptyNames();
    }).optional();
    c.property("Group", &TavroAbstractSprite::GroupName);
    // For the type Sprite, the name is a whole key.
    c.method("SetSprite",
             +[](TavroAbstractSprite& picture, const std::string& name, const std::optional<std::string>& group,
                 std::optional<ResourceType> type, std::optional<LogLevel> level) {
        if (type) picture.resType_ = *type;
        const bool isKey = type == ResourceType::Sprite && !name.empty();
        if (CompositeKey::HasDelimiter(name) && (isKey || !type))
            picture.SetSpriteName(name);
        else if (isKey)
            picture.Set(name, {});  // that of a group
        else
            picture.Set(group.value_or(""), name);
        if (IsLogged(level)) picture.WarnOfEmptyNames();
    }).optional();
    c.method("SetSprite", &TavroAbstractSprite::SetLoadedSprite).optional();
    c.property("LoadedSprite", &TavroAbstractSprite::GetLoadedSprite, &TavroAbstractSprite::SetLoadedSprite).optional();
    c.property("ResType", &TavroAbstractSprite::ResType);
    c.method("SetResType", &TavroAbstractSprite::SetResType);
    c.method("ApplyDefaultSprite", &TavroAbstractSprite::ApplyDefaultSprite);
    c.method("ApplyMaterial", +[](TavroAbstractSprite& picture) {
        if (auto* effects = picture.Host().Get<ShaderEffects>()) effects->Apply();
    });
    c.method("ApplySprite", +[](TavroAbstractSprite& picture, std::optional<LogLevel> level) {
        picture.ApplySprite();
        if (IsLogged(level)) picture.WarnOfEmptyNames();
    });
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
    Enumeration<ScriptAlignment> alignment("DeduzUrazod.SpriteAlignment");
    alignment.value("Center", ScriptAlignment::Center);
    alignment.value("TopLeft", ScriptAlignment::TopLeft);
    alignment.value("TopCenter", ScriptAlignment::TopCenter);
    alignment.value("TopRight", ScriptAlignment::TopRight);
    alignment.value("LeftCenter", ScriptAlignment::LeftCenter);
    alignment.value("RightCenter", ScriptAlignment::RightCenter);
    alignment.value("BottomLeft", ScriptAlignment::BottomLeft);
    alignment.value("BottomCenter", ScriptAlignment::BottomCenter);
    alignment.value("BottomRight", ScriptAlignment::BottomRight);
    alignment.value("Custom", ScriptAlignment::Custom);

    Class<RadialFilledSprite> c("DeduzUrazod.RadialFilledSprite");
    c.bases<TavroSprite>();
    c.property("SpriteAlignment", +[](const RadialFilledSprite& sprite) {
        return static_cast<ScriptAlignment>(std::ranges::find(alignments, sprite.spriteAlignment_) -
                                            alignments.begin());
    }, +[](RadialFilledSprite& sprite, ScriptAlignment alignment) {
        sprite.SetSpriteAlignment(alignments.at(static_cast<size_t>(alignment)));
    });
    c.parts<&RadialFilledSprite::spriteAlignment_>();
}

}  // namespace DeduzUrazod
