/*
 * Moves scene objects to the positions that their scene's layout stores under a name. The layout
 * is picked by the name of the root object; within it, Find() tries the object's name and then its
 * sprite's. ApplyPosition() keeps the result in position_ and places the object there plus its
 * offset, while LayoutPositionSetter does this for its whole subtree.
 */
#include "engine/scenes/items/layout_position.h"

#include "engine/effects/tavro_sprite.h"
#include "platform/app/app.h"
#include "platform/base/log.h"
#include "platform/content/content.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {
const PictureLayout& LayoutOf(const std::string& group) { return app::TheContent().Layout(group); }

std::optional<Vector2> LayoutPosition::Find() const {
    const PictureLayout& layout = LayoutOf(Host().Root().Name());
    const auto* picture = Host().Get<TavroAbstractSprite>();
    auto found = layout.find(Host().Name());
    // The object's own name wins; the sprite name is tried only if that has no entry.
    if (found == layout.end() && picture) found = layout.find(picture->SpriteName());
    return found == layout.end() ? std::nullopt : std::optional(found->second);
}

void LayoutPosition::ApplyPosition(bool forceApply) {
    // A failed search leaves position_ empty, so the next call searches again even without
    // forceApply. A forced search that fails also drops a position found earlier.
    if (forceApply || !position_) position_ = Find();
    if (position_) {
        defaultPosition_ = *position_;
        return Host().SetWorldPosition(*position_ + offset_);
    }
    const auto* picture = Host().Get<TavroAbstractSprite>();
    LogError(this, "LayoutPosition: Can't get resolution info for {} '{}'!", picture ? "sprite" : "object",
             picture ? picture->SpriteName() : Host().Name());
}

void LayoutPositionSetter::ApplyPositions(bool forceApply) {
    for (auto* each : Host().GetAllInChildren<LayoutPosition>()) each->ApplyPosition(forceApply);
}

void LayoutPosition::Describe() {
    Class<LayoutPosition> c("DeduzUrazod.LayoutPosition");
    c.bases<Component>();
    c.field("Offset", &LayoutPosition::offset_);
    c.property("ObjTransform", +[](const LayoutPosition& place) -> Object& { return place.Host(); });
    c.property("Name", +[](const LayoutPosition& place) {
        const auto* picture = place.Host().Get<TavroAbstractSprite>();
        return picture ? picture->SpriteName() : place.Host().Name();
    });
    c.property("Group", +[](const LayoutPosition& place) {
        const auto* picture = place.Host().Get<TavroAbstractSprite>();
        return picture ? picture->GroupName() : place.Host().Root().Name();
    });
    c.property("LayoutData", +[](LayoutPosition& place) {
        // Reading this property can fill position_ as well, so a later ApplyPosition(false) reuses
        // what a script's read has found.
        if (!place.position_) place.position_ = place.Find();
        return place.position_;
    });
    c.field("DefaultPosition", &LayoutPosition::defaultPosition_);
    c.method("ApplyPosition", &LayoutPosition::ApplyPosition);
}

void LayoutPositionSetter::Describe() {
    Class<LayoutPositionSetter> c("DeduzUrazod.LayoutPositionSetter");
    c.bases<Component>();
    c.method("ApplyPositions", &LayoutPositionSetter::ApplyPositions);
}

}  // namespace DeduzUrazod
