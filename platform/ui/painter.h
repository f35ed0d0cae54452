// Paints the canvases into a list of quads: goes down the trees, and knows at each object where it lies, how faded it
// is and where it is cut.
#pragma once
#include <forward_list>

#include "platform/render/draw_list.h"
#include "platform/render/mesh.h"
#include "platform/ui/visual.h"

class CameraImageEffect;

class Painter {
  public:
    explicit Painter(gfx::DrawList& list) : list_(list) {}

    // In the space of the object that is being painted.
    void Draw(const gfx::Mesh& mesh, const gfx::Material* material = nullptr);
    float Alpha() const { return here_.alpha; }

    // For this object and all below it.
    void Fade(float alpha) { here_.alpha *= alpha; }
    void SetAlpha(float alpha) { here_.alpha = alpha; }
    // Of what is below this object, only the part in this area of its space is to be seen. Towards the edges it fades
    // over `softness`.
    void ClipBelow(const Rect& area, Vector2 softness = {});

    // Masks the objects below this one: they are seen only where it isn't clear.
    void MaskBelow(const gfx::Mesh& mask) { here_.mask = &mask; }

    // The same, but they fade with the picture's alpha, and with those of such masks further out.
    void MaskBelowSoftly(const gfx::Sprite& picture, const Rect& place);

    void PaintCanvas(const Canvas& canvas);
    // As the camera shows it in this area of the picture.
    void PaintCanvas(const Canvas& canvas, const Camera& camera, const Rect& area);
    void PaintCover(const Camera& camera, const Rect& area);  // what its effects lay over all of it
    void PaintTree(const Object& tree);                       // an object and all below it, where it lies on the screen
    const Canvas* Top() const { return top_; }                // the one that is being painted

  private:
    struct SoftCut {
        Rect area;  // in the world
        Vector2 softness;
    };
    struct Limits {
        Rect area;  // of the world: whatever lies outside isn't drawn
        const SoftCut* soft = nullptr;
    };
    struct Soft {
        std::vector<gfx::SoftMask> masks;                                // the innermost one first
        std::map<const gfx::Material*, const gfx::Material*> materials;  // with the masks, by those without
    };
    struct Here {
        Matrix2D matrix;
        float alpha = 1;
        Limits limits, below;  // for the object itself, and for what is below it
        const gfx::Mesh* mask = nullptr;
        Soft *soft = nullptr, *softBelow = nullptr;
        bool isSeen = true;  // by the camera
    };
    void PaintRoot(const Canvas& canvas, const Matrix2D& view, const Rect& area);
    void PaintChildren(const Object& object);
    void LookThrough(const Camera* camera);
    const gfx::Material* Changed(const gfx::Material* material);  // by the camera's effects
    const gfx::Material* Masked(const gfx::Material* material) const;
    void LayMask(const gfx::Mesh& mask, int step);
    void PaintObject(const Object& object);
    void Add(const gfx::Vertex* quad, const gfx::Texture& texture);
    void AddSoftly(gfx::Polygon piece, const gfx::Texture& texture, int from = 0);

    gfx::DrawList& list_;
    Here here_;
    const Canvas* top_ = nullptr;
    const Camera* camera_ = nullptr;
    std::vector<CameraImageEffect*> effects_;  // of the camera
    std::map<const gfx::Material*, const gfx::Material*> changed_;
    std::forward_list<Soft> softMasks_;
    std::forward_list<SoftCut> softCuts_;  // takes no memory as long as there is none
};

// What a picture covers with its shadows when its rectangle is stretched to this place.
Rect WithMargin(const gfx::Sprite& picture, const Rect& place);

// Everything that can be seen on canvases, in its order.
void PaintCanvases(gfx::DrawList& list);

// A camera's view of the scenes as a picture of its own: gfx::MakeSprite makes sprites of it. The camera may
// be switched off.
gfx::Pixels TakePicture(const Camera& camera, int width, int height);

// An object and all below it as they are on the screen now, small and out of focus: to lie behind something, as large as
// a canvas.
std::shared_ptr<const gfx::Sprite> TakeBlurredPicture(const Object& tree);
