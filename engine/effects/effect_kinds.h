// The available ShaderEffects. Templates contain their settings as JSON.
#pragma once
#include "engine/effects/shader_effects.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

enum class BlendMode { Normal, Additive, Multiply, Overlay };

// Selects how the picture is blended with what is below it.
struct EffectBlendMode : ShaderEffect {
    static constexpr auto name = "BlendMode";
    BlendMode blendMode = BlendMode::Normal;
    void Write(gfx::Material& material) const override;
};

struct EffectColorOverlay : ShaderEffect {
    static constexpr auto name = "ColorOverlay";
    Color color;
    void Write(gfx::Material& material) const override;
};

// A glow around the picture's shape.
struct EffectGlow : ShaderEffect {
    static constexpr auto name = "Glow";
    Color color;
    float distance = 1;
    void Modify(gfx::Mesh& mesh) const override;
};

struct EffectGrayscale : ShaderEffect {
    static constexpr auto name = "Grayscale";
    void Write(gfx::Material& material) const override;
};

struct EffectHighlight : ShaderEffect {
    static constexpr auto name = "Highlight";
    float amount = 1;  // brightness factor
    void Write(gfx::Material& material) const override;
};

// Adjusts the colours whose hue lies between the limits.
struct EffectHSXA : ShaderEffect {
    static constexpr auto name = "HSXA";
    int rMin = 0, rMax = 255;
    int hue = 0;           // degrees
    int sat = 0, val = 0;  // change in percent
    void Write(gfx::Material& material) const override;
};

// Visibility with respect to the SoftMasks above the picture: two bits for each of up to four masks, from the innermost
// one outwards. 0: visible everywhere, 1: inside the mask, 2: outside.
struct EffectSoftMask : ShaderEffect {
    static constexpr auto name = "SoftMask";
    static constexpr int Inside = 85, Outside = 170;
    int maskInteraction = Inside;
    bool useStencil = true;      // is also clipped by the Masks above it
    bool raycastFilter = false;  // accepts touches only where it is visible, not in the mask's whole rectangle
    void Write(gfx::Material& material) const override;
};

// Tiles the picture at its own size instead of stretching it.
struct EffectTile : ShaderEffect {
    static constexpr auto name = "Tile";
    void OnSwitched(Graphic& graphic) const override;
};

void DescribeEffectKinds();

}  // namespace DeduzUrazod
