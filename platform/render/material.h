// A material changes how quads are drawn: keywords switch effects on, properties set their values. Quads with the same
// material and texture are drawn together, so share a material among everything that looks alike.
//
//     auto grey = std::make_shared<gfx::Material>("UI/UI Base");
//     grey->SetKeyword("EFFECT_GRAYSCALE");
//     image.SetMaterial(grey);
//
// | keyword | what it does | properties |
// |---|---|---|
// | EFFECT_GRAYSCALE | removes the colours | |
// | EFFECT_COLOROVERLAY | tints the picture | _OverlayColor |
// | EFFECT_HIGHLIGHT | multiplies the brightness | _Highlight |
// | EFFECT_HSXA, ...__NO_RANGE, ...__NO_HUE__NO_SAT__NO_RANGE | shifts the hue, and changes saturation and lightness by a fraction; the first one only where the hue is between the limits | _HSXAAdjust, _HSXRangeMin, _HSXRangeMax |
// | EFFECT_SOFTMASK | one number for each of the four nearest soft masks above, innermost first: visible everywhere (0), inside the mask (1) or outside of it (2) | _MaskInteraction |
// | EFFECT_DISSOLVE | breaks the picture into flakes with burning edges, from 0 to 1 | _Dissolve, _EdgeColor |
//
// _SrcFactor and _DstFactor set how it is blended with what lies below (BlendFactor). Colours are premultiplied.
// Unknown properties can be set and read, but the renderer ignores them.
#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/base/math.h"

namespace pond::gfx {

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

// A soft mask fades a picture by the alpha of another picture that lies over it.
struct SoftMask {
    const Texture* texture = nullptr;
    uint8_t layer = 0;
    Rect area;           // of the mask's picture on the texture, as in Sprite::area
    Matrix2D toPicture;  // from world units to fractions of the picture, y down
    bool isInverse = false;
    friend bool operator==(const SoftMask&, const SoftMask&) = default;
};

class Material {
  public:
    using Numbers = std::array<float, 4>;  // a value with fewer numbers fills the first ones
    static constexpr float Always = 8;     // value of "_StencilComp" that makes it ignore masks

    explicit Material(std::string shader) : name(shader), shader_(std::move(shader)) {}
    // A copy is independent of the original.
    Material(const Material& other) = default;
    Material& operator=(const Material&) = delete;

    bool HasKeyword(std::string_view keyword) const { return keywords_.contains(keyword); }
    void SetKeyword(const std::string& keyword);
    std::optional<Numbers> Get(std::string_view property) const;  // empty if it was never set
    void Set(const std::string& property, Numbers value);
    void Set(const std::string& property, float value) { Set(property, Numbers{value}); }
    void Set(const std::string& property, Color value) { Set(property, Numbers{value.r, value.g, value.b, value.a}); }

    // At most four. Only for the painter, which sets them on its own copies.
    void SetSoftMasks(std::vector<SoftMask> masks) {
        softMasks_ = std::move(masks);
        checksum_.reset();
    }
    const std::vector<SoftMask>& SoftMasks() const { return softMasks_; }

    // Equal for materials that draw alike. Without soft masks, it is the same in every run of the program.
    uint32_t Checksum() const;

    std::string name;  // the same for copies

  private:
    std::string shader_;
    std::set<std::string, std::less<>> keywords_;
    std::map<std::string, Numbers, std::less<>> properties_;
    std::vector<SoftMask> softMasks_;
    mutable std::optional<uint32_t> checksum_;
};

}  // namespace pond::gfx
