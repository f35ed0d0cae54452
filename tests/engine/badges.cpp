/*
 * Checks that BadgeHandler keeps a value for each badge name, shows it on the badges and stores it
 * in the database. Badges get their values through the handler that is registered in the
 * Container. A value can be changed from either side: through the handler, or through a badge that
 * writes back to it.
 */
#include "engine/ui/components/badges.h"

#include "engine/application/descriptions.h"
#include "engine/core/container.h"
#include "platform/types/types.h"
#include "platform/ui/controls.h"
#include "tests/database.h"
#include "tests/engine/scenes_world.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;

TEST_CASE("the first badge with a name shows its value, which survives a restart") {
    const GameDatabase database;
    EmptyPage page;
    DescribeTypes({DescribeEngineEffects, DescribeComponents});
    const auto badge = [&] {
        Object& object = Object::Make("collections", page.root);
        object.Add<Badge>();
        return Ref<Object>(&object);
    };
    const Ref<Object> first = badge(), second = badge();
    CHECK_FALSE(first->IsActive());
    const Errors errors;
    {
        // The end of this block plays the end of a run: the handler is gone and the values remain
        // in the database.
        const std::shared_ptr<IBadgeHandler> badges = std::make_shared<BadgeHandler>();
        Container::Register(badges);
        CHECK(errors.lines.size() == 1);  // the second one
        // Update adds to the value, 2 + 2 = 4, while Set replaces it.
        badges->UpdateBadgeStatus("collections", 2);
        badges->UpdateBadgeStatus("collections", 2);
        badges->SetBadgeStatus("shop", 1);
        CHECK(first->IsActive());
        CHECK_FALSE(second->IsActive());
        // 1 - 3 would be negative, so an error is logged and the value ends at 0.
        badges->UpdateBadgeStatus("shop", -3);
        CHECK(errors.lines.size() == 2);
        Container::Dispose();
    }
    // The name has to be free again, or the badge made below would be the duplicate.
    Destroy(*first);
    Destroy(*second);
    const std::shared_ptr<IBadgeHandler> badges = std::make_shared<BadgeHandler>();
    CHECK(badges->GetBadgeStatus("collections") == 4);
    CHECK(badges->GetBadgeStatus("shop") == 0);
    Container::Register(badges);
    const Ref<Object> last = badge();
    db::UnitOfWork work(DataRequesterLocal::Connection());
    badges->ResetAll();
    CHECK(last->IsActive());  // until the change is committed
    CHECK(work.Commit());
    CHECK_FALSE(last->IsActive());
    // A new handler has only the database to read from, so the reset was stored as well.
    CHECK(BadgeHandler().GetBadgeStatus("collections") == 0);
}

TEST_CASE("badges of several scenes can have the same name") {
    World world;
    DescribeTypes({DescribeEngineEffects, DescribeComponents});
    const std::shared_ptr<IBadgeHandler> badges = std::make_shared<BadgeHandler>();
    Container::Register(badges);
    for (const std::string scene : {"a", "b"}) {
        // Continues the path that the next line opens, which gives a/news and b/news.
        const std::string badge = R"(/news","has":[{"is":"DeduzUrazod.BadgeMultiple","badgeName":"news"}]})";
        world.files[scene] = SceneFile(scene, R"({"path":")" + scene + badge + "\n");
    }
    const auto shown = [&](const std::string& scene) {
        return world.Get(scene).Host().GetInChildren<BadgeMultiple>()->Value();
    };
    const Errors errors;
    badges->SetBadgeStatus("news", 2);
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(shown("a") == 2);
    world.Go(world.scenes->SwitchScene("b"));
    badges->SetBadgeStatus("news", 3);
    // Scene a is not shown, so its badge keeps the old value until the switch back.
    CHECK(shown("a") == 2);
    CHECK(shown("b") == 3);
    world.Go(world.scenes->SwitchScene("a"));
    CHECK(shown("a") == 3);
    world.Get("a").Host().GetInChildren<BadgeMultiple>()->SetValue(0);
    CHECK(badges->GetBadgeStatus("news") == 0);
    CHECK(errors.lines.empty());
}
