// A picture that fills its object's rectangle.
#pragma once
#include "platform/ui/graphic.h"

enum class FillKind {
    None,
    Right,
    Up,
    Around
};  // how `fill` shows a part: from the left, from below, clockwise from the top

class Image : public Graphic {
  public:
    // "group:name"; empty for none. Panels stretch between the corners that the picture names.
    const std::string& Sprite() const { return sprite_; }
    void SetSprite(std::string name);
    // A picture that has no name, or isn't found by it.
    void SetPicture(std::shared_ptr<const gfx::Sprite> picture);
    std::shared_ptr<const gfx::Sprite> Picture() const;  // null when there is nothing to be seen
    void SetNativeSize();                                // the object becomes as large as the picture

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
    void BuildStretched(gfx::Mesh& mesh, const SharedSprite& picture, Rect place, uint32_t color) const;
    void BuildTiles(gfx::Mesh& mesh, const SharedSprite& picture, const Rect& place, uint32_t color) const;
    void CutToPart(gfx::Mesh& mesh, const Rect& place) const;

    std::string sprite_;
    std::shared_ptr<const gfx::Sprite> picture_;
    bool keepsShape_ = false;  // in the middle of the rectangle
    bool tiled_ = false;       // repeated in its own size, from the upper left
    FillKind fillKind_ = FillKind::None;
    float fill_ = 1;
};

// A picture with whose alpha its children fade. They can be touched everywhere between its edges, or beyond them if they
// are seen where it isn't; with "_RaycastFilter" in their material only where they are seen.
class SoftMask : public Image {
  public:
    void Paint(Painter& painter) override;
    void Reach(PointerSearch& search) const override { search.softMasks.push_back(this); }
    static bool LetTouch(std::span<const SoftMask* const> masks, const Object& object, Vector2 world);
    static void Describe();

  private:
    float AlphaAt(Vector2 place) const;  // asks the device: not for every frame
};

// A picture through whose shape its children are seen. It moves them along like any parent does.
class Mask final : public Image {
  public:
    void Paint(Painter& painter) override;
    void Reach(PointerSearch& search) const override;
    static void Describe();

  private:
    bool isShown_ = false;  // the picture itself, under its children
};
