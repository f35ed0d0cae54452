#include "engine/ui/components/tavro_image.h"

#include "engine/resources/resource_key.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

std::string TavroImage::GroupName() const { return Sprite().empty() ? group_ : CompositeKey(Sprite()).GroupName(); }
std::string TavroImage::SpriteName() const { return Sprite().empty() ? "" : CompositeKey(Sprite()).ResourceName(); }
void TavroImage::SetGroupName(const std::string& group) { Set(group, SpriteName()); }
void TavroImage::SetSpriteName(const std::string& name) { Set(GroupName(), name); }

void TavroImage::Set(const std::string& group, const std::string& name) {
    group_ = group;
    SetSprite(name.empty() ? "" : group + CompositeKey::Delimiter + name);
}

void TavroImage::Describe() {
    Class<TavroImage> c("DeduzUrazod.UI.TavroImage");
    c.bases<Image>();
    c.property("GroupName", &TavroImage::GroupName, &TavroImage::SetGroupName);
    c.property("SpriteName", &TavroImage::SpriteName, &TavroImage::SetSpriteName);
    c.method("ResetSprite", &TavroImage::ResetSprite);
}

}  // namespace DeduzUrazod::UI
