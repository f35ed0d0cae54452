// Graphics of a canvas: pictures and texts, and places that only take the pointer.
#pragma once
#include "platform/render/mesh.h"
#include "platform/ui/layout.h"
#include "platform/ui/visual.h"

// Beside a graphic: changes what it looks like whenever that was built. Calls the graphic's Changed when it has to be
// asked again.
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
    // Its material; none: the plain way. Share it among all that look alike.
    void SetMaterial(std::shared_ptr<const gfx::Material> material);
    const std::shared_ptr<const gfx::Material>& GetMaterial() const { return material_; }
    bool TakesPointer() const { return takesPointer_; }
    void SetTakesPointer(bool takes) { takesPointer_ = takes; }

    void Paint(Painter& painter) override;
    void Reach(PointerSearch& search) const override;
    static void Describe();

    // Its looks are built again before the next drawing; until then it costs nothing but being placed.
    void Changed();
    void ForgetLooks();  // and with them its pictures

  protected:
    virtual void Build(gfx::Mesh&) {}
    void OnSizeChanged() override { Changed(); }

    const gfx::Mesh& Look();  // built now if need be

  private:
    gfx::Mesh mesh_;
    std::shared_ptr<const gfx::Material> material_;
    int builtFor_ = 0;  // the version of the pictures; 0: to be built
    Color color_;
    bool takesPointer_ = false;
};

// Pictures of screens that the player has left, and whatever else can't be seen now, take no memory until they are next
// to be seen.
void FreeHiddenPictures();

// Takes the pointer where nothing is to be seen.
class Pointer final : public Graphic {
  public:
    Pointer() { SetTakesPointer(true); }
    static void Describe();
};

// Cuts what is below it at the edges of its rectangle, also for the pointer.
class Clip final : public Visual {
  public:
    const Margins& Padding() const { return pad_; }  // inwards
    void SetPadding(const Margins& pad);
    Rect Area() const;  // in its own space
    void Paint(Painter& painter) override;
    void Reach(PointerSearch& search) const override;
    static void Describe();

  private:
    Margins pad_;
    Vector2 softness_;  // so far inwards things fade
};
