/*
 * Builds a hidden object from a scene item and its optional settings, and describes the properties
 * of both. The constructor copies the settings, so later changes to them don't reach the object.
 */
#include "engine/extras/hidden_objects/hidden_object.h"

#include "platform/base/log.h"
#include "platform/types/describe.h"

namespace DeduzUrazod {

HiddenObjectBase::HiddenObjectBase(SceneItemAbstract& item, const IHOSettings* settings) : sceneItem(&item) {
    if (settings) {
        groupName = settings->GroupName();
        setName = settings->SetName();
        difficulty = settings->Difficulty();
    }
    if (!groupName.empty() && !setName.empty())
        LogError(&item, "Item '{}' has both 'GroupName' and 'SetName' properties defined!", item.Name());
    // The group takes precedence if both names are set: an item "wing_1" with the group "wings" is
    // searched for as "wings", though its set name is kept. Without settings, both names are
    // empty, and the item's own name is used.
    hoItemName = IsGroupItem() ? groupName : item.Name();
}

void HiddenObjectBase::Describe() {
    Class<HiddenObjectBase> c("DeduzUrazod.HiddenObjects.HiddenObjectBase");
    c.bases<ISceneItem>();
    c.property("SceneItem", +[](const HiddenObjectBase& o) { return o.sceneItem; });
    c.property("HOItemName", +[](const HiddenObjectBase& o) { return o.hoItemName; });
    c.property("IsGroupItem", &HiddenObjectBase::IsGroupItem);
    c.property("GroupName", +[](const HiddenObjectBase& o) { return o.groupName; });
    c.property("SetName", +[](const HiddenObjectBase& o) { return o.setName; });
    c.property("Difficulty", +[](const HiddenObjectBase& o) { return o.difficulty; });
}

void HOSettingsBase::Describe() {
    Class<IHOSettings> settings("DeduzUrazod.HiddenObjects.IHOSettings");
    settings.property("GroupName", &IHOSettings::GroupName);
    settings.property("SetName", &IHOSettings::SetName);
    settings.property("Difficulty", &IHOSettings::Difficulty);
    Class<HOSettingsBase> c("DeduzUrazod.HiddenObjects.HOSettingsBase");
    c.bases<Component, IHOSettings>();
    // These fields are private, which is why they are bound inside a member function.
    c.parts<&HOSettingsBase::groupName_, &HOSettingsBase::setName_, &HOSettingsBase::difficulty_>();
}

}  // namespace DeduzUrazod
