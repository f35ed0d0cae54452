#include "engine/ui/components/badges.h"

#include "engine/application/descriptions.h"
#include "engine/core/container.h"
#include "platform/types/types.h"
#include "platform/ui/controls.h"
#include "tests/database.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;

TEST_CASE("all badges with the same name show its value, which survives a restart") {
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
    {
        const std::shared_ptr<IBadgeHandler> badges = std::make_shared<BadgeHandler>();
        Container::Register(badges);
        badges->UpdateBadgeStatus("collections", 2);
        badges->UpdateBadgeStatus("collections", 2);
        badges->SetBadgeStatus("shop", 1);
        CHECK(first->IsActive());
        CHECK(second->IsActive());
        const Errors warnings;
        badges->UpdateBadgeStatus("shop", -3);
        CHECK(warnings.lines.size() == 1);
        Container::Dispose();
    }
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
    CHECK(BadgeHandler().GetBadgeStatus("collections") == 0);
}
