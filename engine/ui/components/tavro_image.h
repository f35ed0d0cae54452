// Pictures of the user interface under the names that templates and scripts know: one with shader effects, and a mask.
#pragma once
#include "engine/effects/tavro_sprite.h"

namespace DeduzUrazod::UI {

class TavroImage final : public TavroAbstractSprite {
  public:
    ShaderEffects& Effects() const { return EffectsOf<ShaderEffectsUI>(*this); }
    void ResetSprite() override { ShowSprite({}); }  // keeps the group
    static void Describe();

  protected:
    void OnEnabled() override;
    void OnSpriteSet() override { isDirty_ = false; }

  private:
    void SetDirty();
    Task<> ApplyLater();

    bool isDirty_ = true;     // its sprite is applied once it has a group and a name
    bool isWaiting_ = false;  // ApplyLater() is running
};

class TavroSoftMask final : public SoftMask {
  public:
    static void Describe();
};

}  // namespace DeduzUrazod::UI
