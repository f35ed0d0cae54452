#include "engine/ui/components/tavro_image.h"

#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

void TavroImage::OnEnabled() {
    TavroAbstractSprite::OnEnabled();
    OnUpdate();
}

void TavroImage::OnUpdate() {
    if (isDirty_) ApplyWhenComplete();
}

void TavroImage::Describe() {
    Class<TavroImage> c("DeduzUrazod.UI.TavroImage");
    c.bases<TavroAbstractSprite>();
    c.property("Image", +[](TavroImage& image) { return &image; });
    c.property("Effects", &TavroImage::Effects);
    c.property("enabled", &TavroImage::IsEnabled, &TavroImage::SetEnabled);
    c.method("SetDirty", +[](TavroImage& image) { image.isDirty_ = true; });
}

void TavroSoftMask::Describe() { Class<TavroSoftMask>("DeduzUrazod.UI.TavroSoftMask").bases<SoftMask>(); }

}  // namespace DeduzUrazod::UI
