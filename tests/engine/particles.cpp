/*
 * Plays particle effects through a ParticlesGroup and checks when they end, who destroys them and
 * where in the scene they are placed. The Sky fixture feeds three small effect templates to the
 * loader from memory, and Wait moves time forward in frames of 0.05 seconds. Tests hold effects by
 * Ref, which becomes false once the effect is destroyed, so an ended effect is told apart from a
 * living one without touching freed memory. The later tests cover scripts, pauses, cancelled
 * scenes and completion reports.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/scenes/items/playing_items.h"
#include "engine/scenes/location_scene.h"
#include "engine/scenes/particles_group.h"
#include "platform/base/frame.h"
#include "platform/effects/particles.h"
#include "platform/lua/state.h"
#include "platform/objects/frame_handlers.h"
#include "platform/objects/template.h"
#include "platform/ui/canvas.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;

namespace {

struct Sky : EmptyPage {
    ParticlesGroup* group;

    Sky() {
        DescribeTypes({DescribeEffects, DescribeResources, DescribeScripting, DescribeEngineEffects, DescribeScenes});
        // A template is found by its asset path or by its short name. Any other path gives an
        // empty result, which is how the tests get an effect that can't be loaded.
        Template::SetReader([](const std::string& path) -> std::optional<std::string> {
            if (path == "Assets/GameData/effects/rain.template" || path == "effects/rain")
                return R"({"path":"rain","has":[{"is":"Game.Particles","rate":10,"life":{"x":0.1,"y":0.1}}]})";
            if (path == "Assets/GameData/effects/burst.template" || path == "effects/burst")
                return R"({"path":"burst","has":[{"is":"Game.Particles","count":5,"life":{"x":0.1,"y":0.1}}]})";
            if (path == "Assets/GameData/effects/late.template" || path == "effects/late")
                return R"({"path":"late","has":[{"is":"DeduzUrazod.TavroParticle","playOnAwake":false},)"
                       R"({"is":"Game.Particles","count":5,"life":{"x":0.1,"y":0.1}}]})";
            return {};
        });
        group = &Object::Make("scene", root).Add<ParticlesGroup>();
    }
    // The reader is shared by the whole program, so it is removed before another test can load
    // through it.
    ~Sky() { Template::SetReader({}); }
    // Runs at least one frame for any positive time, and no late updates or layouts. Wait(0.05) is
    // exactly one frame.
    static void Wait(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.05) {
            Frame frame(0.05, 0.05);
            TheFrameHandlers().RunFirstUpdates();
            TheFrameHandlers().RunUpdates();
        }
    }
};

}  // namespace

TEST_CASE("a played effect is destroyed when it ends, an endless one stays") {
    Sky sky;
    const Ref<TavroParticle> burst = sky.group->PlayParticle("burst", {30, 40}),
                             rain = sky.group->PlayParticle("rain", {});
    REQUIRE(burst);
    CHECK(burst->Host().WorldPosition() == Vector2(30, 40));
    sky.Wait(1);
    CHECK_FALSE(burst);
    REQUIRE(rain);
    // Cancelling doesn't destroy an endless effect. It takes DestroyAll to remove it.
    rain->Cancel(true);
    CHECK(rain);
    sky.group->DestroyAll();
    CHECK_FALSE(rain);

    const Errors errors;
    // The reader doesn't know "snow", so the result is an empty Ref and one logged line, not an
    // exception.
    CHECK_FALSE(sky.group->PlayParticle("snow", {}));
    CHECK(errors.lines.size() == 1);
}

TEST_CASE("a script may destroy an effect that has already ended") {
    Sky sky;
    const Errors errors;
    LuaState state("sky");
    state.Set("group", sky.group);
    state.Run("import('Game', 'Game') burst = group:PlayParticle('burst', Vector2(0, 0))", "sky");
    sky.Wait(1);
    // The script still holds `burst` after the effect was destroyed. Passing it back must log one
    // error and leave the group usable, so the DestroyAll that follows adds no line.
    state.Run("group:DestroyParticle(burst) group:DestroyAll()", "sky");
    CHECK(errors.lines == std::vector<std::string>{"ParticlesGroup: Can't remove particle."});
}

// Setting names doesn't change the loaded picture: after SetSpriteName("rose") the loaded one is
// still "cake" until ApplySprite. A plain name keeps the group, while "fair:cake" sets both.
// ApplyDefaultSprite drops the picture but keeps the names, so ApplySprite can load it again,
// whereas assigning nil to LoadedSprite clears the name too.
TEST_CASE("a script can change what an effect shows") {
    Sky sky;
    // Any name gives a picture of 40 by 30, so the names that the script reads back come from its
    // requests and not from this function.
    gfx::SetSprites([](auto) { return gfx::MakeSprite(gfx::Pixels(40, 30)); });
    LuaState state("sky");
    state.Set("burst", sky.group->CreateParticle("burst"));
    state.Run(R"(
        burst:SetSprite("leaf", "garden")
        assert(burst.Sprite == "leaf" and burst.Group == "garden" and burst.Particle)
        burst.Sprite = "rose"
        assert(burst.Sprite == "rose" and burst.Group == "garden")
        burst.Sprite = "fair:cake"
        assert(burst.Sprite == "cake" and burst.Group == "fair")
        burst:SetGroupName("garden")
        burst:SetSpriteName("rose")
        assert(burst.Sprite == "rose" and burst.Group == "garden" and burst.LoadedSprite.Name == "cake")
        burst:ApplySprite()
        local rose = burst.LoadedSprite
        assert(rose.Name == "rose" and rose.GroupName == "garden")
        burst:ResetSprite()
        assert(burst.Sprite == "" and burst.Group == "")
        burst:SetSprite(rose)
        burst:ApplyDefaultSprite()
        assert(burst.Sprite == "rose" and not burst.LoadedSprite)
        burst:ApplySprite()
        assert(burst.LoadedSprite.SizeInTexture.x == 40)
        burst.LoadedSprite = nil
        assert(burst.Sprite == "")
        burst:SetSprite(rose)
        assert(burst.Sprite == "rose" and burst.Group == "garden")
    )",
              "sky");
    gfx::SetSprites({});
}

TEST_CASE("an effect in a scene that is seen through a camera is part of the scene") {
    Sky sky;
    // The room has no parent, so the page doesn't own it and the test destroys it at the end.
    const Ref<Object> room = &Object::Make("room"), items = &Object::Make("items", room.Get()),
                      buttons = &Object::Make("buttons", room.Get());
    items->Add<Canvas>().PutInScene();
    buttons->Add<Canvas>();
    // This canvas lies inside the items and has a sorting of its own. The effect must become a
    // child of "items" itself, not of this canvas or of the buttons.
    Object::Make("sorted item", items.Get()).Add<Canvas>().SetSorting(Canvas::UnsortedLayer, 3);
    const TavroParticle& burst = *room->Add<ParticlesGroup>().PlayParticle("burst", {700, 900});
    CHECK(burst.Host().Parent() == items.Get());
    CHECK(burst.Host().WorldPosition() == Vector2(700, 900));
    Destroy(*room);
}

TEST_CASE("an effect without playOnAwake waits until it is played") {
    Sky sky;
    const Ref<TavroParticle> late = sky.group->PlayParticle("late", {});
    sky.Wait(1);
    REQUIRE(late);
    // Wait(1) is ten times the life of its particles, so the effect would be gone by now if it had
    // started.
    CHECK_FALSE(late->Host().IsActive());
    late->Play();
    CHECK(late->IsActive());
    sky.Wait(1);
    CHECK_FALSE(late);
}

TEST_CASE("an endless effect stays when the player leaves its scene") {
    Sky sky;
    auto& scene = sky.group->Host().Add<LocationScene>();
    // Set before the effects are played, so that CancelAll reaches them. It destroys the burst at
    // once but must leave the rain.
    sky.group->Movements = &scene.Movements();
    const Ref<TavroParticle> burst = sky.group->PlayParticle("burst", {}), rain = sky.group->PlayParticle("rain", {});
    scene.Movements().CancelAll();
    CHECK_FALSE(burst);
    REQUIRE(rain);
    sky.group->Host().SetActive(false);
    // Longer than the 0.1 seconds a drop lives, so the rain must emit new drops after it is
    // activated again.
    sky.Wait(0.2);
    sky.group->Host().SetActive(true);
    sky.Wait(0.5);
    CHECK(rain->IsAlive());
}

TEST_CASE("an effect that ended before a pause doesn't restart after it") {
    Sky sky;
    // The effect is used after it has ended, so it must survive its completion, unlike the burst
    // from PlayParticle above.
    TavroParticle& burst = *sky.group->CreateParticle("burst");
    int ends = 0;
    burst.OnComplete = [&] { ++ends; };
    sky.Wait(0.05);
    burst.Pause();
    sky.Wait(1);
    CHECK(burst.IsAlive());
    burst.Resume();
    sky.Wait(1);
    CHECK(ends == 1);
    // Resume after Pause restores what was there before, here an effect that has ended. A second
    // Resume without a Pause starts it again.
    burst.Pause();
    burst.Resume();
    CHECK_FALSE(burst.IsAlive());
    burst.Resume();
    CHECK(burst.IsAlive());
}

TEST_CASE("particles in a scene item report each completion") {
    int ends = 0;  // outlives `sky`, whose destruction reports once more
    Sky sky;
    const auto burst = Template::Load("effects/burst");
    Object& object = Object::Copy(burst->Root(), sky.root);
    const Ref<TavroParticle> particle = &object.Add<TavroParticle>();
    auto& item = object.Add<SceneItemParticle>();
    // A forced completion counts 100, so it can't be mistaken for a normal one in the sums below.
    item.OnAnimationComplete = [&ends](int, bool forced) { ends += forced ? 100 : 1; };
    sky.root->Add<AnimationHandler>().RegisterAll(*sky.root);
    // Restart followed directly by Play must still lead to a single report.
    particle->Restart();
    particle->Play();
    sky.Wait(1);
    CHECK(ends == 1);
    particle->Play();
    sky.Wait(1);
    CHECK(ends == 2);
    const DeferredFrees untilTheEnd;
    Destroy(object);  // destroying only the item must not report anything
    // Lets tweens run once more, so that a report left waiting in one would show up in the count.
    MoveTweens(0.1);
    CHECK(ends == 2);
}
