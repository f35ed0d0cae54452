/*
 * Drives skeleton animations and particle clouds with chosen time steps and compares the results
 * with values worked out by hand. World registers the types, parses a small template and copies it
 * into live objects, so keyframes act on real parts. Particle clouds are mostly advanced directly;
 * the last case runs a component through frame updates and painting down to the vertices. Scenes,
 * sprites and frame handlers are global, so each case that uses them has to clean up after itself.
 */
#include <doctest/doctest.h>

#include "platform/base/frame.h"
#include "platform/effects/particles.h"
#include "platform/effects/skeleton.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/scenes.h"
#include "platform/objects/template.h"
#include "platform/render/sprites.h"
#include "platform/types/types.h"
#include "platform/ui/canvas.h"
#include "platform/ui/image.h"
#include "platform/ui/painter.h"

using namespace pond;

namespace pond {
void DescribeObjects();
void DescribeEffects();
}  // namespace pond

namespace {

// In the format of the content builder
constexpr const char* flashTemplate =
    R"({"path":"flash","size":[96,96],"has":[{"is":"Game.Skeleton","clips":[)"
    R"({"name":"start","seconds":0.5,"parts":{"ball":{)"
    R"("x":[{"time":0,"value":0},{"time":0.5,"value":100}],)"
    R"("scale":[{"time":0.1,"value":1},{"time":0.3,"value":3,"ease":2}],)"
    R"("alpha":[{"time":0,"value":1},{"time":0.5,"value":0}],)"
    R"("sprite":[{"time":0,"value":"kit:a"},{"time":0.2,"value":"kit:b"}],)"
    R"("on":[{"time":0,"value":true},{"time":0.4,"value":false}]}}},)"
    R"({"name":"idle","seconds":2,"loop":true,)"
    R"("parts":{"ball/eye":{"turn":[{"time":0,"value":0},{"time":2,"value":360}]}}}]}]})"
    "\n"
    R"({"path":"flash/ball","pos":[5,0],"scale":2,"has":[{"is":"Game.Image","sprite":"kit:c"}]})"
    "\n"
    R"({"path":"flash/ball/eye"})";

// Owns the parsed template and keeps plain pointers into the copied objects. These are valid until
// the destructor destroys the scenes.
struct World {
    std::shared_ptr<Template> file;
    Skeleton* skeleton = nullptr;
    Object* ball = nullptr;

    World() {
        // The types must be described before parsing, since the template refers to them by names
        // such as Game.Skeleton.
        DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeEffects});
        file = Template::Parse("flash", flashTemplate);
        REQUIRE(file);
        Object& copy = Object::Copy(file->Root(), nullptr);
        skeleton = copy.Get<Skeleton>();
        ball = copy.Find("ball");
        REQUIRE(skeleton);
        REQUIRE(ball);
    }
    ~World() {
        while (!TheScenes().Loaded().empty()) Destroy(*TheScenes().Loaded().back());
        // Destroy only takes objects out of use; this call then releases them, so that nothing is
        // left for the next test.
        FreeDestroyed();
    }
};

}  // namespace

TEST_CASE("a skeleton animates its parts by the keyframes of the current clip") {
    World world;
    Skeleton& skeleton = *world.skeleton;
    CHECK(skeleton.Playing() == "start");
    int ends = 0;
    skeleton.Ended.Add(skeleton, [&] { ends++; });

    skeleton.Advance(0.25f);
    // Keyframes are relative to the template: halfway through the clip x is 50, added to the
    // part's own 5.
    CHECK(world.ball->AnchoredPosition() == Vector2(55, 0));
    // Scale is multiplied by the template's 2. The time 0.25 lies at (0.25 - 0.1) / (0.3 - 0.1) =
    // 0.75 between the two keys, and ease 2 turns this into a sine before it is applied to the
    // step from 1 to 3.
    CHECK(world.ball->Scale().x == doctest::Approx(2 * (1 + 2 * std::sin(0.75f * 3.14159265f / 2))));
    CHECK(world.ball->Get<Group>()->Alpha() == doctest::Approx(0.5f));
    // Sprites and the on state aren't blended: the value of the last key reached holds, here the
    // one from 0.2.
    CHECK(world.ball->Get<Image>()->Sprite() == "kit:b");
    CHECK(world.ball->IsActive());
    skeleton.Advance(0.2f);
    CHECK_FALSE(world.ball->IsActive());
    CHECK(ends == 0);
    // The total of 0.65 passes the end at 0.5. The clip applies its last keys, raises Ended once
    // and leaves nothing playing.
    skeleton.Advance(0.2f);
    CHECK(ends == 1);
    CHECK(skeleton.Playing().empty());
    CHECK(skeleton.Time() == 0);
    CHECK(world.ball->AnchoredPosition() == Vector2(105, 0));  // the last pose remains

    CHECK_FALSE(skeleton.Play("dance"));
    CHECK(skeleton.Play("idle"));
    // The idle clip only turns the eye, so the ball has to return to its template values when the
    // clip starts. Otherwise it would stay moved, transparent and inactive from the previous clip.
    CHECK(world.ball->AnchoredPosition() == Vector2(5, 0));
    CHECK(world.ball->Get<Group>()->Alpha() == 1);
    CHECK(world.ball->Get<Image>()->Sprite() == "kit:c");
    CHECK(world.ball->IsActive());
    skeleton.Advance(4.5f);
    // The clip loops every 2 seconds, so 4.5 wraps to 0.5, a quarter of the full turn. Looping
    // doesn't raise Ended, which the last check of this case confirms.
    CHECK(skeleton.Time() == doctest::Approx(0.5f));
    CHECK(world.ball->Find("eye")->Rotation() == doctest::Approx(90));
    skeleton.ResetPose();
    CHECK(world.ball->Find("eye")->Rotation() == 0);
    CHECK(ends == 1);
}

TEST_CASE("a skeleton starts the selected clip when it becomes active") {
    World world;
    Skeleton& skeleton = *world.skeleton;
    skeleton.Play("idle");
    skeleton.Host().SetActive(false);
    CHECK(skeleton.Playing().empty());
    // On an inactive object the clip and its start time are only remembered until it becomes
    // active.
    skeleton.Play("idle", false, 0.5f);
    skeleton.Host().SetActive(true);
    CHECK(skeleton.Playing() == "idle");
    CHECK(skeleton.Time() == 0.5f);
    skeleton.Host().SetActive(false);
    skeleton.Host().SetActive(true);
    // The remembered choice is used up by one activation; the next one begins with the start clip
    // again.
    CHECK(skeleton.Playing() == "start");

    skeleton.SetTimeScale(0);
    {
        Frame frame(0.2, 0.2);
        TheFrameHandlers().RunFirstUpdates();
        TheFrameHandlers().RunUpdates();
        CHECK(skeleton.Time() == 0);
        skeleton.SetTimeScale(2);
        TheFrameHandlers().RunUpdates();
        // The frame of 0.2 seconds counts double: 0.2 * 2 = 0.4.
        CHECK(skeleton.Time() == doctest::Approx(0.4f));
    }
}

TEST_CASE("particles spread evenly, fall, and end") {
    ParticleSettings settings{.count = 100, .life = {0.5f, 1}, .speed = {100, 200}, .size = {8, 16}, .gravity = -500};
    ParticleCloud cloud;
    cloud.Advance(settings, 0.01f);
    REQUIRE(cloud.Particles().size() == 100);
    std::array<int, 10> sectors{};
    for (const auto& particle : cloud.Particles()) {
        const float angle = std::atan2(particle.speed.y, particle.speed.x) / (2 * Pi);
        // atan2 gives negative angles for half of the circle, so these are moved up by a full
        // turn. A tiny negative angle can round to exactly 1 and give sector 10, which the
        // remainder puts back into sector 0.
        sectors[static_cast<size_t>((angle < 0 ? angle + 1 : angle) * 10) % 10]++;
        CHECK(particle.speed.Length() >= 99.9f);
        CHECK(particle.speed.Length() <= 200.1f);
        CHECK(particle.size >= 8);
        CHECK(particle.size <= 16);
    }
    for (int count : sectors) CHECK(std::abs(count - 10) <= 1);
    const float before = cloud.Particles()[0].speed.y;
    cloud.Advance(settings, 0.1f);
    // Gravity changes the speed by -500 * 0.1 = -50. No particle has reached the shortest life of
    // 0.5 yet, so the first one is still the same.
    CHECK(cloud.Particles()[0].speed.y == doctest::Approx(before - 50));
    // Another second takes even the longest life of 1 past its end.
    for (int i = 0; i < 20; i++) cloud.Advance(settings, 0.05f);
    CHECK_FALSE(cloud.IsAlive());
}

TEST_CASE("particles with a rate are emitted one by one, whatever the frame time") {
    ParticleSettings settings{.rate = 10, .delay = 1, .seconds = 3, .life = {1, 1}, .speed = {10, 10}};
    ParticleCloud smooth, rough;
    // After 2.05 seconds, 1 of them delay, particles have been emitted for 1.05 seconds at 10 per
    // second, and the oldest are just ending.
    for (int i = 0; i < 205; i++) smooth.Advance(settings, 0.01f);
    CHECK(smooth.Particles().size() >= 9);
    // One long step must give each particle the age it would have had with short steps, instead of
    // starting them all at the end of the step.
    rough.Advance(settings, 2.05f);
    REQUIRE(smooth.Particles().size() == rough.Particles().size());
    for (size_t i = 0; i < smooth.Particles().size(); i++) {
        CHECK((smooth.Particles()[i].position - rough.Particles()[i].position).Length() < 0.2f);
    }
    smooth.Advance(settings, 10);
    CHECK_FALSE(smooth.IsAlive());

    // With 0 seconds the emission has no end, so particles are still present after 100 seconds.
    settings.seconds = 0;
    rough.Start();
    for (int i = 0; i < 100; i++) rough.Advance(settings, 1);
    CHECK(rough.Particles().size() >= 9);
    rough.StopEmitting();
    rough.Advance(settings, 1);
    CHECK_FALSE(rough.IsAlive());
}

TEST_CASE("a looped burst repeats when its last particles have ended") {
    ParticleSettings settings{.count = 5, .loop = true, .life = {0.5f, 0.5f}};
    ParticleCloud cloud;
    std::string counts;
    for (int i = 0; i < 12; i++) {
        cloud.Advance(settings, 0.2f);
        counts += fmt::to_string(cloud.Particles().size());
    }
    // A burst doesn't age in the call that emits it, so its age is 0, 0.2 and 0.4 after three
    // calls. The fourth passes 0.5 and leaves none, and the fifth emits again.
    CHECK(counts == "555055505550");
}

TEST_CASE("particles take pictures and colours in turn, and change over their lifetime") {
    World world;
    const auto texture = gfx::Recorder().MakeTexture(64, 64, gfx::TextureUse::Plain);
    gfx::SetSprites([&](std::string_view name) {
        const uint8_t layer = name == "kit:dot" ? 1 : 2;
        return std::make_shared<gfx::Sprite>(texture, layer, Rect(0, 0, 1, 1), Vector2(40, 20));
    });
    TheScreen().SetPixels({768, 1536});
    Object& page = Object::Make("page");
    page.Add<Canvas>();
    auto file = Template::Parse(
        "sparks",
        R"({"path":"sparks","has":[{"is":"Game.Particles","sprites":["kit:dot","kit:star"],)"
        R"("colors":[{"r":1,"g":0,"b":0,"a":1},{"r":0,"g":1,"b":0,"a":1},{"r":0,"g":0,"b":1,"a":1}],)"
        R"("count":6,"life":{"x":1,"y":1},"size":{"x":10,"y":10},)"
        R"("scale":[{"time":0,"value":1},{"time":1,"value":3}],"alpha":[{"time":0.5,"value":1},{"time":1,"value":0}]}]})");
    REQUIRE(file);
    Object::Copy(file->Root(), &page);
    TheFrameHandlers().RunFirstUpdates();
    // The first update emits the burst and the second makes it 0.75 old. Scale is then 2.5, and
    // alpha, halfway between its keys, is 0.5.
    for (double step : {0.01, 0.75}) {
        Frame frame(step, step);
        TheFrameHandlers().RunUpdates();
    }
    gfx::DrawList list;
    PaintCanvases(list);
    REQUIRE(list.vertices.size() == 6 * 4);
    // Alpha is in the highest byte and red in the lowest. The colours are already multiplied by
    // the alpha of 0.5, so full red becomes 0x80.
    const uint32_t colors[] = {0x80000080, 0x80008000, 0x80800000};
    for (size_t i = 0; i < 6; i++) {
        const gfx::Vertex& corner = list.vertices[i * 4];
        CHECK(corner.x == doctest::Approx(-12.5));  // 10 units wide at first, then 25
        // The picture keeps its ratio of 40 to 20, so at a width of 25 it is 12.5 high, half of it
        // below the centre.
        CHECK(corner.y == doctest::Approx(-6.25));
        CHECK(corner.color == colors[i % 3]);
        CHECK(corner.layer == 1 + i % 2);
    }
    // The lookup refers to the local texture, so it has to be removed before the test ends.
    gfx::SetSprites(nullptr);
}
