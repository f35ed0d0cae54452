// Materials draw quads in more than the plain way: keywords switch effects on, properties set them. Quads of one
// material and texture are drawn together, so share it among all that look alike.
//
//     auto grey = std::make_shared<gfx::Material>("UI/UI Base");
//     grey->SetKeyword("EFFECT_GRAYSCALE", true);
//     image.SetMaterial(grey);
//
// | keyword | what it does | properties |
// |---|---|---|
// | EFFECT_GRAYSCALE | takes the colours away | |
// | EFFECT_COLOROVERLAY | tints the picture | _OverlayColor |
// | EFFECT_HIGHLIGHT | so many times as bright | _Highlight |
// | EFFECT_HSXA, ...__NO_RANGE, ...__NO_HUE__NO_SAT__NO_RANGE | turns the hue, changes saturation and lightness by parts of 1; the first only where the hue lies between the limits | _HSXAAdjust, _HSXRangeMin, _HSXRangeMax |
// | EFFECT_SOFTMASK | a number for each of four soft masks above it, the innermost one first: it is seen everywhere (0), where the mask is (1) or where that isn't (2) | _MaskInteraction |
// | EFFECT_DISSOLVE | lets it fall into flakes, from 0 to 1; the edges burn | _Dissolve, _EdgeColor |
//
// _SrcFactor and _DstFactor choose how it is mixed with what lies below (BlendFactor). Colours come premultiplied.
// Unknown properties may be set and asked for; the renderer passes over them.
#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/math.h"

namespace gfx {

enum class BlendFactor {
    Zero,
    One,
    DstColor,
    SrcColor,
    OneMinusDstColor,
    SrcAlpha,
    OneMinusSrcColor,
    DstAlpha,
    OneMinusDstAlpha,
    SrcAlphaSaturate,
    OneMinusSrcAlpha,
};

class Texture;

// Soft masks: a picture fades with the alpha of another one that lies over it.
struct SoftMask {
    const Texture* texture = nullptr;
    uint8_t layer = 0;
    Rect area;       // of the picture on the texture, as Sprite::area
    Matrix2D place;  // from the world to 0...1 of the picture, y down
    bool isInverse = false;
    friend bool operator==(const SoftMask&, const SoftMask&) = default;
};

class Material {
  public:
    using Numbers = std::array<float, 4>;  // a smaller value fills the first ones
    static constexpr float Always = 8;     // as "_StencilComp": masks don't hide it

    explicit Material(std::string shader) : name(shader), shader_(std::move(shader)) {}
    // A copy is on its own from then on.
    Material(const Material& other) = default;
    Material& operator=(const Material&) = delete;

    const std::string& Shader() const { return shader_; }
    bool HasKeyword(std::string_view keyword) const { return keywords_.contains(keyword); }
    void SetKeyword(const std::string& keyword, bool on);
    std::optional<Numbers> Get(std::string_view property) const;  // none when it was never set
    void Set(const std::string& property, Numbers value);
    void Set(const std::string& property, float value) { Set(property, Numbers{value}); }
    void Set(const std::string& property, Color value) { Set(property, Numbers{value.r, value.g, value.b, value.a}); }

    // For the painter, on copies of its own. Four at most.
    void SetSoftMasks(std::vector<SoftMask> masks) {
        softMasks_ = std::move(masks);
        checksum_.reset();
    }
    const std::vector<SoftMask>& SoftMasks() const { return softMasks_; }

    // Equal for materials that draw alike, also in the next run of the program.
    uint32_t Checksum() const;

    std::string name;  // copies have the same

  private:
    std::string shader_;
    std::set<std::string, std::less<>> keywords_;
    std::map<std::string, Numbers, std::less<>> properties_;
    std::vector<SoftMask> softMasks_;
    mutable std::optional<uint32_t> checksum_;
};

}  // namespace gfx
