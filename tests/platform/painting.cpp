#include "platform/ui/painter.h"

#include <doctest/doctest.h>

#include "platform/base/describe.h"
#include "platform/base/frame.h"
#include "platform/objects/redraw.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/render/sprites.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"

namespace {

struct Gallery {
    gfx::Recorder device;
    std::shared_ptr<gfx::Texture> texture = device.MakeTexture(64, 64, gfx::TextureUse::Plain);
    Frame frame{0, 0};
    Object* root;
    std::map<std::string, std::shared_ptr<const gfx::Sprite>, std::less<>> sprites;
    Gallery() {
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi});
        TheScreen().SetPixels({768, 1536});
        gfx::SetSprites([this](std::string_view name) {
            const auto found = sprites.find(name);
            return found == sprites.end() ? nullptr : found->second;
        });
        root = &Object::Make("page");
        root->Add<Canvas>();
    }
    ~Gallery() {
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
        gfx::SetSprites(nullptr);
    }
    void AddSprite(const std::string& name, Vector2 size, gfx::Sides border = {}, gfx::Sides margin = {}) {
        auto sprite = std::make_shared<gfx::Sprite>();
        sprite->texture = texture;
        sprite->area = {0, 0, 1, 1};
        sprite->size = size;
        sprite->border = border;
        sprite->margin = margin;
        sprites[name] = sprite;
    }
    Image& Show(const std::string& sprite, Vector2 size, Vector2 at = {}) {
        Object& object = Object::Make(sprite, root);
        object.SetSize(size);
        object.SetLocalPosition(at);
        auto& image = object.Add<Image>();
        image.SetSprite(sprite);
        return image;
    }
    // "x y width height" of each quad, in order
    std::string Quads() {
        gfx::DrawList list;
        PaintCanvases(list);
        std::string text;
        for (size_t i = 0; i < list.vertices.size(); i += 4) {
            Vector2 least(list.vertices[i].x, list.vertices[i].y), most = least;
            for (size_t k = i; k < i + 4; ++k) {
                const Vector2 p(list.vertices[k].x, list.vertices[k].y);
                least = {std::min(least.x, p.x), std::min(least.y, p.y)};
                most = {std::max(most.x, p.x), std::max(most.y, p.y)};
            }
            const auto round = [](float v) { return std::round(v * 100) / 100 + 0.0f; };
            text += fmt::format("{}{:g} {:g} {:g} {:g}", i ? ", " : "", round(least.x), round(least.y),
                                round(most.x - least.x), round(most.y - least.y));
        }
        return text;
    }
};

}  // namespace

TEST_CASE("a panel stretches between its corners, its shadow lies outside") {
    Gallery gallery;
    gallery.AddSprite("panel", {40, 40}, {10, 10, 10, 10}, {2, 1, 2, 3});
    gallery.Show("panel", {100, 60});
    CHECK(gallery.Quads() ==
          "-52 -33 12 13, -40 -33 80 13, 40 -33 12 13, -52 -20 12 40, -40 -20 80 40, 40 -20 12 40, -52 20 12 11, -40 "
          "20 80 "
          "11, 40 20 12 11");
}

TEST_CASE("marks keep their shape, tiles their size, and a part of a picture can be shown") {
    Gallery gallery;
    gallery.AddSprite("mark", {20, 10});
    Image& image = gallery.Show("mark", {60, 60});
    CHECK(gallery.Quads() == "-30 -30 60 60");
    image.SetKeepsShape(true);
    CHECK(gallery.Quads() == "-30 -15 60 30");
    image.SetFillKind(FillKind::Right);
    image.SetFill(0.25f);
    CHECK(gallery.Quads() == "-30 -15 15 30");
    image.SetFill(0);
    CHECK(gallery.Quads() == "");
    image.SetFillKind(FillKind::Around);
    image.SetFill(0.25f);
    CHECK(gallery.Quads() == "0 0 30 15");
    image.SetFill(1);
    image.SetKeepsShape(false);
    image.SetTiled(true);
    image.Host().SetSize({30, 10});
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
    CHECK(gallery.Quads() == "-50 -50 100 100, 20 -50 30 100");
    group.SetAlpha(0.5f);
    gfx::DrawList list;
    PaintCanvases(list);
    CHECK(list.vertices[0].color == 0x7F7F7F7F);
    CHECK(list.batches.size() == 1);
    group.SetAlpha(0);
    CHECK(gallery.Quads() == "");
}

TEST_CASE("what is shown keeps its picture loaded") {
    Gallery gallery;
    gallery.AddSprite("a", {10, 10});
    const std::weak_ptr<const gfx::Sprite> picture = gallery.sprites["a"];
    Image& image = gallery.Show("a", {100, 100});
    image.SetFillKind(FillKind::Right);
    image.SetFill(0.5f);
    gallery.Quads();
    gallery.sprites.clear();
    CHECK(!picture.expired());
    image.SetSprite("");
    gallery.Quads();
    CHECK(picture.expired());
}

TEST_CASE("a mask is laid before its children and taken away after them") {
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
    std::map<float, int> alphas;  // by height
    for (const gfx::Vertex& vertex : list.vertices) alphas[std::round(vertex.y)] = static_cast<int>(vertex.color >> 24);
    CHECK(alphas == std::map<float, int>{{-50, 0}, {-30, 255}, {30, 255}, {50, 0}});
}

TEST_CASE("order: children over parents, later over earlier, canvases by their sorting") {
    Gallery gallery;
    for (const char* name : {"a", "b", "c", "d"}) gallery.AddSprite(name, {10, 10});
    gallery.Show("a", {1, 1});
    Object& b = gallery.Show("b", {2, 2}).Host();
    gallery.Show("c", {3, 3});
    gallery.Show("d", {4, 4}).Host().SetParent(&b);
    CHECK(gallery.Quads() == "-0.5 -0.5 1 1, -1 -1 2 2, -2 -2 4 4, -1.5 -1.5 3 3");
    b.Add<Canvas>().SetSorting(0, 1);
    CHECK(gallery.Quads() == "-0.5 -0.5 1 1, -1.5 -1.5 3 3, -1 -1 2 2, -2 -2 4 4");
    redrawWanted = false;
    b.SetLocalPosition(b.LocalPosition());
    CHECK(!redrawWanted);
    b.SetScale(2);
    CHECK(redrawWanted);
}
