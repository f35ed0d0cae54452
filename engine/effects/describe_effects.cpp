/*
 * Calls the functions that describe the shader effects, their kinds and the sprite, in one place.
 */
#include "engine/effects/effect_kinds.h"
#include "engine/effects/shader_effects.h"
#include "engine/effects/tavro_sprite.h"

using namespace DeduzUrazod;

void DescribeEngineEffects() {
    ShaderEffects::Describe();
    ShaderEffectsUI::Describe();
    DescribeEffectKinds();
    TavroAbstractSprite::Describe();
}
