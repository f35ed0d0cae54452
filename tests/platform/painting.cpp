/*
 * Checks what painting a tree of objects produces: the quads and their order, batches, colours,
 * and how long the pictures behind them stay in memory. A test builds a small tree, paints it,
 * changes it and paints again, comparing either the text from Gallery::Quads or the draw list
 * itself. Sprite lookup, device, screen size and redrawWanted are global, so a test that replaces
 * the device or the screen size puts it back before it ends. Expected positions are relative to
 * the centre of the canvas, with y growing upwards.
 */
#include "platform/ui/painter.h"

#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/objects/redraw.h"
#include "platform/objects/template.h"
#include "platform/render/sprites.h"
#include "platform/types/describe.h"
#include "platform/ui/camera.h"
#include "platform/ui/image.h"
#include "tests/platform/empty_page.h"

using namespace pond;

namespace {

struct Gallery : EmptyPage {
    gfx::Recorder device;
    std::shared_ptr<gfx::Texture> texture = device.MakeTexture(64, 64, gfx::TextureUse::Plain);
    Frame frame{0, 0};
    // The transparent comparison lets the lookup search with a string_view without building a
    // string first.
    std::map<std::string, std::shared_ptr<const gfx::Sprite>, std::less<>> sprites;
    Gallery() {
        // The lookup captures this, so it must not outlive the gallery. Names that were never
        // added give null.
        gfx::SetSprites([this](std::string_view name) {
            const auto found = sprites.find(name);
            return found == sprites.end() ? nullptr : found->second;
        });
    }
    ~Gallery() {
        // This body runs before the members are destroyed, so the objects are cleared and the
        // lookup is removed while sprites and device still exist.
        Clear();
        gfx::SetSprites(nullptr);
    }
    void AddSprite(const std::string& name, Vector2 size, gfx::Sides border = {}, gfx::Sides margin = {}) {
        auto sprite = std::make_shared<gfx::Sprite>();
        sprite->texture = texture;
        // The sprite covers the whole texture, so size, border and margin alone decide the
        // geometry in these tests.
        sprite->area = {0, 0, 1, 1};
        sprite->size = size;
        sprite->border = border;
        sprite->margin = margin;
        sprites[name] = sprite;
    }
    // The object gets the name of its sprite and lies under the root. Without a position it is
    // centred there, so a size of 100 60 spans -50 to 50 and -30 to 30.
    Image& Show(const std::string& sprite, Vector2 size, Vector2 at = {}) {
        Object& object = Object::Make(sprite, root);
        object.SetSize(size);
        object.SetLocalPosition(at);
        auto& image = object.Add<Image>();
        image.SetSprite(sprite);
        return image;
    }
    // Returns "x y width height" of each quad, in order.
    std::string Quads() {
        // Each call paints everything anew, which some tests use only for its effect on the loaded
        // pictures.
        gfx::DrawList list;
        PaintCanvases(list);
        std::string text;
        // Four consecutive vertices make one quad. Taking their smallest and largest coordinates
        // makes the result independent of the corner a quad starts with.
        for (size_t i = 0; i < list.vertices.size(); i += 4) {
            Vector2 min(list.vertices[i].x, list.vertices[i].y), max = min;
            for (size_t k = i; k < i + 4; ++k) {
                const Vector2 p(list.vertices[k].x, list.vertices[k].y);
                min = {std::min(min.x, p.x), std::min(min.y, p.y)};
                max = {std::max(max.x, p.x), std::max(max.y, p.y)};
            }
            // Adding 0.0f turns a negative zero into a plain one: -0.001 rounds to -0, which would
            // otherwise be printed as "-0".
            const auto round = [](float v) { return std::round(v * 100) / 100 + 0.0f; };
            text += fmt::format("{}{:g} {:g} {:g} {:g}", i ? ", " : "", round(min.x), round(min.y),
                                round(max.x - min.x), round(max.y - min.y));
        }
        return text;
    }
};

}  // namespace

// The border cuts the panel into nine quads, and the margin widens the outer ones. The first is 12
// wide (border 10 plus margin 2) and 13 high (10 plus 3), so it starts at -52 -33 instead of -50
// -30. The last row is only 11 high, as the margin on that side is 1.
TEST_CASE("a panel stretches between its corners, with its shadow outside") {
    Gallery gallery;
    gallery.AddSprite("panel", {40, 40}, {10, 10, 10, 10}, {2, 1, 2, 3});
    gallery.Show("panel", {100, 60});
    CHECK(gallery.Quads() ==
          "-52 -33 12 13, -40 -33 80 13, 40 -33 12 13, -52 -20 12 40, -40 -20 80 40, 40 -20 12 40, -52 20 12 11, -40 "
          "20 80 "
          "11, 40 20 12 11");
}

TEST_CASE("icons keep their proportions, tiles their size, and a picture can be shown in part") {
    Gallery gallery;
    gallery.AddSprite("mark", {20, 10});
    Image& image = gallery.Show("mark", {60, 60});
    CHECK(gallery.Quads() == "-30 -30 60 60");
    image.SetKeepsShape(true);
    // A 20 by 10 sprite in a 60 by 60 object is limited by the width: 60 * 10 / 20 gives a height
    // of 30, centred at -15.
    CHECK(gallery.Quads() == "-30 -15 60 30");
    image.SetFillKind(FillKind::Right);
    image.SetFill(0.25f);
    // The fill applies to the fitted shape, not to the object: a quarter of 60 is 15, starting at
    // the left edge.
    CHECK(gallery.Quads() == "-30 -15 15 30");
    image.SetFill(0);
    CHECK(gallery.Quads() == "");
    image.SetFillKind(FillKind::Around);
    image.SetFill(0.25f);
    // A quarter of the way around covers just the upper right quadrant, from the centre to 30 15.
    CHECK(gallery.Quads() == "0 0 30 15");
    image.SetFill(1);
    image.SetKeepsShape(false);
    image.SetTiled(true);
    image.Host().SetSize({30, 10});
    // The 20 wide tile fits once into 30, and the second one is cut to the remaining 10 instead of
    // being squeezed.
    CHECK(gallery.Quads() == "-15 -5 20 10, 5 -5 10 10");
}

TEST_CASE("groups fade and clips cut what is below them") {
    Gallery gallery;
    gallery.AddSprite("a", {10, 10});
    Image& frame = gallery.Show("a", {100, 100});
    frame.Host().Add<Clip>();
    Group& group = frame.Host().Add<Group>();
    Object& inner = gallery.Show("a", {100, 100}, {70, 0}).Host();
    inner.SetParent(&frame.Host());
    inner.SetLocalPosition({70, 0});
    Object& outside = gallery.Show("a", {10, 10}).Host();
    outside.SetParent(&frame.Host());
    outside.SetLocalPosition({500, 0});
    // The inner picture spans 20 to 120 and is cut at the frame's edge at 50, leaving a width of
    // 30. The one at 500 lies wholly outside and yields no quad.
    CHECK(gallery.Quads() == "-50 -50 100 100, 20 -50 30 100");
    group.SetAlpha(0.5f);
    gfx::DrawList list;
    PaintCanvases(list);
    // All four channels are halved, not just alpha, because colours are premultiplied: 255 * 0.5
    // is 127.5, stored as 0x7F.
    CHECK(list.vertices[0].color == 0x7F7F7F7F);
    CHECK(list.batches.size() == 1);
    // At zero alpha the quads are left out altogether rather than drawn transparent.
    group.SetAlpha(0);
    CHECK(gallery.Quads() == "");
}

TEST_CASE("a visible picture stays loaded") {
    Gallery gallery;
    gallery.AddSprite("a", {10, 10});
    const std::weak_ptr<const gfx::Sprite> picture = gallery.sprites["a"];
    Image& image = gallery.Show("a", {100, 100});
    image.SetFillKind(FillKind::Right);
    image.SetFill(0.5f);
    gallery.Quads();
    // This drops the gallery's own reference, so from here on only the painted image can keep the
    // picture alive.
    gallery.sprites.clear();
    CHECK(!picture.expired());
    image.SetSprite("");
    gallery.Quads();
    CHECK(picture.expired());
}

TEST_CASE("a mask is drawn before its children and removed after them") {
    Gallery gallery;
    gallery.AddSprite("a", {10, 10});
    auto file = Template::Parse("masked", R"({"path":"hole","size":[100,100],"has":[{"is":"Mask","sprite":"a"}]}
{"path":"hole/inner","size":[50,50],"has":[{"is":"Mask","sprite":"a","shown":true}]}
{"path":"hole/inner/deep","size":[20,20],"has":[{"is":"Image","sprite":"a"}]}
)");
    Object::Copy(file->Root(), gallery.root);
    gallery.Show("a", {5, 5});
    gfx::DrawList list;
    PaintCanvases(list);
    std::string passes;
    for (const gfx::Batch& batch : list.batches) passes += fmt::format("{}{:+} ", batch.masks, batch.mask);
    // Each entry is the mask depth a batch is drawn at, then its change to that depth. The hole
    // only raises it (0+1). The inner mask is also shown, so its picture (1+0) precedes its raise
    // (1+1). The deep image is drawn at 2, then both masks are undone in reverse order, and the
    // sibling is back at depth 0.
    CHECK(passes == "0+1 1+0 1+1 2+0 2-1 1-1 0+0 ");
}

TEST_CASE("a soft edge fades evenly") {
    Gallery gallery;
    gallery.AddSprite("a", {10, 10});
    auto file =
        Template::Parse("soft", R"({"path":"view","size":[100,100],"has":[{"is":"Clip","softness":{"x":0,"y":20}}]}
{"path":"view/inner","size":[300,300],"has":[{"is":"Image","sprite":"a"}]}
)");
    Object::Copy(file->Root(), gallery.root);
    gfx::DrawList list;
    PaintCanvases(list);
    std::map<float, int> alphas;  // by y
    // Vertices at the same height share a key and the last one wins, so the map has one alpha per
    // row. Alpha is the top byte of the colour.
    for (const gfx::Vertex& vertex : list.vertices) alphas[std::round(vertex.y)] = static_cast<int>(vertex.color >> 24);
    // The 300 high image is cut to the view's 100. With a softness of 20 it is also split at -30
    // and 30, so that alpha rises from 0 to 255 over the outer 20 units.
    CHECK(alphas == std::map<float, int>{{-50, 0}, {-30, 255}, {30, 255}, {50, 0}});
}

TEST_CASE("drawing order: children over parents, later over earlier, canvases by their sorting") {
    Gallery gallery;
    for (const char* name : {"a", "b", "c", "d"}) gallery.AddSprite(name, {10, 10});
    gallery.Show("a", {1, 1});
    Object& b = gallery.Show("b", {2, 2}).Host();
    gallery.Show("c", {3, 3});
    gallery.Show("d", {4, 4}).Host().SetParent(&b);
    // The sizes 1 to 4 identify the pictures. The child d comes right after its parent b, before
    // b's later sibling c.
    CHECK(gallery.Quads() == "-0.5 -0.5 1 1, -1 -1 2 2, -2 -2 4 4, -1.5 -1.5 3 3");
    // With a canvas of its own, b moves behind c in the order and takes its child d along.
    b.Add<Canvas>().SetSorting(0, 1);
    CHECK(gallery.Quads() == "-0.5 -0.5 1 1, -1.5 -1.5 3 3, -1 -1 2 2, -2 -2 4 4");
    redrawWanted = false;
    // Setting a position that is already in place must not request a redraw, while a real change
    // must.
    b.SetLocalPosition(b.LocalPosition());
    CHECK(!redrawWanted);
    b.SetScale(2);
    CHECK(redrawWanted);
}

TEST_CASE("of two screens, the one shown last covers the other one, and windows cover both") {
    const EmptyPage page;
    Object::Make("window").Add<Canvas>().SetSorting(0, 0);
    Object::Make("item", page.root).Add<Canvas>().SetSorting(Canvas::UnsortedLayer, 5);
    Object::Make("other").Add<Canvas>();
    const auto order = [] {
        std::vector<std::string> names;
        for (const View& view : Views()) names.push_back(view.canvas->Host().Name());
        return fmt::format("{}", fmt::join(names, " "));
    };
    // The item's order of 5 counts only within its own screen, so it stays right after the page
    // and does not pass the other screen.
    CHECK(order() == "page item other window");
    // Hiding and showing a screen makes it the last one shown, and its nested canvas moves with
    // it.
    page.root->SetActive(false);
    page.root->SetActive(true);
    CHECK(order() == "other page item window");

    // A canvas keeps its place within its screen
    Object& hall = Object::Make("hall");
    Object& scenery = Object::Make("scenery", &hall);
    scenery.Add<Canvas>();
    Object::Make("buttons", &hall).Add<Canvas>();
    scenery.SetActive(false);
    scenery.SetActive(true);
    CHECK(order() == "other page item scenery buttons window");
}

TEST_CASE("objects in a scene are visible and touched through the cameras for their layer") {
    Gallery gallery;
    gallery.AddSprite("tree", {20, 20});
    gallery.AddSprite("sign", {10, 10});
    gallery.Show("sign", {10, 10}, {300, 700});

    Object& scene = Object::Make("scene");
    scene.Add<Canvas>().PutInScene();
    scene.SetWorldPosition({0, 0});
    Object& tree = Object::Make("tree", &scene);
    tree.SetSize({20, 20});
    tree.SetLocalPosition({1000, 500});
    tree.Add<Image>().SetSprite("tree");
    tree.GetInChildren<Image>()->SetTakesPointer(true);
    tree.SetLayer(5);
    CHECK(gallery.Quads() == "295 695 10 10");  // no camera shows the layer

    Object& object = Object::Make("camera");
    auto& camera = object.Add<Camera>();
    camera.SetLayers(1 << 5);
    camera.SetDepth(-1);
    camera.SetSize(384);  // everything is twice as large as on a canvas
    object.SetWorldPosition({1000, 400});
    // The tree is 100 above the camera. At a size of 384 that becomes 200 on the canvas, and its
    // 20 by 20 become 40 by 40, hence -20 180. The negative depth puts it before the canvas.
    CHECK(gallery.Quads() == "-20 180 40 40, 295 695 10 10");
    CHECK(FindHits({0, 200}) == std::vector<Object*>{&tree});
    CHECK(FindHits({0, 0}).empty());
    CHECK(camera.ToScreen({1000, 500}) == Vector2(0, 200));
    CHECK(camera.ToScene({0, 200}) == Vector2(1000, 500));

    camera.SetDepth(1);
    CHECK(gallery.Quads() == "295 695 10 10, -20 180 40 40");
    camera.SetViewport({0, 0, 1, 0.5f});  // the lower half: everything is half as large and clipped to it
    // At half the scale the tree is 100 above the viewport's centre, which is at -384. Its own
    // centre is then at -284 and its lower edge at -294.
    CHECK(gallery.Quads() == "295 695 10 10, -10 -294 20 20");
    camera.SetViewport({0, 0, 1, 1});

    gfx::Recorder paper;
    gfx::SetDevice(&paper);
    // The camera can take a picture even while its object is inactive.
    object.SetActive(false);
    CHECK(TakePicture(camera, 100, 192).height == 192);
    REQUIRE(paper.vertices.size() == 4);
    // The picture shows 768 scene units in 192 pixels, a scale of 0.25. The tree's lower edge is
    // 90 above the camera, so it lands at 22.5.
    CHECK(paper.vertices[0].y == doctest::Approx(22.5));
    gfx::SetDevice(nullptr);

    object.SetActive(true);
    tree.SetLayer(0);
    CHECK(gallery.Quads() == "295 695 10 10");
    CHECK(FindHits({0, 200}).empty());
}

TEST_CASE("a blurred picture of a tree is small, and keeps its colours together") {
    Gallery gallery;
    gallery.AddSprite("tree", {80, 80});
    Image& tree = gallery.Show("tree", {80, 80});
    gallery.Show("tree", {80, 80});  // beside it
    gfx::Recorder paper;
    gfx::SetDevice(&paper);
    const auto picture = TakeBlurredPicture(tree.Host());
    // One quad means that only the chosen tree was drawn, although another lies at the same place.
    CHECK(paper.vertices.size() == 4);
    TakeBlurredPicture(tree.Host().Root());  // a whole canvas
    CHECK(paper.vertices.size() == 8);
    CHECK(picture->size == Vector2(768, 1536));
    TheScreen().SetPixels({1080, 2400});  // not divisible by the size of its coarse pixels
    CHECK(TakeBlurredPicture(tree.Host())->size == TheScreen().CanvasSize());
    TheScreen().SetPixels(Screen::reference);
    gfx::SetDevice(nullptr);

    gfx::Pixels dot(9, 9);
    dot.At(4, 4) = 0xFF0000FF;
    const gfx::Pixels soft = gfx::Blurred(dot, 1);
    CHECK(soft.At(4, 4) > soft.At(3, 4));
    CHECK(soft.At(3, 4) == soft.At(4, 3));
    // A radius of 1 must not reach a pixel four steps away.
    CHECK(soft.At(0, 4) == 0);
    gfx::Pixels even(5, 3);
    std::ranges::fill(even.data, 0xFF204060);
    // An even area must stay exactly the same, up to its edges, so the blur may neither darken the
    // border nor lose anything to rounding.
    CHECK(gfx::Blurred(even, 2).data == even.data);
}

TEST_CASE("pictures that share a material are batched, and changing it redraws them") {
    Gallery gallery;
    gallery.AddSprite("gem", {10, 10});
    auto grey = std::make_shared<gfx::Material>("UI/UI Base");
    grey->SetKeyword("EFFECT_GRAYSCALE");
    gallery.Show("gem", {10, 10});
    for (int i = 0; i < 2; ++i) gallery.Show("gem", {10, 10}).SetMaterial(grey);
    gallery.Show("gem", {10, 10});

    const auto batches = [] {
        gfx::DrawList list;
        PaintCanvases(list);
        return list.batches;
    };
    const auto before = batches();
    // The two grey gems are neighbours and share a batch. The plain ones around them can't join
    // each other, as that would change the drawing order.
    REQUIRE(before.size() == 3);
    CHECK(before[1].material == grey.get());
    CHECK(before[1].quads == 2);
    CHECK(!before[2].material);

    const gfx::Material copy = *grey;
    redrawWanted = false;
    grey->Set("_Highlight", 2);
    CHECK(redrawWanted);
    CHECK(!batches()[1].DrawsLike(before[1]));
    // The batch keeps a checksum of the material as it was when painted. A bare pointer could not
    // reveal the change, since it still points to the same object.
    CHECK(copy.Checksum() == before[1].look);
}

TEST_CASE("invisible objects release their pictures, and look the same when they return") {
    Gallery gallery;
    gallery.AddSprite("rose", {10, 10});
    gallery.AddSprite("tulip", {20, 20});
    Image& rose = gallery.Show("rose", {10, 10});
    gallery.Show("tulip", {20, 20});
    const std::string before = gallery.Quads();
    rose.Host().SetActive(false);
    FreeHiddenPictures();
    // A count of 1 means that only the gallery's map still holds the sprite.
    CHECK(gallery.sprites["rose"].use_count() == 1);
    CHECK(gallery.sprites["tulip"].use_count() > 1);
    rose.Host().SetActive(true);
    CHECK(gallery.Quads() == before);
}
