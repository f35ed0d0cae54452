#include "engine/effects/effect_kinds.h"
#include "engine/effects/shader_effects.h"
#include "engine/effects/tavro_sprite.h"

namespace DeduzUrazod {

void DescribeEffects() {
    ShaderEffects::Describe();
    ShaderEffectsUI::Describe();
    DescribeEffectKinds();
    TavroAbstractSprite::Describe();
}

}  // namespace DeduzUrazod
