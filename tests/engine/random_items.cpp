// Scripts choose random names by a difficulty that a function of theirs returns.
#include <doctest/doctest.h>

#include "engine/application/descriptions.h"
#include "platform/lua/state.h"
#include "platform/types/types.h"

using namespace pond;

// With a count of 9 there are just four names to give, so the result has them in their own order.
// A table of difficulties asks for a number of names of each: { [0] = 1, [3] = 1 } gives "ant" and
// "dog".
TEST_CASE("scripts choose random names, and get them as a new list") {
    DescribeTypes({DescribeBase, DescribeObjects, DescribeUi, DescribeLua, DescribeScripting, DescribeEngineEffects,
                   DescribeScenes, DescribeHiddenObjects});
    LuaState state("test");
    // After "dog" and "ant" the third name may be "bee" or "cat", which are equally difficult, so
    // only the start is compared. The last check makes sure that choosing doesn't take names out
    // of the script's own table.
    state.Run(R"(
        import("Game", "DeduzUrazod.HiddenObjects")
        local difficulties = { ant = 0, bee = 2, cat = 2, dog = 3 }
        local names = { "ant", "bee", "cat", "dog" }
        local generator = ItemsRandomGenerator(function(name) return difficulties[name] end)
        local function choose(...)
            local chosen = {}
            for _, name in each(generator:FillListWithRandomItems(names, ...)) do chosen[#chosen + 1] = name end
            return table.concat(chosen, " ")
        end
        assert(choose(9) == "ant bee cat dog")  -- no difficulty is requested
        assert(choose(1, 3) == "dog")
        assert(choose(0, 3) == "" and choose(-1) == "")
        assert(choose(2, nil, { [0] = 1, [3] = 1 }) == "ant dog")
        assert(choose(3, 0, { [3] = 1 }):match("^dog ant "))  -- the rest is as easy as possible
        assert(#names == 4)
    )",
              "test");
}
