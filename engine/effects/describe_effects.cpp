#include "engine/effects/effect_kinds.h"
#include "engine/effects/shader_effects.h"

namespace DeduzUrazod {

void DescribeEffects() {
    ShaderEffects::Describe();
    ShaderEffectsUI::Describe();
    DescribeEffectKinds();
}

}  // namespace DeduzUrazod
