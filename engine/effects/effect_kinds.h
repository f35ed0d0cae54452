// The kinds of ShaderEffects for pictures. Their settings are written as JSON in templates.
#pragma once
#include "engine/effects/shader_effects.h"
#include "platform/base/math.h"

namespace DeduzUrazod {

enum class BlendMode { Normal, Additive, Multiply, Overlay };

// The way it is mixed with the picture below.
struct EffectBlendMode final : ShaderEffect {
    static constexpr auto name = "BlendMode";
    BlendMode blendMode = BlendMode::Normal;
    void Write(gfx::Material& material) const override;
};

struct EffectColorOverlay final : ShaderEffect {
    static constexpr auto name = "ColorOverlay";
    Color color;
    void Write(gfx::Material& material) const override;
};

// Light around its shape.
struct EffectGlow final : ShaderEffect {
    static constexpr auto name = "Glow";
    Color color;
    float distance = 1;
    void Modify(gfx::Mesh& mesh) const override;
};

struct EffectGrayscale final : ShaderEffect {
    static constexpr auto name = "Grayscale";
    void Write(gfx::Material& material) const override;
};

struct EffectHighlight final : ShaderEffect {
    static constexpr auto name = "Highlight";
    float amount = 1;  // so many times as bright
    void Write(gfx::Material& material) const override;
};

// Other colours, where the hue lies between the limits.
struct EffectHSXA final : ShaderEffect {
    static constexpr auto name = "HSXA";
    int rMin = 0, rMax = 255;
    int hue = 0;           // degrees
    int sat = 0, val = 0;  // percent more or less
    void Write(gfx::Material& material) const override;
};

// How it is seen below SoftMasks: two bits for each of four, from the innermost one outwards. 0: everywhere, 1: where the
// mask is, 2: where it isn't.
struct EffectSoftMask final : ShaderEffect {
    static constexpr auto name = "SoftMask";
    static constexpr int Inside = 85, Outside = 170;
    int maskInteraction = Inside;
    bool useStencil = true;      // it is also seen only through the Masks above it
    bool raycastFilter = false;  // it can be touched only where it is seen, not in all of the mask's rectangle
    void Write(gfx::Material& material) const override;
};

// Repeats the picture in its own size instead of stretching it.
struct EffectTile final : ShaderEffect {
    static constexpr auto name = "Tile";
    void OnSwitched(Graphic& graphic) const override;
};

// The picture falls into flakes with burning edges until nothing is left, or grows out of them.
struct EffectDissolve final : ShaderEffect {
    static constexpr auto name = "Dissolve";
    float factor = 0;  // 1: nothing is left
    Color color{1, 0.8f, 0.3f, 1};
    void Write(gfx::Material& material) const override;
};

void DescribeEffectKinds();

}  // namespace DeduzUrazod
