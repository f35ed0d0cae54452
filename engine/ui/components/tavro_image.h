// An image of the user interface, with shader effects.
#pragma once
#include "engine/effects/tavro_sprite.h"

namespace DeduzUrazod::UI {

class TavroImage final : public TavroAbstractSprite {
  public:
    ShaderEffects& Effects() const { return EffectsOf<ShaderEffectsUI>(*this); }
    static void Describe();
};

}  // namespace DeduzUrazod::UI
