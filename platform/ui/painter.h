// Paints canvases into a list of quads. On its way down the trees it tracks each object's position, alpha and clipping.
#pragma once
#include <forward_list>
#include <map>
#include <memory>
#include <vector>

#include "platform/render/draw_list.h"
#include "platform/render/mesh.h"
#include "platform/ui/visual.h"

namespace pond {

class CameraImageEffect;

class Painter {
  public:
    explicit Painter(gfx::DrawList& list) : list_(list) {}

    // Draws in the space of the object that is being painted.
    void Draw(const gfx::Mesh& mesh, const gfx::Material* material = nullptr);
    float Alpha() const { return here_.alpha; }

    // For this object and everything below it.
    void Fade(float alpha) { here_.alpha *= alpha; }
    void SetAlpha(float alpha) { here_.alpha = alpha; }
    // Shows what is below this object only within an area of its space. It fades over `softness` towards the edges.
    void ClipBelow(const Rect& area, Vector2 softness = {});

    // Shows the objects below this one only where the mask is opaque.
    void MaskBelow(const gfx::Mesh& mask) { here_.mask = &mask; }

    // Fades the objects below this one by the picture's alpha, and by that of soft masks further out.
    void MaskBelowSoftly(const gfx::Sprite& picture, const Rect& rect);

    void PaintCanvas(const Canvas& canvas);
    // Paints the canvas as the camera sees it, into this area of the picture.
    void PaintCanvas(const Canvas& canvas, const Camera& camera, const Rect& area);
    void PaintCover(const Camera& camera, const Rect& area);  // what its effects draw over everything
    void PaintTree(const Object& tree);                       // an object and all below it, as on the screen
    const Canvas* Top() const { return top_; }                // the canvas that is being painted

  private:
    struct SoftCut {
        Rect area;  // in the world
        Vector2 softness;
    };
    struct Limits {
        Rect area;  // in the world; nothing outside is drawn
        const SoftCut* soft = nullptr;
    };
    struct Soft {
        std::vector<gfx::SoftMask> masks;                                // innermost first
        std::map<const gfx::Material*, const gfx::Material*> materials;  // copies with the masks, by original
    };
    struct Here {
        Matrix2D matrix;
        float alpha = 1;
        Limits limits, below;  // for this object, and for everything below it
        const gfx::Mesh* mask = nullptr;
        Soft *soft = nullptr, *softBelow = nullptr;
        bool isSeen = true;  // by the camera, which may not show its layer
    };
    void PaintRoot(const Canvas& canvas, const Matrix2D& view, const Rect& area);
    void PaintChildren(const Object& object);
    void SetCamera(const Camera* camera);
    const gfx::Material* Changed(const gfx::Material* material);  // by the camera's effects
    const gfx::Material* Masked(const gfx::Material* material) const;
    void DrawMask(const gfx::Mesh& mask, int step);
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
    std::forward_list<SoftCut> softCuts_;  // allocates nothing while empty
};

// Returns the area that a picture covers including its margin if its rectangle is stretched to `rect`.
Rect WithMargin(const gfx::Sprite& picture, const Rect& rect);

// Paints everything that is visible on canvases, in drawing order.
void PaintCanvases(gfx::DrawList& list);

// Draws a camera's view of the scenes into a picture, for gfx::MakeSprite. The camera may be switched off.
gfx::Pixels TakePicture(const Camera& camera, int width, int height);

// Draws an object and all below it as they are on the screen now, small and blurred, to be used as a background of the
// size of a canvas.
std::shared_ptr<const gfx::Sprite> TakeBlurredPicture(const Object& tree);

}  // namespace pond
