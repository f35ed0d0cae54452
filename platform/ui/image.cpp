/*
 * Turns a sprite, looked up by name or supplied directly, into a mesh, and uses such pictures as
 * masks. The setters store a value and call Changed if it differs; Build later reads the stored
 * values, first fitting the rectangle, then adding stretched or tiled pieces, and last cutting
 * away what the fill leaves out. Mask gives its mesh to the painter, SoftMask the picture itself.
 * In a hit test, soft masks collect themselves in a list, which AllowsTouch checks against the
 * touched object's material.
 */
#include "platform/ui/image.h"

#include <tuple>

#include "platform/render/sprites.h"
#include "platform/types/describe.h"
#include "platform/types/shared_list.h"
#include "platform/ui/painter.h"

namespace pond {

void Image::SetSprite(std::string name) {
    // A supplied picture hides the named one, so even an unchanged name must go on and drop it.
    if (sprite_ == name && !picture_) return;
    sprite_ = std::move(name);
    picture_ = nullptr;
    // An inactive image loads nothing yet; OnEnabled does it later.
    if (IsActive()) gfx::PreloadSprite(sprite_);
    Changed();
}

void Image::SetPicture(std::shared_ptr<const gfx::Sprite> picture) {
    if (std::exchange(picture_, picture) != picture) Changed();
}

// Looks the name up again on each call, so callers take the pointer once and check it for null.
std::shared_ptr<const gfx::Sprite> Image::Picture() const { return picture_ ? picture_ : gfx::FindSprite(sprite_); }

void Image::SetNativeSize() {
    if (const auto picture = Picture()) Host().SetSize(picture->size);
}

void Image::SetFill(float part) {
    part = std::clamp(part, 0.0f, 1.0f);
    if (std::exchange(fill_, part) != part) Changed();
}

void Image::SetFillKind(FillKind kind) {
    if (std::exchange(fillKind_, kind) != kind) Changed();
}

void Image::SetKeepsShape(bool keeps) {
    if (std::exchange(keepsShape_, keeps) != keeps) Changed();
}

void Image::SetTiled(bool tiled) {
    if (std::exchange(tiled_, tiled) != tiled) Changed();
}

void Image::OnEnabled() {
    if (!picture_) gfx::PreloadSprite(sprite_);
}

// --- Building the mesh

void Image::Build(gfx::Mesh& mesh) {
    const auto picture = Picture();
    Rect rect = Host().Rectangle();
    // The picture's size is a divisor here, in CutAxis and in BuildTiles, so a size of 0 must not
    // get any further.
    if (!picture || picture->size.x <= 0 || picture->size.y <= 0 || rect.width <= 0 || rect.height <= 0) return;
    const uint32_t color = gfx::Premultiplied(GetColor());
    if (keepsShape_) {
        // The smaller ratio makes both sides fit: a picture of 200 by 100 in a square of 100 is
        // scaled by 0.5 and lies 25 above the bottom.
        const Vector2 size = picture->size * std::min(rect.width / picture->size.x, rect.height / picture->size.y);
        rect = {rect.Center().x - size.x / 2, rect.Center().y - size.y / 2, size.x, size.y};
    }
    if (tiled_)
        BuildTiles(mesh, picture, rect, color);
    else
        BuildStretched(mesh, picture, rect, color);
    // Measured on the fitted rectangle, so half a fill is half of the picture even if the object
    // is wider.
    if (fillKind_ != FillKind::None && fill_ < 1) CutToPart(mesh, rect);
}

namespace {

// The lines that divide a picture along one axis, in the object's space and in fractions of the picture.
struct Cuts {
    int count = 0;
    std::array<float, 4> positions{}, parts{};
    void Add(float position, float part) {
        // Leaves out strips without length. With a border only at the end and no margin at the
        // start, the first two cuts coincide.
        if (count > 0 && positions[count - 1] == position) return;
        positions[count] = position;
        parts[count++] = part;
    }
};

// Divides `length` from `begin` on. Parts that don't stretch keep their size, or shrink if there isn't enough room.
Cuts CutAxis(float begin, float length, float size, float firstMargin, float lastMargin, float first, float last) {
    Cuts cuts;
    const float whole = firstMargin + size + lastMargin;
    const bool stretchesWhole = first + last == 0;
    // With a size of 100, borders of 20, no margins and a length of 200, the scale is 1: the cuts
    // lie at 0, 20, 180 and 200, with parts 0, 0.2, 0.8 and 1. A length of 20 halves the borders.
    // Without borders, the margins stretch along with the picture.
    const float scale = stretchesWhole ? length / size : std::min(1.0f, length / std::max(first + last, 1.0f));
    cuts.Add(begin - firstMargin * scale, 0);
    if (!stretchesWhole) {
        cuts.Add(begin + first * scale, (firstMargin + first) / whole);
        cuts.Add(begin + length - last * scale, (firstMargin + size - last) / whole);
    }
    cuts.Add(begin + length + lastMargin * scale, 1);
    return cuts;
}

}  // namespace

void Image::BuildStretched(gfx::Mesh& mesh, const SharedSprite& picture, Rect rect, uint32_t color) const {
    const auto& [margin, border, size] = std::tie(picture->margin, picture->border, picture->size);
    const Cuts x = CutAxis(rect.x, rect.width, size.x, margin.left, margin.right, border.left, border.right);
    const Cuts y = CutAxis(rect.y, rect.height, size.y, margin.bottom, margin.top, border.bottom, border.top);
    const Rect& area = picture->area;
    for (int row = 0; row + 1 < y.count; ++row) {
        for (int column = 0; column + 1 < x.count; ++column) {
            // Rows count upwards in the object but downwards in the picture's area. The lowest
            // row, with parts 0 to 0.2, therefore reads the last fifth before YMax.
            mesh.AddRect(
                picture,
                {x.positions[column], y.positions[row], x.positions[column + 1] - x.positions[column],
                 y.positions[row + 1] - y.positions[row]},
                {area.x + area.width * x.parts[column], area.YMax() - area.height * y.parts[row + 1],
                 area.width * (x.parts[column + 1] - x.parts[column]), area.height * (y.parts[row + 1] - y.parts[row])},
                color);
        }
    }
}

void Image::BuildTiles(gfx::Mesh& mesh, const SharedSprite& picture, const Rect& rect, uint32_t color) const {
    const Vector2 times = {rect.width / picture->size.x, rect.height / picture->size.y};
    // One rectangle is enough here, as its source area grows instead. This relies on a texture
    // that repeats past the area's edge.
    if (picture->isTile) {
        const auto& [x, y, width, height] = picture->area;
        return mesh.AddRect(picture, rect, {x, y, width * times.x, height * times.y}, color);
    }
    for (int row = 0; row < times.y; ++row) {
        for (int column = 0; column < times.x; ++column) {
            // At 2.5 times the width, columns 0, 1 and 2 get the widths 1, 1 and 0.5. The source
            // area shrinks equally, so the last tile is cut off and not squeezed.
            const float width = std::min(1.0f, times.x - column), height = std::min(1.0f, times.y - row);
            const Vector2 size = picture->size * Vector2(width, height);
            mesh.AddRect(
                picture,
                {rect.x + column * picture->size.x, rect.YMax() - row * picture->size.y - size.y, size.x, size.y},
                {picture->area.x, picture->area.y, picture->area.width * width, picture->area.height * height}, color);
        }
    }
}

void Image::CutToPart(gfx::Mesh& mesh, const Rect& rect) const {
    const float part = std::clamp(fill_, 0.0f, 1.0f);
    if (part == 0) return mesh.Clear();
    // Cut keeps the side to which its second argument points, here the left.
    if (fillKind_ == FillKind::Right) return mesh.Cut({rect.x + rect.width * part, 0}, {-1, 0});
    if (fillKind_ == FillKind::Up) return mesh.Cut({0, rect.y + rect.height * part}, {0, -1});
    // Clockwise from the top. More than half a turn consists of the right half and a piece of the left one.
    const Vector2 middle = rect.Center();
    // At a quarter turn the hand points right and `before` is (0, 1), so the part above the hand
    // stays: the upper right quarter.
    const float angle = part * 2 * Pi;
    const Vector2 before{-std::cos(angle), std::sin(angle)};  // at right angles to the clock's hand, backwards
    gfx::Mesh right = mesh;
    right.Cut(middle, {1, 0});
    if (part <= 0.5f) {
        right.Cut(middle, before);
        mesh = std::move(right);
        return;
    }
    // One straight cut can't leave more than half a turn. At 0.75, `before` points down, so the
    // lower left quarter stays and the whole right half is added.
    mesh.Cut(middle, {-1, 0});
    mesh.Cut(middle, before);
    mesh.Append(right);
}

// --- Mask

void Mask::Paint(Painter& painter) {
    if (isShown_) Image::Paint(painter);
    painter.MaskBelow(GetMesh());
}

void Mask::HitTest(PointerSearch& search) const {
    Image::HitTest(search);
    // Tests the whole rectangle, not the mesh. isCut is never cleared here, so what an outer mask
    // has set remains.
    if (!Host().Rectangle().Contains(search.local)) search.isCut = true;
}

void SoftMask::Paint(Painter& painter) {
    const auto picture = Picture();
    // Fill, tiling and fitting have no effect on a soft mask, because it passes on the plain
    // picture and the full rectangle.
    if (picture && Host().Size().x > 0 && Host().Size().y > 0) painter.MaskBelowSoftly(*picture, Host().Rectangle());
}

// Number i of _MaskInteraction belongs to the i-th mask from the inside: 0 ignores it, 1 wants the
// point inside, and other values want it outside. With 1 and 2 for two masks, the point must lie
// in the inner one and outside the outer one.
bool SoftMask::AllowsTouch(std::span<const SoftMask* const> masks, const Object& object, Vector2 world) {
    if (masks.empty()) return true;
    const auto numbersOf = [&object](const char* property) {
        for (const Component* component : object.Components()) {  // a Pointer may be beside the picture
            const auto* graphic = dynamic_cast<const Graphic*>(component);
            const auto found = graphic && graphic->GetMaterial() ? graphic->GetMaterial()->Get(property) : std::nullopt;
            if (found) return *found;
        }
        return gfx::Material::Numbers{};
    };
    const bool isExact = numbersOf("_RaycastFilter")[0] == 1;
    const gfx::Material::Numbers interactions = numbersOf("_MaskInteraction");
    for (size_t i = 0; i < std::min(interactions.size(), masks.size()); ++i) {
        if (interactions[i] == 0) continue;
        const SoftMask& mask = *masks[masks.size() - 1 - i];  // innermost first
        const Vector2 point = mask.Host().WorldMatrix().Inverse().Apply(world);
        // The rectangle is tested first, so that AlphaAt has to draw only for points within it.
        const bool isThere = mask.Host().Rectangle().Contains(point) && (!isExact || mask.AlphaAt(point) > 0.5f);
        if (isThere != (interactions[i] == 1)) return false;
    }
    return true;
}

float SoftMask::AlphaAt(Vector2 point) const {
    const auto picture = Picture();
    if (!picture) return 0;
    // The picture is drawn into a single pixel, moved so that `point` falls on the origin. The
    // margin is added because the picture's area includes it.
    Rect whole = WithMargin(*picture, Host().Rectangle());
    whole.x -= point.x;
    whole.y -= point.y;
    gfx::Mesh mesh;
    mesh.AddRect(picture, whole, picture->area, ~0u);
    for (gfx::Vertex& corner : mesh.vertices) corner.kind = gfx::VertexKind::Shape;
    gfx::DrawList list;
    std::ranges::copy(mesh.vertices, list.AddQuad(*picture->texture));
    const gfx::Pixels pixel = gfx::TheDevice().DrawOffscreen(list.vertices, list.batches, {1, 1}, 1);
    return static_cast<float>(pixel.At(0, 0) & 255) / 255;
}

void SoftMask::Describe() { Class<SoftMask>("Game.SoftMask").bases<Image>(); }

void Mask::Describe() {
    Class<Mask> c("Game.Mask");
    c.bases<Image>();
    c.field("shown", &Mask::isShown_).hidden();
}

void Image::Describe() {
    Enumeration<FillKind> kind("Game.FillKind");
    kind.value("none", FillKind::None);
    kind.value("right", FillKind::Right);
    kind.value("up", FillKind::Up);
    kind.value("around", FillKind::Around);

    Class<gfx::Sprite> picture("Game.Sprite");  // scripts can only pass it on
    Class<Image> c("Game.Image");
    c.bases<Graphic>();
    c.property("Sprite", &Image::Sprite, &Image::SetSprite);
    // A picture without a name, such as one that was downloaded. Nil shows the one with the name again.
    c.property("Picture", +[](const Image& image) { return ForScripts(image.Picture()); },
               +[](Image& image, const std::shared_ptr<gfx::Sprite>& shown) {
        image.SetPicture(shown);
    }).optional();
    c.property("Fill", &Image::Fill, &Image::SetFill);
    c.method("SetNativeSize", &Image::SetNativeSize);
    // These are the bare fields, without the limits of SetFill, so CutToPart limits the fill
    // again.
    c.parts<&Image::sprite_, &Image::keepsShape_, &Image::tiled_, &Image::fillKind_, &Image::fill_>();
}

}  // namespace pond
