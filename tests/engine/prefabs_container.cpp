/*
 * Looks up templates in a container by name or by class. Shop parses a small set of templates
 * whose root holds a Lamps container listing "@oil" twice and "@wax" once, and the tests query it
 * in both modes, including names that it doesn't have.
 */
#include "engine/resources/prefabs_container.h"

#include <doctest/doctest.h>

#include "platform/objects/template.h"
#include "platform/types/describe.h"
#include "tests/logged.h"

using namespace DeduzUrazod;

namespace {

struct Lamp : Component {};
struct Candle final : Lamp {};
struct Lamps final : PrefabsContainerTemplate<Lamp> {
    // Has to run before Shop parses its text, which refers to these classes by the names given
    // here.
    static void Describe() {
        Class<Lamp>("Test.Lamp").bases<Component>();
        Class<Candle>("Test.Candle").bases<Lamp>();
        Class<Lamps> c("Test.Lamps");
        c.bases<Component>();
        DescribeFields(c);
    }
};

// The settings are put directly before the list of templates, so they must be empty or end with a
// comma.
std::shared_ptr<Template> Shop(const std::string& settings) {
    DescribeTypes({DescribeBase, DescribeObjects, Lamps::Describe});
    return Template::Parse("shop", R"({"path":"shop","has":[{"is":"Test.Lamps",)" + settings +
                                       R"("itemPrefabList":["@oil","@wax","@oil"]}]}
{"path":"@oil","has":[{"is":"Test.Lamp"}]}
{"path":"@wax","has":[{"is":"Test.Candle"}]}
)");
}

}  // namespace

TEST_CASE("a container of templates finds them by name or by class, and keeps the first of two") {
    const Errors errors;
    Ref<Lamp> found;
    const auto byName = Shop("");
    Lamps& names = *byName->Root().Get<Lamps>();
    CHECK(names.TryGetByName("oil", found));
    CHECK(found->Host().Name() == "oil");
    CHECK(errors.lines == std::vector<std::string>{"Lamps: duplicate key 'oil!'"});
    // Names are compared with their case, and a container by name doesn't answer lookups by class.
    CHECK_FALSE(names.TryGetByName("Oil", found));
    CHECK_FALSE(names.TryGetByType(typeOf<Lamp>, found));

    const auto byType = Shop(R"("accessByType":true,"defaultNamespace":"Test",)");
    Lamps& types = *byType->Root().Get<Lamps>();
    // The default namespace completes the name to "Test.Candle". A full name such as "Test.Lamp"
    // works too.
    CHECK(types.TryGetByType("Candle", found));
    CHECK(found->Host().Name() == "wax");
    CHECK(types.TryGetByType("Test.Lamp", found));
    CHECK_FALSE(types.TryGetByName("oil", found));
    CHECK_FALSE(types.TryGetByType("Torch", found));
    // Failed lookups leave the result empty, not holding the lamp found before.
    CHECK_FALSE(found);
    CHECK(errors.lines.size() == 3);
}
