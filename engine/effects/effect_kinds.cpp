/*
 * Applies the effects' settings to what is drawn: through keywords and numbers of a material, by
 * altering the mesh, or by a switch of the image itself. The second half describes the same
 * classes for scripts and templates. Scripts set a value through Change(), which is inherited from
 * ShaderEffect, while JSON refers to the member. The two names of a setting can differ, as "Level"
 * and "amount" do, so renaming one doesn't rename the other.
 */
#include "engine/effects/effect_kinds.h"

#include "platform/types/describe.h"
#include "platform/ui/image.h"

namespace DeduzUrazod {

void EffectBlendMode::Write(gfx::Material& material) const {
    using gfx::BlendFactor;
    // The material keeps its own blend factors.
    if (blendMode == BlendMode::Normal) return;
    const bool isMultiplied = blendMode != BlendMode::Additive;
    const bool addsUp = blendMode != BlendMode::Multiply;
    // With the usual blend equation, a source of 0.5 on a background of 0.4 at full alpha gives
    // 0.9 for Additive, 0.5 * 0.4 = 0.2 for Multiply and 0.2 + 0.4 = 0.6 for Overlay. Where the
    // source is all zeros, each of them keeps the background.
    material.Set("_SrcFactor", static_cast<float>(isMultiplied ? BlendFactor::DstColor : BlendFactor::One));
    material.Set("_DstFactor", static_cast<float>(addsUp ? BlendFactor::One : BlendFactor::OneMinusSrcAlpha));
}

void EffectColorOverlay::Write(gfx::Material& material) const {
    material.SetKeyword("EFFECT_COLOROVERLAY");
    material.Set("_OverlayColor", color);
}

void EffectGrayscale::Write(gfx::Material& material) const { material.SetKeyword("EFFECT_GRAYSCALE"); }

void EffectHighlight::Write(gfx::Material& material) const {
    material.SetKeyword("EFFECT_HIGHLIGHT");
    material.Set("_Highlight", amount);
}

void EffectHSXA::Write(gfx::Material& material) const {
    // A narrowed range takes the full variant even if hue and saturation are 0. The last variant
    // is left for a change of lightness alone.
    material.SetKeyword(rMin > 0 || rMax < 255 ? "EFFECT_HSXA"
                        : hue != 0 || sat != 0 ? "EFFECT_HSXA__NO_RANGE"
                                               : "EFFECT_HSXA__NO_HUE__NO_SAT__NO_RANGE");
    // Divides as floats: a hue of 90 gives 0.25, where integers would give 0.
    const auto part = [](int value, float of) { return static_cast<float>(value) / of; };
    material.Set("_HSXRangeMin", part(rMin, 255));
    material.Set("_HSXRangeMax", part(rMax, 255));
    material.Set("_HSXAAdjust", gfx::Material::Numbers{part(hue, 360), part(sat, 100), part(val, 100)});
}

void EffectSoftMask::Write(gfx::Material& material) const {
    material.SetKeyword("EFFECT_SOFTMASK");
    gfx::Material::Numbers modes;
    // Unpacks two bits for each mask, the innermost first: 85 gives 1, 1, 1, 1, and 6 gives 2, 1,
    // 0, 0.
    for (int i = 0; i < 4; ++i) modes[i] = static_cast<float>(maskInteraction >> 2 * i & 3);
    material.Set("_MaskInteraction", modes);
    if (!useStencil) material.Set("_StencilComp", gfx::Material::Always);
    if (raycastFilter) material.Set("_RaycastFilter", 1);
}

// Draws two rings of faint copies of the shape below the picture.
void EffectGlow::Modify(gfx::Mesh& mesh) const {
    gfx::Mesh shape = mesh, all;
    Color faint = color;
    // The copies add up where they overlap: with normal blending, 16 layers of an opaque colour at
    // 0.22 cover 1 - 0.78^16, about 98%.
    faint.a *= 0.22f;
    for (gfx::Vertex& vertex : shape.vertices) {
        if (vertex.kind == gfx::VertexKind::Picture) vertex.kind = gfx::VertexKind::Shape;
        vertex.color = gfx::Premultiplied(faint);
    }
    constexpr int copies = 16;
    for (int i = 0; i < copies; ++i) {
        // Even copies form the inner ring and odd ones the outer. For a distance of 10, copy 0 is
        // shifted by 5.5 at 0 degrees and copy 1 by 10 at 22.5 degrees.
        const float angle = 2 * Pi * static_cast<float>(i) / copies, offset = distance * (i % 2 ? 1.0f : 0.55f);
        gfx::Mesh copy = shape;
        for (gfx::Vertex& vertex : copy.vertices) {
            vertex.x += std::cos(angle) * offset;
            vertex.y += std::sin(angle) * offset;
        }
        all.Append(copy);
    }
    // Comes last, so that the picture is drawn over its glow. The mesh now has 17 times as many
    // vertices.
    all.Append(mesh);
    mesh = std::move(all);
}

void EffectTile::OnSwitched(Graphic& graphic) const {
    // Enabled() tells the direction of the switch, so turning the effect off also ends the tiling.
    // Graphics other than images are left alone.
    if (auto* image = dynamic_cast<Image*>(&graphic)) image->SetTiled(Enabled());
}

// --- For scripts and templates

namespace {

// A setting of an effect, which has one name for scripts and another in JSON.
template <auto Member>
struct Setting;
// Derives the class and the value's type from the member pointer, so that a use has to name
// nothing but the member.
template <class T, class V, V T::* Member>
struct Setting<Member> {
    static V Get(const T& effect) { return effect.*Member; }
    static void Set(T& effect, V value) { effect.Change(Member, value); }
    static void Describe(Class<T>& c, const char* name, const char* json) {
        c.property(name, &Get, &Set);
        c.field(json, Member).json(json).always().hidden();
    }
};

void DescribeKinds() {
    Class<EffectBlendMode> blend("DeduzUrazod.EffectBlendMode");
    blend.bases<ShaderEffect>();
    Setting<&EffectBlendMode::blendMode>::Describe(blend, "Mode", "blendMode");
    Class<EffectColorOverlay> overlay("DeduzUrazod.EffectColorOverlay");
    overlay.bases<ShaderEffect>();
    Setting<&EffectColorOverlay::color>::Describe(overlay, "Color", "color");
    Class<EffectGlow> glow("DeduzUrazod.EffectGlow");
    glow.bases<ShaderEffect>();
    Setting<&EffectGlow::color>::Describe(glow, "Color", "color");
    Setting<&EffectGlow::distance>::Describe(glow, "Distance", "distance");
    glow.method("SetParams", +[](EffectGlow& effect, float distance, Color color) {
        effect.Change(&EffectGlow::distance, distance);
        effect.Change(&EffectGlow::color, color);
    });
    Class<EffectGrayscale>("DeduzUrazod.EffectGrayscale").bases<ShaderEffect>();
    Class<EffectHighlight> highlight("DeduzUrazod.EffectHighlight");
    highlight.bases<ShaderEffect>();
    Setting<&EffectHighlight::amount>::Describe(highlight, "Level", "amount");
    Class<EffectHSXA> colors("DeduzUrazod.EffectHSXA");
    colors.bases<ShaderEffect>();
    Setting<&EffectHSXA::rMin>::Describe(colors, "RangeMin", "rMin");
    Setting<&EffectHSXA::rMax>::Describe(colors, "RangeMax", "rMax");
    Setting<&EffectHSXA::hue>::Describe(colors, "Hue", "hue");
    Setting<&EffectHSXA::sat>::Describe(colors, "Saturation", "sat");
    Setting<&EffectHSXA::val>::Describe(colors, "Lightnesss", "val");
    Class<EffectSoftMask> mask("DeduzUrazod.EffectSoftMask");
    mask.bases<ShaderEffect>();
    Setting<&EffectSoftMask::maskInteraction>::Describe(mask, "MaskInteraction", "maskInteraction");
    // True only if all four masks are set to outside, so a mixed value reads as false. Writing it
    // overwrites all four.
    mask.property("Inverse", +[](const EffectSoftMask& e) { return e.maskInteraction == EffectSoftMask::Outside; },
                  +[](EffectSoftMask& e, bool isInverse) {
        e.Change(&EffectSoftMask::maskInteraction, isInverse ? EffectSoftMask::Outside : EffectSoftMask::Inside);
    });
    Setting<&EffectSoftMask::useStencil>::Describe(mask, "UseStencil", "useStencil");
    Setting<&EffectSoftMask::raycastFilter>::Describe(mask, "RaycastFilter", "raycastFilter");
    mask.method("SetMaskInteraction", +[](EffectSoftMask& effect, int first, std::optional<int> second,
                                          std::optional<int> third, std::optional<int> fourth) {
        // Omitted masks take the first value: 2 alone gives 2 + 8 + 32 + 128 = 170, which is
        // Outside. Each value must fit in two bits, or it runs into those of the next mask.
        effect.Change(&EffectSoftMask::maskInteraction,
                      first | second.value_or(first) << 2 | third.value_or(first) << 4 | fourth.value_or(first) << 6);
    });
    Class<EffectTile>("DeduzUrazod.EffectTile").bases<ShaderEffect>();
}

}  // namespace

void DescribeEffectKinds() {
    Enumeration<BlendMode> mode("DeduzUrazod.BlendMode");
    mode.value("Normal", BlendMode::Normal);
    mode.value("Additive", BlendMode::Additive);
    mode.value("Multiply", BlendMode::Multiply);
    mode.value("Overlay", BlendMode::Overlay);
    DescribeKinds();
}

}  // namespace DeduzUrazod
