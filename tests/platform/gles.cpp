/*
 * Draws tiny scenes with the GLES device and compares the pixels read back with colours worked out
 * by hand, or with another way of drawing the same scene. Quads are placed around the origin: the
 * 8 by 8 view spans -4 to 4 on both axes, so x = -4 is the left edge of column 0 and x = 3 that of
 * column 7. One device is created on first use and shared by the cases; those that work with a
 * page's objects install it as the current device and remove it at the end. DrawOffscreen returns
 * a picture of its own, while Draw makes a frame that Read fetches afterwards.
 */
#include "platform/render/gles/gles.h"

#include <SDL.h>
#include <doctest/doctest.h>

#include "platform/render/draw_list.h"
#include "platform/render/mesh.h"
#include "platform/render/planes.h"
#include "platform/render/sprites.h"
#include "platform/ui/image.h"
#include "platform/ui/painter.h"
#include "tests/platform/empty_page.h"

using namespace pond;

namespace {

// Never destroyed: what some drivers keep after unloading would be reported as a leak.
struct Studio {
    SDL_Window* window;
    std::unique_ptr<gfx::Device> device;
    // A single opaque white pixel: a quad with this texture shows just the colours of its
    // vertices.
    std::shared_ptr<gfx::Texture> white;

    // The order matters: SDL reads the driver hint when its video part starts, and fixes the
    // OpenGL attributes of a window when it is created, so both choices come before the calls that
    // use them.
    Studio() {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        REQUIRE(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0);
        gfx::ChooseGles();
        window = SDL_CreateWindow("", 0, 0, 8, 8, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
        REQUIRE(window);
        device = gfx::MakeGles(window);
        white = device->MakeTexture(1, 1, gfx::TextureUse::Plain);
        gfx::Pixels pixel(1, 1);
        pixel.data[0] = 0xFFFFFFFF;
        white->Upload(0, 0, 0, pixel);
    }

    // Covers everything to the right of x.
    void Add(gfx::DrawList& list, float x, Color color, const gfx::Material* material) const {
        list.material = material;
        // The corners leave u and v at 0, which suffices for a texture of one pixel. Colours are
        // stored premultiplied: {0.8, 0.4, 0, 0.5} becomes {0.4, 0.2, 0, 0.5}.
        gfx::Vertex* corner = list.AddQuad(*white);
        for (const Vector2 point : {Vector2(x, -4), Vector2(x, 4), Vector2(4, 4), Vector2(4, -4)})
            *corner++ = {.x = point.x, .y = point.y, .color = gfx::Premultiplied(color)};
    }
};

// Creates the studio on the first call. If a REQUIRE in its constructor throws, the static stays
// uninitialized and the next call tries again. The reference is const, but that doesn't extend to
// what the pointers in it point to, so cases can still draw with the device.
const Studio& TheStudio() {
    static const Studio& studio = *new Studio;
    return studio;
}

// Returns red, green and blue in tenths.
std::string Read(uint32_t pixel) {
    // Tenths hide small rounding differences between drivers: a channel of 51 gives 51 / 25.5 = 2,
    // and 255 gives 10. Red is in the lowest byte.
    const auto tenths = [pixel](int shift) { return std::lround((pixel >> shift & 255) / 25.5); };
    return fmt::format("{} {} {}", tenths(0), tenths(8), tenths(16));
}

}  // namespace

TEST_CASE("a soft mask shows its children inside or outside of it") {
    const Studio& studio = TheStudio();
    const auto half = studio.device->MakeTexture(2, 1, gfx::TextureUse::Plain);
    // The left pixel stays transparent, the right one is opaque white, so the mask splits the view
    // at x = 0.
    gfx::Pixels pixels(2, 1);
    pixels.data[1] = 0xFFFFFFFF;
    half->Upload(0, 0, 0, pixels);
    for (const bool isInverse : {false, true}) {
        gfx::Material material("UI/UI Base");
        // The six numbers map a position to the mask's texture: u = x / 8 + 0.5 and v = 0.5 - y /
        // 8. The centre of column 0, x = -3.5, gets u = 0.0625 and that of column 7 gets 0.9375.
        // The sign of v is turned because y points up and rows count down.
        material.SetSoftMasks({{half.get(), 0, {0, 0, 1, 1}, {1 / 8.0f, 0, 0, -1 / 8.0f, 0.5f, 0.5f}, isInverse}});
        gfx::DrawList list;
        studio.Add(list, -4, {1, 1, 1, 1}, &material);
        const gfx::Pixels seen = studio.device->DrawOffscreen(list.vertices, list.batches, {8, 8}, 1);
        CHECK(Read(seen.At(0, 4)) == (isInverse ? "10 10 10" : "0 0 0"));
        CHECK(Read(seen.At(7, 4)) == (isInverse ? "0 0 0" : "10 10 10"));
    }
}

TEST_CASE("below two soft masks a picture is visible inside both, or where its material says") {
    const EmptyPage page;
    // The canvases are painted with the current device rather than one that is passed along, so it
    // has to be installed before the first sprite is made.
    gfx::SetDevice(TheStudio().device.get());
    // Adds a child that fills the view. Its size in pixels selects its role: more than one pixel
    // makes a soft mask with an opaque second half, a single pixel makes the picture itself.
    const auto add = [](Object* parent, int width, int height) -> Object& {
        gfx::Pixels pixels(width, height);
        pixels.data.back() = 0xFFFFFFFF;  // on the right, or at the bottom
        Object& object = Object::Make("", parent);
        object.SetSize({8, 8});
        (width * height > 1 ? object.Add<SoftMask>() : object.Add<Image>()).SetPicture(gfx::MakeSprite(pixels));
        return object;
    };
    // Nested from the inside out: the outer mask is opaque on the right, the inner one at the
    // bottom, and the picture is below both.
    auto& picture = *add(&add(&add(page.root, 2, 1), 1, 2), 1, 1).Get<Image>();
    const auto seen = [&](gfx::Material::Numbers interactions, bool hasEffect = true) {
        const auto material = std::make_shared<gfx::Material>("UI/UI Base");
        if (hasEffect) material->Set("_MaskInteraction", interactions);
        picture.SetMaterial(material);
        gfx::DrawList list;
        PaintCanvases(list);
        const gfx::Pixels all = gfx::TheDevice().DrawOffscreen(list.vertices, list.batches, {8, 8}, 1);
        std::string corners;
        // One letter per corner, in the order top left, top right, bottom left, bottom right; x
        // means that something was drawn there.
        for (const auto& [x, y] : {std::pair(0, 0), {7, 0}, {0, 7}, {7, 7}}) corners += all.At(x, y) & 255 ? 'x' : '-';
        return corners;
    };
    CHECK(seen({1, 1}) == "---x");
    // The first number belongs to the nearest mask, the second to the one above it: 0 ignores the
    // mask, 1 shows the picture inside and 2 outside of it. So {2, 1} leaves what is above the
    // inner mask's opaque half and in the right half, which is the top right corner.
    CHECK(seen({2, 1}) == "-x--");
    CHECK(seen({1, 2}) == "--x-");
    CHECK(seen({0, 1}) == "-x-x");
    CHECK(seen({0, 0}) == "xxxx");
    // A material without the property behaves like {0, 0}: soft masks have no effect on it.
    CHECK(seen({}, false) == "xxxx");
    gfx::SetDevice(nullptr);
}

TEST_CASE("pictures with mask-aware hit tests are only hit where the soft mask above isn't transparent") {
    const EmptyPage page;
    gfx::SetDevice(TheStudio().device.get());
    gfx::Pixels pixels(2, 1);
    pixels.data[1] = 0xFFFFFFFF;
    Object& above = Object::Make("mask", page.root);
    above.SetSize({100, 100});
    above.Add<SoftMask>().SetPicture(gfx::MakeSprite(pixels));
    Object& object = Object::Make("picture", &above);
    object.SetSize({100, 100});
    auto& picture = object.Add<Image>();
    picture.SetTakesPointer(true);
    // The mask is 100 wide and centred, so -40 lies in its transparent half and 40 in its opaque
    // one. Without the material both are hit. The inner parentheses are there because doctest
    // can't take && apart.
    CHECK((!FindHits({-40, 0}).empty() && !FindHits({40, 0}).empty()));
    const auto filter = std::make_shared<gfx::Material>("UI/UI Base");
    filter->Set("_MaskInteraction", 1);
    filter->Set("_RaycastFilter", 1);
    picture.SetMaterial(filter);
    CHECK((FindHits({-40, 0}).empty() && !FindHits({40, 0}).empty()));
    gfx::SetDevice(nullptr);
}

TEST_CASE("a mask hides what is outside, except for pictures that are always visible") {
    const Studio& studio = TheStudio();
    gfx::Material always("UI/UI Base");
    always.Set("_StencilComp", gfx::Material::Always);
    // The loop deduces one type from its list, so both entries have to be pointers to const; hence
    // the cast of the null pointer and as_const.
    for (const gfx::Material* material : {static_cast<const gfx::Material*>(nullptr), &std::as_const(always)}) {
        gfx::DrawList list;
        // While mask is 1, a quad marks an area instead of being a picture. With masks set to 1
        // the next quad is limited to that area, here the right half, unless its material switches
        // the comparison off.
        list.mask = 1;
        studio.Add(list, 0, {1, 1, 1, 1}, nullptr);
        list.mask = 0;
        list.masks = 1;
        studio.Add(list, -4, {1, 1, 1, 1}, material);
        const gfx::Pixels seen = studio.device->DrawOffscreen(list.vertices, list.batches, {8, 8}, 1);
        CHECK(Read(seen.At(7, 4)) == "10 10 10");
        CHECK(Read(seen.At(0, 4)) == (material ? "10 10 10" : "0 0 0"));
    }
}

TEST_CASE("materials change colours and blending, and only of their own pictures") {
    const Studio& studio = TheStudio();
    struct Case {
        std::string keyword;
        std::string property;
        gfx::Material::Numbers value;
        std::string seen;  // colour of half-transparent orange on grey
    };
    const Color grey{0.2f, 0.2f, 0.2f, 1}, orange{0.8f, 0.4f, 0, 0.5f};
    // With no effect, half-transparent orange on grey gives 0.4 + 0.2 * 0.5 = 0.5 red, 0.2 + 0.1 =
    // 0.3 green and 0 + 0.1 = 0.1 blue, or "5 3 1". The last row keeps the whole background: 0.4 +
    // 0.2, 0.2 + 0.2 and 0 + 0.2 give "6 4 2". A full dissolve leaves the plain grey.
    const std::vector<Case> cases{
        {"NONE", "", {}, "5 3 1"},
        {"EFFECT_GRAYSCALE", "", {}, "3 3 3"},
        {"EFFECT_HIGHLIGHT", "_Highlight", {0.5f}, "3 2 1"},
        {"EFFECT_COLOROVERLAY", "_OverlayColor", {0, 1, 1, 1}, "1 3 1"},
        {"EFFECT_HSXA__NO_RANGE", "_HSXAAdjust", {1.0f / 3}, "1 5 3"},
        {"EFFECT_HSXA__NO_RANGE", "_HSXAAdjust", {0, -1}, "5 5 5"},
        {"EFFECT_HSXA__NO_HUE__NO_SAT__NO_RANGE", "_HSXAAdjust", {0, 0, -1}, "1 1 1"},
        {"EFFECT_DISSOLVE", "_Dissolve", {0}, "5 3 1"},
        {"EFFECT_DISSOLVE", "_Dissolve", {1}, "2 2 2"},
        {"NONE", "_DstFactor", {static_cast<float>(gfx::BlendFactor::One)}, "6 4 2"},
    };
    for (const Case& each : cases) {
        CAPTURE(each.keyword);
        gfx::Material material("UI/UI Base");
        material.SetKeyword(each.keyword);
        if (!each.property.empty()) material.Set(each.property, each.value);
        gfx::DrawList list;
        studio.Add(list, -4, grey, nullptr);
        studio.Add(list, -4, orange, &material);
        // This quad covers columns 6 and 7 and follows the one with the material, so it would show
        // an effect or blending that isn't reset.
        studio.Add(list, 2, grey, nullptr);
        const gfx::Pixels aside = studio.device->DrawOffscreen(list.vertices, list.batches, {8, 8}, 1);
        CHECK(Read(aside.At(1, 1)) == each.seen);
        CHECK(Read(aside.At(7, 1)) == "2 2 2");
        studio.device->Draw(list.vertices, list.batches, {8, 8}, 1);  // drawn again although no quad has moved
        CHECK(Read(studio.device->Read().At(1, 1)) == each.seen);
    }
}

TEST_CASE("a picture in YUV planes looks like the original, also at its edges and with an odd size") {
    constexpr int side = 61;
    gfx::Pixels disc(side, side);
    for (int y = 0; y < side; ++y) {
        for (int x = 0; x < side; ++x) {
            // A disc of radius 25 around the centre whose alpha falls from 1 to 0 within one
            // pixel, so that there are soft edges to check.
            const float inside = std::clamp(25 - std::hypot(x - 30.0f, y - 30.0f), 0.0f, 1.0f);
            disc.At(x, y) = gfx::Premultiplied({0.9f, 0.2f + static_cast<float>(x) * 0.01f, 0.1f, inside});
        }
    }
    gfx::Pixels opaque = disc;
    // The integer division gives the row, so blue rises from 0 at the top to 60 / 61 at the
    // bottom.
    for (size_t i = 0; i < opaque.data.size(); ++i)
        opaque.data[i] = gfx::Premultiplied({0.1f, 0.5f, static_cast<float>(i / side) / side, 1});
    for (const gfx::Pixels& picture : {disc, opaque}) {
        const gfx::Planes planes(picture);
        const auto texture = TheStudio().device->MakeTexture(
            planes.bytes.width, planes.bytes.height,
            planes.isOpaque ? gfx::TextureUse::OpaquePlanes : gfx::TextureUse::ClearPlanes);
        texture->Upload(0, 0, 0, planes.bytes);
        gfx::DrawList list;
        gfx::Vertex* corner = list.AddQuad(*texture);
        // The planes describe a picture that can be larger than 61 by 61, so u and v end where the
        // original does; going up to 1 would show the padding too.
        const float half = side / 2.0f, u = static_cast<float>(side) / static_cast<float>(planes.WholeWidth()),
                    v = static_cast<float>(side) / static_cast<float>(planes.WholeHeight());
        // Drawn at its own size, one pixel to one. v runs against y, or the picture would be
        // upside down.
        for (const Vector2 part : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)})
            *corner++ = {.x = (part.x * 2 - 1) * half,
                         .y = (part.y * 2 - 1) * half,
                         .u = part.x * u,
                         .v = (1 - part.y) * v,
                         .color = 0xFFFFFFFF};
        const gfx::Pixels seen = TheStudio().device->DrawOffscreen(list.vertices, list.batches, {side, side}, 1);
        int largest = 0;
        for (size_t i = 0; i < seen.data.size(); ++i) {
            for (const int shift : {0, 8, 16})
                largest = std::max(largest, std::abs(static_cast<int>(seen.data[i] >> shift & 255) -
                                                     static_cast<int>(picture.data[i] >> shift & 255)));
        }
        // The conversion to YUV isn't exact, so each colour channel may be off by up to 6 of 255.
        // Alpha isn't compared.
        CHECK(largest <= 6);
    }
}

TEST_CASE("areas reused from the previous frame look as if they were drawn again") {
    const Studio& studio = TheStudio();
    gfx::DrawList list;
    for (int step = 0; step < 12; ++step) {
        list.Clear();
        // Red for six steps, then black, so at step 6 the whole view changes. The quads on top are
        // half transparent: drawing them twice over a kept area would blend them twice and show.
        studio.Add(list, -4, {step < 6 ? 1.0f : 0.0f, 0, 0, 1}, nullptr);
        studio.Add(list, -2, {0, 1, 0, 0.5f}, nullptr);
        const float left = step % 6 < 4 ? -1 : 3;  // first a large area changes, then a small one
        // The left edge goes -1, -2, -1, -2, 3, 2 and then repeats, so each step differs from the
        // one before it.
        studio.Add(list, left - static_cast<float>(step % 2), {0, 0, 1, 0.5f}, nullptr);
        studio.device->Draw(list.vertices, list.batches, {8, 8}, 1);
        const gfx::Pixels anew = studio.device->DrawOffscreen(list.vertices, list.batches, {8, 8}, 1);
        // Compared exactly, without tolerance. The offscreen drawing comes between two frames, so
        // it must not disturb what the device keeps for the next one.
        CHECK(studio.device->Read().data == anew.data);
    }
}

TEST_CASE("a frame is cleared even if the one before it ended with a mask") {
    const Studio& studio = TheStudio();
    gfx::DrawList white, half;
    studio.Add(white, -4, {1, 1, 1, 1}, nullptr);
    // The mask is the last thing in the first frame. In OpenGL, clearing obeys the write masks, so
    // if drawing a mask leaves colour writes off, the white of column 0 survives into the second
    // frame.
    white.mask = 1;
    studio.Add(white, -4, {1, 1, 1, 1}, nullptr);
    studio.Add(half, 0, {1, 1, 1, 1}, nullptr);
    for (const gfx::DrawList* list : {&white, &half}) studio.device->Draw(list->vertices, list->batches, {8, 8}, 1);
    const gfx::Pixels seen = studio.device->Read();
    CHECK(Read(seen.At(0, 4)) == "0 0 0");
    CHECK(Read(seen.At(7, 4)) == "10 10 10");
}
