/*
 * Lets a sprite's group and name be set apart from each other, and from what is on screen.
 * ITavroGraph keeps the wanted names beside the key that was shown when they were stored; as long
 * as that key is still shown the names count, otherwise they are read from the new key. All ways
 * to show a sprite by name end in Show(), which changes the picture, stores the names and then
 * calls OnSpriteSet(), where TavroSprite adapts its size and effects. The descriptions at the end
 * open this to scripts, with their own numbers for alignments and their own rules for keys.
 */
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
// Indexed by ScriptAlignment, so both must keep the same order: LeftCenter is 4, and the entry at
// 4 is Left. Custom, at 9, has no counterpart and is treated as Center.
constexpr std::array alignments{
    Alignment::Center, Alignment::TopLeft,    Alignment::Top,    Alignment::TopRight,    Alignment::Left,
    Alignment::Right,  Alignment::BottomLeft, Alignment::Bottom, Alignment::BottomRight, Alignment::Center,
};

// A missing level counts as Info. The comparison relies on the order of the values in LogLevel.
bool IsLogged(std::optional<LogLevel> level) { return level.value_or(LogLevel::Info) <= LogLevel::Warning; }

}  // namespace

// --- Group and name

CompositeKey ITavroGraph::Names() const {
    // Notices when the sprite was changed past this class, for instance through Image. Example:
    // "ui:a" is shown and SetSpriteName("b") is called, so the names are "ui:b" while `shown_` is
    // "ui:a". If something else then shows "map:c", the pending "ui:b" is dropped and the names
    // are "map:c".
    const std::string sprite = ShownSprite();
    if (sprite == shown_) return names_;
    return sprite.empty() ? CompositeKey() : CompositeKey(sprite);
}

CompositeKey ITavroGraph::WithName(const std::string& name) const {
    // A whole key brings its own group. With the group "ui", the name "b" gives "ui:b", but
    // "map:b" gives "map:b".
    if (CompositeKey::HasDelimiter(name)) return CompositeKey(name);
    CompositeKey names = Names();
    names.SetResourceName(name);
    return names;
}

void ITavroGraph::Store(const CompositeKey& names) {
    names_ = names;
    // Asks what is really shown instead of using `names`, which may not have been applied yet.
    shown_ = ShownSprite();
}

void ITavroGraph::SetGroupName(const std::string& group) {
    // Starts from the current names, so the name stays when the group changes.
    CompositeKey names = Names();
    names.SetGroupName(group);
    Store(names);
}

void ITavroGraph::Show(const CompositeKey& names) {
    // Must come before Store(), which records the sprite shown by then. In the other order,
    // Names() would see a foreign change and lose a group without a name.
    Change(names.HasResourceName() ? names.FullKey() : "");
    Store(names);
    OnSpriteSet();
}

void ITavroGraph::ApplyWhenComplete() {
    // Group and name may arrive one after the other, and nothing is shown for half a key.
    const CompositeKey names = Names();
    if (names.GroupName().empty() || names.ResourceName().empty()) return;
    if (names.FullKey() == ShownSprite())
        OnSpriteSet();
    else
        Show(names);
}

void ITavroGraph::ApplyDefaultSprite() {
    // Read before the picture is cleared, as Names() would return an empty key afterwards.
    // OnSpriteSet() isn't called, so a TavroSprite doesn't adapt its size to the missing picture.
    const CompositeKey names = Names();
    Change("");
    Store(names);
}

std::shared_ptr<LoadedSprite> ITavroGraph::GetLoadedSprite() const {
    return LoadedSprite::Of(ShownSprite(), ShownPicture(), ResType());
}

void ITavroGraph::SetLoadedSprite(const std::shared_ptr<LoadedSprite>& sprite) {
    if (!sprite) return ResetSprite();
    // Set before Show(), so that OnSpriteSet() already finds the new type.
    resType_ = sprite->ResType;
    CompositeKey names;
    names.SetGroupName(sprite->GroupName);
    names.SetResourceName(sprite->Name);
    Show(names);
    // With a name, the sprite is found by its key, and the picture that came along isn't used.
    // Without one, Show() has only cleared the old sprite and kept the group, so the picture is
    // set directly and OnSpriteSet() has to run again for it.
    if (!sprite->Name.empty()) return;
    ShowUnnamed(sprite->Picture);
    OnSpriteSet();
}

// --- Pictures in scenes

void TavroSprite::OnSpriteSet() {
    SetNativeSize();
    // Uses only effects that exist, whereas Effects() would add the component to every sprite.
    // Apply() brings them back to the state in their list.
    if (auto* effects = Host().Get<ShaderEffects>()) effects->Apply();
}

void TavroSprite::WarnOfEmptyNames() const {
    // For the type Sprite the name should hold the whole key, so a group alone isn't enough. For
    // others, a group with an empty name is a normal way to show nothing. Example: the group "ui"
    // without a name gives no warning for UISprite and one for Sprite; without a group there are
    // two.
    const bool isWholeKey = ResType() == ResourceType::Sprite;
    if (!SpriteName().empty() || (!GroupName().empty() && !isWholeKey)) return;
    LogWarning(this, "Sprite name is empty in '{}' game object!", Host().Name());
    if (GroupName().empty()) LogWarning(this, "Group name is empty in '{}' game object!", Host().Name());
}

void RadialFilledSprite::SetSpriteAlignment(Alignment alignment) {
    spriteAlignment_ = alignment;
    // The vertical share is turned over for the pivot: 1 becomes 0, and 0.5 stays.
    Host().SetPivot({ShareOf(alignment, Axis::Horizontal), 1 - ShareOf(alignment, Axis::Vertical)});
}

// --- For scripts

void ITavroGraph::Describe() {
    Class<ITavroGraph> c("DeduzUrazod.ITavroGraph");
    c.property("Sprite", &ITavroGraph::SpriteName, +[](ITavroGraph& self, const std::string& name) {
        self.ShowSprite(name);
        self.WarnOfEmptyNames();
    }).optional();
    c.property("Group", &ITavroGraph::GroupName);
    c.property("ResType", &ITavroGraph::ResType);
    c.method("SetSpriteName", &ITavroGraph::SetSpriteName).optional();
    c.method("SetGroupName", &ITavroGraph::SetGroupName).optional();
    // Only stores the type; the picture doesn't change.
    c.method("SetResType", +[](ITavroGraph& self, ResourceType type) { self.resType_ = type; });
    c.method("ApplySprite", +[](ITavroGraph& self, std::optional<LogLevel> level) {
        self.ApplySprite();
        if (IsLogged(level)) self.WarnOfEmptyNames();
    });
    // For the type Sprite, the name is a whole key.
    c.method("SetSprite", +[](ITavroGraph& self, const std::string& name, const std::optional<std::string>& group,
                              std::optional<ResourceType> type, std::optional<LogLevel> level) {
        if (type) self.resType_ = *type;
        // Looks at the argument and not at the stored type, so a type that was set earlier doesn't
        // turn the name into a key.
        const bool isKey = type == ResourceType::Sprite && !name.empty();
        CompositeKey names;
        // Example: "ui:a" without a type is split into "ui" and "a", and `group` is ignored. With
        // the type UISprite, the same text is taken as a plain name within `group`.
        if (isKey || (!type && CompositeKey::HasDelimiter(name))) {
            names = CompositeKey(name);
        } else {
            // A missing group means an empty one, not the current one.
            names.SetGroupName(group.value_or(""));
            names.SetResourceName(name);
        }
        self.Show(names);
        if (IsLogged(level)) self.WarnOfEmptyNames();
    }).optional();
    c.method("SetSprite", &ITavroGraph::SetLoadedSprite).optional();
    c.property("LoadedSprite", &ITavroGraph::GetLoadedSprite, &ITavroGraph::SetLoadedSprite).optional();
    c.method("ResetSprite", &ITavroGraph::ResetSprite);
    c.method("ApplyDefaultSprite", &ITavroGraph::ApplyDefaultSprite);
    c.method("ApplyMaterial", +[](const ITavroGraph& self) {
        // Does nothing for an object without effects, and doesn't add any.
        if (auto* effects = self.FindEffects()) effects->Apply();
    });
    c.property("HasEffectsInstance", +[](const ITavroGraph& self) { return self.FindEffects() != nullptr; });
}

void TavroAbstractSprite::Describe() {
    // One call describes the whole family, bases before the classes derived from them.
    ITavroGraph::Describe();
    // The first base's `Sprite` hides that of Image, which is a whole key.
    Class<TavroAbstractSprite>("DeduzUrazod.TavroAbstractSprite").bases<ITavroGraph, Image>();
    TavroSprite::Describe();
    RadialFilledSprite::Describe();
}

void TavroSprite::Describe() {
    Class<TavroSprite> c("DeduzUrazod.TavroSprite");
    c.bases<TavroAbstractSprite>();
    // Reading this adds the effects if there are none. Scripts can ask HasEffectsInstance first to
    // avoid that.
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
        // The first match counts, so an alignment set as Custom is read back as Center, 0.
        return static_cast<ScriptAlignment>(std::ranges::find(alignments, sprite.spriteAlignment_) -
                                            alignments.begin());
    }, +[](RadialFilledSprite& sprite, ScriptAlignment alignment) {
        // at() throws for numbers outside 0 to 9, including negative ones, which become huge as
        // size_t.
        sprite.SetSpriteAlignment(alignments.at(static_cast<size_t>(alignment)));
    });
    c.property("Size", +[](const RadialFilledSprite& sprite) {
        const auto picture = sprite.Picture();
        // The size of the picture itself, not of the object; zero if there is none.
        return picture ? picture->size : Vector2();
    });
    // A value stored this way doesn't move the pivot by itself. OnCreated() does that by passing
    // it to SetSpriteAlignment().
    c.parts<&RadialFilledSprite::spriteAlignment_>();
}

}  // namespace DeduzUrazod
