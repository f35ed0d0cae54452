// Graphics on a canvas: pictures and texts, areas that only receive the pointer, and clips.
#pragma once
#include <memory>

#include "platform/render/mesh.h"
#include "platform/ui/layout.h"
#include "platform/ui/visual.h"

namespace pond {

// A component beside a graphic that modifies its mesh whenever that was rebuilt. To be called again, it calls the
// graphic's Changed().
class MeshModifier {
  public:
    virtual ~MeshModifier() = default;
    virtual void Modify(gfx::Mesh& mesh) = 0;
};

class Graphic : public Visual {
  public:
    Color GetColor() const { return color_; }
    void SetColor(Color color);
    void SetAlpha(float alpha) { SetColor({color_.r, color_.g, color_.b, alpha}); }
    // The material to draw with; null for plain drawing. Share it among all graphics that look alike.
    void SetMaterial(std::shared_ptr<const gfx::Material> material);
    const std::shared_ptr<const gfx::Material>& GetMaterial() const { return material_; }
    bool TakesPointer() const { return takesPointer_; }
    void SetTakesPointer(bool takes) { takesPointer_ = takes; }

    void Paint(Painter& painter) override;
    void HitTest(PointerSearch& search) const override;
    static void Describe();

    // Has the mesh rebuilt before the next drawing. Unchanged graphics are only placed, which costs next to nothing.
    void Changed();
    void FreeMesh();  // frees the mesh and releases its pictures

  protected:
    virtual void Build(gfx::Mesh&) {}
    void OnSizeChanged() override { Changed(); }

    const gfx::Mesh& GetMesh();  // the mesh, which is rebuilt first if need be

  private:
    gfx::Mesh mesh_;
    std::shared_ptr<const gfx::Material> material_;
    int builtFor_ = 0;  // version of the sprites in the mesh; 0: must be rebuilt
    Color color_;
    bool takesPointer_ = false;
};

// Frees the pictures of screens that the player has left, and of everything else that is inactive. They are loaded
// again when they are next shown. When screens change, keeps what was already loaded for the next one.
void FreeHiddenPictures(bool isChangingScreens = false);

// An invisible area that receives the pointer.
class Pointer final : public Graphic {
  public:
    Pointer() { SetTakesPointer(true); }
    static void Describe();
};

// Clips everything below it to its rectangle, for drawing and for the pointer.
class Clip final : public Visual {
  public:
    const Margins& Padding() const { return pad_; }  // inwards
    void SetPadding(const Margins& pad);
    Rect Area() const;  // in local coordinates
    void Paint(Painter& painter) override;
    void HitTest(PointerSearch& search) const override;
    static void Describe();

  private:
    Margins pad_;
    Vector2 softness_;  // how far inwards the edges fade
};

}  // namespace pond
