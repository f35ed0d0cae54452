// A picture that fills its object's rectangle.
#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "platform/ui/graphic.h"

namespace pond {

// The direction in which `fill` shows the picture. Around is clockwise, from the top.
enum class FillKind { None, Right, Up, Around };

class Image : public Graphic {
  public:
    // "group:name", or empty for none. A picture with a border is stretched between its corners.
    const std::string& Sprite() const { return sprite_; }
    void SetSprite(std::string name);
    // Shows a sprite that has no name, or can't be found by it.
    void SetPicture(std::shared_ptr<const gfx::Sprite> picture);
    std::shared_ptr<const gfx::Sprite> Picture() const;  // null if nothing is shown
    void SetNativeSize();                                // makes the object as large as the picture

    float Fill() const { return fill_; }
    void SetFill(float part);
    void SetFillKind(FillKind kind);
    void SetKeepsShape(bool keeps);
    void SetTiled(bool tiled);
    static void Describe();

  protected:
    void Build(gfx::Mesh& mesh) override;
    void OnEnabled() override;

  private:
    using SharedSprite = std::shared_ptr<const gfx::Sprite>;
    void BuildStretched(gfx::Mesh& mesh, const SharedSprite& picture, Rect rect, uint32_t color) const;
    void BuildTiles(gfx::Mesh& mesh, const SharedSprite& picture, const Rect& rect, uint32_t color) const;
    void CutToPart(gfx::Mesh& mesh, const Rect& rect) const;

    std::string sprite_;
    std::shared_ptr<const gfx::Sprite> picture_;
    bool keepsShape_ = false;  // fits into the middle of the rectangle
    bool tiled_ = false;       // repeated at its own size, from the upper left
    FillKind fillKind_ = FillKind::None;
    float fill_ = 1;
};

// A picture whose alpha fades what is below it and has the effect "SoftMask". Such objects can be touched within its
// rectangle; those whose material inverts the mask, only outside of it; and those with "_RaycastFilter" in their
// material, only where they are visible.
class SoftMask : public Image {
  public:
    void Paint(Painter& painter) override;
    void HitTest(PointerSearch& search) const override { search.softMasks.push_back(this); }
    static bool AllowsTouch(std::span<const SoftMask* const> masks, const Object& object, Vector2 world);
    static void Describe();

  private:
    float AlphaAt(Vector2 point) const;  // reads from the graphics device: too slow for every frame
};

// A picture that shows its children only within its shape. Like any parent, it moves them along.
class Mask final : public Image {
  public:
    void Paint(Painter& painter) override;
    void HitTest(PointerSearch& search) const override;
    static void Describe();

  private:
    bool isShown_ = false;  // also draws the picture itself, below its children
};

}  // namespace pond
