#include "engine/ui/components/tavro_image.h"

#include "platform/base/frame.h"
#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

void TavroImage::OnEnabled() {
    TavroAbstractSprite::OnEnabled();
    if (!isDirty_) return;
    ApplyWhenComplete();
    if (isDirty_) SetDirty();
}

void TavroImage::SetDirty() {
    isDirty_ = true;
    if (!std::exchange(isWaiting_, true)) ApplyLater().RunDetached();
}

// Ends once the sprite is applied or hidden, since updates of hundreds of images in each frame cost measurable time.
Task<> TavroImage::ApplyLater() {
    while (true) {
        co_await NextFrame();
        if (!isDirty_ || !IsActive()) break;
        ApplyWhenComplete();
    }
    isWaiting_ = false;
}

void TavroImage::Describe() {
    Class<TavroImage> c("DeduzUrazod.UI.TavroImage");
    c.bases<TavroAbstractSprite>();
    c.property("Image", +[](TavroImage& image) { return &image; });
    c.property("Effects", &TavroImage::Effects);
    c.property("enabled", &TavroImage::IsEnabled, &TavroImage::SetEnabled);
    c.method("SetDirty", &TavroImage::SetDirty);
}

void TavroSoftMask::Describe() { Class<TavroSoftMask>("DeduzUrazod.UI.TavroSoftMask").bases<SoftMask>(); }

}  // namespace DeduzUrazod::UI
