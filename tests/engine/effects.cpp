/*
 * Checks how effects attached to a picture become its material and its geometry, and how images
 * and texts of a scene choose what they show. Effects are set by name, by type or from a saved
 * state; the tests then look at the material's keywords and numbers, or at the vertices that
 * painting produces. Registered types, sprites and fonts are shared by the whole process. A test
 * that installs its own sprites or fonts therefore removes them at its end.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/effects/effect_kinds.h"
#include "engine/effects/tavro_sprite.h"
#include "engine/ui/components/tavro_image.h"
#include "engine/ui/components/warp_text.h"
#include "platform/base/frame.h"
#include "platform/files/files.h"
#include "platform/text/fonts.h"
#include "platform/types/describe.h"
#include "platform/ui/image.h"
#include "platform/ui/painter.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;

namespace {

struct Pictures : EmptyPage {
    Pictures() { DescribeTypes({DescribeEngineEffects}); }
    // The qualified name is needed, because this Make() hides the inherited or outer ones inside
    // the struct.
    Image& Make() { return Object::Make("picture", root).Add<Image>(); }
};

struct Rain : ShaderEffect {
    static constexpr auto name = "Rain";
    int drops = 3;
};
// Both derived types inherit the name "Rain", so they compete with the base type for the same
// entry among the registered effects.
struct HeavyRain final : Rain {};
struct OtherRain final : Rain {};
void DescribeRain() {
    // The JSON name given here is what lets saved settings such as {"drops":7} reach the field.
    Class<Rain>("Test.Rain").field("drops", &Rain::drops).json("drops");
    Class<HeavyRain>("Test.HeavyRain").bases<Rain>();
    Class<OtherRain>("Test.OtherRain").bases<Rain>();
}

}  // namespace

TEST_CASE("pictures with the same effects share a material until one of them changes") {
    Pictures pictures;
    Image &first = pictures.Make(), &second = pictures.Make();
    for (Image* image : {&first, &second}) EffectsOf(*image).Set("grayscale", true);
    REQUIRE(first.GetMaterial());
    CHECK(first.GetMaterial()->HasKeyword("EFFECT_GRAYSCALE"));
    // Equal effects must give the very same material, not just an equal one.
    CHECK(first.GetMaterial() == second.GetMaterial());

    const auto tint = EffectsOf(second).Set<EffectColorOverlay>(true);
    // The color is a value of the material, so the second picture now needs one of its own.
    tint->Change(&EffectColorOverlay::color, Color{1, 0, 0, 1});
    CHECK(first.GetMaterial() != second.GetMaterial());
    // An inactive effect no longer counts, and the picture returns to the shared material.
    tint->SetActive(false);
    CHECK(first.GetMaterial() == second.GetMaterial());
    // Disabling the component removes the material, although grayscale is still set in it.
    second.Host().Get<ShaderEffects>()->SetEnabled(false);
    CHECK_FALSE(second.GetMaterial());
    // Set() ignores upper and lower case: this switches off what "grayscale" switched on.
    EffectsOf(first).Set("Grayscale", false);
    CHECK_FALSE(first.GetMaterial());
}

TEST_CASE("effect settings are read from JSON, and select the material's keywords") {
    struct Case {
        std::string effect, settings, keyword, property;
        gfx::Material::Numbers value;
    };
    // Settings are scaled for the shader: a hue of 180 becomes 180 / 360 = 0.5, a saturation of
    // -50 becomes -0.5, and an rMax of 51 becomes 51 / 255 = 0.2. The keyword names the parts that
    // aren't needed, so a changed hue and saturation leave only NO_RANGE. maskInteraction holds
    // two bits per channel, lowest first: 6 is binary 0110, which gives 2, 1, 0, 0.
    const Case cases[] = {
        {"HSXA", "", "EFFECT_HSXA__NO_HUE__NO_SAT__NO_RANGE", "_HSXAAdjust", {}},
        {"HSXA", R"({"hue":180,"sat":-50,"val":20})", "EFFECT_HSXA__NO_RANGE", "_HSXAAdjust", {0.5f, -0.5f, 0.2f, 0}},
        {"HSXA", R"({"rMax":51})", "EFFECT_HSXA", "_HSXRangeMax", {0.2f}},
        {"SoftMask", "", "EFFECT_SOFTMASK", "_MaskInteraction", {1, 1, 1, 1}},
        {"SoftMask", R"({"maskInteraction":6})", "EFFECT_SOFTMASK", "_MaskInteraction", {2, 1, 0, 0}},
        {"SoftMask", R"({"useStencil":false})", "EFFECT_SOFTMASK", "_StencilComp", {gfx::Material::Always}},
        {"SoftMask", R"({"raycastFilter":true})", "EFFECT_SOFTMASK", "_RaycastFilter", {1}},
        {"BlendMode", R"({"blendMode":1})", "", "_DstFactor", {static_cast<float>(gfx::BlendFactor::One)}},
        {"BlendMode", R"({"blendMode":2})", "", "_SrcFactor", {static_cast<float>(gfx::BlendFactor::DstColor)}},
    };
    for (const Case& each : cases) {
        CAPTURE(each.effect);
        CAPTURE(each.settings);
        Pictures pictures;
        Image& image = pictures.Make();
        EffectsOf(image).SetState({true, {{true, each.effect, each.settings}}});
        REQUIRE(image.GetMaterial());
        // An empty keyword means that the row checks only the number.
        CHECK((each.keyword.empty() || image.GetMaterial()->HasKeyword(each.keyword)));
        CHECK(image.GetMaterial()->Get(each.property) == each.value);
    }
}

TEST_CASE("a glow surrounds the picture, and a tiled one repeats at its own size") {
    const Pictures pictures;
    Image& image = Object::Make("picture", pictures.root).Add<Image>();
    image.SetPicture(gfx::MakeSprite(gfx::Pixels(10, 10)));
    // The object is twice as wide as its sprite, so a tiled picture needs two quads of 4 vertices,
    // and a stretched one needs a single quad.
    image.Host().SetSize({20, 10});
    const auto paint = [] {
        gfx::DrawList list;
        PaintCanvases(list);
        return list.vertices;
    };
    REQUIRE(paint().size() == 4);
    EffectsOf(image).Set("Tile", true);
    CHECK(paint().size() == 2 * 4);
    // Removed first, so that the vertices below come from the glow and one plain quad.
    EffectsOf(image).Set("Tile", false);

    EffectsOf(image).Set<EffectGlow>(true)->Change(&EffectGlow::distance, 3);
    const auto vertices = paint();
    REQUIRE(vertices.size() > 4);
    const float right = std::ranges::max(vertices, {}, &gfx::Vertex::x).x;
    // The picture is 20 wide around the center, so its right edge is at 10. A glow of 3 must end
    // close to 13, but not beyond it.
    CHECK((right > 10 + 2.5f && right <= 10 + 3));
    CHECK(vertices.back().kind == gfx::VertexKind::Picture);  // above the glow
    CHECK(vertices.front().kind == gfx::VertexKind::Shape);
}

TEST_CASE("a game can add a kind of effect, and replace it by one with a higher priority") {
    Pictures pictures;
    DescribeTypes({DescribeRain});
    const Errors errors;
    // The type is described but not registered as an effect, so both lookups fail and each logs an
    // error.
    CHECK_FALSE(ShaderEffectsManager::CreateEffect("Rain", ""));
    CHECK_FALSE(ShaderEffectsManager::GetNameByEffectType("Test.Rain"));
    CHECK(errors.lines.size() == 2);

    ShaderEffectsManager::Register<Rain>();
    ShaderEffectsManager::Register<Rain>();  // again after a restart
    CHECK(errors.lines.size() == 2);
    // A different type with the same name and the same priority is a conflict and gets reported,
    // unlike the repeated registration above.
    ShaderEffectsManager::Register<OtherRain>();
    CHECK(errors.lines.size() == 3);
    ShaderEffects& effects = EffectsOf(pictures.Make());
    effects.SetState({true, {{true, "rain", R"({"drops":7})"}}});
    CHECK(std::dynamic_pointer_cast<Rain>(effects.Get("Rain"))->drops == 7);

    // The higher priority wins without an error. New lookups find this type, whatever the case of
    // the name.
    ShaderEffectsManager::Register<HeavyRain>(1);
    CHECK(ShaderEffectsManager::TryGetTypeByEffectName("RAIN") == &typeOf<HeavyRain>);
    CHECK(effects.Get("Rain")->GetSerializedSettings() == R"({"drops":7})");  // the existing one stays
}

TEST_CASE("an object without a picture can't have effects") {
    Pictures pictures;
    const Errors errors;
    // The object has no component that shows a picture, so there is nothing that could receive a
    // material.
    CHECK_FALSE(Object::Make("hole", pictures.root).Add<ShaderEffects>().Set("Glow", true));
    CHECK(errors.lines ==
          std::vector<std::string>{"Can't add 'Glow' effect to GameObject 'hole'. Resource type is unknown"});
}

TEST_CASE("effects can be saved and restored, and a picture without effects needs no material") {
    Pictures pictures;
    Image& image = pictures.Make();
    auto& effects = image.Host().Add<ShaderEffects>();
    effects.Apply();
    CHECK_FALSE(image.GetMaterial());
    effects.Set<EffectHighlight>(true)->Change(&EffectHighlight::amount, 2);
    const auto before = effects.GetState();

    const Errors errors;
    // The unknown name is reported, but the list with the known one is still accepted.
    CHECK(effects.SetList({"Glow", "Sparkle"}, true));
    CHECK(errors.lines.size() == 1);
    effects.SetList({"Highlight"}, true);  // it had been removed from the list while it was enabled
    effects.Apply();
    CHECK(effects.Get("Highlight")->Enabled());
    // Unlike Set(), Remove() distinguishes upper and lower case.
    CHECK_FALSE(effects.Remove("highlight"));
    CHECK(effects.Remove("Highlight"));

    // The saved state brings back both the removed effect and its amount of 2.
    effects.SetState(*before);
    CHECK(image.GetMaterial()->Get("_Highlight") == gfx::Material::Numbers{2});
    // Apply(), which scenes call for each new picture, restores the states in the list.
    effects.Set("Highlight", false);
    CHECK_FALSE(image.GetMaterial());
    effects.Apply();
    CHECK(image.GetMaterial());
}

TEST_CASE("listed effects are shown although their state was read before the picture was active") {
    Pictures pictures;
    Image& first = pictures.Make();
    EffectsOf(first).Set("Grayscale", true);
    Object& scene = Object::Make("scene", pictures.root);
    // The copy is made in an inactive scene, and its state is read before the picture was ever
    // shown. Reading it must not lose the effect that was copied.
    scene.SetActive(false);
    Image& copy = Object::Copy(first, &scene);
    const auto state = EffectsOf(copy).GetState();
    scene.SetActive(true);
    CHECK(copy.GetMaterial());
    EffectsOf(copy).SetState(*state);
    CHECK(copy.GetMaterial());
}

TEST_CASE("a picture of a scene takes its size, and its effects, from what it shows") {
    Pictures pictures;
    // Sprites are requested as "group:name", and only this one exists.
    gfx::SetSprites([](std::string_view name) -> std::shared_ptr<const gfx::Sprite> {
        return name == "fair:cake" ? gfx::MakeSprite(gfx::Pixels(40, 30)) : nullptr;
    });
    auto& sprite = Object::Make("cake", pictures.root).Add<RadialFilledSprite>();
    sprite.SetGroupName("fair");
    sprite.SetSpriteName("cake");
    // Setting the names alone loads nothing; ApplySprite() does.
    CHECK(sprite.Sprite().empty());
    sprite.ApplySprite();
    CHECK(sprite.Host().Size() == Vector2(40, 30));
    sprite.Effects().Set("Grayscale", true);
    sprite.Effects().Set("Grayscale", false);
    // Set(..., false) doesn't change the state in the list, where grayscale is still on. Showing a
    // sprite applies that list, so the material returns.
    sprite.ShowSprite("cake");
    CHECK(sprite.GetMaterial());
    sprite.SetSpriteAlignment(Alignment::TopLeft);
    // The y axis points up, so the top left corner is (0, 1).
    CHECK(sprite.Host().GetPlacement().pivot == Vector2(0, 1));

    auto& other = Object::Make("copy", pictures.root).Add<TavroSprite>();
    // The names are taken over together with the loaded sprite.
    other.SetLoadedSprite(sprite.GetLoadedSprite());
    CHECK(other.SpriteName() == "cake");
    // Drops the sprite but keeps its name, so that ApplySprite() can load it again.
    // SetLoadedSprite(nullptr) below clears the names as well.
    other.ApplyDefaultSprite();
    CHECK_FALSE(other.GetLoadedSprite());
    CHECK(other.SpriteName() == "cake");
    other.ApplySprite();
    CHECK(other.GetLoadedSprite());
    other.SetLoadedSprite(nullptr);
    CHECK(other.GroupName().empty());
    // The function is shared by the process and would otherwise serve later tests too.
    gfx::SetSprites({});
}

TEST_CASE("a new image appears once it has a group and a name, and then changes only on request") {
    const Pictures pictures;
    DescribeTypes({DescribeComponents});
    auto& image = Object::Make("icon", pictures.root).Add<UI::TavroImage>();
    const auto shownAfter = [&](const char* group, const char* name) {
        image.SetGroupName(group);
        image.SetSpriteName(name);
        // The image picks up its names while a frame runs, not inside the setters.
        RunFrame(0.05);
        return image.Sprite();
    };
    CHECK(shownAfter("fair", "") == "");
    CHECK(shownAfter("fair", "cake") == "fair:cake");
    // Once something is shown, new names wait for ApplySprite().
    CHECK(shownAfter("shore", "crab") == "fair:cake");
    image.ApplySprite();
    CHECK(image.Sprite() == "shore:crab");

    const Errors errors;
    image.SetSprite("");  // as C++ code does, which doesn't use the names
    // An empty sprite also clears the names, and this isn't an error.
    CHECK(image.GroupName().empty());
    CHECK(errors.lines.empty());
}

TEST_CASE("an image that becomes visible keeps the photo that has replaced its sprite") {
    const Pictures pictures;
    DescribeTypes({DescribeComponents});
    Object& window = Object::Make("window", pictures.root);
    window.SetActive(false);
    auto& image = Object::Make("player", &window).Add<UI::TavroImage>();
    image.SetSprite("faces:unknown");
    const auto photo = gfx::MakeSprite(gfx::Pixels(2, 2));
    image.SetPicture(photo);
    // Activation is the moment when the named sprite could be loaded over the photo.
    window.SetActive(true);
    CHECK(image.Picture() == photo);
}

TEST_CASE("a curved text is highest in the middle, and its letters turn with the curve") {
    const Pictures page;
    DescribeTypes({DescribeEngineEffects, DescribeComponents});
    gfx::Recorder device;
    gfx::Atlas atlas{device};
    lettering::Fonts fonts{atlas, [](const std::string& path) -> std::optional<std::string> {
        // Only the font's own path yields data; any other font is treated as missing.
        return path == lettering::Fonts::Own ? std::optional(files::Read(ROBOTO).value()) : std::nullopt;
    }};
    lettering::SetFonts(&fonts);
    Object& label = Object::Make("label", page.root);
    label.SetSize({400, 60});
    Text& text = label.Add<Text>();
    text.SetText("ooooooooooo");
    auto& curve = label.Add<UI::WarpText>();
    const auto& letters = text.Letters();
    // An odd number of letters, so that letter 5 stands exactly in the middle.
    REQUIRE(letters.size() == 11);
    gfx::Mesh mesh;  // as if each letter had one quad, from its foot to its top
    for (const lettering::Letter& letter : letters) {
        const Rect& rect = letter.rect;
        // quads[2] is the index of a quad with 4 vertices. For index 7 the mesh must hold (7 + 1)
        // * 4 = 32 of them.
        mesh.vertices.resize(std::max(mesh.vertices.size(), (static_cast<size_t>(letter.quads[2]) + 1) * 4));
        gfx::Vertex* quad = &mesh.vertices[static_cast<size_t>(letter.quads[2]) * 4];
        for (int i = 0; i < 4; i++) {
            // All four corners start at the same x, so any difference between foot and top
            // afterwards comes from the rotation. Corners 0 and 1 are the foot, 2 and 3 the top.
            quad[i].x = rect.Center().x;
            quad[i].y = i < 2 ? rect.y : rect.YMax();
        }
    }
    curve.Modify(mesh);
    const auto corner = [&](size_t letter, size_t i) {
        const gfx::Vertex& found = mesh.vertices[static_cast<size_t>(letters[letter].quads[2]) * 4 + i];
        return Vector2(found.x, found.y);
    };
    // The middle letter rises by the full height of the curve, about 25.
    CHECK(corner(5, 0).y - letters[5].rect.y == doctest::Approx(25).epsilon(0.02));
    CHECK(corner(0, 0).y < corner(5, 0).y - 2);
    // The top of the first letter lies left of its foot; for the last letter it is the other way
    // round.
    CHECK(corner(0, 2).x < corner(0, 0).x);  // turned to the left
    CHECK(corner(10, 2).x > corner(10, 0).x);
    lettering::SetFonts(nullptr);
    EmptyPage::Clear();  // before the fonts are destroyed
}
