// The origin of an item, as the player sees it.
#include "game/merge_screen/item_origin.h"
#include "tests/game/board_only.h"

using namespace Game::MergeGames;

TEST_CASE_FIXTURE(BoardOnly, "an item's window shows where it comes from, or what it gives") {
    const auto content = resources.Settings();
    const auto originOf = [&](const std::string& key, const std::vector<std::string>& present) {
        constexpr const char* kinds[] = {"nothing", "gives", "from", "through", "booster"};
        const ItemOrigin origin = FindOrigin(*BoardItem::TryCreate(key, resources), *content, present);
        std::string text = kinds[static_cast<size_t>(origin.kind)];
        for (const BoardItem& item : origin.items) text += " " + item.Key;
        return text;
    };
    CHECK(originOf("ea1", {}) == "gives aa1 aa2 aa3 bA1");
    CHECK(originOf("aa9", {}) == "from ea1 ei1");                 // the lowest of each kind
    CHECK(originOf("aa9", {"eb1", "ea2", "ea2"}) == "from ea2");  // what the player has
    CHECK(originOf("aa3", {"ei1"}) == "from ei1");  // used up after a while, and nothing produces a new one
    CHECK(originOf("jA1", {"ea1"}) == "booster");
    CHECK(originOf("bM1", {"ea1"}) == "nothing");

    content->ChainItems.Find("eb1")->Emitter->AddDropItem("ei1", 1, resources);
    CHECK(originOf("aa3", {"ei1"}) == "through eb1 ei1");
}
