#include "engine/ui/components/tavro_controls.h"

#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

Object& TavroDropDown::MakeBlocker() {
    Object& blocker = DropDown::MakeBlocker();
    if (blockerRoot_)
        blocker.SetParent(blockerRoot_.Get());
    else
        LogError("'blockerRoot' for 'TavroDropDown' component doesn't assigned!", this);
    return blocker;
}

void TavroToggle::Describe() {
    Class<TavroToggle> c("DeduzUrazod.UI.TavroToggle");
    c.bases<Toggle>();
    c.property("TargetImage", +[](const TavroToggle& toggle) { return toggle.Picture(); });
    c.method("SetDirty", +[](TavroToggle&) {});  // sprites are always applied at once
    c.method("ApplySprite", +[](TavroToggle&) {});
}

void TavroDropDown::Describe() {
    Class<TavroDropDown> c("DeduzUrazod.UI.TavroDropDown");
    c.bases<DropDown>();
    c.field("blockerRoot", &TavroDropDown::blockerRoot_).optional().hidden();
}

}  // namespace DeduzUrazod::UI
