/*
 * Walks object trees and turns their meshes into quads of a draw list. The functions at the end
 * make a Painter, which fills here_ with a starting matrix and area and lets PaintObject recurse.
 * Each object changes here_ and puts the old state back, so settings reach its children but not
 * its siblings. Draw picks the material and places the vertices, Add cuts them to the area, and
 * AddSoftly fades them near its edges. Since here_ points into softCuts_ and softMasks_, it is
 * replaced before they are cleared.
 */
#include "platform/ui/painter.h"

#include "platform/ui/camera.h"
#include "platform/ui/canvas.h"

namespace pond {

namespace {

// Scales all four bytes, two at a time with free bits between them. `alpha` must lie between 0 and
// 1: at 1 the share is 256 and the colour stays exact, but a larger share could spill into the
// next byte. At 0.5, 255 becomes 127.
uint32_t Faded(uint32_t color, float alpha) {
    const auto share = static_cast<uint32_t>(alpha * 256 + 0.5f);
    const uint32_t redBlue = (color & 0xFF00FF) * share >> 8 & 0xFF00FF;
    const uint32_t greenAlpha = (color >> 8 & 0xFF00FF) * share & 0xFF00FF00;
    return redBlue | greenAlpha;
}

Rect Overlap(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.XMax(), b.XMax()) - x), std::max(0.0f, std::min(a.YMax(), b.YMax()) - y)};
}

Rect RectAround(std::span<const Vector2> points) {
    BoundingBox box;
    for (const Vector2 point : points) box.Add(point);
    return box.ToRect();
}

enum class Lies { Inside, Outside, Across };
// Only a quad with all corners beyond the same side is surely outside. One that passes a corner of
// the area diagonally may count as Across without touching it; the cuts in Add then remove it.
Lies Where(const gfx::Vertex* quad, const Rect& area) {
    int left = 0, right = 0, below = 0, above = 0;
    for (int i = 0; i < 4; ++i) {
        left += quad[i].x < area.x;
        right += quad[i].x > area.XMax();
        below += quad[i].y < area.y;
        above += quad[i].y > area.YMax();
    }
    if (left + right + below + above == 0) return Lies::Inside;
    return left == 4 || right == 4 || below == 4 || above == 4 ? Lies::Outside : Lies::Across;
}

}  // namespace

// The clip is upright in the world, so a turned area grows to the box around it: a square of side
// 2 turned by 45 degrees clips at a width of about 2.83.
void Painter::ClipBelow(const Rect& area, Vector2 softness) {
    const Vector2 corners[] = {here_.matrix.Apply({area.x, area.y}), here_.matrix.Apply({area.XMax(), area.y}),
                               here_.matrix.Apply({area.x, area.YMax()}),
                               here_.matrix.Apply({area.XMax(), area.YMax()})};
    const Rect cut = RectAround(corners);
    here_.below.area = Overlap(here_.below.area, cut);
    // The fade is measured from this cut's own edges, not the overlap's. An inner soft cut
    // replaces an outer one, whose area still clips. List elements stay in place, so the pointer
    // holds until the next root is painted.
    if (softness != Vector2()) here_.below.soft = &softCuts_.emplace_front(cut, softness);
}

Rect WithMargin(const gfx::Sprite& picture, const Rect& rect) {
    // With a picture size of 100 and a left margin of 10, a rectangle 200 wide begins 20 further
    // left. The size must not be 0.
    const float x = rect.width / picture.size.x, y = rect.height / picture.size.y;  // how much it is stretched
    const auto& [left, top, right, bottom] = picture.margin;
    return {rect.x - left * x, rect.y - bottom * y, rect.width + (left + right) * x, rect.height + (top + bottom) * y};
}

void Painter::MaskBelowSoftly(const gfx::Sprite& picture, const Rect& rect) {
    const Rect whole = WithMargin(picture, rect);
    // Maps the object's space to 0 to 1 across the picture with y reversed: the bottom edge gives
    // 1, the top 0. Together with the inverse matrix below it leads there from the world.
    const Matrix2D onPicture{1 / whole.width,           0, 0, -1 / whole.height, -whole.x / whole.width,
                             1 + whole.y / whole.height};
    here_.softBelow = &softMasks_.emplace_front();
    std::vector<gfx::SoftMask>& masks = here_.softBelow->masks;
    // The outer masks are copied and this one goes in front, because Masked counts from the
    // innermost.
    if (here_.soft) masks = here_.soft->masks;
    masks.insert(masks.begin(),
                 {picture.texture.get(), picture.layer, picture.area, onPicture * here_.matrix.Inverse(), false});
}

// Needs here_.soft. Entry i of the setting belongs to mask i: 0 leaves it out, 2 inverts it,
// others apply it. With 1, 0, 2 and three masks, the copy gets the innermost one and the outermost
// one inverted. Surplus entries or masks are ignored.
const gfx::Material* Painter::Masked(const gfx::Material* material) const {
    const auto interactions = material ? material->Get("_MaskInteraction") : std::nullopt;
    if (!interactions) return material;
    const gfx::Material*& masked = here_.soft->materials[material];
    if (masked) return masked;
    gfx::Material& created = list_.ownMaterials.emplace_front(*material);
    std::vector<gfx::SoftMask> masks;
    for (size_t i = 0; i < std::min(interactions->size(), here_.soft->masks.size()); ++i) {
        if ((*interactions)[i] == 0) continue;
        masks.push_back(here_.soft->masks[i]);
        masks.back().isInverse = (*interactions)[i] == 2;
    }
    created.SetSoftMasks(std::move(masks));
    return masked = &created;
}

// Canvases painted in a row for one camera share its effects and changed materials. Another camera
// needs new copies, as those in changed_ carry the old effects.
void Painter::SetCamera(const Camera* camera) {
    if (std::exchange(camera_, camera) == camera) return;
    effects_.clear();
    changed_.clear();
    if (!camera) return;
    for (Component* component : camera->Host().Components()) {
        auto* effect = component->IsActive() ? dynamic_cast<CameraImageEffect*>(component) : nullptr;
        if (effect) effects_.push_back(effect);
    }
}

// Copies each material once until the camera changes. Null is a valid key too, so effects also
// reach meshes drawn without a material.
const gfx::Material* Painter::Changed(const gfx::Material* material) {
    const gfx::Material*& changed = changed_[material];
    if (changed) return changed;
    gfx::Material& created = list_.ownMaterials.emplace_front(material ? *material : gfx::Material("UI/UI Base"));
    for (const CameraImageEffect* effect : effects_) effect->Change(created);
    return changed = &created;
}

void Painter::Draw(const gfx::Mesh& mesh, const gfx::Material* material) {
    if (!here_.isSeen && list_.mask == 0) return;  // an invisible mask still masks what is below it
    if (!effects_.empty()) material = Changed(material);
    list_.material = here_.soft && list_.mask == 0 ? Masked(material) : material;
    const gfx::Vertex* quad = mesh.vertices.data();
    for (const gfx::Mesh::Run& run : mesh.runs) {
        for (int i = 0; i < run.quads; ++i, quad += 4) {
            gfx::Vertex placed[4];
            for (int k = 0; k < 4; ++k) {
                placed[k] = quad[k];
                const Vector2 position = here_.matrix.Apply({quad[k].x, quad[k].y});
                placed[k].x = position.x;
                placed[k].y = position.y;
                if (here_.alpha < 1) placed[k].color = Faded(quad[k].color, here_.alpha);
            }
            Add(placed, *run.texture);
        }
    }
    list_.material = nullptr;
}

void Painter::Add(const gfx::Vertex* quad, const gfx::Texture& texture) {
    const Rect& area = here_.limits.area;
    const Lies lies = Where(quad, area);
    if (lies == Lies::Outside) return;
    if (lies == Lies::Inside && !here_.limits.soft) {
        std::copy(quad, quad + 4, list_.AddQuad(texture));
        return;
    }
    gfx::Polygon piece(quad);
    piece.Cut({area.x, area.y}, {1, 0});
    piece.Cut({area.x, area.y}, {0, 1});
    piece.Cut({area.XMax(), area.YMax()}, {-1, 0});
    piece.Cut({area.XMax(), area.YMax()}, {0, -1});
    if (here_.limits.soft)
        AddSoftly(piece, texture);
    else
        piece.Emit([&] { return list_.AddQuad(texture); });
}

// Colours are interpolated within a piece, so it is split where the fade begins: at the edge `from` and those after it.
void Painter::AddSoftly(gfx::Polygon piece, const gfx::Texture& texture, int from) {
    const auto& [area, softness] = *here_.limits.soft;
    const Vector2 low{area.x + softness.x, area.y + softness.y};
    const Vector2 high{area.XMax() - softness.x, area.YMax() - softness.y};
    const std::pair<Vector2, Vector2> edges[] = {{low, {1, 0}}, {high, {-1, 0}}, {low, {0, 1}}, {high, {0, -1}}};
    // At each line where a fade begins, the inner part stays in `piece`, and the outer part goes
    // to a call that starts at the next edge, as it is already split at the earlier ones. A quad
    // over the whole area can become nine pieces.
    for (int i = from; i < 4; ++i) {
        const auto& [point, inwards] = edges[i];
        gfx::Polygon rest = piece;
        piece.Cut(point, inwards);
        rest.Cut(point, inwards * -1);
        if (rest.count > 2) AddSoftly(rest, texture, i + 1);
    }
    // In an area from 0 to 100 with a softness of 10, a corner at 5 gets 0.5. An axis without
    // softness gets 1.
    const auto share = [](float from, float to, float at, float soft) {
        return soft > 0 ? std::clamp(std::min(at - from, to - at) / soft, 0.0f, 1.0f) : 1.0f;
    };
    for (int i = 0; i < piece.count; ++i) {
        gfx::Vertex& corner = piece.corners[i];
        const float alpha =
            share(area.x, area.XMax(), corner.x, softness.x) * share(area.y, area.YMax(), corner.y, softness.y);
        corner.color = Faded(corner.color, alpha);
    }
    piece.Emit([&] { return list_.AddQuad(texture); });
}

void Painter::PaintChildren(const Object& object) {
    // Children are limited by `below`. The object's own limits must return afterwards, so that the
    // closing DrawMask is cut just like the opening one.
    const Limits own = std::exchange(here_.limits, here_.below);
    for (const Object* child : object.Children()) {
        if (child->IsActive()) PaintObject(*child);
    }
    here_.limits = own;
}

// Masks are drawn without fading, since a faded mask still shows everything within its shape.
void Painter::DrawMask(const gfx::Mesh& mask, int step) {
    const float alpha = std::exchange(here_.alpha, 1);
    list_.mask = static_cast<int8_t>(step);
    Draw(mask);
    list_.mask = 0;
    // Changes after drawing, so the closing pass still runs at the depth of the children.
    list_.masks += step;
    here_.alpha = alpha;
}

// All visuals prepare before the first one paints, so what one sets, such as the alpha, holds for
// the whole object. An alpha of 0 skips the subtree, but the camera is asked about each child
// separately.
void Painter::PaintObject(const Object& object) {
    const Here outer = here_;
    here_.matrix = outer.matrix * object.LocalMatrix();
    here_.isSeen = !camera_ || camera_->Sees(object);
    ForEachVisual(object, [this](Visual& visual) { visual.Prepare(*this); });
    if (here_.alpha > 0) {
        ForEachVisual(object, [this](Visual& visual) { visual.Paint(*this); });
        // Taken out of here_, since children start from a copy of it and would draw this mask
        // again.
        const gfx::Mesh* mask = std::exchange(here_.mask, nullptr);
        if (mask) DrawMask(*mask, 1);
        if (here_.softBelow) here_.soft = std::exchange(here_.softBelow, nullptr);
        PaintChildren(object);
        if (mask) DrawMask(*mask, -1);
    }
    here_ = outer;
}

void Painter::PaintCanvas(const Canvas& canvas) {
    const Vector2 size = TheScreen().CanvasSize();
    SetCamera(nullptr);
    PaintRoot(canvas, Matrix2D(), {-size.x / 2, -size.y / 2, size.x, size.y});
}

void Painter::PaintCanvas(const Canvas& canvas, const Camera& camera, const Rect& area) {
    SetCamera(&camera);
    PaintRoot(canvas, camera.Onto(area), area);
}

void Painter::PaintCover(const Camera& camera, const Rect& area) {
    SetCamera(&camera);
    here_ = {camera.Onto(area), 1, {area}, {area}};
    for (CameraImageEffect* effect : effects_) {
        if (const gfx::Mesh* cover = effect->Cover()) Draw(*cover);
    }
}

void Painter::PaintRoot(const Canvas& canvas, const Matrix2D& view, const Rect& area) {
    const Object* parent = canvas.Host().Parent();
    here_ = {parent ? view * parent->WorldMatrix() : view, 1, {area}, {area}};
    top_ = &canvas;
    softCuts_.clear();
    softMasks_.clear();
    PaintObject(canvas.Host());
}

// Starts with the ancestors' matrix but without their fading, clipping or masks.
void Painter::PaintTree(const Object& tree) {
    const Vector2 size = TheScreen().CanvasSize();
    const Rect area{-size.x / 2, -size.y / 2, size.x, size.y};
    SetCamera(nullptr);
    top_ = tree.Get<Canvas>();
    here_ = {tree.Parent() ? tree.Parent()->WorldMatrix() : Matrix2D(), 1, {area}, {area}};
    softCuts_.clear();
    softMasks_.clear();
    PaintObject(tree);
}

void PaintCanvases(gfx::DrawList& list) {
    Painter painter(list);
    const std::vector<View>& views = Views();
    for (size_t i = 0; i < views.size(); ++i) {
        const auto& [canvas, camera] = views[i];
        if (!camera) {
            painter.PaintCanvas(*canvas);
            continue;
        }
        painter.PaintCanvas(*canvas, *camera, camera->Area());
        // The cover must lie over all canvases of its camera: with cameras A, B, A, that of A is
        // painted after the third.
        const bool isLast = std::none_of(views.begin() + i + 1, views.end(),
                                         [camera](const View& later) { return later.camera == camera; });
        if (isLast) painter.PaintCover(*camera, camera->Area());
    }
}

gfx::Pixels TakePicture(const Camera& camera, int width, int height) {
    const Vector2 size(static_cast<float>(width), static_cast<float>(height));
    const Rect area{-size.x / 2, -size.y / 2, size.x, size.y};
    gfx::DrawList list;
    Painter painter(list);
    for (const View& view : Views(&camera)) {
        if (view.camera) painter.PaintCanvas(*view.canvas, camera, area);
    }
    painter.PaintCover(camera, area);
    return gfx::TheDevice().DrawOffscreen(list.vertices, list.batches, size, 1);
}

// Drawing at an eighth of the size makes the blur cheap and wide: a radius of 2 pixels spans 16
// canvas units. The sprite still gets the full canvas size.
std::shared_ptr<const gfx::Sprite> TakeBlurredPicture(const Object& tree) {
    constexpr float scale = 1 / 8.0f;
    constexpr int radius = 2;
    gfx::DrawList list;
    Painter(list).PaintTree(tree);
    const Vector2 size = TheScreen().CanvasSize(), pixels{std::ceil(size.x * scale), std::ceil(size.y * scale)};
    const gfx::Pixels picture = gfx::TheDevice().DrawOffscreen(list.vertices, list.batches, pixels, scale);
    return gfx::MakeSprite(gfx::Blurred(picture, radius), size);
}

}  // namespace pond
