/*
 * Tests components on objects built for the purpose: when a component hears of being enabled, in
 * which order a scan of an object tree reports components, and where a drop-down list puts its
 * blocker. Two probe components, one of them counting its notifications, are described to the type
 * system before objects use them. The first two tests destroy their objects, while the third works
 * under the root of a page.
 */
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "engine/extras/tools/first_update.h"
#include "engine/extras/tools/res_scanner.h"
#include "engine/ui/components/tavro_controls.h"
#include "platform/base/frame.h"
#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "tests/logged.h"
#include "tests/platform/empty_page.h"

using namespace DeduzUrazod;

namespace {

struct Resetting final : SceneComponentEx {
    int resets = 0;
    void FirstUpdateAfterEnable() override { ++resets; }
    static void Describe() {
        Class<Resetting> c("Test.Resetting");
        c.bases<Component>();
    }
};

struct Marker final : Component {
    static void Describe() {
        Class<Marker> c("Test.Marker");
        c.bases<Component>();
    }
};

void Describe() { DescribeTypes({DescribeBase, DescribeObjects, Resetting::Describe, Marker::Describe}); }

}  // namespace

TEST_CASE("a component is notified in the first frame after each time it was enabled") {
    Describe();
    Object& object = Object::Make("object");
    const auto& component = object.Add<Resetting>();
    CHECK(component.resets == 0);
    for (int i = 0; i < 3; ++i) RunFrame();
    CHECK(component.resets == 1);
    // The last of these switches leaves the object inactive, so the frame that follows has nobody
    // to notify and the count stays at 1.
    object.SetActive(false);
    object.SetActive(true);
    object.SetActive(false);
    RunFrame();
    CHECK(component.resets == 1);
    object.SetActive(true);
    RunFrame();
    CHECK(component.resets == 2);
    Destroy(object);
}

TEST_CASE("a scan finds components from the roots down") {
    Describe();
    Object& root = Object::Make("root");
    Object& first = Object::Make("first", &root);
    Object::Make("inner", &first).Add<Marker>();
    Object::Make("second", &root).Add<Resetting>();
    // The root gets its marker last and is still reported first: the order follows the tree and
    // not the time of adding.
    root.Add<Marker>();
    std::string found;
    ResScanner scanner;
    scanner.AddTypeHandler<Marker>([&](Marker& marker) { found += marker.Host().Name() + " "; });
    scanner.AddTypeHandler<Resetting>([&](Resetting& other) { found += "(" + other.Host().Name() + ")"; });
    // The type already has a handler, so even an empty one is refused.
    CHECK_THROWS_WITH(scanner.AddTypeHandler<Marker>({}), "Handler for type \"Marker\" exist");
    scanner.ScanChilds({&root});
    CHECK(found == "root inner (second)");
    Destroy(root);
}

TEST_CASE("an open drop-down list puts its blocker below the given object") {
    const EmptyPage page;
    DescribeTypes({DescribeEngineEffects, DescribeComponents});
    const auto open = [&](const std::string& settings) {
        const auto file = Template::Parse(
            "list", R"({"path":"list","has":[{"is":"DeduzUrazod.UI.TavroDropDown","list":"rows","row":"@row")" +
                        settings +
                        R"(}]}
{"path":"list/rows"}
{"path":"list/back"}
{"path":"@row","has":[{"is":"Game.Button"}]}
)");
        auto& list = *Object::Copy(file->Root(), page.root).Get<UI::TavroDropDown>();
        list.Open();
        // Counting the children of "back" tells where the blocker went: one with the setting, none
        // without it, and then one error is logged.
        return list.Host().Find("back")->Children().size();
    };
    const Errors errors;
    CHECK(open(R"(,"blockerRoot":"back")") == 1);
    CHECK(errors.lines.empty());
    CHECK(open("") == 0);
    CHECK(errors.lines.size() == 1);
}
