#include "engine/ui/components/tavro_image.h"

#include "platform/types/describe.h"

namespace DeduzUrazod::UI {

void TavroImage::Describe() {
    Class<TavroImage> c("DeduzUrazod.UI.TavroImage");
    c.bases<TavroAbstractSprite>();
    c.property("Effects", &TavroImage::Effects);
}

}  // namespace DeduzUrazod::UI
