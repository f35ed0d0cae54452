/*
 * Places the blocker of a drop-down under a chosen root, and gives scripts several names for the
 * picture of a toggle.
 */
#include "engine/ui/components/tavro_controls.h"

#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

Object& TavroDropDown::MakeBlocker() {
    // The base class makes the blocker, and only its parent changes here. Without a root it stays
    // where the base class put it, and the error is merely logged, so the caller gets a blocker
    // either way.
    Object& blocker = DropDown::MakeBlocker();
    if (blockerRoot_)
        blocker.SetParent(blockerRoot_.Get());
    else
        LogError(this, "'blockerRoot' for 'TavroDropDown' component doesn't assigned!");
    return blocker;
}

void TavroToggle::Describe() {
    Class<TavroToggle> c("DeduzUrazod.UI.TavroToggle");
    c.bases<Toggle>();
    // The three names all return the same picture.
    for (const char* name : {"TargetImage", "TargetTavroImage", "BackgroundTavroImage"})
        c.property(name, +[](const TavroToggle& toggle) { return toggle.Picture(); });
    for (const char* name : {"SetDirty", "ApplySprite"})
        c.method(name, +[](TavroToggle&) {});  // sprites are always applied at once
}

void TavroDropDown::Describe() {
    Class<TavroDropDown> c("DeduzUrazod.UI.TavroDropDown");
    c.bases<DropDown>();
    c.field("blockerRoot", &TavroDropDown::blockerRoot_).optional();
}

}  // namespace DeduzUrazod::UI
